#include "resources/res_pack_data.h"

#include "core/logger/logger.h"
#include "core/serialization/amf3.h"
#include "core/text/concat.h"
#include "resources/compiled_in_pack.h"

#include <map>

namespace quintfell {

static Value findIn(const Value& table, const std::string& name, const std::string& className,
                    const std::string& locale) {
    const Value& res = table[name];
    if (res.isNone())
        Logger::error(concat("[", className, "][getResByName][no definition in locale '", locale, "'][", name, "]"));
    return res;
}

ResPackData::ResPackData(const Archive& record)
    : ResPackFileBased(record, record.getIdentifier("format") == "swf" ? "ResPackSwf" : "ResPackAmf"),
      m_tablePrefix(record.getIdentifier("format") == "swf" ? "Embeds_" : "") {}

RawRes ResPackData::getResByName(const std::string& name, const std::string& locale) const {
    return findIn(m_tables[m_tablePrefix + locale], name, className(), locale);
}

void ResPackData::unloadSourceData() {
    m_tables = {};
    ResPackFileBased::unloadSourceData();
}

void ResPackData::startReadingData(const Value& file) {
    try {
        m_tables = readAmf3(file.bytes());
    } catch (const DataError& fault) {
        return handleFatalError(fault.what());
    }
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
            if (content.isText() || content["data"].isBytes()) // of some, the description is all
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
    return findIn(compiledInTables()[concat(STATIC_TABLE_PREFIX, locale)], name, "ResPack", locale);
}

} // namespace quintfell
