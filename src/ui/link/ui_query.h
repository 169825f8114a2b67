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

// The argument for the functions in the table of a link or an action. It gives access to the keys of the description.
// For a link it also has the functions to push data and to vote; an action gets it as const and can't use these. Tables
// that need more, such as the game, use a derived class. Its function possible() tells whether that is available.
class UIQuery {
public:
    // While a link is being made there is no state yet. For an action there is neither a link nor a state.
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

    // The value of the key that chooses the word. For an action the key is "action". For a link it is the `wordKey` of
    // its type, mostly "parameter".
    std::string_view word() const { return m_source.word; }

    UIDispatcher& windows() const;
    const UIHost& host() const;

    // Logs a warning with the name of the type, such as "[UILinkMerge] text".
    void warn(std::string_view text) const;
    void warnUnknownWord() const;
    void logNoGame() const;

    // Observes the signals. For the "watch" function of a link.
    void watch(std::derived_from<IObservable> auto&... observables) { (m_source.link->watch(observables), ...); }
    UILink& link() { return *m_source.link; }

    // Pushes data to the control. For the words of a link.
    void push(auto&& data) { m_source.state->pushData(std::forward<decltype(data)>(data)); }
    void vote(bool holds);
    void vote(const VoteKeys& keys, bool holds) { m_source.state->vote(keys, holds); }

    // Pushes one of the description's "variants".
    void pushVariant(int index);

    // Votes, and pushes the first variant for false or the second one for true. The description may have no variants.
    void voteWithVariant(bool holds);

    UIControlState& state() { return *m_source.state; }

private:
    Source m_source;
};

// For tables that only need the UIContext of the game. The error screen has none.
class ContextQuery : public UIQuery {
public:
    using UIQuery::UIQuery;

    static bool possible();
    UIContext& context() const;
};

// A row in the table of a link or an action: a word and its function. The Subject is the object that the type looks up
// first and passes to the functions of all its words. It is a pointer, an optional or something similar, and may be
// empty. With void there is no subject. For an action, Query is const.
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

// The words that content can use with a type of link or action, and the key for them. The list is empty if the type
// doesn't name its words.
struct TypeWords {
    std::string_view key;
    std::vector<std::string_view> words;
};

// The words of all types, for tools that check the content. In the game, an unknown word is only logged when its link
// is evaluated or its action runs.
std::map<std::string_view, TypeWords>& debug_typeWords();

// Returns the function for a word: that of its row, or else the type's function for all other words. If there is
// neither, returns a function that logs a warning.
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
