#pragma once

#include "core/collection/entry.h"
#include "ui/link/ui_link.h"

#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace quintfell {

class UIContext;
class UIDispatcher;
struct UIHost;

// What a row in the table of a link or an action is given: the keys of its description, and for a link the means to
// answer. An action's rows are given it const, since they have nobody to answer. Tables that need more to look at name
// a class derived from this one, whose possible() says whether that is there.
class UIQuery {
public:
    // A link that is made has no state to answer into yet; an action has neither link nor state.
    struct Source {
        const Archive& keys;
        std::string_view logName;
        std::string_view wordKey;
        std::string_view word;
        UILink* link = nullptr;
        UIControlState* state = nullptr;
    };

    static bool possible() { return true; }

    explicit UIQuery(const Source& source) : m_source(source) {}

    const Archive& keys() const { return m_source.keys; }
    bool boolean(std::string_view key, bool otherwise = false) const { return keys().getBool(key, otherwise); }
    int integer(std::string_view key, int otherwise = 0) const { return keys().getInteger(key, otherwise); }
    double number(std::string_view key, double otherwise = 0) const { return keys().getNumber(key, otherwise); }
    std::string text(std::string_view key, std::string_view otherwise = {}) const;

    // The "parameter" of a link, the "action" of an action.
    std::string_view word() const { return m_source.word; }

    UIDispatcher& windows() const;
    const UIHost& host() const;

    // Logs the text behind the name of the type: "[UILinkMerge] text".
    void warn(std::string_view text) const;
    void warnUnknownWord() const;
    void logNoGame() const;

    // For a link's "watch".
    void watch(std::derived_from<IObservable> auto&... observables) { (m_source.link->watch(observables), ...); }
    UILink& link() { return *m_source.link; }

    // For a link's words.
    void push(auto&& data) { m_source.state->pushData(std::forward<decltype(data)>(data)); }
    void vote(bool holds);
    void vote(const VoteKeys& keys, bool holds) { m_source.state->vote(keys, holds); }

    // One of the description's "variants".
    void pushVariant(int index);

    // The first variant is for false, the second for true. A description may do without any.
    void voteWithVariant(bool holds);

    UIControlState& state() { return *m_source.state; }

private:
    Source m_source;
};

// For the tables that look at the game as far as the interface knows it. The error screen has none.
class ContextQuery : public UIQuery {
public:
    using UIQuery::UIQuery;

    static bool possible();
    UIContext& context() const;
};

// A row of such a table: a word, and what is done for it. Subject is what the type finds first and all its words are
// about: a pointer, an optional or the like, which may be empty. With void there is none. Query is const for an action.
template <class Subject, class Query>
struct UIWord {
    using Run = void (*)(std::remove_reference_t<decltype(*std::declval<Subject&>())>& subject, Query& query);

    std::string_view word;
    Run run;
};

template <class Query>
struct UIWord<void, Query> {
    using Run = void (*)(Query& query);

    std::string_view word;
    Run run;
};

std::vector<std::string_view> wordsOf(const auto& table) {
    std::vector<std::string_view> words;
    words.reserve(table.size());
    for (const auto& row : table)
        words.push_back(row.word);
    return words;
}

// The words that content may write for a type of link or action, and the key under which it does. Without any the type
// has none, or takes every text.
struct TypeWords {
    std::string_view key;
    std::vector<std::string_view> words;
};

// By the names of the types, for the checks and the lists that are made of all content. The log tells of an unknown
// word only when its link is asked or its action runs.
std::map<std::string_view, TypeWords>& debug_typeWords();

// What is done for a word: its row, else what the type does for all other words, else a warning.
template <class Subject, class Query>
typename UIWord<Subject, Query>::Run findWord(const std::vector<UIWord<Subject, Query>>& words, std::string_view word,
                                              typename UIWord<Subject, Query>::Run otherwise) {
    for (const auto& row : words)
        if (row.word == word)
            return row.run;
    if (otherwise)
        return otherwise;
    if constexpr (std::is_void_v<Subject>)
        return [](Query& query) { query.warnUnknownWord(); };
    else
        return [](auto&, Query& query) { query.warnUnknownWord(); };
}

// Registers tables of links and of actions.
void registerTables(TypeFactory& factory, const auto&... types) {
    (types.registerIn(factory), ...);
}

} // namespace quintfell
