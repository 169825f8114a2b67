#pragma once

#include "ui/link/ui_query.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace quintfell {

// Defines a type of link as a table. The key "parameter" of a description chooses one of the words:
//
//   const LinkType<const Medicine*, Query> UILinkMedicine{
//       .name = "link/medicine",
//       .logName = "UILinkMedicine",
//       .watch = [](Query& q) { q.watch(q.inventory().changed()); },
//       .subject = [](const Query& q) { return entry(q.inventory().medicines(), q.integer("index")); },
//       .words{
//           {"isEmpty", [](auto& medicine, Query& q) { q.vote(medicine.num() == 0); }},
//           {"icon56", [](auto& medicine, Query& q) { q.push(medicine.icon56()); }},
//       },
//   };
//
// The subject is looked up in every pass. A link without a word votes on whether there is a subject. A link with a word
// but without a subject only calls "missing". A word that isn't in the table goes to "answer". If there is no "answer",
// a warning is logged.
template <class Subject, class Query = UIQuery>
struct LinkType {
    // The table must live as long as the program.
    void registerIn(TypeFactory& factory) const;

    std::string_view name;
    std::string_view logName;
    std::string_view wordKey = "parameter";
    void (*watch)(Query&) = nullptr;
    Subject (*subject)(const Query&) = nullptr;
    void (*missing)(Query&) = nullptr; // called if there is a word but no subject
    std::vector<UIWord<Subject, Query>> words;
    typename UIWord<Subject, Query>::Run answer = nullptr; // called for every word that isn't in the table
};

// Defines a type of link that has a state. The class Link has a constructor with a query, in which it observes its
// signals, and a function answer(Query&). It isn't used if the query isn't possible, for example without a game.
template <class Link, class Query = UIQuery>
struct LinkClass {
    void registerIn(TypeFactory& factory) const;

    std::string_view name;
    std::string_view logName;
    std::string_view wordKey = "parameter";
    std::vector<std::string_view> words; // the words that Link accepts
};

// The link for both kinds of types. It makes the queries for its Link.
template <class Link, class Query>
class QueryingLink final : public UILink {
public:
    QueryingLink(const Archive& archive, std::string_view logName, std::string_view wordKey, const auto&... arguments)
        : m_keys(archive), m_logName(logName), m_wordKey(wordKey), m_word(archive.getString(wordKey)) {
        Query query(source(nullptr));
        if (Query::possible())
            m_link.emplace(query, arguments...);
        else
            query.logNoGame();
    }

    void getState(UIControlState& state) override {
        Query query(source(&state));
        if (m_link && Query::possible())
            m_link->answer(query);
    }

private:
    UIQuery::Source source(UIControlState* state) { return {m_keys, m_logName, m_wordKey, m_word, this, state}; }

    Archive m_keys;
    std::string_view m_logName;
    std::string_view m_wordKey;
    std::string m_word;
    std::optional<Link> m_link;
};

template <class Subject, class Query>
class TableLink {
public:
    TableLink(Query& query, const LinkType<Subject, Query>& type)
        : m_type(type), m_run(findWord(type.words, query.word(), type.answer)) {
        if (type.watch)
            type.watch(query);
    }

    void answer(Query& query) const {
        if constexpr (std::is_void_v<Subject>)
            m_run(query);
        else if (Subject subject = m_type.subject(query); query.word().empty())
            query.vote(static_cast<bool>(subject));
        else if (subject)
            m_run(*subject, query);
        else if (m_type.missing)
            m_type.missing(query);
    }

private:
    const LinkType<Subject, Query>& m_type;
    typename UIWord<Subject, Query>::Run m_run;
};

template <class Subject, class Query>
void LinkType<Subject, Query>::registerIn(TypeFactory& factory) const {
    debug_typeWords()[name] = {wordKey, wordsOf(words)};
    factory.add(name, [this](const Archive& archive) {
        return std::unique_ptr<Creatable>(
            new QueryingLink<TableLink<Subject, Query>, Query>(archive, logName, wordKey, *this));
    });
}

template <class Link, class Query>
void LinkClass<Link, Query>::registerIn(TypeFactory& factory) const {
    debug_typeWords()[name] = {wordKey, words};
    factory.add(name, [logName = logName, wordKey = wordKey](const Archive& archive) {
        return std::unique_ptr<Creatable>(new QueryingLink<Link, Query>(archive, logName, wordKey));
    });
}

} // namespace quintfell
