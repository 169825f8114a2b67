#include "resources/raw_res_manager.h"

#include "core/logger/logger.h"
#include "core/serialization/amf3.h"
#include "core/serialization/archive.h"
#include "core/serialization/yaml.h"
#include "core/text/concat.h"
#include "core/text/csv.h"
#include "core/text/url_variables.h"
#include "resources/file_content.h"
#include "resources/file_loader.h"
#include "resources/indexed_res_handler.h"
#include "resources/raw_entry.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace quintfell {

namespace {

template <class... Items>
std::string line(const Items&... items) {
    std::string text = "[Raw]";
    ((text += concat("[", items, "]")), ...);
    return text;
}

// The handles that a file has changed. Their listeners are called last, because they may do anything.
using Changed = std::vector<IndexedResHandler*>;

void tellUsers(const Changed& changed) {
    for (IndexedResHandler* handler : changed)
        handler->fireUpdateEvent();
}

// Returns the handle of a name, or null if a pack may still replace its content later.
IndexedResHandler* handlerFor(const std::string& name) {
    IndexedResHandler& handler = ResPackManager::getOrCreateIndexedResHandler(name);
    handler.checkIfLoaded();
    return handler.takesLooseFiles() ? &handler : nullptr;
}

bool isTable(const RawEntry& entry) {
    return entry.path().ends_with(".csv");
}

bool isSound(const RawEntry& entry) {
    return entry.path().ends_with(".mp3") || entry.path().ends_with(".ogg") || entry.path().ends_with(".wav");
}

} // namespace

class RawResManager::Loading {
public:
    Loading(std::string rootUrl, std::string& folder, const Loading* overtaken)
        : m_rootUrl(std::move(rootUrl)), m_folder(folder), m_taken(overtaken ? overtaken->m_taken : Changed()) {
        Logger::info(line("Loading Raw Index", m_rootUrl + "raw.yaml"));
        m_index = loadFile(m_rootUrl + "raw.yaml", [this](const LoadedFile& file) { onIndexLoaded(file); });
    }

private:
    // A file of the list with its descriptions and the handles that wait for it.
    struct Item {
        RawEntry entry;
        std::optional<Value> descriptions; // empty if they are invalid; the handles then keep their old ones

        // Each handle with the part of the file that it needs.
        std::vector<std::pair<std::string, IndexedResHandler*>> handlers = {};
        Subscription loading = {};
    };

    void onIndexLoaded(const LoadedFile& file) {
        if (!file.ok()) {
            Logger::info(line("raw.yaml", "Not Found"));
            return complete();
        }
        Archive index;
        try {
            const Value list = readYaml(file.text());
            if (list.isNone())
                throw DataError("the index is empty");
            index = Archive(list);
        } catch (const DataError& fault) {
            Logger::error(line("LoadIndex", "Parsing Error", fault.what()));
            m_hasFailed = true;
            return complete();
        }
        if (index.getBool("disabled")) {
            Logger::info(line("Raw disabled"));
            return complete();
        }
        if (const std::string folder = index.getIdentifier("resPath"); !folder.empty())
            m_folder = folder;
        for (const Value& text : index.getArray("include"))
            if (text.isText())
                m_items.push_back(std::make_unique<Item>(Item{RawEntry(text.text(), m_folder), ValueMap()}));
            else
                Logger::error(line("Not a string", text.toText()));
        m_unfinished = m_items.size();
        if (m_items.empty())
            return complete();
        for (const auto& item : m_items)
            loadDescriptions(*item);
    }

    // Loose files lie beside the client unless they say otherwise. A list that comes from a web server can't name files
    // of this machine. Locations are written as addresses are, so on this machine "%20" is a blank.
    std::string resolve(const std::string& location) const {
        const bool isBesideClient = !isWebAddress(location) && (isWebAddress(m_rootUrl) || !location.starts_with('/'));
        const bool isOnTheWeb = isWebAddress(isBesideClient ? m_rootUrl : location);
        return concat(isBesideClient ? m_rootUrl : "", isOnTheWeb ? location : percentDecoded(location));
    }

