#include "tools/checker/content_check.h"

#include "core/text/concat.h"
#include "core/text/string_utils.h"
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
    for (const SourceFile& file : tree.files()) {
        m_names.insert(file.id);
        if (file.ending == ".skins.yaml")
            for (const auto& [name, skin] : SourceNode::parse(file.path, file.data).entries())
                m_species.insert(name);
    }
    m_names.insert(m_species.begin(), m_species.end());
    for (const SourceFile& file : tree.files())
        if (file.ending == ".yaml")
            check(descriptions.expand(file));
}

void ContentCheck::checkNumbers(const Description& numbers, const std::set<std::string>& sandboxLiterals) {
    for (const std::string& path : sandboxLiterals)
        for (std::string& key : StringUtils::split(path, '.'))
            m_literals.insert(std::move(key));
    for (const char* table : {"goods", "products", "stories"})
        if (const Description* named = numbers.find(table))
            for (const Description& entry : named->items)
                m_literals.insert(entry.key);
    check(numbers);
    checkWords(numbers);
}

// Checks each word of the numbers, such as a species, a style or a deed.
void ContentCheck::checkWords(const Description& part) {
    static const std::set<std::string_view> FREE{"people", "stories", "tags"}; // what stands there is up to the author
    for (const Description& item : part.items)
        if (!FREE.contains(item.key))
            checkWords(item);
    const std::string& word = part.scalar.text();
    if (!word.empty() && !m_names.contains(word) && !m_literals.contains(word))
        blame(part, concat("nobody knows '", word, "'"));
}

void ContentCheck::blame(const Description& part, std::string_view reason) {
    m_faults.emplace_back(ContentFault(part.file, part.line, reason).what());
}

// Returns whether the word must be the name of a type or a counter. These contain a "/", but so do some names that
// windows define themselves.
static bool namesSomethingOfTheProgram(const Description& item) {
    static const std::set<std::string_view> OWN{"group", "name", "signal", "sizename", "sourceSize"};
    return !item.isQuoted && item.scalar.text().find('/') != std::string::npos && !OWN.contains(item.key);
}

void ContentCheck::check(const Description& part) {
    if (const Description* type = part.find("type"))
        checkType(part, type->scalar.text());
    for (const Description& item : part.items) {
        if (!item.key.empty() && !isContextEntry(item.key) && !m_literals.contains(item.key))
            blame(item, concat("nothing reads the key '", item.key, "'"));
        if (namesSomethingOfTheProgram(item) && !m_literals.contains(item.scalar.text()))
            blame(item, concat("the program knows no '", item.scalar.text(), "'"));
        check(item);
    }
}

void ContentCheck::checkType(const Description& part, const std::string& type) {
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
