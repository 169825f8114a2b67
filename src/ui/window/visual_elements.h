#pragma once

#include "graphics/display_node.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// Something that a feature of the game draws and moves by itself, and that windows show through "ui/element". It knows
// whether any does.
class VisualElement {
public:
    explicit VisualElement(std::string id) : m_id(std::move(id)) {}
    virtual ~VisualElement() = default;

    const std::string& id() const { return m_id; }
    DisplayNode& root() { return m_root; }
    bool inUse() const { return m_uses > 0; }

    virtual Rectangle getBounds() const { return m_root.getBounds(); }
    virtual void tick() {}

protected:
    virtual void onFirstGet() {}
    virtual void onLastRelease() {}

    // Its feature has ended. It is ticked no more, but stays on the screen while it is in use.
    virtual void onRemoved() {}

    // It is removed and in use no more: time to close what it holds. Its memory goes after the frame.
    virtual void close() {}

private:
    friend class VisualElementsController;

    std::string m_id;
    DisplayNode m_root;
    int m_uses = 0;
    bool m_removed = false;
};

// The shared elements of one window manager, by id. They are removed at its end at the latest.
class VisualElementsController {
public:
    using Element = std::shared_ptr<VisualElement>;

    // Answers the element that stands under the id afterwards: an earlier one stays.
    Element attachElement(Element element);
    void detachAndResetElement(std::string_view id);

    // Whoever gets an element releases it.
    Element getVisualElementOrNull(std::string_view id);
    static void releaseVisualElement(const Element& element);

    void tick();
    void close();

private:
    Element find(std::string_view id) const;
    static void remove(const Element& element);
    static void closeIfDone(const Element& element);

    std::vector<Element> m_elements;
};

} // namespace quintfell
