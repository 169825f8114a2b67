#pragma once

#include "core/events/signal.h"
#include "environment/social/social_request_recipient.h"

#include <set>

namespace quintfell {

// The player's selection in a list of friends.
class SocialRequestSelection {
public:
    IObservable& changed() { return m_changed; }

    const Recipients& list() const { return m_list; }
    bool nonEmpty() const { return !m_list.empty(); }
    RecipientPtr findRecipient(std::int32_t index) const;
    bool isSelected(const RecipientPtr& recipient) const { return m_selected.contains(recipient); }
    bool isAnySelected() const { return !m_selected.empty(); }
    bool isAllSelected() const;
    Recipients buildSelectedList() const;

    // Does nothing for an index outside the list.
    void toggleSelection(std::int32_t index);
    void selectAll();
    void selectNone();
    void updateAndSelectAll(Recipients list);
    void clear() { updateAndSelectAll({}); }

private:
    Recipients m_list;
    std::set<RecipientPtr> m_selected;
    Signal m_changed;
};

} // namespace quintfell
