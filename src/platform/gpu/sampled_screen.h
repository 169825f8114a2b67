#pragma once

namespace quintfell {

// A buffer with several samples per pixel. The window's picture is drawn into it to smooth the edges, and the window
// then gets the mean of the samples. Belongs to a GPU context and ends with it.
class SampledScreen {
public:
    // Returns the framebuffer to draw into: this buffer, or the window itself if there is only one sample.
    unsigned framebuffer(int width, int height, int samples);

    // Copies the picture to the window.
    void show() const;

private:
    void make();

    int m_width = 0;
    int m_height = 0;
    int m_samples = 0;
    unsigned m_pixels = 0;
    unsigned m_framebuffer = 0; // 0 means the window
};

} // namespace quintfell
