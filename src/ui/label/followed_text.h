#pragma once

#include "core/events/subscription.h"

#include <functional>
#include <string_view>

namespace quintfell {

class IResHandler;

// Tells its owner the text of a resource, when that is there and after each reload. A text that can't be had is empty.
class FollowedText {
public:
    explicit FollowedText(std::function<void(std::string_view)> show) : m_show(std::move(show)) {}
    FollowedText(const FollowedText&) = delete;
    FollowedText& operator=(const FollowedText&) = delete;

    // In place of the one before. No id gives the empty text.
    void follow(std::string_view id);

    bool isFollowing() const { return m_resource != nullptr; }

private:
    std::function<void(std::string_view)> m_show;
    const IResHandler* m_resource = nullptr; // lives as long as the program
    Subscription m_listener;
};

} // namespace quintfell
