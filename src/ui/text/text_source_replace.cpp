#include "ui/text/text_source_replace.h"

#include <algorithm>
#include <utility>

namespace quintfell {

TextSourceReplace::TextSourceReplace(std::string_view templateId) : m_template(templateId) {
    follow(m_template);
}

void TextSourceReplace::push(std::string key, std::shared_ptr<ITextSource> value) {
    follow(*value);
    m_replacedParts.push_back({std::move(key), std::move(value)});
}

void TextSourceReplace::addReplaces(std::vector<ReplacePair> pairs) {
    for (ReplacePair& pair : pairs)
        push(std::move(pair.key), std::move(pair.value));
}

void TextSourceReplace::follow(ITextSource& source) {
    m_listeners.push_back(source.setUpdateCallback([this] {
        if (m_updateDepth > 0)
            m_updatedWhileBatch = true;
        else
            doCallback();
    }));
}

void TextSourceReplace::endUpdate() {
    if (--m_updateDepth == 0 && std::exchange(m_updatedWhileBatch, false))
        doCallback();
}

std::string TextSourceReplace::text() const {
    if (!available())
        return {};
    std::string text = m_template.text();
    for (const auto& [key, value] : m_replacedParts)
        if (const std::size_t place = text.find(key); place != std::string::npos)
            text.replace(place, key.size(), value->text());
    return text;
}

bool TextSourceReplace::available() const {
    return m_template.available() &&
           std::ranges::all_of(m_replacedParts, [](const ReplacePair& pair) { return pair.value->available(); });
}

} // namespace quintfell
