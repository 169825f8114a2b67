#pragma once

#include <atomic>
#include <chrono>
#include <deque>
#include <string>
#include <thread>

namespace quintfell {

// Ends the process when the thread that made it hangs or memory is eaten. However the process dies meanwhile, it tells
// the heading and the last notes. It counts that thread's processor time and the bytes that are allocated, neither of
// which grows on a busy machine.
class Watchdog {
public:
    static constexpr std::chrono::milliseconds LONGEST_STEP{3000};
    static constexpr std::size_t MOST_GROWTH = 192 << 20; // all pages, decoded anew at once, take up to 150 MB

    explicit Watchdog(std::string heading);
    ~Watchdog();

    // A step of a few frames is over.
    void feed();

    // Growth counts from here, so that the story's own log doesn't add up to it in a long run.
    void weighAnew();

    void note(std::string line);
    std::string lastWords() const;

    // The longest step and the largest growth so far.
    std::string records() const;

private:
    std::chrono::milliseconds timeUsed() const;
    void watch(const std::stop_token& stop);

    const std::string m_heading;
    std::deque<std::string> m_notes;
    const pthread_t m_watched = pthread_self();
    std::atomic<std::size_t> m_bytesAtStart;
    std::atomic<std::size_t> m_largestGrowth = 0;
    std::atomic<std::chrono::milliseconds> m_fedAt = timeUsed();
    std::chrono::milliseconds m_longestStep{};
    std::jthread m_thread;
};

} // namespace quintfell
