#include "graphics/display_node_sorted.h"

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
    for (Thing* thing : {&a, &b, &c, d.get(), &a})
        layer.insert(*thing);
    EXPECT_THAT(layer.children(), ElementsAre(&b.m_node, &d->m_node, &a.m_node, &c.m_node));
    EXPECT_THAT(clicks.children(), ElementsAre(&b.m_clickArea, &d->m_clickArea, &a.m_clickArea, &c.m_clickArea));

    d.reset();
    EXPECT_TRUE(layer.removeIfContains(a));
    EXPECT_FALSE(layer.removeIfContains(a));
    EXPECT_THAT(layer.children(), ElementsAre(&b.m_node, &c.m_node));
    static_cast<DisplayNode&>(layer).clear();
    EXPECT_TRUE(clicks.children().empty());
}

} // namespace quintfell
