#include "ui/state/ui_globals_cache.h"

#include "core/logger/logger.h"

namespace quintfell {

static Ref<UIGlobalsCache> currentGlobals;

UIGlobalsCache::OfScreen::OfScreen()
    : avatarOptions{.cache = std::make_shared<ExternalImagesCache>("avatars", 128, 2),
                    .fitInner = true,
                    .outlineColor = 0x000000,
                    .outlineAlpha = 0.57,
                    .outlineWidth = 0} {}

UIGlobalsCache::UIGlobalsCache(UIHost host) : m_host(std::move(host)) {
    if (currentGlobals)
        Logger::error("[UIGlobalsCache] multiple singleton instances");
    currentGlobals = *this;
    m_productsObserver = m_host.productsChanged().addObserver([this] {
        for (auto& [group, scroll] : m_productScrolls)
            scroll.setLength(m_host.countProductsInGroup(group));
    });
}

UIGlobalsCache& UIGlobalsCache::instance() {
    return *currentGlobals;
}

void UIGlobalsCache::reset() {
    m_screen = std::make_unique<OfScreen>();
    m_tooltips.reset();
}

RadioGroup& UIGlobalsCache::getRadioGroup(std::string_view name) {
    return m_screen->radioGroups[std::string(name)];
}

std::string UIGlobalsCache::getInputTextValue(std::string_view name) const {
    const auto text = m_screen->inputTexts.find(name);
    return text == m_screen->inputTexts.end() ? std::string() : text->second;
}

void UIGlobalsCache::setInputTextValue(std::string_view name, std::string_view text) {
    m_screen->inputTexts[std::string(name)] = text;
    m_inputTextChanged.dispatch();
}

ListScrollState& UIGlobalsCache::getPaymentProductsScroll(std::string_view group) {
    const auto [scroll, isNew] = m_productScrolls.try_emplace(std::string(group));
    if (isNew)
        scroll->second.setLength(m_host.countProductsInGroup(group));
    return scroll->second;
}

} // namespace quintfell
