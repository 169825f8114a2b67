#pragma once

#include "tools/packer/content_tree.h"
#include "tools/packer/resource.h"

#include <string>
#include <string_view>

namespace quintfell {

// A class that no style sheet has would leave its shape black, so it is a fault.
void checkClasses(const SourceFile& drawing, std::string_view styleSheets);

// The SVG of a drawing with the style sheet inside, so that it needs nothing else.
std::string withStyles(const SourceFile& file, const std::string& styles);

// A drawing that the game itself draws, with so many pixels for each unit. A file is one when the description beside it
// says "kind: clip".
bool isClip(const Value& description);
Resource readClip(const SourceFile& file, const Value& description, const std::string& styles, double scale);

} // namespace quintfell
