#pragma once

#include "core/math/geometry.h"
#include "platform/picture/bitmap.h"
#include "tools/packer/content_tree.h"

#include <string>
#include <vector>

namespace quintfell {

// A picture resource for a page, with its frames and its description for the index.
struct PagePicture {
    struct Frame {
        Bitmap pixels;
        Rectangle bound; // the area of the whole picture, in units
        Point offset;    // the place of the pixels, in units
        double scale = 1;

        // Removes the fully transparent border. A picture with a scale other than 1 keeps it, because the game
        // stretches such a picture over its whole bound.
        void trim();

        // Returns the description with which the game cuts the frame out of a page, where it begins at this pixel.
        Value describe(int x, int y) const;
    };

    std::string id;
    std::vector<Frame> frames;
    Value description;
};

// The style sheets for all drawings. `outlines` is added when only the outline of a limb is drawn.
struct DrawingStyles {
    std::string normal;
    std::string outlines;
};

inline bool isPicture(const SourceFile& file) {
    return file.ending == ".svg" || file.ending == ".png";
}

// Returns the pictures of a source file. This is usually one picture. There are more in these cases:
//
// "slices" in the description gives the pieces of a panel, and "letters" one picture for each letter of a picture font.
// Both also give a picture without frames, whose description names the pieces.
//
// The class "silhouette" in a drawing adds its outline as a second picture, whose name ends in "_line". The outlines of
// all limbs of a figure are drawn below the limbs, which connects them visually.
//
// "sizes" in the description adds the drawing in each of these widths. The width is the end of the picture's name.
//
// The scale is the number of pixels for one unit of a drawing.
std::vector<PagePicture> readPictures(const SourceFile& file, const Value& description, const DrawingStyles& styles,
                                      double scale);

} // namespace quintfell
