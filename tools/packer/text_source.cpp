#include "tools/packer/text_source.h"

#include "core/text/concat.h"
#include "tools/packer/source_node.h"

#include <array>

namespace quintfell {

// "dev" is used on devices without a language. Developers can change these texts for their own purposes.
static constexpr std::array<const char*, 2> LOCALES{"en", "dev"};

std::vector<Resource> readTexts(const SourceFile& file, const ResourceContext&) {
    std::vector<Resource> texts;
    for (const auto& [name, node] : SourceNode::parse(file.path, file.data).entries()) {
        if (!node.isScalar())
            node.allowOnly({"en", "dev"});
        for (const char* locale : LOCALES) {
            const std::string text = node.isScalar() ? node.text() : node.text(locale, node.text("en", ""));
            if (text.empty())
                node.fail(concat("'", name, "' has no text in English"));
            texts.push_back({file.id + "_" + name, ValueMap(), text, locale});
        }
    }
    return texts;
}

} // namespace quintfell
