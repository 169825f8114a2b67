/*
 * Splits the entries of a list into constants, which are read once in the constructor, and entries
 * with links, which are kept and evaluated anew in each call of build. One builder can therefore
 * make several contexts, each with the results of that moment. Entries that fit neither kind are
 * logged and left out.
 */
#include "ui/link/serialization_context_builder.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/text/object_name.h"
#include "ui/link/ui_link.h"

namespace quintfell {

// Returns the name of the data's type, such as "UIColor".
static std::string kindName(const UIData& data) {
    return std::visit([](const auto& item) { return shortClassName(item); }, data);
}

Value SerializationContextBuilder::readConstant(const Archive& entry) {
    if (entry.hasKey("number"))
        return entry.getNumber("number");
    if (entry.hasKey("string"))
        return entry.getString("string");
    // The null value tells the constructor that the entry is no constant, so that it looks for
    // "links" instead.
    return entry.hasKey("boolean") ? Value(entry.getBool("boolean")) : Value();
}

SerializationContextBuilder::SerializationContextBuilder(const Archive& archive, std::string_view key) {
    ValueMap constants;
    // A constant takes precedence: if an entry has both a "number" and "links", its links are
    // never evaluated.
    for (const Archive& entry : archive.getDescs(key)) {
        const std::string name = entry.getIdentifier("name");
        if (name.empty())
            Logger::warning("[SerializationContextBuilder][create] unnamed entry");
        else if (const Value constant = readConstant(entry); !constant.isNone())
            constants.set(name, constant);
        else if (entry.hasKey("links"))
            m_valueLinks.push_back({name, entry});
        else
            Logger::warning("[SerializationContextBuilder][create] unexpected context value for name: " + name);
    }
    // Takes over the context of the archive but none of its own keys.
    m_constants = Archive({}, archive).with(constants);
}

Archive SerializationContextBuilder::build() const {
    ValueMap values;
    for (const auto& [name, entry] : m_valueLinks) {
        const UIControlState state = UILink::getListState(entry, "links");
        // Results are set in turn under the same name. If the links report nothing, this loop adds
        // no value for it.
        for (const UIData& data : state.data()) {
            if (const auto* text = std::get_if<std::string>(&data))
                values.set(name, *text);
            else if (const auto* number = std::get_if<double>(&data))
                values.set(name, *number);
            else if (const auto* truth = std::get_if<bool>(&data))
                values.set(name, *truth);
            else
                Logger::warning(concat("[SerializationContextBuilder][build] unexpected data type from '", name,
                                       "' link: ", kindName(data)));
        }
    }
    return m_constants.with(values);
}

} // namespace quintfell
