#include "tools/packer/drawing.h"

#include "core/serialization/byte_reader.h"
#include "platform/picture/drawing.h"
#include "tools/packer/content_fault.h"

#include <pugixml.hpp>

#include <algorithm>
#include <sstream>

namespace quintfell {

std::string withStyles(const SourceFile& file, const std::string& styles) {
    pugi::xml_document document;
    const auto result =
        document.load_buffer(file.data.data(), file.data.size(), pugi::parse_default | pugi::parse_ws_pcdata);
    if (!result) {
        const auto line = std::count(file.data.begin(), file.data.begin() + result.offset, '\n') + 1;
        throw ContentFault(file.path, static_cast<int>(line), result.description());
    }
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
        Drawing{svg}; // a fault is found here, not in the game
    } catch (const DataError& fault) {
        throw ContentFault(file.path, 1, fault.what());
    }
    ValueMap forTheGame = description.map();
    forTheGame.remove("kind");
    const Value content = ValueMap{{"kind", "clip"}, {"data", Value::Bytes(svg.begin(), svg.end())}, {"scale", scale}};
    return {file.id, std::move(forTheGame), content};
}

} // namespace quintfell