    void loadDescriptions(Item& item) {
        const std::string location = resolve(item.entry.descFileName());
        Logger::info(line("Loading Desc", location));
        item.loading = loadFile(location, [this, &item, location](const LoadedFile& file) {
            if (file.ok())
                item.descriptions = readDescriptions(file, location);
            else
                Logger::info(line("No desc file for " + item.entry.path(), "Cerating..."));
            loadContent(item);
        });
    }

    static std::optional<Value> readDescriptions(const LoadedFile& file, const std::string& location) {
        try {
            if (Value value = readYaml(file.text()); value.isMap())
                return value;
            Logger::error(line("LoadDesc Parsing Error", location));
        } catch (const DataError& fault) {
            Logger::error(line("LoadDesc Parsing Error", fault.what()));
        }
        return {};
    }

    void loadContent(Item& item) {
        const RawEntry& entry = item.entry;
        if (entry.isDescription())
            return applyDescriptions(item);
        const bool isLibrary = entry.path().ends_with(".swf");
        if (!entry.symbols().empty() && !isLibrary) {
            Logger::error(line("Symbols Not Supported", entry.path(),
                               Value(Value::List(entry.symbols().begin(), entry.symbols().end())).toText()));
            return finish(false, {});
        }
        if (!isTable(entry))
            takeHandlers(item);
        const std::string location = resolve(entry.location());
        Logger::info(line(isTable(entry)   ? "Loading Text Res"
                          : isSound(entry) ? "Loading Sound Res"
                                           : "Loading res",
                          location));
        item.loading = loadFile(location, [this, &item](const LoadedFile& file) { onContentLoaded(item, file); });
    }

    void takeHandlers(Item& item) {
        const std::vector<std::string>& symbols = item.entry.symbols();
        for (const std::string& part : symbols.empty() ? std::vector<std::string>{""} : symbols)
            if (IndexedResHandler* handler = handlerFor(item.entry.resourceName(part))) {
                handler->setRawLoadTry();
                item.handlers.emplace_back(part, handler);
                m_taken.push_back(handler);
            }
    }

    void onContentLoaded(Item& item, const LoadedFile& file) {
        if (!file.ok()) {
            Logger::error(line("Res Load", "ioErrorHandler", file.error));
            Changed failed;
            for (const auto& [part, handler] : item.handlers) {
                handler->setStateError();
                failed.push_back(handler);
            }
            return finish(false, failed);
        }
        if (isTable(item.entry))
            return applyTexts(item, CsvTable(file.text()));
        if (item.entry.path().ends_with(".swf"))
            return applyLibrary(item, file.data);
        const Value content = ValueMap{{"kind", isSound(item.entry) ? "sound" : "picture"}, {"data", file.data}};
        Changed changed;
        for (const auto& [part, handler] : item.handlers)
            apply(item, part, *handler, content, changed);
        finish(std::ranges::all_of(changed, &IndexedResHandler::available), changed);
    }

    static void apply(const Item& item, const std::string& part, IndexedResHandler& handler, const RawRes& content,
                      Changed& changed) {
        if (item.descriptions)
            handler.setDesc(item.entry.description(*item.descriptions, part).value_or(ValueMap()));
        handler.setRes(content);
        const std::string name = handler.debug_referenceName();
        if (!handler.available())
            Logger::error(line(name, "Error", item.entry.location()));
        else if (isTable(item.entry))
            Logger::info(line("Text Res Load", "OK", name));
        else
            Logger::info(
                line(isSound(item.entry) ? "Sound Res Load" : "Res Load", "OK", name + " -> " + item.entry.location()));
        changed.push_back(&handler);
    }

