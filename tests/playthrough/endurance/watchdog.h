#pragma once

#include <atomic>
#include <chrono>
#include <deque>
#include <string>
#include <thread>

namespace quintfell {

// Ends the process when the thread that created the watchdog works on one step for too long, or when the process
// allocates too much memory. If the process aborts for any reason, the watchdog prints the heading and the last notes.
// It measures the thread's processor time and the allocated bytes, because neither depends on how busy the machine is.
class Watchdog {
public:
    static constexpr std::chrono::milliseconds LONGEST_STEP{3000};
    static constexpr std::size_t MOST_GROWTH = 192 << 20; // decoding all texture pages again at once takes up to 150 MB

    explicit Watchdog(std::string heading);
    ~Watchdog();

    // Called after each step of a few frames. The next call must come before the watched thread has used LONGEST_STEP
    // of processor time.
    void feed();

    // Measures the growth of memory from now on. Without this, the story's own log would count too in a long run.
    void weighAnew();

    void note(std::string line);
    std::string lastWords() const;

    // Returns the longest step and the largest growth so far.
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
