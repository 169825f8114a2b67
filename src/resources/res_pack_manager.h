#pragma once

#include "resources/res_handler.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class IndexedResHandler;
class RawResManager;
class ResPack;

// Knows every resource of the program by name.
class ResPackManager {
public:
    ResPackManager() = delete;

    // A name that the index doesn't know is logged, and gives a handle that is not available until a developer adds a
    // loose file of that name. Handles live as long as the program.
    static IResHandler& getHandler(std::string_view name);

    // The same, but no name at all gives a handle that is always available and empty.
    static IResHandler& getHandlerOrEmpty(std::string_view name);

    // Reads the pack index below the client root, which is a folder or a web address. EvResIndexLoadComplete tells how
    // that ended. The player's locales come in order of preference. An index that was read already stays, with all that
    // has been loaded: only packs that have failed begin anew.
    static void initFromUrl(std::string rootUrl, std::vector<std::string> locales);
    static const std::vector<std::string>& locales();

    // Replaces the revisions of the index and of all packs. To be set before the index is read.
    static void overrideResourcesRevision(std::string revision);

    // The packs that the index wants loaded before the game begins, and those with a tag. Packs that serve no resource
    // are left out.
    static std::vector<ResPack*> getPreloads();
    static std::vector<ResPack*> getPacksWithTag(std::string_view tag);

    // Loads a pack that nothing has asked for yet. Answers it while its progress can be followed: not when it has been
    // asked for before, nor when it is over within this call.
    static const ResPack* tryPreloadPack(std::string_view name);

    // Some pack is on its way.
    static bool fetchingInProgress();

    // Where a file of the client lies, by its path below the client root. Empty for a path that leads out of there.
    static std::string buildClientFileURL(std::string_view path);

    // While there is a reason, packs are still downloaded, but not read.
    enum DelayReason : unsigned {
        PACK_READING_DELAY_REASON_NONE = 0,
        PACK_READING_DELAY_REASON_INTRO = 1,
        PACK_READING_DELAY_REASON_DEACTIVATION = 2,
    };
    static void delayPacksReading(unsigned reasons);
    static void resumePacksReading(unsigned reasons);

    // For packs: does a step of their reading, at once unless reading is delayed; and hears that a fetch is over.
    static void schedulePackReading(Subscription& held, std::function<void()> step);
    static void onPackFinished(ResPack& pack);

    // For the atlas budget and for developers: drops what a pack holds, until somebody needs it again.
    static void disposePack(ResPack& pack);

    // For the overlay of loose files, which may also bring resources that the index doesn't know.
    static IndexedResHandler& getOrCreateIndexedResHandler(std::string_view name);

    // For developers. The source file of a resource begins with a locale; the second answer is the name of the resource
    // in that file. Both are empty when the index doesn't say.
    static std::string getOrigFilename(std::string_view name);
    static std::string getOrigInfileName(std::string_view name);
    static const Value::List& images();
    static RawResManager& rawResManager();
    static void rawResRefresh();
    static ResPack* findPack(std::string_view name);
    static std::vector<std::string> getIndexedRes();
    static std::string debug_activeResHandlersReport();
    static std::string debug_packsInfoReport();
    static std::string debug_packContentListReport(std::string_view packName);
    static std::string debug_reportPacksContentList();
    static void logError(std::string_view message);
};

} // namespace quintfell
