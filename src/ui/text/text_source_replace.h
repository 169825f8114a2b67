#pragma once

#include "display/text/text_source.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A text resource in which placeholders are replaced by the texts of other sources. It is available when all of them
// are.
class TextSourceReplace final : public ITextSource {
public:
    struct ReplacePair {
        std::string key;
        std::shared_ptr<ITextSource> value;
    };

    explicit TextSourceReplace(std::string_view templateId);

    // Puts the same values into another text; no id means none.
    void safeUpdate(std::string_view templateId) { m_template.safeUpdate(templateId); }

    // The value takes the first place of the key, in the text as the earlier values have left it. Who goes on changing
    // the value keeps a share of it.
    void push(std::string key, std::shared_ptr<ITextSource> value);
    void addReplaces(std::vector<ReplacePair> pairs);

    // All changes between the two are told as one. They nest.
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
