#pragma once

#include "ui/action/ui_action.h"
#include "ui/link/ui_query.h"

#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

namespace quintfell {

// A type of action as a table, in the manner of a LinkType. The "action" of a description chooses one of its words:
//
//   const ActionType<Medicine*, Query> MedicineAction{
//       .name = "action/medicine",
//       .logName = "MedicineAction",
//       .subject = [](Query& q) { return entry(q.inventory().medicines(), q.integer("index")); },
//       .missing = [](Query& q) { q.warn(concat("tool not found: index=", q.integer("index"))); },
//       .words = {
//           {"use", [](auto& medicine, Query& q) { medicine.applyOn(q.selectedCat()); }},
//       }};
//
// The subject is asked for at each run. A word that the table lacks is a warning.
template <class Subject, class Query = UIQuery>
struct ActionType {
    // The table must live as long as the program.
    void registerIn(TypeFactory& factory) const;

    std::string_view name;
    std::string_view logName;
    Subject (*subject)(Query&) = nullptr;
    void (*missing)(Query&) = nullptr; // when there is no subject
    std::vector<UIWord<Subject, Query>> words;
    void (*run)(Query&) = nullptr; // in place of all words, for a type that does only one thing
};

// What the actions of all tables share.
class TableActionBase : public UIAction {
protected:
    TableActionBase(const Archive& archive, std::string_view logName) : UIAction(archive), m_logName(logName) {}

    UIQuery::Source source() const { return {keys(), m_logName}; }
    void logNoGame() const;
    void logUnknownAction() const;

private:
    std::string_view m_logName;
};

template <class Subject, class Query>
class TableAction final : public TableActionBase {
public:
    TableAction(const ActionType<Subject, Query>& table, const Archive& archive)
        : TableActionBase(archive, table.logName), m_type(table), m_word(findWord(table.words, type())) {}

    void execute() const override {
        if (!Query::possible())
            return logNoGame();
        Query query(source());
        if (m_type.run)
            m_type.run(query);
        else if constexpr (std::is_void_v<Subject>)
            run(query);
        else if (Subject subject = m_type.subject(query))
            run(*subject, query);
        else if (m_type.missing)
            m_type.missing(query);
    }

private:
    void run(auto&... arguments) const {
        if (m_word)
            m_word->run(arguments...);
        else
            logUnknownAction();
    }

    const ActionType<Subject, Query>& m_type;
    const UIWord<Subject, Query>* m_word;
};

template <class Subject, class Query>
void ActionType<Subject, Query>::registerIn(TypeFactory& factory) const {
    factory.add(name, [this](const Archive& archive) {
        return std::unique_ptr<Creatable>(new TableAction<Subject, Query>(*this, archive));
    });
}

} // namespace quintfell
