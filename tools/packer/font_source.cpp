#include "tools/packer/font_source.h"

#include "core/text/concat.h"
#include "tools/packer/source_node.h"

#include <fontconfig/fontconfig.h>

#include <memory>

namespace quintfell {

// Returns the file of a font, or an empty text if it isn't installed. Compares the names, because the library returns
// the closest match, which may belong to another family.
static std::string findFontFile(const std::string& family, const std::string& style) {
    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> wanted(
        FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, family.c_str(), FC_STYLE, FcTypeString, style.c_str(),
                       nullptr),
        FcPatternDestroy);
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result = FcResultNoMatch;
    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> match(FcFontMatch(nullptr, wanted.get(), &result),
                                                                        FcPatternDestroy);
    const auto text = [&](const char* property) {
        FcChar8* value = nullptr;
        const bool isThere = match && FcPatternGetString(match.get(), property, 0, &value) == FcResultMatch;
        return std::string(isThere ? reinterpret_cast<const char*>(value) : "");
    };
    return text(FC_FAMILY) == family && text(FC_STYLE) == style ? text(FC_FILE) : "";
}

std::vector<Resource> readFont(const SourceFile& file, const ResourceContext&) {
    const SourceNode node = SourceNode::parse(file.path, file.data);
    node.allowOnly({"family", "style"});
    const std::string family = node.text("family", "");
    const std::string style = node.text("style", "Regular");
    const std::string path = findFontFile(family, style);
    if (path.empty())
        node.fail(concat("this machine has no font '", family, " ", style, "'"));

    const std::string data = SourceFile::read({}, path).data;
    Resource font = Resource::asset(file.id, "font", {data.begin(), data.end()});
    font.description = ValueMap{{"name", concat(family, " ", style)}};
    return {std::move(font)};
}

} // namespace quintfell
