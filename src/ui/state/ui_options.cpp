#include "ui/state/ui_options.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "display/text/bitmap_label_font.h"
#include "resources/res_pack_manager.h"
#include "ui/link/serialization_context_builder.h"

#include <algorithm>

namespace quintfell {

static int productNumber(int index) {
    return std::clamp(index, 0, 5) + 1;
}

std::string UIOptions::paymentProductImage(int index) {
    return concat("ui_payments_pack", productNumber(index));
}

std::string UIOptions::paymentProductText(int index) {
    return concat("texts_ui_payments_product_coins_", productNumber(index));
}

void UIOptions::readResources() {
    const auto mergeAgain = [this] { mergeAll(); };
    for (std::size_t i = 0; i < RESOURCES.size(); ++i)
        if (IResHandler& resource = ResPackManager::getHandler(RESOURCES[i]); resource.valid())
            resource.acquire(m_listeners[i], mergeAgain, true);
    mergeAll();
}

void UIOptions::mergeAll() {
    for (const Id id : RESOURCES)
        if (const IResHandler& resource = ResPackManager::getHandler(id); resource.available())
            merge(resource.asArchive());
}

void UIOptions::merge(const Archive& archive) {
    for (const Archive& entry : archive.getDescs("skin"))
        if (const Value value = SerializationContextBuilder::readConstant(entry); !value.isNone())
            m_skin.set(entry.getIdentifier("name"), value);

    const Archive button = archive.getDesc("button");
    m_button = {button.getString("sound", m_button.sound), button.getString("push", m_button.push),
                button.getString("pop", m_button.pop), button.getString("hover", m_button.hover)};

    const Archive window = archive.getDesc("window");
    m_window = {window.getString("openSound", m_window.openSound),
                window.getNumber("faderAlphaLight", m_window.faderAlphaLight),
                window.getNumber("faderAlphaNormal", m_window.faderAlphaNormal),
                toUInt32(window.getNumber("faderColor", m_window.faderColor))};

    if (!archive.hasKey("fonts"))
        return;
    m_fonts.clear();
    for (const Archive& font : archive.getDescs("fonts"))
        m_fonts[font.getString("name")] = std::make_shared<BitmapLabelFont>(font.getString("conf"));
}

std::shared_ptr<BitmapLabelFont> UIOptions::getFont(std::string_view name) const {
    auto font = m_fonts.find(name);
    if (font == m_fonts.end()) {
        Logger::error(concat("[UIOptions][Font not found: ", name, "]"));
        font = m_fonts.find("dummy");
    }
    return font == m_fonts.end() ? nullptr : font->second;
}

} // namespace quintfell
