#pragma once

#include "ui/link/ui_query.h"

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace quintfell {

// A type of link as a table. The "parameter" of a description chooses one of its words:
//
//   const LinkType<const Medicine*, Query> UILinkMedicine{
//       .name = "link/medicine",
//       .logName = "UILinkMedicine",
//       .watch = [](Query& q) { q.watch(q.inventory().changed()); },
//       .subject = [](Query& q) { return entry(q.inventory().medicines(), q.integer("index")); },
//       .words = {
//           {"isEmpty", [](auto& medicine, Query& q) { q.vote(medicine.num() == 0); }},
//           {"icon56", [](auto& medicine, Query& q) { q.push(medicine.icon56()); }},
//       }};
//
// The subject is asked for afresh in every pass. Without a word the link votes on whether there is one; with a word and
// no subject it says nothing. A word that the table lacks is a warning.
template <class Subject, class Query = UIQuery>
struct LinkType {
    // The table must live as long as the program.
    void registerIn(TypeFactory& factory) const;

    std::string_view name;
    std::string_view logName;
    void (*watch)(Query&) = nullptr;
    Subject (*subject)(Query&) = nullptr;
    std::vector<UIWord<Subject, Query>> words;
    void (*answer)(Query&) = nullptr; // in place of all words, for a type that has only one thing to say
};

// What the links of all tables share.
class TableLinkBase : public UILink {
protected:
    TableLinkBase(const Archive& archive, std::string_view logName);

    UIQuery::Source source(UIControlState* state) { return {m_keys, m_logName, this, state}; }
    const std::string& parameter() const { return m_parameter; }
    void logNoGame() const;
    void logUnknownParameter() const;

private:
    Archive m_keys;
    std::string_view m_logName;
    std::string m_parameter;
};

template <class Subject, class Query>
class TableLink final : public TableLinkBase {
public:
    TableLink(const LinkType<Subject, Query>& type, const Archive& archive)
        : TableLinkBase(archive, type.logName), m_type(type), m_word(findWord(type.words, parameter())) {
        Query query(source(nullptr));
        if (!Query::possible())
            logNoGame();
        else if (type.watch)
            type.watch(query);
    }

    void getState(UIControlState& state) override {
        if (!Query::possible())
            return;
        Query query(source(&state));
        if (m_type.answer)
            m_type.answer(query);
        else if constexpr (std::is_void_v<Subject>)
            run(query);
        else if (Subject subject = m_type.subject(query); parameter().empty())
            query.vote(static_cast<bool>(subject));
        else if (subject)
            run(*subject, query);
    }

private:
    void run(auto&... arguments) {
        if (m_word)
            m_word->run(arguments...);
        else
            logUnknownParameter();
    }

    const LinkType<Subject, Query>& m_type;
    const UIWord<Subject, Query>* m_word;
};

template <class Subject, class Query>
void LinkType<Subject, Query>::registerIn(TypeFactory& factory) const {
    factory.add(name, [this](const Archive& archive) {
        return std::unique_ptr<Creatable>(new TableLink<Subject, Query>(*this, archive));
    });
}

} // namespace quintfell
