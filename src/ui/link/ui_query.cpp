/*
 * Provides the helpers that the functions in link and action tables call to read keys, log under
 * the type's name, and turn a boolean or an index into votes and data. Votes and pushes write
 * through the state in m_source, so they need a source that has one. ContextQuery::possible() must
 * have returned true before context() is used, which dereferences the pointer unchecked.
 */
#include "ui/link/ui_query.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

std::string UIQuery::text(std::string_view key, std::string_view otherwise) const {
    return keys().getString(key, otherwise);
}

UIDispatcher& UIQuery::windows() const {
    return *Ref<UIDispatcher>(UIDispatcher::instance());
}

const UIHost& UIQuery::host() const {
    return UIGlobalsCache::instance().host();
}

void UIQuery::warn(std::string_view text) const {
    Logger::warning(concat("[", m_source.logName, "] ", text));
}

void UIQuery::warnUnknownWord() const {
    warn(concat("unknown ", m_source.wordKey, ": ", m_source.word));
}

void UIQuery::logNoGame() const {
    Logger::error(concat("[", m_source.logName, "] needs a game, and this screen has none"));
}

void UIQuery::vote(bool holds) {
    vote(VoteKeys::create(keys()), holds);
}

void UIQuery::pushVariant(int index) {
    VariantList(m_source.logName, keys()).pushByIndex(index, state());
}

void UIQuery::voteWithVariant(bool holds) {
    // Variants are optional here, and without this check pushByIndex() would log a warning at each
    // evaluation.
    if (VariantList(m_source.logName, keys()).nonEmpty())
        pushVariant(holds ? 1 : 0);
    vote(holds);
}

bool ContextQuery::possible() {
    return UIDispatcher::currentContext() != nullptr;
}

UIContext& ContextQuery::context() const {
    return *UIDispatcher::currentContext();
}

std::map<std::string_view, TypeWords>& debug_typeWords() {
    // Created on the first call, so it can be filled during static initialisation in any order.
    // The keys are views: the names must outlive the map.
    static std::map<std::string_view, TypeWords> types;
    return types;
}

} // namespace quintfell