    // If a description gives the frames of a picture, the picture stays. Any other description is the whole content.
    void applyDescriptions(const Item& item) {
        Changed changed;
        const auto apply = [&](const std::string& part, const Value& desc) {
            IndexedResHandler* handler = handlerFor(item.entry.resourceName(part));
            if (!handler)
                return;
            if (!part.empty() && desc.map().contains("frames"))
                handler->setDesc(desc);
            else
                handler->setDescAsRes(desc);
            Logger::info(line("Meta Load", "OK", handler->debug_referenceName()));
            changed.push_back(handler);
        };
        const std::vector<std::string>& symbols = item.entry.symbols();
        if (item.descriptions && symbols.empty())
            apply("", *item.descriptions);
        for (const std::string& symbol : symbols)
            if (const auto desc = item.entry.description(item.descriptions.value_or(Value()), symbol))
                apply(symbol, *desc);
            else
                Logger::error(line("Meta Load", "Not Found", item.entry.resourceName(), symbol));
        finish(true, changed);
    }

    void applyTexts(const Item& item, const CsvTable& table) {
        Changed changed;
        bool isWhole = true;
        for (const CsvRecord& record : table.records()) {
            const std::string& name = record.front();
            isWhole &= record.size() >= 2;
            if (record.size() < 2)
                Logger::error(line("Wrong csv content", "name: " + name));
            else if (!name.empty() && !name.starts_with('#'))
                if (IndexedResHandler* handler = handlerFor(item.entry.resourceName(name)))
                    apply(item, name, *handler, record[1], changed);
        }
        if (isWhole)
            Logger::info(line("Csv Load", "OK"));
        finish(true, changed);
    }

    void applyLibrary(const Item& item, const Value& data) {
        Value library;
        try {
            library = readAmf3(data.bytes());
        } catch (const DataError& fault) {
            Logger::error(line("Res Load", "ioErrorHandler", fault.what()));
        }
        Changed changed;
        for (const auto& [symbol, handler] : item.handlers) {
            const bool isWhole = symbol.empty() && library.isMap();
            const Value found = find(library, symbol);
            if (found.isNone() && !isWhole)
                Logger::error(line(handler->debug_referenceName(), "Symbol Not Found", symbol));
            apply(item, symbol, *handler, isWhole ? std::make_shared<const BinaryFile>(data) : RawRes(found), changed);
        }
        finish(library.isMap(), changed);
    }

    // Finds a symbol in the library, which has a table for each locale. Any of them will do.
    static Value find(const Value& library, const std::string& symbol) {
        Value found;
        for (const auto& [name, members] : library.map())
            if (members.map().contains(symbol))
                found = members[symbol];
        return found;
    }

    void finish(bool isLoaded, const Changed& changed) {
        m_hasFailed |= !isLoaded;
        if (--m_unfinished == 0)
            complete(changed);
        else
            tellUsers(changed);
    }

    // A handle that is still waiting belongs to an earlier reload, whose file isn't in the list any more.
    void complete(Changed changed = {}) {
        for (IndexedResHandler* handler : std::exchange(m_taken, {}))
            if (handler->valid() && !handler->available()) {
                handler->setStateError();
                handler->checkIfLoaded();
                changed.push_back(handler);
            }
        EventsQueue::instance().post(m_hasFailed ? EvRawLoadComplete::error() : EvRawLoadComplete::ok());
        tellUsers(changed);
    }

    std::string m_rootUrl;
    std::string& m_folder;
    Changed m_taken; // the handles that wait for a file
    std::vector<std::unique_ptr<Item>> m_items;
    std::size_t m_unfinished = 0;
    bool m_hasFailed = false;
    Subscription m_index;
};

RawResManager::RawResManager() = default;
RawResManager::~RawResManager() = default;

void RawResManager::reload(const std::string& rootUrl) {
    m_loading = std::make_unique<Loading>(rootUrl, m_folder, m_loading.get());
}

} // namespace quintfell
