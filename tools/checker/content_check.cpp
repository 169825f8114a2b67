#include "tools/checker/content_check.h"

#include "core/text/concat.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/source_node.h"
#include "ui/link/ui_query.h"

#include <algorithm>

namespace quintfell {

static bool isContextEntry(std::string_view text) {
    return text.starts_with('^');
}

ContentCheck::ContentCheck(const ContentTree& tree, const Descriptions& descriptions, std::set<std::string> literals)
    : m_literals(std::move(literals)) {
    for (const SourceFile& file : tree.files())
        if (file.ending == ".skins.yaml")
            for (const auto& [name, skin] : SourceNode::parse(file.path, file.data).entries())
                m_species.insert(name);
    for (const SourceFile& file : tree.files())
        if (file.ending == ".yaml")
            check(descriptions.expand(file));
}

void ContentCheck::blame(const Description& part, std::string_view reason) {
    m_faults.emplace_back(ContentFault(part.file, part.line, reason).what());
}

// Keys are held against the program only beside a type, since a window's own maps may have any.
void ContentCheck::check(const Description& part) {
    const Description* type = part.find("type");
    const std::string name = type ? type->scalar.text() : "";
    const bool isTyped = name.find('/') != std::string::npos;
    if (isTyped)
        checkType(part, name);
    for (const Description& item : part.items) {
        if (isTyped && !item.key.empty() && !isContextEntry(item.key) && !m_literals.contains(item.key))
            blame(item, concat("nothing reads the key '", item.key, "'"));
        check(item);
    }
}

void ContentCheck::checkType(const Description& part, const std::string& type) {
    if (!m_literals.contains(type))
        return blame(*part.find("type"), concat("there is no type '", type, "'"));
    if (const Description* counter = part.find("id"); counter && type == "link/gamestats")
        if (const std::string& id = counter->scalar.text(); !isContextEntry(id) && !m_literals.contains(id))
            blame(*counter, concat("there is no counter '", id, "'"));
    if (const Description* species = part.find("species"); species && species->scalar.isText())
        if (const std::string& name = species->scalar.text(); !isContextEntry(name) && !m_species.contains(name))
            blame(*species, concat("there is no species '", name, "'"));
    const auto table = debug_typeWords().find(type);
    if (table == debug_typeWords().end() || table->second.words.empty())
        return;
    const Description* word = part.find(table->second.key);
    if (word && !isContextEntry(word->scalar.text()) && !std::ranges::count(table->second.words, word->scalar.text()))
        blame(*word, concat("'", type, "' has no ", table->second.key, " '", word->scalar.text(), "'"));
}

} // namespace quintfell
