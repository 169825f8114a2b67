#include "tools/packer/drawing.h"

#include "core/serialization/byte_reader.h"
#include "platform/picture/drawing.h"
#include "tools/packer/content_fault.h"

#include <pugixml.hpp>

#include <algorithm>
#include <cctype>
#include <functional>
#include <set>
#include <sstream>

namespace quintfell {

static int lineAt(const SourceFile& file, std::ptrdiff_t offset) {
    return static_cast<int>(std::count(file.data.begin(), file.data.begin() + offset, '\n')) + 1;
}

static void load(pugi::xml_document& document, const SourceFile& file) {
    const auto result =
        document.load_buffer(file.data.data(), file.data.size(), pugi::parse_default | pugi::parse_ws_pcdata);
    if (!result)
        throw ContentFault(file.path, lineAt(file, result.offset), result.description());
}

static std::set<std::string, std::less<>> classesOf(std::string_view styleSheets) {
    std::set<std::string, std::less<>> classes;
    const auto isPartOfName = [](char letter) {
        return letter == '-' || std::isalnum(static_cast<unsigned char>(letter));
    };
    bool isSelector = true;
    for (auto at = styleSheets.begin(); at != styleSheets.end(); ++at) {
        if (*at == '{' || *at == '}')
            isSelector = *at == '}';
        if (*at == '.' && isSelector)
            classes.emplace(at + 1, std::find_if_not(at + 1, styleSheets.end(), isPartOfName));
    }
    return classes;
}

void checkClasses(const SourceFile& drawing, std::string_view styleSheets) {
    pugi::xml_document document;
    load(document, drawing);
    const auto known = classesOf(styleSheets);
    for (const pugi::xpath_node& found : document.select_nodes("//*[@class]")) {
        std::istringstream classes(found.node().attribute("class").value());
        for (std::string name; classes >> name;)
            if (!known.contains(name))
                throw ContentFault(drawing.path, lineAt(drawing, found.node().offset_debug()),
                                   concat("no style sheet has the class '", name, "'"));
    }
}

std::string withStyles(const SourceFile& file, const std::string& styles) {
    pugi::xml_document document;
    load(document, file);
    document.document_element().append_child("style").text().set(styles.c_str());
    std::ostringstream svg;
    document.save(svg, "", pugi::format_raw | pugi::format_no_declaration);
    return svg.str();
}

bool isClip(const Value& description) {
    return description["kind"].text() == "clip";
}

Resource readClip(const SourceFile& file, const Value& description, const std::string& styles, double scale) {
    if (file.ending != ".svg")
        throw ContentFault(file.path, 0, "only an SVG can be a clip");
    const std::string svg = withStyles(file, styles);
    try {
        Drawing{svg}; // throws for an invalid drawing, so that the build finds it and not the game
    } catch (const DataError& fault) {
        throw ContentFault(file.path, 1, fault.what());
    }
    ValueMap forTheGame = description.map();
    forTheGame.remove("kind");
    const Value content = ValueMap{{"kind", "clip"}, {"data", Value::Bytes(svg.begin(), svg.end())}, {"scale", scale}};
    return {file.id, std::move(forTheGame), content};
}

} // namespace quintfell
