#pragma once

#include "core/events/subscription.h"

#include <functional>
#include <string_view>

namespace quintfell {

class IResHandler;

// Follows the text of a resource. Calls its owner with the text when it has loaded and after each reload. The text is
// empty if it can't be loaded.
class FollowedText {
public:
    explicit FollowedText(std::function<void(std::string_view)> show) : m_show(std::move(show)) {}
    FollowedText(const FollowedText&) = delete;
    FollowedText& operator=(const FollowedText&) = delete;

    // Follows another resource. An empty id gives the empty text.
    void follow(std::string_view id);

    bool isFollowing() const { return m_resource != nullptr; }

private:
    std::function<void(std::string_view)> m_show;
    const IResHandler* m_resource = nullptr; // lives as long as the program
    Subscription m_listener;
};

} // namespace quintfell
