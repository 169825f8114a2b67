/*
 * Loads pictures from a local web server into ExternalImage and counts the pixels drawn. Downloads
 * finish while the device loop runs, so the tests wait for the image's update callback before they
 * look. A download counter tells a fresh request from a picture that was kept. Two further tests
 * use ExternalImagesCache directly, to see when a place is given away and what happens to entries
 * in use at its end.
 */
#include "core/timers/timers.h"
#include "display/images/external_image.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "sandbox/web_server/web_server.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"

#include <SDL_image.h>

namespace quintfell {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

// Returns the file of a red picture.
Value::Bytes redPicture(int width, int height) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(surface, nullptr, SDL_MapRGBA(surface->format, 255, 0, 0, 255));
    // The PNG must fit into these 100,000 bytes, since the memory stream can't grow.
    Value::Bytes file(100'000);
    SDL_RWops* output = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    // The last argument 0 keeps the stream open, so its position can still give the file's length.
    IMG_SavePNG_RW(surface, output, 0);
    file.resize(static_cast<std::size_t>(SDL_RWtell(output)));
    SDL_RWclose(output);
    SDL_FreeSurface(surface);
    return file;
}

// Has a web server that offers two pictures and a file that is none.
class ExternalImageTest : public testing::Test {
protected:
    // Each route holds its own copy of the file, as the arguments are gone when a request comes.
    ExternalImageTest() {
        const auto offer = [this](const char* path, const Value::Bytes& file) {
            m_server.route(path, [this, file](const auto&, const auto& reply) {
                ++m_downloads;
                reply({.body = {file.begin(), file.end()}});
            });
        };
        offer("/face", redPicture(100, 50));
        offer("/poster", redPicture(1500, 10));
        offer("/letter", {'h', 'i'});
    }

    std::string url(const char* path) const { return m_server.url(path); }

    // Runs the device loop until the image reports an update.
    static void waitFor(ExternalImage& image) {
        bool told = false;
        const Subscription updated = image.setOnResUpdateCallBack([&] { told = true; });
        // The limit ends a wait for an update that never comes; the expectation below then fails.
        const auto end = std::chrono::steady_clock::now() + 60s;
        while (!told && std::chrono::steady_clock::now() < end)
            DeviceLoop::instance().run(1ms);
        EXPECT_TRUE(told);
    }

    // Declared before the server, so it outlives the handlers that count with it.
    int m_downloads = 0;

private:
    WebServer m_server;
};

int shownPixels(ExternalImage& image) {
    return coveredArea(drawToBitmap(image.node(), 200, 200));
}

} // namespace

TEST_F(ExternalImageTest, ShowsAPictureStretchedOrFittedIntoItsBox) {
    ExternalImage stretched(url("/face"), 60, 60);
    EXPECT_FALSE(stretched.isReady());
    EXPECT_EQ(shownPixels(stretched), 0);
    waitFor(stretched);
    EXPECT_EQ(shownPixels(stretched), 60 * 60);

    ExternalImageOptions options;
    options.fitInner = true;
    ExternalImage fitted(url("/face"), 60, 60, options);
    waitFor(fitted);
    const Bitmap bitmap = drawToBitmap(fitted.node(), 200, 200);
    // The box of 60 by 60 allows the scale min(60/100, 60/50) = 0.6, which gives 60 by 30.
    EXPECT_EQ(coveredArea(bitmap), 60 * 30);
    EXPECT_EQ(pixelAt(bitmap, 30, 16), Pixel{0xFF0000FF});
    fitted.setSize(200, 200);
    // A box of 200 would allow twice the size, but fitting doesn't enlarge the picture of 100 by
    // 50.
    EXPECT_EQ(shownPixels(fitted), 100 * 50);
}

