#include "core/scripts/juggler.h"

#include "core/text/concat.h"

#include <iterator>

namespace quintfell {

void Juggler::tick() {
    m_items.insert(m_items.end(), std::make_move_iterator(m_newItems.begin()),
                   std::make_move_iterator(m_newItems.end()));
    m_newItems.clear();

    // The last item moves to the place of a finished one. It isn't skipped, because the loop runs backwards.
    const Ref<Juggler> self = this;
    for (std::size_t i = m_items.size(); i-- > 0;) {
        const std::shared_ptr<IAnimable> item = m_items[i];
        const bool isFinished = item->tick();
        if (isFinished && self)
            item->done();
        if (!self)
            return;
        if (isFinished) {
            std::swap(m_items[i], m_items.back());
            m_items.pop_back();
        }
    }
    m_tickSignal.dispatch();
}

std::string Juggler::debug_report() const {
    return reportInstance("Juggler", m_items.size(), m_newItems.size());
}

} // namespace quintfell
