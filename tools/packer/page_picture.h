#pragma once

#include "core/math/geometry.h"
#include "platform/picture/bitmap.h"
#include "tools/packer/content_tree.h"

#include <string>
#include <vector>

namespace quintfell {

// A picture resource on its way to a page: its frames and what the index says about it.
struct PagePicture {
    struct Frame {
        Bitmap pixels;
        Rectangle bound; // the whole picture, in units
        Point offset;    // of the pixels, in units
        double scale = 1;

        // Cuts the fully transparent border off. A picture of another scale keeps it, since the game stretches that
        // over its whole bound.
        void trim();

        // What the game must know to cut the frame out of a larger picture, from this pixel on.
        Value describe(int x, int y) const;
    };

    std::string id;
    std::vector<Frame> frames;
    Value description;
};

// The style sheets of all drawings. "outlines" comes on top where only the outline of a limb is wanted.
struct DrawingStyles {
    std::string normal;
    std::string outlines;
};

inline bool isPicture(const SourceFile& file) {
    return file.ending == ".svg" || file.ending == ".png";
}

// The pictures that one source gives: usually one; with "slices" in its description the pieces of a panel, with
// "letters" one for each letter of a picture font. The last two also give a picture without frames, whose description
// names the pieces. A drawing with a "silhouette" gives a second picture, its outline, whose name ends in "_line": laid
// under all limbs of a figure, outlines let them grow together. With "sizes" a drawing also comes in each of these
// widths, which ends its name. A drawing gets so many pixels for each unit.
std::vector<PagePicture> readPictures(const SourceFile& file, const Value& description, const DrawingStyles& styles,
                                      double scale);

} // namespace quintfell
