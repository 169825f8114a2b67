/*
 * Takes paths and addresses apart and builds new ones purely as text, without looking at the disk.
 * getParent(), makeAbsolutePath() and makeUrlRequest() build on splitParent(). The views it
 * returns point into the caller's text, which must outlive them.
 */
#include "core/text/path_utils.h"

#include "core/text/concat.h"
#include "core/text/url_variables.h"

#include <algorithm>

namespace quintfell::PathUtils {

static constexpr std::string_view SLASHES = "/\\";

static std::size_t endOfParent(std::string_view path) {
    const std::size_t slash = path.rfind('/');
    // A backslash counts only if there is no "/" at all: "a/b\c" splits into "a" and "b\c".
    return slash != std::string_view::npos ? slash : path.rfind('\\');
}

std::string changeSeparator(std::string_view path, std::string_view separator) {
    std::string changed;
    while (!path.empty()) {
        const std::size_t slash = std::min(path.find_first_of(SLASHES), path.size());
        // Both positions are capped at the end. They are equal if no slash was found, so no
        // separator is added then, while "a//" still becomes "a/".
        const std::size_t next = std::min(path.find_first_not_of(SLASHES, slash), path.size());
        changed += concat(path.substr(0, slash), slash < next ? separator : "");
        path.remove_prefix(next);
    }
    return changed;
}

std::string_view getParent(std::string_view path) {
    return splitParent(path).first;
}

std::pair<std::string_view, std::string_view> splitParent(std::string_view path) {
    const std::size_t end = endOfParent(path);
    if (end == std::string_view::npos)
        return {{}, path};
    return {path.substr(0, end), path.substr(end + 1)};
}

std::string makeAbsolutePath(std::string_view programAddress, std::string_view relativePath) {
    return concat(getParent(programAddress), "/", relativePath);
}

std::string makeUrlRequest(std::string_view programAddress, std::string_view relativePath, std::string_view revision) {
    const std::string address = makeAbsolutePath(programAddress, relativePath);
    return revision.empty() ? address : concat(address, "?", writeUrlVariables({{"v", std::string(revision)}}));
}

} // namespace quintfell::PathUtils
