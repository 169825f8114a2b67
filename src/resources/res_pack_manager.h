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

// The registry of all resources by name.
class ResPackManager {
public:
    ResPackManager() = delete;

    // Returns the handle of a resource, which lives as long as the program. An unknown name is logged. Its handle isn't
    // available until a later index or a loose file contains the name.
    static IResHandler& getHandler(std::string_view name);

    // Like getHandler(), but an empty name gives a handle that is always available and empty.
    static IResHandler& getHandlerOrEmpty(std::string_view name);

    // Reads the pack index below the client root, which is a folder or a web address, and then posts
    // EvResIndexLoadComplete. The player's locales must be in the order of preference. If this index has been read
    // already, it is kept with all loaded packs, and packs that have failed may load again.
    static void initFromUrl(std::string rootUrl, std::vector<std::string> locales);
    static const std::vector<std::string>& locales();

    // Replaces the revisions of the index and of all packs. Call this before the index is read.
    static void overrideResourcesRevision(std::string revision);

    // Return the packs that must load before the game begins, and those with a tag. Packs without a resource for this
    // player are left out.
    static std::vector<ResPack*> getPreloads();
    static std::vector<ResPack*> getPacksWithTag(std::string_view tag);

    // Loads a pack that wasn't requested yet. Returns it, so that its progress can be followed. Returns null if it was
    // requested before or is finished at once.
    static const ResPack* tryPreloadPack(std::string_view name);

    // True while any pack is loading.
    static bool fetchingInProgress();

    // Returns the location of a client file from its path below the client root. Empty for a path that leads out of it.
    static std::string buildClientFileURL(std::string_view path);

    // While any of these reasons is set, packs are downloaded but not read.
    enum DelayReason : unsigned {
        PACK_READING_DELAY_REASON_NONE = 0,
        PACK_READING_DELAY_REASON_INTRO = 1,
        PACK_READING_DELAY_REASON_DEACTIVATION = 2,
    };
    static void delayPacksReading(unsigned reasons);
    static void resumePacksReading(unsigned reasons);

    // Called by packs. The first runs a step of reading a pack, at once or when reading is no longer delayed. The
    // second reports the end of a fetch.
    static void schedulePackReading(Subscription& held, std::function<void()> step);
    static void onPackFinished(ResPack& pack);

    // Drops the data of a pack until it is needed again. For the atlas budget and for developers.
    static void disposePack(ResPack& pack);

    // Returns the handle of a name for a loose file. An unknown name becomes a resource that is available and has an
    // empty description.
    static IndexedResHandler& getOrCreateIndexedResHandler(std::string_view name);

    // For developers: return the source file of a resource, which begins with a locale, and the resource's name in that
    // file. Both are empty if the index doesn't contain them.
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
