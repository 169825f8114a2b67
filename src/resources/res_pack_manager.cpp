#include "resources/res_pack_manager.h"

#include "core/logger/logger.h"
#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/text/concat.h"
#include "core/text/joined.h"
#include "platform/loop/worker.h"
#include "resources/client_file_loader.h"
#include "resources/client_path.h"
#include "resources/indexed_res_handler.h"
#include "resources/raw_res_manager.h"
#include "resources/res_events.h"
#include "resources/res_index.h"
#include "resources/res_pack_data.h"

#include <algorithm>
#include <chrono>
#include <optional>

namespace quintfell {

namespace {

// Never destroyed: pages must not outlive the device that they lie on, and it ends with the process.
struct Registry {
    // What the program carries in itself is there from the start, so that there is something to show while the index
    // loads.
    Registry() { index.read(ResPackStatic::index(), {"en", "common"}); }

    std::string rootUrl;
    std::optional<std::string> indexedRootUrl; // whose index has been read
    std::vector<std::string> locales;
    std::optional<std::string> revision;
    ResIndex index;
    unsigned delayReasons = 0;
    std::unique_ptr<Callbacks<>> delayedReadings = std::make_unique<Callbacks<>>();
    RawResManager looseFiles;
    Subscription indexLoading;
};

Registry& registry() {
    static Registry& instance = *new Registry;
    return instance;
}

IndexedResHandler& makeEmptyHandler() {
    IndexedResHandler& handler = *new IndexedResHandler("<empty>");
    handler.setSource({"<empty>", {}, {}});
    handler.setRes("");
    return handler;
}

bool isIn(const IndexedResHandler& handler, const ResPack& pack) {
    return std::ranges::find(handler.packs(), &pack) != handler.packs().end();
}

// Those of an index that gives way to another one, whose packs need their room.
void disposeFetchedPacks() {
    if (std::exchange(registry().indexedRootUrl, std::nullopt))
        for (const auto& pack : registry().index.packs())
            if ((pack->state() != ResPack::STATE_INITIAL || pack->unloadsWhenLoaded()) &&
                !dynamic_cast<const ResPackStatic*>(pack.get()))
                ResPackManager::disposePack(*pack);
}

// A star marks the resources that other packs hold too.
std::vector<std::string> contentLines(std::string heading, const ResPack* pack) {
    std::vector<std::string> lines{std::move(heading)};
    for (const auto& [name, handler] : registry().index.handlers())
        if (pack && isIn(*handler, *pack))
            lines.push_back(concat(handler->debug_referenceName(), handler->packs().size() > 1 ? "*" : ""));
    std::sort(lines.begin() + 1, lines.end());
    return lines;
}

struct UnpackedIndex {
    Value data;
    std::string error;
};

UnpackedIndex unpackIndex(const Value& file) {
    try {
        return {readAmf3(inflate(file.bytes())), {}};
    } catch (const DataError& fault) {
        return {{}, fault.what()};
    }
}

void onIndexUnpacked(const UnpackedIndex& index) {
    try {
        disposeFetchedPacks();
        if (!index.error.empty())
            throw DataError(index.error);
        registry().index.read(index.data, registry().locales, registry().revision);
        registry().indexedRootUrl = registry().rootUrl;
        EventsQueue::instance().post(EvResIndexLoadComplete::ok());
    } catch (const DataError& fault) {
        Logger::error(concat("[ResPackManager][packs index error: ", fault.what(), "]"));
        EventsQueue::instance().post(EvResIndexLoadComplete::error());
    }
}

void onIndexLoaded(const LoadedFile& file) {
    if (!file.ok()) {
        Logger::error(concat("[ResPackManager][loadIndex error: ", file.error, "]"));
        return EventsQueue::instance().post(EvResIndexLoadComplete::error());
    }
    const auto take = [](UnpackedIndex index) {
        onIndexUnpacked(index);
        Worker::instance().discard(std::move(index));
    };
    registry().indexLoading = Worker::instance().run([data = file.data] { return unpackIndex(data); }, take);
}

} // namespace

IResHandler& ResPackManager::getHandler(std::string_view name) {
    IndexedResHandler& handler = registry().index.handler(name);
    if (!handler.isKnown())
        Logger::error(concat("[ResPackManager][getHandler][unknown resource][name:", name, "]"));
    handler.checkIfLoaded();
    return handler;
}

IResHandler& ResPackManager::getHandlerOrEmpty(std::string_view name) {
    static IndexedResHandler& empty = makeEmptyHandler();
    return name.empty() ? empty : getHandler(name);
}

void ResPackManager::initFromUrl(std::string rootUrl, std::vector<std::string> locales) {
    Logger::info(concat("[ResPackManager][Init][Locales: ", joined(locales, ","), "]"));
    registry().rootUrl = std::move(rootUrl);
    registry().locales = std::move(locales);

    // Without a revision of its own, every start asks for a fresh index.
    const auto now = std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
    const std::string revision = registry().revision.value_or("");
    ClientFileLoader::load(registry().indexLoading, "packs.amf", revision.empty() ? std::to_string(now) : revision,
                           onIndexLoaded);
}

bool ResPackManager::hasSoundIndexOf(std::string_view rootUrl) {
    const auto hasFailed = [](const ResPack* pack) { return pack->state() == ResPack::STATE_ERROR; };
    return registry().indexedRootUrl == rootUrl && registry().rootUrl == rootUrl &&
           std::ranges::none_of(getPreloads(), hasFailed);
}

void ResPackManager::overrideResourcesRevision(std::string revision) {
    registry().revision = std::move(revision);
}

const std::vector<ResPack*>& ResPackManager::getPreloads() {
    return registry().index.preloads();
}

std::string ResPackManager::buildClientFileURL(std::string_view path) {
    return isClientPath(path) ? concat(registry().rootUrl, path) : std::string();
}

void ResPackManager::delayPacksReading(unsigned reasons) {
    registry().delayReasons |= reasons;
}

void ResPackManager::resumePacksReading(unsigned reasons) {
    registry().delayReasons &= ~reasons;
    if (registry().delayReasons == 0)
        std::exchange(registry().delayedReadings, std::make_unique<Callbacks<>>())->call();
}

void ResPackManager::schedulePackReading(Subscription& held, std::function<void()> step) {
    if (registry().delayReasons == 0)
        return step();
    held = registry().delayedReadings->add(std::move(step));
}

void ResPackManager::onPackFinished(ResPack& pack) {
    if (pack.state() != ResPack::STATE_LOADED)
        return EventsQueue::instance().post(EvResPackLoadComplete::error(pack.name()));
    if (pack.unloadsWhenLoaded()) {
        Logger::info(concat("[ResPackManager][onPackLoaded] pack unloading started ", pack.name()));
        for (const auto& [name, handler] : registry().index.handlers())
            if (!handler->available() && isIn(*handler, pack))
                handler->onFetchComplete(pack);
        pack.unloadSourceData();
    }
    EventsQueue::instance().post(EvResPackLoadComplete::ok(pack.name()));
}

void ResPackManager::disposePack(ResPack& pack) {
    Logger::info(concat("[ResPackManager][disposePack] is disposing ", pack.name()));
    for (const auto& [name, handler] : registry().index.handlers())
        handler->clearIfInPack(pack);
    pack.freeAllData();
}

IndexedResHandler& ResPackManager::getOrCreateIndexedResHandler(std::string_view name) {
    IndexedResHandler& handler = registry().index.handler(name);
    if (!handler.isKnown()) {
        handler.setSource({std::string(name), {}, {}});
        handler.setDescAsRes({});
    }
    return handler;
}

void ResPackManager::rawResRefresh() {
    registry().looseFiles.reload(registry().rootUrl);
}

ResPack* ResPackManager::findPack(std::string_view name) {
    const auto& packs = registry().index.packs();
    const auto pack = std::ranges::find(packs, name, &ResPack::name);
    return pack == packs.end() ? nullptr : pack->get();
}

std::vector<std::string> ResPackManager::getIndexedRes() {
    std::vector<std::string> names;
    for (const auto& [name, handler] : registry().index.handlers())
        if (handler->isKnown())
            names.emplace_back(name);
    std::ranges::sort(names);
    return names;
}

std::string ResPackManager::debug_activeResHandlersReport() {
    std::vector<std::string> lines;
    for (const auto& [name, handler] : registry().index.handlers())
        if (const ResPack* pack = handler->currentPack(); pack && pack->isAutoDisposed() && handler->isReferenced())
            lines.push_back(handler->debug_resLinkInfo());
    std::ranges::sort(lines);
    return joined(lines, "\n");
}

std::string ResPackManager::debug_packsInfoReport() {
    std::string report = "ResPack Info:\nlocales: \nPacks states: ";
    for (const auto& pack : registry().index.packs())
        report += concat("\n ", pack->name(), ": ", static_cast<int>(pack->state()));
    return report + "\nEmbeds loadled: ";
}

std::string ResPackManager::debug_packContentListReport(std::string_view packName) {
    return joined(contentLines(concat("ResPack content list (", packName, "):"), findPack(packName)), "\n");
}

std::string ResPackManager::debug_reportPacksContentList() {
    std::vector<std::string> lists;
    for (const auto& pack : registry().index.packs())
        lists.push_back(joined(contentLines(concat("@", pack->name()), pack.get()), "\r\n"));
    return joined(lists, "\r\n");
}

} // namespace quintfell
