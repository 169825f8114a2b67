#include "environment/social/social_request_selection.h"

#include <algorithm>
#include <iterator>
#include <map>

namespace quintfell {

RecipientPtr SocialRequestSelection::findRecipient(std::int32_t index) const {
    return index >= 0 && index < std::ssize(m_list) ? m_list[static_cast<std::size_t>(index)] : nullptr;
}

bool SocialRequestSelection::isAllSelected() const {
    return m_selected.size() >= m_list.size();
}

Recipients SocialRequestSelection::buildSelectedList() const {
    Recipients selected;
    std::ranges::copy_if(m_list, std::back_inserter(selected), [this](const auto& each) { return isSelected(each); });
    return selected;
}

void SocialRequestSelection::toggleSelection(std::int32_t index) {
    const RecipientPtr recipient = findRecipient(index);
    if (!recipient)
        return;
    if (m_selected.erase(recipient) == 0)
        m_selected.insert(recipient);
    m_changed.dispatch();
}

void SocialRequestSelection::selectAll() {
    m_selected = {m_list.begin(), m_list.end()};
    m_changed.dispatch();
}

void SocialRequestSelection::selectNone() {
    m_selected.clear();
    m_changed.dispatch();
}

// A refreshed list has the same people as new objects. Whoever was left out stays so, because the player may be
// choosing while the list arrives. After a sending, the rest of the same list is selected.
void SocialRequestSelection::updateAndSelectAll(Recipients list) {
    std::map<std::string, RecipientPtr> leftOut;
    for (const RecipientPtr& known : m_list)
        if (!isSelected(known))
            leftOut.emplace(known->socialToken, known);
    m_list = std::move(list);
    m_selected = {m_list.begin(), m_list.end()};
    std::erase_if(m_selected, [&](const RecipientPtr& fresh) {
        const auto known = leftOut.find(fresh->socialToken);
        return known != leftOut.end() && known->second != fresh;
    });
    m_changed.dispatch();
}

} // namespace quintfell
