#include "tools/packer/page_picture.h"

#include "core/serialization/byte_reader.h"
#include "platform/picture/drawing.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/drawing.h"
#include "tools/packer/picture_files.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace quintfell {

static Bitmap part(const Bitmap& from, int left, int top, int width, int height) {
    Bitmap result = Bitmap::transparent(width, height);
    for (int y = 0; y < height; ++y)
        std::copy_n(from.at(left, top + y), width * 4, result.at(0, y));
    return result;
}

void PagePicture::Frame::trim() {
    if (scale != 1)
        return;
    int left = pixels.width;
    int top = pixels.height;
    int right = 0;
    int bottom = 0;
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            if (pixels.at(x, y)[3] != 0) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    if (right == 0) // the picture is empty; one pixel is kept so that there is a frame
        left = top = 0, right = bottom = 1;
    pixels = part(pixels, left, top, right - left, bottom - top);
    offset = offset + Point{static_cast<double>(left), static_cast<double>(top)};
}

Value PagePicture::Frame::describe(int x, int y) const {
    ValueMap record{
        {"frameX", x},       {"frameY", y},       {"frameWidth", pixels.width}, {"frameHeight", pixels.height},
        {"boundX", bound.x}, {"boundY", bound.y}, {"boundWidth", bound.width},  {"boundHeight", bound.height},
        {"dx", offset.x},    {"dy", offset.y}};
    if (scale != 1)
        record.set("scale", scale);
    return record;
}

// Cuts a panel or a bar into its pieces. If no border is given for a direction, it isn't cut that way. A bar with a
// left and a right end has the pieces l, c and r, a column has t, m and b, and a panel has all nine from tl to br.
static std::vector<PagePicture> slice(const SourceFile& file, const Bitmap& bitmap, double scale, const Value& borders,
                                      const ValueMap& description) {
    struct Band {
        std::string name;
        int begin;
        int size;
    };
    const auto bands = [&](std::string_view first, std::string_view last, int length,
                           std::array<const char*, 3> names) {
        const int near = static_cast<int>(borders[first].number() * scale);
        const int far = static_cast<int>(borders[last].number() * scale);
        if (near < 0 || far < 0 || near + far >= length)
            throw ContentFault(file.path, 0, "its slices leave nothing in between");
        if (near == 0 && far == 0)
            return std::vector<Band>{{"", 0, length}};
        return std::vector<Band>{
            {names[0], 0, near}, {names[1], near, length - near - far}, {names[2], length - far, far}};
    };
    std::vector<PagePicture> pictures;
    ValueMap style = description;
    for (const Band& row : bands("top", "bottom", bitmap.height, {"t", "m", "b"}))
        for (const Band& column : bands("left", "right", bitmap.width, {"l", "c", "r"})) {
            if (row.size == 0 || column.size == 0)
                continue;
            const std::string name = row.name + column.name;
            const std::string id = concat(file.id, "_", name);
            const Rectangle bound{0, 0, column.size / scale, row.size / scale};
            pictures.push_back(
                {id, {{part(bitmap, column.begin, row.begin, column.size, row.size), bound, {}, scale}}, ValueMap()});
            style.set(name, id);
        }
    pictures.push_back({file.id, {}, std::move(style)});
    return pictures;
}

