// Draws 10,000 pictures of one page that move, turn and are tinted. The scene graph is compared with SDL's own 2D
// renderer, which has no tree to walk.

#include "graphics/picture.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>
#include <cstdlib>
#include <vector>

namespace quintfell {

namespace {

constexpr int PICTURES = 10'000;
// 10,000 pictures in 125 columns make 80 rows.
constexpr int COLUMNS = 125;
constexpr int WIDTH = 960;
constexpr int HEIGHT = 640;
constexpr int PAGE_SIDE = 512;
constexpr int PICTURE_SIDE = 8;

// Where a picture is in a frame, and its tint. All three benchmarks take it from here, so they
// have the same scene to draw. The point is the picture's top left corner, around which it turns,
// and the angle is in radians.
struct Placement {
    double x;
    double y;
    double angle;
    Color color;

    // Picture 130 is in column 5 and row 1, so in frame 0 it is at x = 960 * 5.5 / 125 = 42.24 and
    // y = 640 * 1.5 * 125 / 10,000 = 12. Later frames shift it by 0 to 6 pixels. The last
    // picture's color is 0x808080 + 9999 = 0x80A78F, so no sum overflows into the red byte, and no
    // two pictures have the same tint.
    Placement(int picture, int frame)
        : x(WIDTH * (picture % COLUMNS + 0.5) / COLUMNS + frame % 7),
          y(HEIGHT * (std::div(picture, COLUMNS).quot + 0.5) * COLUMNS / PICTURES),
          angle(0.01 * picture + 0.1 * frame),
          color(0x808080U + static_cast<Color>(picture)) {}
};

Bitmap checkeredPage() {
    Bitmap bitmap = Bitmap::transparent(PAGE_SIDE, PAGE_SIDE);
    // All four channels of a pixel get the same value, so a square is either fully transparent or
    // opaque white. Such pixels are the same with and without premultiplied alpha.
    for (int y = 0; y < PAGE_SIDE; ++y)
        for (int x = 0; x < PAGE_SIDE; ++x)
            std::fill_n(bitmap.at(x, y), 4, static_cast<std::uint8_t>((x / 8 + y / 8) % 2 * 255));
    return bitmap;
}

// The page holds 64 * 64 = 4096 regions, and picture 4096 uses the first one again. Picture 130
// gets the region at (16, 16). The regions match the squares of the page, so each shows a single
// square. The factor 1.0 makes doubles, because braces refuse to narrow an int that isn't a
// constant.
Rectangle regionOf(int picture) {
    constexpr int PER_ROW = PAGE_SIDE / PICTURE_SIDE;
    return {1.0 * (picture % PER_ROW * PICTURE_SIDE), 1.0 * (picture / PER_ROW % PER_ROW * PICTURE_SIDE), PICTURE_SIDE,
            PICTURE_SIDE};
}

// Builds the tree once. An iteration then changes the transform and the color of each picture
// before painting, so no picture keeps its state from the frame before.
void drawQuintfell(benchmark::State& state) {
    const Frame page = Frame::whole(Texture::fromBitmap(checkeredPage()));
    DisplayNode stage;
    std::vector<std::unique_ptr<Picture>> pictures;
    for (int i = 0; i < PICTURES; ++i) {
        pictures.push_back(std::make_unique<Picture>(page.cut(regionOf(i), {0, 0, PICTURE_SIDE, PICTURE_SIDE}, {}, 1)));
        pictures.back()->attachTo(stage);
    }
    TreePainter painter;
    int frame = 0;
    for ([[maybe_unused]] auto _ : state) {
        ++frame;
        for (int i = 0; i < PICTURES; ++i) {
            const Placement placement(i, frame);
            pictures[i]->setTransform(Transform::compose(placement.x, placement.y, placement.angle, 1, 1, 1));
            pictures[i]->applyColor(placement.color);
        }
        painter.drawOnWindow(stage, 1, 0);
        // Waits until the GPU is done. Otherwise the time would cover little more than the
        // queueing of commands.
        glFinish();
    }
}

// SDL's renderer creates a GPU context of its own. The destructor makes ours current again.
class SdlRenderer {
public:
    SdlRenderer() {
        // Must come before the renderer is created, since SDL chooses the driver then.
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        renderer = SDL_CreateRenderer(m_window, -1, SDL_RENDERER_ACCELERATED);
        Bitmap bitmap = checkeredPage();
        // The surface only borrows the pixels, so the bitmap must live until the texture has been
        // made from them.
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(bitmap.pixels.data(), PAGE_SIDE, PAGE_SIDE, 32,
                                                                  PAGE_SIDE * 4, SDL_PIXELFORMAT_RGBA32);
        page = SDL_CreateTextureFromSurface(renderer, surface);
        SDL_FreeSurface(surface);
        SDL_SetTextureScaleMode(page, SDL_ScaleModeLinear);
        SDL_SetTextureBlendMode(page, SDL_BLENDMODE_BLEND);
    }
    SdlRenderer(const SdlRenderer&) = delete;
    SdlRenderer& operator=(const SdlRenderer&) = delete;

