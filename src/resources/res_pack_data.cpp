#include "resources/res_pack_data.h"

#include "core/logger/logger.h"
#include "core/serialization/amf3.h"
#include "core/text/concat.h"
#include "resources/compiled_in_pack.h"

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
      m_tablePrefix(className() == "ResPackSwf" ? "Embeds_" : "") {}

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

static const Value& compiledInTables() {
    static const Value tables = compiledInPack().empty() ? Value() : readAmf3(compiledInPack());
    return tables;
}

ResPackStatic::ResPackStatic(const Archive& record) : ResPack(record, "ResPackStatic") {
    if (record.getIdentifier("compile") == "as")
        setState(STATE_LOADED);
}

RawRes ResPackStatic::getResByName(const std::string& name, const std::string& locale) const {
    return findIn(compiledInTables()["com.brasswick.quintfell.Embeds_" + locale], name, className(), locale);
}

} // namespace quintfell
