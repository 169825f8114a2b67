#include "resources/res_pack_manager.h"

#include "core/logger/logger.h"
#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/text/concat.h"
#include "core/text/joined.h"
#include "platform/loop/worker.h"
#include "resources/client_file_loader.h"
#include "resources/client_path.h"
#include "resources/head_start.h"
#include "resources/indexed_res_handler.h"
#include "resources/raw_res_manager.h"
#include "resources/res_events.h"
#include "resources/res_index.h"
#include "resources/res_pack_data.h"

#include <algorithm>
#include <chrono>
#include <iterator>
#include <optional>

namespace quintfell {

namespace {

// The root and the locales for which an index was read.
struct IndexSource {
    std::string rootUrl;
    std::vector<std::string> locales;

    friend bool operator==(const IndexSource&, const IndexSource&) = default;
};

// Never destroyed, because its pages must not be freed after the GPU device, which ends with the process.
struct Registry {
    // The pack that is compiled into the program is available from the start, for the screens that are shown while the
    // index loads.
    Registry() { index.read(ResPackStatic::index(), {"en", "common"}); }

    IndexSource source;
    std::optional<IndexSource> readSource; // set once an index has been read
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
    IndexedResHandler& handler = *new IndexedResHandler("");
    handler.setSource({"<empty>", {}, {}});
    handler.setRes("");
    return handler;
}

bool isIn(const IndexedResHandler& handler, const ResPack& pack) {
    return std::ranges::find(handler.packs(), &pack) != handler.packs().end();
}

// Frees the packs of an old index, because those of the new one need the memory.
void disposeFetchedPacks() {
    if (std::exchange(registry().readSource, std::nullopt))
        for (const auto& pack : registry().index.packs())
            if ((pack->state() != ResPack::STATE_INITIAL || pack->unloadsWhenLoaded()) &&
                !dynamic_cast<const ResPackStatic*>(pack.get()))
                ResPackManager::disposePack(*pack);
}

void disposeFailedPacks() {
    for (const auto& pack : registry().index.packs())
        if (pack->state() == ResPack::STATE_ERROR)
            ResPackManager::disposePack(*pack);
}

// Searches only the packs that contain a resource for this player.
std::vector<ResPack*> packsThat(const std::function<bool(const ResPack&)>& fit) {
    std::vector<ResPack*> packs;
    std::ranges::copy_if(registry().index.usedPacks(), std::back_inserter(packs),
                         [&](const ResPack* pack) { return fit(*pack); });
    return packs;
}

// Lists the resources of a pack. A star marks those that other packs contain too.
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
        if (registry().index.read(index.data, registry().source.locales, registry().revision)) {
            registry().readSource = registry().source;
            return EventsQueue::instance().post(EvResIndexLoadComplete::ok());
        }
    } catch (const DataError& fault) {
        ResPackManager::logError(concat("packs index error: ", fault.what()));
    }
    EventsQueue::instance().post(EvResIndexLoadComplete::error());
}

void onIndexLoaded(const LoadedFile& file) {
    if (!file.ok()) {
        ResPackManager::logError(concat("loadIndex error: ", file.error));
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
    registry().source = {std::move(rootUrl), std::move(locales)};
    registry().indexLoading.end();
    if (registry().readSource == registry().source) {
        disposeFailedPacks();
        return EventsQueue::instance().post(EvResIndexLoadComplete::ok());
    }

    if (auto index = ClientFileLoader::hasStorages() ? std::nullopt : HeadStart::takeIndex(registry().source.rootUrl)) {
        onIndexUnpacked({*index, {}});
        return Worker::instance().discard(std::move(*index));
    }

    // Without a given revision, the current time makes sure that no old index from a cache is used.
    const auto now = std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
    const std::string revision = registry().revision.value_or("");
    ClientFileLoader::load(registry().indexLoading, "packs.amf", revision.empty() ? std::to_string(now) : revision,
                           onIndexLoaded);
}

const std::vector<std::string>& ResPackManager::locales() {
    return registry().source.locales;
}

void ResPackManager::overrideResourcesRevision(std::string revision) {
    registry().revision = std::move(revision);
}

std::vector<ResPack*> ResPackManager::getPreloads() {
    return packsThat(&ResPack::isToPreload);
}

std::vector<ResPack*> ResPackManager::getPacksWithTag(std::string_view tag) {
    return packsThat([tag](const ResPack& pack) { return pack.hasTag(tag); });
}

const ResPack* ResPackManager::tryPreloadPack(std::string_view name) {
    ResPack* pack = findPack(name);
    if (!pack) {
        const std::string fault = concat("Preload Pack not found: ", name);
        Logger::error(fault);
        logError(fault);
        return nullptr;
    }
    if (pack->state() != ResPack::STATE_INITIAL)
        return nullptr;
    pack->preload();
    return pack->state() == ResPack::STATE_FETCHING ? pack : nullptr;
}

bool ResPackManager::fetchingInProgress() {
    return std::ranges::any_of(registry().index.packs(),
                               [](const auto& pack) { return pack->state() == ResPack::STATE_FETCHING; });
}

std::string ResPackManager::buildClientFileURL(std::string_view path) {
    return isClientPath(path) ? concat(registry().source.rootUrl, path) : std::string();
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

std::string ResPackManager::getOrigFilename(std::string_view name) {
    const Value& source = registry().index.origRes(name);
    std::vector<std::string> preferred = locales();
    preferred.emplace_back("common");
    const auto locale = std::ranges::find_if(preferred, [&](const std::string& candidate) {
        return std::ranges::find(source["l"].list(), candidate, &Value::text) != source["l"].list().end();
    });
    return locale == preferred.end() ? "" : concat(*locale, "/", source["p"].text());
}

std::string ResPackManager::getOrigInfileName(std::string_view name) {
    return registry().index.origRes(name)["n"].text();
}

const Value::List& ResPackManager::images() {
    return registry().index.images().list();
}

RawResManager& ResPackManager::rawResManager() {
    return registry().looseFiles;
}

void ResPackManager::rawResRefresh() {
    rawResManager().reload(registry().source.rootUrl);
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
        if (handler->debug_isPackAutoDisposed() && handler->isReferenced())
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

void ResPackManager::logError(std::string_view message) {
    Logger::error(concat("[ResPackManager][", message, "]"));
}

} // namespace quintfell
