#pragma once

#include "display/text/text_source.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A text resource in which keys are replaced by the texts of other sources. It is available when the resource and all
// these sources are.
class TextSourceReplace final : public ITextSource {
public:
    struct ReplacePair {
        std::string key;
        std::shared_ptr<ITextSource> value;
    };

    explicit TextSourceReplace(std::string_view templateId);

    // Uses the same values with another text resource. An empty id means none.
    void safeUpdate(std::string_view templateId) { m_template.safeUpdate(templateId); }

    // Adds a value, which replaces the first occurrence of the key in the text that the earlier values have produced.
    // To change the value later, keep the pointer.
    void push(std::string key, std::shared_ptr<ITextSource> value);
    void addReplaces(std::vector<ReplacePair> pairs);

    // Changes between these two calls are reported only once. The calls can be nested.
    void beginUpdate() { ++m_updateDepth; }
    void endUpdate();

    std::string text() const override;
    bool available() const override;

private:
    void follow(ITextSource& source);

    TextSourceResource m_template;
    std::vector<ReplacePair> m_replacedParts;
    int m_updateDepth = 0;
    bool m_updatedWhileBatch = false;
    std::vector<Subscription> m_listeners;
};

} // namespace quintfell
