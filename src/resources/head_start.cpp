#include "resources/head_start.h"

#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/serialization/read_file.h"
#include "platform/loop/worker.h"
#include "resources/client_path.h"

#include <map>
#include <system_error>
#include <utility>

namespace quintfell {

namespace {

constexpr std::size_t MOST_PAGES = 4; // each page is read by its own thread

using Pages = std::map<std::string, HeadStart::Page>; // the keys are paths

struct Reading {
    std::string rootFolder;
    std::future<std::pair<Value, Pages>> index;
    Pages pages;
};

Reading& reading() {
    static Reading& instance = *new Reading;
    return instance;
}

std::optional<DecodedPage> tryDecode(const std::string& file) {
    try {
        return DecodedPage::read(readFile(file), DecodedPage::Format::PICTURE);
    } catch (const std::system_error&) {
        return std::nullopt;
    }
}

Pages beginPages(const std::string& rootFolder, const Value& index) {
    Pages pages;
    for (const Value& pack : index["packs"].list()) {
        const std::string& format = pack["format"].text();
        const std::string& path = pack["filePath"].text();
        if (pages.size() < MOST_PAGES && pack["preload"].boolean() && (format == "atlas" || format == "webp") &&
            isClientPath(path))
            pages[path] = std::make_shared<HeadStart::Page::element_type>(
                std::async(std::launch::async, tryDecode, rootFolder + path));
    }
    return pages;
}

} // namespace

void HeadStart::begin(const std::string& rootFolder) {
    reading().rootFolder = rootFolder;
    reading().index = std::async(std::launch::async, [rootFolder] {
        const Value index = readAmf3(inflate(readFile(rootFolder + "packs.amf")));
        return std::pair(index, beginPages(rootFolder, index));
    });
}

std::optional<Value> HeadStart::takeIndex(const std::string& rootUrl) {
    if (!reading().index.valid() || reading().rootFolder != rootUrl)
        return std::nullopt;
    try {
        auto [index, pages] = reading().index.get();
        reading().pages = std::move(pages);
        return index;
    } catch (const std::runtime_error&) {
        return std::nullopt;
    }
}

HeadStart::Page HeadStart::takePage(const std::string& path) {
    const auto page = reading().pages.extract(path);
    return page ? page.mapped() : nullptr;
}

void HeadStart::end() {
    Worker::instance().discard(std::make_shared<Reading>(std::exchange(reading(), {})));
}

} // namespace quintfell
