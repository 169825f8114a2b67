#pragma once

#include "graphics/display_node.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The base of elements that a feature of the game draws and animates by itself. Windows show them with "ui/element". An
// element knows whether a window uses it.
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

    // Called when the element is removed. It isn't ticked any more, but stays on the screen while a window uses it.
    virtual void onRemoved() {}

    // Called when the element was removed and is no longer used. It must close its parts. It isn't destroyed before the
    // end of the frame.
    virtual void close() {}

private:
    friend class VisualElementsController;

    std::string m_id;
    DisplayNode m_root;
    int m_uses = 0;
    bool m_removed = false;
};

// The shared elements of one window manager, by id. They are removed with the manager at the latest.
class VisualElementsController {
public:
    using Element = std::shared_ptr<VisualElement>;

    // Adds the element. If there is already one with this id, that one stays and the new one is closed. Returns the
    // element that is registered then.
    Element attachElement(Element element);
    void detachAndResetElement(std::string_view id);

    // Returns the element and counts as a use. The caller must release it.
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
