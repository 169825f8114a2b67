/*
 * Checks which pages are unloaded when a new one needs room in a fixed memory budget. A Source
 * asks the counter for space before it registers, and the counter may answer by calling
 * unloadPage() on others. A TextureLink marks a page as shown while it exists. The counter is
 * shared by the whole program, so sources withdraw from it when they end, and the next test starts
 * without them.
 */
#include "graphics/caps.h"
#include "graphics/frame_link_counter.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

// A page that takes a share of the memory budget and records when it is unloaded.
class Source : public IFrameSource {
public:
    Source(std::string name, double share, std::vector<std::string>& unloaded, bool isAutoDisposed = true)
        : m_name(std::move(name)),
          m_size(static_cast<std::int64_t>(share * static_cast<double>(Caps::MAX_ATLAS_MEMORY_LIMIT))),
          m_unloaded(unloaded),
          m_isAutoDisposed(isAutoDisposed) {}

    // A page that was unloaded has already withdrawn, so just a loaded one does it here.
    ~Source() override {
        if (m_isLoaded)
            FrameLinkCounter::unregisterSource(*this);
    }

    bool load() {
        // Must come before registerSource(), as the page may count only once there is room for it.
        if (!FrameLinkCounter::makeSpaceFor(*this))
            return false;
        m_isLoaded = true;
        FrameLinkCounter::registerSource(*page, *this);
        return true;
    }

    std::string name() const override { return m_name; }
    std::int64_t sizePixels() const override { return m_size; }
    bool isAutoDisposed() const override { return m_isAutoDisposed; }

    void unloadPage() override {
        m_isLoaded = false;
        m_unloaded.push_back(m_name);
        FrameLinkCounter::unregisterSource(*this);
    }

    const std::shared_ptr<Texture> page = Texture::fromBitmap(Bitmap::transparent(1, 1));

private:
    std::string m_name;
    std::int64_t m_size;
    std::vector<std::string>& m_unloaded;
    bool m_isAutoDisposed;
    bool m_isLoaded = false;
};

// The link ends with the function, so the page is left unshown with this time as its last use.
static void showAt(std::int64_t time, const Source& source) {
    FrameLinkCounter::setTime(time);
    const TextureLink link(source.page);
}

TEST(FrameLinkCounter, UnloadsWhatWasShownLongestAgoAndNoMoreThanItMust) {
    std::vector<std::string> unloaded;
    Source first("first", 0.25, unloaded);
    Source second("second", 0.25, unloaded);
    Source third("third", 0.25, unloaded);
    Source fourth("fourth", 0.25, unloaded);
    for (Source* source : {&first, &second, &third, &fourth})
        EXPECT_TRUE(source->load());
    EXPECT_THAT(unloaded, ElementsAre()) << "just as much as there is room for";

    showAt(30, first);
    showAt(10, second);
    showAt(20, third);
    showAt(40, fourth);
    // The budget is full, and 0.4 is needed. Unloading second, shown at 10, frees 0.25, and third,
    // shown at 20, makes it 0.5, so the other two stay.
    Source next("next", 0.4, unloaded);
    EXPECT_TRUE(next.load());
    EXPECT_THAT(unloaded, ElementsAre("second", "third"));
}

TEST(FrameLinkCounter, KeepsWhatIsShownOrMustStayAndRefusesWhatDoesNotFitBesideIt) {
    std::vector<std::string> unloaded;
    Source shown("shown", 0.3, unloaded);
    Source staying("staying", 0.3, unloaded, false);
    Source free("free", 0.3, unloaded);
    for (Source* source : {&shown, &staying, &free})
        EXPECT_TRUE(source->load());
    // After the copying and reassigning, exactly one link to the page is left, and it must still
    // protect it.
    TextureLink link(shown.page);
    TextureLink copy = link;
    link = TextureLink(shown.page);
    copy = {};

    // Free room is 0.1, and unloading free would make it 0.4, short of 0.5. So the request fails
    // before anything is unloaded. Without the link, shown can go too, and 0.7 is enough.
    Source large("large", 0.5, unloaded);
    EXPECT_FALSE(FrameLinkCounter::canMakeSpaceFor(large));
    EXPECT_FALSE(large.load());
    EXPECT_THAT(unloaded, ElementsAre()) << "nothing goes in vain";

    link = {};
    EXPECT_TRUE(large.load());
    EXPECT_THAT(unloaded, testing::UnorderedElementsAre("shown", "free"));
}

} // namespace quintfell
