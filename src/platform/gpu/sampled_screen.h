#pragma once

namespace quintfell {

// Where the window's picture is drawn while its edges are smoothed: each pixel has several samples, of which the window
// gets the mean. Belongs to a GPU context and ends with it.
class SampledScreen {
public:
    // What to draw into: this screen, or the window itself for a single sample.
    unsigned framebuffer(int width, int height, int samples);

    // Brings what was drawn here onto the window.
    void show() const;

private:
    void make();

    int m_width = 0;
    int m_height = 0;
    int m_samples = 0;
    unsigned m_pixels = 0;
    unsigned m_framebuffer = 0; // 0 is the window
};

} // namespace quintfell
