#pragma once

#include "ui/action/ui_action.h"
#include "ui/link/ui_query.h"

#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

namespace quintfell {

// Defines a type of action as a table, similar to LinkType. The key "action" of a description chooses one of the words:
//
//   const ActionType<Medicine*, Query> MedicineAction{
//       .name = "action/medicine",
//       .logName = "MedicineAction",
//       .subject = [](const Query& q) { return entry(q.inventory().medicines(), q.integer("index")); },
//       .missing = [](const Query& q) { q.warn(concat("tool not found: index=", q.integer("index"))); },
//       .words{
//           {"use", [](auto& medicine, const Query& q) { medicine.applyOn(q.selectedCat()); }},
//       },
//   };
//
// The subject is looked up at each run. A word that isn't in the table goes to "run". If there is no "run", a warning
// is logged.
template <class Subject, class Query = UIQuery>
struct ActionType {
    // The table must live as long as the program.
    void registerIn(TypeFactory& factory) const;

    std::string_view name;
    std::string_view logName;
    Subject (*subject)(const Query&) = nullptr;
    void (*missing)(const Query&) = nullptr; // called when there is no subject
    std::vector<UIWord<Subject, const Query>> words;
    typename UIWord<Subject, const Query>::Run run = nullptr; // called for every word that isn't in the table
};

template <class Subject, class Query>
class TableAction final : public UIAction {
public:
    TableAction(const ActionType<Subject, Query>& table, const Archive& archive)
        : UIAction(archive), m_type(table), m_run(findWord(table.words, type(), table.run)) {}

    void execute() const override {
        const Query query(UIQuery::Source{keys(), m_type.logName, "action", type()});
        if (!Query::possible())
            query.logNoGame();
        else if constexpr (std::is_void_v<Subject>)
            m_run(query);
        else if (Subject subject = m_type.subject(query))
            m_run(*subject, query);
        else if (m_type.missing)
            m_type.missing(query);
    }

private:
    const ActionType<Subject, Query>& m_type;
    typename UIWord<Subject, const Query>::Run m_run;
};

template <class Subject, class Query>
void ActionType<Subject, Query>::registerIn(TypeFactory& factory) const {
    debug_typeWords()[name] = {"action", wordsOf(words)};
    factory.add(name, [this](const Archive& archive) {
        return std::unique_ptr<Creatable>(new TableAction<Subject, Query>(*this, archive));
    });
}

} // namespace quintfell
