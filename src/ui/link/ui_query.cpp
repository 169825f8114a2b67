#include "ui/link/ui_query.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

std::string UIQuery::text(std::string_view key, std::string_view otherwise) const {
    return keys().getString(key, otherwise);
}

void UIQuery::warn(std::string_view text) const {
    Logger::warning(concat("[", m_source.logName, "] ", text));
}

void UIQuery::vote(bool holds) {
    vote(VoteKeys::create(keys()), holds);
}

void UIQuery::pushVariant(int index) {
    if (const VariantList variants(m_source.logName, keys()); variants.nonEmpty())
        variants.pushByIndex(index, state());
}

bool ContextQuery::possible() {
    return UIDispatcher::currentContext() != nullptr;
}

UIContext& ContextQuery::context() const {
    return *UIDispatcher::currentContext();
}

} // namespace quintfell
