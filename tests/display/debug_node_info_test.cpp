/*
 * Checks how DebugNodeInfo picks resources and joins their link texts into one line. Stub
 * resources answer its queries with fixed values and differ in two flags, one for packs that may
 * be disposed automatically and one for being referenced. One info object is filled step by step,
 * so each expectation rests on the adds before it.
 */
#include "display/debug_node_info.h"
#include "resources/res_handler.h"

#include <gtest/gtest.h>

namespace quintfell {

namespace {

// A resource with only the data that DebugNodeInfo uses.
class LinkedResource final : public IResHandler {
public:
    LinkedResource(std::string link, bool isAutoDisposed, bool isReferenced)
        : m_link(std::move(link)), m_isAutoDisposed(isAutoDisposed), m_isReferenced(isReferenced) {}

    void acquire(Subscription&, Listener, bool) override {}
    bool available() const override { return true; }
    bool valid() const override { return true; }
    const Frame* frame() const override { return nullptr; }
    std::shared_ptr<const ResContent> content() const override { return nullptr; }
    bool isText() const override { return false; }
    std::string asText() const override { return {}; }
    const Value& desc() const override { return m_desc; }
    Archive asArchive(const Archive&) const override { return {}; }
    std::string debug_referenceName() const override { return {}; }
    std::string debug_buildStateReport() const override { return {}; }
    std::string debug_resLinkInfo() const override { return m_link; }
    bool debug_isReferenced() const override { return m_isReferenced; }
    bool debug_isPackAutoDisposed() const override { return m_isAutoDisposed; }

private:
    Value m_desc;
    std::string m_link;
    bool m_isAutoDisposed;
    bool m_isReferenced;
};

} // namespace

TEST(DebugNodeInfo, NamesWhatPacksThatMayBeUnloadedAreHeldFor) {
    // Its pack isn't disposed automatically, so it leaves no trace: the info stays empty, just as
    // after the null pointer.
    const LinkedResource staying("S", false, true);
    const LinkedResource unused("A", true, false);
    const LinkedResource used("B", true, true);
    DebugNodeInfo info;
    info.setParentName("ROOT");
    info.safeAdd(nullptr);
    info.safeAdd(&staying);
    EXPECT_TRUE(info.isEmpty());
    // An unreferenced resource is listed in the text but doesn't count as a link, so hasResLinks()
    // turns true with the next one.
    info.safeAdd(&unused);
    EXPECT_FALSE(info.hasResLinks());
    info.safeAdd(&used);
    EXPECT_TRUE(info.hasResLinks());
    EXPECT_EQ(info.toString(), "[ Parent: ROOT ] A; B");
}

} // namespace quintfell
