#pragma once

#include "core/collection/entry.h"
#include "ui/link/ui_link.h"

#include <string>
#include <string_view>

namespace quintfell {

class UIContext;

// What a row in the table of a link or an action is given: the keys of its description, and for a link the means to
// answer. Tables that need more to look at name a class derived from this one, whose possible() says whether that is
// there.
class UIQuery {
public:
    // A link that is made has no state to answer into yet; an action has neither link nor state.
    struct Source {
        const Archive& keys;
        std::string_view logName;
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

    // Logs the text behind the name of the type: "[UILinkMerge] text".
    void warn(std::string_view text) const;

    // For a link's "watch".
    void watch(std::derived_from<IObservable> auto&... observables) { (m_source.link->watch(observables), ...); }
    UILink& link() const { return *m_source.link; }

    // For a link's words.
    void push(auto&& data) { m_source.state->pushData(std::forward<decltype(data)>(data)); }
    void vote(bool holds);
    void vote(const VoteKeys& keys, bool holds) { m_source.state->vote(keys, holds); }

    // One of the description's "variants"; nothing when it has none.
    void pushVariant(int index);

    UIControlState& state() const { return *m_source.state; }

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
// about: a pointer, an optional or the like, which may be empty. With void there is none.
template <class Subject, class Query>
struct UIWord {
    std::string_view word;
    void (*run)(std::remove_reference_t<decltype(*std::declval<Subject&>())>& subject, Query& query);
};

template <class Query>
struct UIWord<void, Query> {
    std::string_view word;
    void (*run)(Query& query);
};

template <class Word>
const Word* findWord(const std::vector<Word>& words, std::string_view word) {
    for (const Word& row : words)
        if (row.word == word)
            return &row;
    return nullptr;
}

// Registers tables of links and of actions.
void registerTables(TypeFactory& factory, const auto&... types) {
    (types.registerIn(factory), ...);
}

} // namespace quintfell
