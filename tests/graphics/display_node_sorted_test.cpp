/*
 * Checks that a layer keeps its pictures sorted by depth, and the click areas under a second node
 * in the same order. The layer does not watch depths: a test changes m_depth and calls onMoved()
 * to have the object placed again. Wrong calls end in a log line and leave foreign nodes where
 * they are.
 */
#include "graphics/display_node_sorted.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

struct Thing : ISortedObject {
    explicit Thing(double depthNow) : m_depth(depthNow) {}

    double depth() const override { return m_depth; }

    DisplayNode& node() override { return m_node; }

    DisplayNode& clickArea() override { return m_clickArea; }

    double m_depth;
    DisplayNode m_node;
    DisplayNode m_clickArea;
};

TEST(DisplayNodeSorted, KeepsPicturesAndClickAreasInOneOrder) {
    DisplayNode clicks;
    DisplayNodeSorted layer(&clicks);
    Thing a(5);
    Thing b(3);
    Thing c(5);
    auto d = std::make_unique<Thing>(4);
    // The second insert of a changes nothing. It would otherwise end up behind c, which has the
    // same depth.
    for (Thing* thing : {&a, &b, &c, d.get(), &a})
        layer.insert(*thing);
    EXPECT_THAT(layer.children(), ElementsAre(&b.m_node, &d->m_node, &a.m_node, &c.m_node));
    EXPECT_THAT(clicks.children(), ElementsAre(&b.m_clickArea, &d->m_clickArea, &a.m_clickArea, &c.m_clickArea));

    b.m_depth = 5; // moves up, above nodes of the same depth
    layer.onMoved(b);
    EXPECT_THAT(layer.children(), ElementsAre(&d->m_node, &a.m_node, &c.m_node, &b.m_node));
    c.m_depth = 4; // moves down, below nodes of the same depth
    layer.onMoved(c);
    EXPECT_THAT(layer.children(), ElementsAre(&c.m_node, &d->m_node, &a.m_node, &b.m_node));
    layer.onMoved(*d); // is already in its place
    EXPECT_THAT(clicks.children(), ElementsAre(&c.m_clickArea, &d->m_clickArea, &a.m_clickArea, &b.m_clickArea));
    layer.onMoved(c); // the lowest node moves above the nodes of the same depth
    EXPECT_THAT(layer.children(), ElementsAre(&d->m_node, &c.m_node, &a.m_node, &b.m_node));

    Log log;
    Thing stranger(1);
    layer.onMoved(stranger);
    // Takes the picture out of the layer behind its back. onMoved() and the first remove() report
    // this, but remove() still forgets the object, so the second one finds it absent and a later
    // insert() works again.
    c.m_node.attachTo(clicks);
    layer.onMoved(c);
    layer.remove(c);
    layer.remove(c);
    EXPECT_EQ(c.m_node.parent(), &clicks);
    EXPECT_THAT(log.take(),
                ElementsAre("W [DisplayNodeSorted][onMoved] object is absent",
                            "E [DisplayNodeSorted][onMoved] bad object", "E [DisplayNodeSorted][remove] bad object",
                            "W [DisplayNodeSorted][remove] object is absent"));
    layer.insert(c);

    // An object may end without remove(). Its nodes leave both parents, and the layer must work on
    // without it.
    d.reset();
    EXPECT_TRUE(layer.removeIfContains(a));
    EXPECT_FALSE(layer.removeIfContains(a));
    EXPECT_THAT(layer.children(), ElementsAre(&c.m_node, &b.m_node));
    // Called through the base class, clear() must still empty the click areas too.
    static_cast<DisplayNode&>(layer).clear();
    EXPECT_TRUE(clicks.children().empty());
}

} // namespace quintfell