TEST_F(ExternalImageTest, ShowsNothingWhenThePictureCannotBeHad) {
    // Two addresses fail while loading, and two deliver data that isn't taken as a bitmap. The
    // poster is a real PNG of 1500 by 10 and is still refused.
    const struct {
        std::string url;
        const char* line;
    } cases[] = {
        {url("/nowhere"), "W [LoaderEx][onError]["},
        {url("/letter"), "W [ExternalImage][onComplete] loaded data is not bitmap, url:"},
        {url("/poster"), "W [ExternalImage][onComplete] loaded data is not bitmap, url:"},
        {"file:///etc/hostname", "W [LoaderEx][onError]["},
    };
    ExternalImage image(url("/face"), 10, 10);
    waitFor(image);
    for (const auto& [address, line] : cases) {
        Log log;
        image.switchResource(address);
        EXPECT_FALSE(image.isReady());
        // Failure also calls the update callback, so the wait ends though nothing is ready.
        waitFor(image);
        EXPECT_FALSE(image.isReady());
        EXPECT_THAT(log.take(), ElementsAre(StartsWith(line))) << address;
    }
}

TEST_F(ExternalImageTest, ComesBackAfterTheGpuContextWasLost) {
    ExternalImage image(url("/face"), 10, 10);
    waitFor(image);
    GpuDevice::instance().loseContext();
    GpuDevice::instance().restoreContext();
    // Lets the worker finish before the pixels are counted. The picture comes back without a
    // second download.
    Worker::instance().catchUp();
    EXPECT_EQ(shownPixels(image), 100);
    EXPECT_EQ(m_downloads, 1);
}

TEST_F(ExternalImageTest, SharesWhatTheCacheHolds) {
    ExternalImageOptions options;
    options.cache = std::make_shared<ExternalImagesCache>("test", 4, 2);
    ExternalImage first(url("/face"), 10, 10, options);
    waitFor(first);
    ExternalImage second(url("/face"), 10, 10, options);
    // Ready without running the loop, as the cache already holds the picture.
    EXPECT_TRUE(second.isReady());
    first.switchResource("");
    second.switchResource("");
    EXPECT_EQ(shownPixels(second), 0);
    second.switchResource(url("/face"));
    EXPECT_TRUE(second.isReady());
    EXPECT_EQ(m_downloads, 1);
    options.cache.reset();
    EXPECT_EQ(shownPixels(second), 100);
}

TEST(ExternalImagesCache, GivesAPlaceAwayWhenNobodyHasUsedItForAWhile) {
    const WebPicture file = WebPicture::decode(redPicture(1, 1));
    ExternalImagesCache cache("test", 2, 2);
    auto a = cache.tryRegister("a", file);
    const auto b = cache.tryRegister("b", file);
    EXPECT_EQ(cache.tryRegister("a", file), a);

    a.reset();
    // One frame after its release, a still keeps its place and c is refused. Two frames later c
    // gets that place, while b stays because it is held.
    FrameTimer::globalTimer().nextFrame();
    EXPECT_EQ(cache.tryRegister("c", file), nullptr);
    EXPECT_NE(cache.getOrNull("a"), nullptr);
    FrameTimer::globalTimer().nextFrame();
    FrameTimer::globalTimer().nextFrame();
    EXPECT_NE(cache.tryRegister("c", file), nullptr);
    EXPECT_EQ(cache.getOrNull("a"), nullptr);
    EXPECT_EQ(cache.getOrNull("b"), b);
}

TEST(ExternalImagesCache, NamesWhatIsStillInUseWhenItEnds) {
    Log log;
    ExternalImagesCache::Used used;
    {
        ExternalImagesCache cache("test", 2, 2);
        // Nobody keeps the returned handle, so a isn't in use when the cache ends and the warning
        // names just b.
        cache.tryRegister("a", WebPicture::decode(redPicture(1, 1)));
        used = cache.tryRegister("b", WebPicture::decode(redPicture(1, 1)));
    }
    EXPECT_THAT(log.take(), ElementsAre("W [ExternalImagesCache:test][disposing used(1) resource][b]"));
    EXPECT_TRUE(used->texture->loaded());
}

} // namespace quintfell