// Draws the letters of a picture font. The drawing contains the letter "@" in a group called "letter". It is drawn once
// for each letter of the font, with that letter's width.
static std::vector<PagePicture> drawLetters(const SourceFile& file, const std::string& letters,
                                            const ValueMap& description, const DrawingStyles& styles, double scale) {
    if (file.data.find('@') == std::string::npos)
        throw ContentFault(file.path, 0, "a picture font needs an '@' where the letter stands");
    std::vector<PagePicture> pictures;
    Value::List alphabet;
    for (const char letter : letters) {
        SourceFile one = file;
        const std::string written = letter == '&' ? "&amp;" : letter == '<' ? "&lt;" : std::string(1, letter);
        for (std::size_t at = 0; (at = one.data.find('@', at)) != std::string::npos; at += written.size())
            one.data.replace(at, 1, written);
        const Drawing drawing(withStyles(one, styles.normal));
        const Rectangle ink = drawing.measure("letter");
        const Bitmap all = drawing.draw(scale);
        const int begin = std::max(0, static_cast<int>(std::floor((ink.x - drawing.bound().x) * scale)));
        const int end = std::min(all.width, static_cast<int>(std::ceil((ink.right() - drawing.bound().x) * scale)));
        if (begin >= end)
            throw ContentFault(file.path, 0, concat("the letter '", letter, "' can't be seen"));

        const auto code = static_cast<unsigned char>(letter);
        const std::string id = concat(file.id, "_", std::isalnum(code) ? std::string(1, letter) : std::to_string(code));
        const Rectangle bound{0, 0, (end - begin) / scale, drawing.bound().height};
        pictures.push_back({id, {{part(all, begin, 0, end - begin, all.height), bound, {}, scale}}, ValueMap()});
        alphabet.push_back(ValueMap{{"char", std::string(1, letter)}, {"res", id}});
    }
    ValueMap font = description;
    font.set("alphabet", std::move(alphabet));
    pictures.push_back({file.id, {}, std::move(font)});
    return pictures;
}

static std::vector<PagePicture::Frame> framesOf(const Drawing& drawing, double scale) {
    std::vector<PagePicture::Frame> frames;
    const Point origin{drawing.bound().x, drawing.bound().y};
    for (const std::string& group : drawing.frames())
        frames.push_back({drawing.draw(scale, group), drawing.bound(), origin, scale});
    return frames;
}

// Draws the drawing again with this width in units. That is sharper than resizing the picture.
static PagePicture resized(const SourceFile& file, const Drawing& drawing, const Value& width, double scale) {
    if (width.number() < 1 || width.number() != std::floor(width.number()))
        throw ContentFault(file.path, 0, "its sizes are widths in whole units");
    const double factor = width.number() / drawing.bound().width;
    std::vector<PagePicture::Frame> frames = framesOf(drawing, scale * factor);
    for (PagePicture::Frame& frame : frames) {
        frame.offset = {frame.offset.x * factor, frame.offset.y * factor};
        frame.bound = {frame.offset.x, frame.offset.y, width.number(), frame.bound.height * factor};
        frame.scale = scale;
    }
    return {concat(file.id, "_", static_cast<int>(width.number())), std::move(frames), ValueMap()};
}

static std::vector<PagePicture> cutPictures(const SourceFile& file, const Value& description,
                                            const DrawingStyles& styles, double scale) {
    const Value& slices = description["slices"];
    const Value& letters = description["letters"];
    ValueMap forTheGame = description.map();
    forTheGame.remove("slices");
    forTheGame.remove("letters");
    forTheGame.remove("sizes");

    if (file.ending == ".png") {
        const Bitmap pixels = readPng(file);
        const Rectangle bound{0, 0, static_cast<double>(pixels.width), static_cast<double>(pixels.height)};
        if (slices.isMap())
            return slice(file, pixels, 1, slices, forTheGame);
        return {{file.id, {{pixels, bound, {}}}, forTheGame}};
    }
    if (letters.isText())
        return drawLetters(file, letters.text(), forTheGame, styles, scale);

    const Drawing drawing(withStyles(file, styles.normal));
    if (slices.isMap())
        return slice(file, drawing.draw(scale), scale, slices, forTheGame);
    std::vector<PagePicture> pictures{{file.id, framesOf(drawing, scale), forTheGame}};
    for (const Value& width : description["sizes"].list())
        pictures.push_back(resized(file, drawing, width, scale));
    if (file.data.find("silhouette") != std::string::npos)
        pictures.push_back({file.id + "_line",
                            framesOf(Drawing(withStyles(file, styles.normal + styles.outlines)), scale), ValueMap()});
    return pictures;
}

std::vector<PagePicture> readPictures(const SourceFile& file, const Value& description, const DrawingStyles& styles,
                                      double scale) {
    try {
        return cutPictures(file, description, styles, scale);
    } catch (const DataError& fault) {
        throw ContentFault(file.path, 1, fault.what());
    }
}

} // namespace quintfell
