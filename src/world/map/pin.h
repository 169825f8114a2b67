#pragma once

#include "core/serialization/archive.h"
#include "graphics/display_node_sorted.h"
#include "servermodel/users/user_description.h"

#include <string>

namespace quintfell {

class UIWindow;

// The pin of a player or of the boss on the map. It is shown as a small window, which is open while the map is shown.
class BasePin : public ISortedObject {
public:
    explicit BasePin(std::string windowId, Archive context = {})
        : m_windowId(std::move(windowId)), m_context(std::move(context)) {}

    void activate();
    void deactivate();
    void moveTo(Point place) { m_node.move(place.x, place.y); }

    double depth() const override { return m_node.y(); }
    DisplayNode& node() override { return m_node; }
    DisplayNode& clickArea() override { return m_node; }

private:
    std::string m_windowId;
    Archive m_context;
    DisplayNode m_node;
    Ref<UIWindow> m_window;
};

// The pin of an opponent. Its window finds the pin by the key, which it gets as "^key".
class EnemyPin final : public BasePin {
public:
    static std::string keyOf(const UserDescription& user);

    // The user belongs to the directory of players, which must outlive the pin.
    explicit EnemyPin(UserDescription& user);

    const std::string& key() const { return m_key; }
    UserDescription& user() const { return m_user; }

private:
    UserDescription& m_user;
    std::string m_key;
};

} // namespace quintfell
