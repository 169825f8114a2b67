#pragma once

#include "tools/packer/content_tree.h"
#include "tools/packer/resource.h"

#include <string>
#include <string_view>

namespace quintfell {

// Throws a ContentFault if the drawing uses a class that no style sheet contains. Its shape would be black.
void checkClasses(const SourceFile& drawing, std::string_view styleSheets);

// Returns the SVG text of a drawing with the styles included, so that it is complete.
std::string withStyles(const SourceFile& file, const std::string& styles);

// A clip is a drawing that the game converts to pixels itself, at the given scale. A file is a clip if its description
// contains "kind: clip".
bool isClip(const Value& description);
Resource readClip(const SourceFile& file, const Value& description, const std::string& styles, double scale);

} // namespace quintfell
