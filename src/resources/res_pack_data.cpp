#include "resources/res_pack_data.h"

#include "core/logger/logger.h"
#include "core/serialization/amf3.h"
#include "core/text/concat.h"
#include "platform/loop/worker.h"
#include "resources/compiled_in_pack.h"
#include "resources/content_reader.h"
#include "resources/res_pack_manager.h"

#include <map>

namespace quintfell {

static void logMissing(const std::string& name, const std::string& className, const std::string& locale) {
    Logger::error(concat("[", className, "][getResByName][no definition in locale '", locale, "'][", name, "]"));
}

ResPackData::ResPackData(const Archive& record)
    : ResPackFileBased(record, record.getIdentifier("format") == "swf" ? "ResPackSwf" : "ResPackAmf"),
      m_tablePrefix(record.getIdentifier("format") == "swf" ? "Embeds_" : "") {}

RawRes ResPackData::getResByName(const std::string& name, const std::string& locale) const {
    const Value& tables = m_tables.byLocale;
    const bool isLibrary = !m_tablePrefix.empty();
    if (tables.isNone() && !isLibrary) {
        Logger::error(concat("[ResPackAmf][getResByName][ pack is not loaded or it is unloaded. state=",
                             static_cast<int>(state()), "]"));
        return {};
    }
    const Value& table = tables[m_tablePrefix + locale];
    const Value& res = table[name];
    const bool isForOtherLocales = isLibrary && !tables.isNone() && table.isNone();
    if (res.isNone() && !isForOtherLocales)
        logMissing(name, className(), locale);
    const auto record = m_tables.records.find(res.bytes().data());
    return record == m_tables.records.end() ? RawRes(res) : RawRes(record->second);
}

void ResPackData::unloadSourceData() {
    m_tables = {};
    ResPackFileBased::unloadSourceData();
}

// Skips records that can't be read. Their handle reads them again when it is needed, and logs the error then.
ResPackData::Tables ResPackData::Tables::read(const Value& file) {
    Tables tables;
    try {
        tables.byLocale = readAmf3(file.bytes());
    } catch (const DataError& fault) {
        tables.error = concat("DataError ", fault.what());
    }
    for (const auto& [locale, table] : tables.byLocale.map())
        for (const auto& [name, res] : table.map())
            if (res.isBytes() && !tables.records.contains(res.bytes().data()))
                if (auto content = tryReadPacked(res.bytes()))
                    tables.records.emplace(res.bytes().data(), std::move(content));
    return tables;
}

void ResPackData::startReadingData(const Value& file) {
    reading() =
        Worker::instance().run([file] { return Tables::read(file); },
                               [this](const Tables& tables) {
                                   ResPackManager::schedulePackReading(reading(), [this, tables] { take(tables); });
                               });
}

void ResPackData::take(Tables tables) {
    if (!tables.error.empty())
        return handleFatalError(tables.error);
    m_tables = std::move(tables);
    fetchComplete();
}

static constexpr std::string_view STATIC_TABLE_PREFIX = "com.brasswick.quintfell.Embeds_";

static const Value& compiledInTables() {
    static const Value tables = compiledInPack().empty() ? Value() : readAmf3(compiledInPack());
    return tables;
}

Value ResPackStatic::index() {
    constexpr int ONLY_PACK = 0;
    std::map<std::string, ValueMap> data;
    std::map<std::string, ValueMap> descriptions;
    for (const auto& [className, members] : compiledInTables().map()) {
        const std::string locale = className.substr(STATIC_TABLE_PREFIX.size());
        for (const auto& [name, content] : members.map()) {
            if (content.isText() || content["data"].isBytes()) // some assets have only a description
                data[name].set(locale, Value::List{ONLY_PACK});
            if (!content["desc"].isNone())
                descriptions[name].set(locale, content["desc"]);
        }
    }
    const Value pack = ValueMap{{"name", "static"}, {"format", "as"}, {"compile", "as"}};
    return ValueMap{{"packs", Value::List{pack}},
                    {"res", ValueMap({data.begin(), data.end()})},
                    {"desc", ValueMap({descriptions.begin(), descriptions.end()})}};
}

ResPackStatic::ResPackStatic(const Archive& record) : ResPack(record, "ResPackStatic") {
    if (record.getIdentifier("compile") == "as")
        setState(STATE_LOADED);
}

RawRes ResPackStatic::getResByName(const std::string& name, const std::string& locale) const {
    const Value& table = compiledInTables()[concat(STATIC_TABLE_PREFIX, locale)];
    const Value& res = table[name];
    if (res.isNone() && !table.isNone())
        logMissing(name, "ResPack", locale);
    return res;
}

} // namespace quintfell