    // The order matters: a texture belongs to its renderer, and the renderer draws to the window.
    // Only then is the context switched back.
    ~SdlRenderer() {
        SDL_DestroyTexture(page);
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(m_window);
        SDL_GL_MakeCurrent(GpuDevice::instance().window(), m_ourContext);
    }

    void finish() const {
        // SDL collects draw calls in batches. Without the flush, glFinish could return before the
        // last batch was even sent.
        SDL_RenderFlush(renderer);
        glFinish();
    }

private:
    // Members are initialized in the order of declaration, so the context is remembered before SDL
    // makes another one current. The comma operator first makes sure that the device exists.
    SDL_GLContext m_ourContext = (GpuDevice::instance(), SDL_GL_GetCurrentContext());
    SDL_Window* m_window = SDL_CreateWindow("", 0, 0, WIDTH, HEIGHT, SDL_WINDOW_OPENGL);

public:
    SDL_Renderer* renderer;
    SDL_Texture* page;
};

// Computes the corners on the CPU and hands over all pictures in one call. This is the counterpart
// of a painter that batches.
void drawSdlGeometry(benchmark::State& state) {
    const SdlRenderer sdl;
    std::vector<SDL_Vertex> vertices(4 * PICTURES);
    std::vector<int> indices;
    // Corners 0 to 3 are top left, top right, bottom left and bottom right. Picture 1 gets the
    // triangles 4, 5, 6 and 6, 5, 7. The indices don't depend on the frame, so they are made
    // before the loop.
    for (int i = 0; i < 4 * PICTURES; i += 4)
        indices.insert(indices.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
    int frame = 0;
    for ([[maybe_unused]] auto _ : state) {
        ++frame;
        for (int i = 0; i < PICTURES; ++i) {
            const Placement placement(i, frame);
            const double cosine = std::cos(placement.angle);
            const double sine = std::sin(placement.angle);
            const Rectangle region = regionOf(i);
            // The casts keep the lowest 8 bits: 0x80A78F gives 0x80, 0xA7 and 0x8F.
            const SDL_Color color{static_cast<Uint8>(placement.color >> 16), static_cast<Uint8>(placement.color >> 8),
                                  static_cast<Uint8>(placement.color), 255};
            for (int corner = 0; corner < 4; ++corner) {
                const double x = corner % 2 * PICTURE_SIDE;
                const double y = corner < 2 ? 0 : PICTURE_SIDE;
                // Rotates the corner around the top left one, then moves it to its place. Texture
                // coordinates are shares of the page, from 0 to 1.
                vertices[4 * i + corner] = {
                    {static_cast<float>(placement.x + x * cosine - y * sine),
                     static_cast<float>(placement.y + x * sine + y * cosine)},
                    color,
                    {static_cast<float>((region.x + x) / PAGE_SIDE), static_cast<float>((region.y + y) / PAGE_SIDE)}};
            }
        }
        SDL_RenderClear(sdl.renderer);
        SDL_RenderGeometry(sdl.renderer, sdl.page, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                           static_cast<int>(indices.size()));
        sdl.finish();
    }
}

// Makes one SDL call for each picture and leaves the rotation to SDL.
void drawSdlCopy(benchmark::State& state) {
    const SdlRenderer sdl;
    int frame = 0;
    for ([[maybe_unused]] auto _ : state) {
        ++frame;
        SDL_RenderClear(sdl.renderer);
        for (int i = 0; i < PICTURES; ++i) {
            const Placement placement(i, frame);
            const Rectangle region = regionOf(i);
            const SDL_Rect from{static_cast<int>(region.x), static_cast<int>(region.y), PICTURE_SIDE, PICTURE_SIDE};
            const SDL_FRect to{static_cast<float>(placement.x), static_cast<float>(placement.y), PICTURE_SIDE,
                               PICTURE_SIDE};
            // The pivot is relative to the target rectangle. A null pointer would mean its center,
            // and the pictures would lie elsewhere than in the other benchmarks.
            const SDL_FPoint corner{0, 0};
            // The tint is a state of the texture, which all pictures share, so it must be set
            // before each copy.
            SDL_SetTextureColorMod(sdl.page, static_cast<Uint8>(placement.color >> 16),
                                   static_cast<Uint8>(placement.color >> 8), static_cast<Uint8>(placement.color));
            // SDL expects degrees: 0.1 radians become about 5.73.
            SDL_RenderCopyExF(sdl.renderer, sdl.page, &from, &to, placement.angle * 180 / M_PI, &corner, SDL_FLIP_NONE);
        }
        sdl.finish();
    }
}

} // namespace

// Counts the CPU time of all threads of the process, so work that a driver moves to its own
// threads is included.
BENCHMARK(drawQuintfell)->Name("draw_pictures/quintfell")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(drawSdlGeometry)->Name("draw_pictures/sdl_geometry")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(drawSdlCopy)->Name("draw_pictures/sdl_copy")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

} // namespace quintfell
