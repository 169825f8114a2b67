/*
 * Watches a playthrough from a second thread and ends the process when it hangs or allocates too
 * much. The story's thread reports progress through feed() and leaves notes, while watch()
 * compares that thread's processor time and the process's allocated bytes with the limits. Past a
 * limit, watch() sends SIGABRT to the story's thread, and tellLastWords() then prints the stack
 * and the notes there. The handler finds its watchdog through a global pointer, so one watchdog at
 * a time can be on duty.
 */
#include "tests/playthrough/endurance/watchdog.h"

#include "core/text/concat.h"

#include <sanitizer/common_interface_defs.h>

#include <csignal>
#include <iostream>

extern "C" {

std::size_t __sanitizer_get_current_allocated_bytes();

// Makes the undefined-behaviour checks end the process through abort(), like the address checks.
const char* __ubsan_default_options() {
    return "abort_on_error=1";
}
}

namespace quintfell {

static const Watchdog* watchdogOnDuty = nullptr;

static void tellLastWords(int) {
    // An abort during the report then ends the process instead of starting the report again.
    std::signal(SIGABRT, SIG_DFL);
    __sanitizer_print_stack_trace();
    std::cerr << watchdogOnDuty->lastWords() << std::endl;
    std::_Exit(EXIT_FAILURE);
}

Watchdog::Watchdog(std::string heading)
    : m_heading(std::move(heading)),
      m_bytesAtStart(__sanitizer_get_current_allocated_bytes()),
      m_thread([this](const std::stop_token& stop) { watch(stop); }) {
    watchdogOnDuty = this;
    std::signal(SIGABRT, tellLastWords);
}

Watchdog::~Watchdog() {
    // After this, an abort no longer asks for the notes, which are about to be destroyed. The
    // thread is the last field, so it is stopped and joined before the fields that it reads are
    // gone.
    std::signal(SIGABRT, SIG_DFL);
}

void Watchdog::feed() {
    const std::chrono::milliseconds now = timeUsed();
    // exchange() stores the new time and returns the former one. If the last call came at 1200 ms
    // and this one comes at 1450 ms, the step took 250 ms.
    m_longestStep = std::max(m_longestStep, now - m_fedAt.exchange(now));
}

void Watchdog::weighAnew() {
    m_bytesAtStart = __sanitizer_get_current_allocated_bytes();
}

void Watchdog::note(std::string line) {
    constexpr std::size_t NOTES_KEPT = 60;
    m_notes.push_back(std::move(line));
    if (m_notes.size() > NOTES_KEPT)
        m_notes.pop_front();
}

std::string Watchdog::lastWords() const {
    std::string words = m_heading;
    for (const std::string& line : m_notes)
        words += "\n  " + line;
    return words;
}

std::string Watchdog::records() const {
    return concat("the longest step took ", m_longestStep.count(), " ms, memory grew by ", m_largestGrowth >> 20,
                  " MB");
}

std::chrono::milliseconds Watchdog::timeUsed() const {
    clockid_t clock{};
    timespec used{};
    pthread_getcpuclockid(m_watched, &clock);
    clock_gettime(clock, &used);
    return std::chrono::milliseconds(used.tv_sec * 1000 + used.tv_nsec / 1'000'000);
}

// The signal is sent to the watched thread, so that the printed stack shows where this thread is.
void Watchdog::watch(const std::stop_token& stop) {
    for (; !stop.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(20))) {
        const std::size_t before = m_bytesAtStart;
        // The numbers are unsigned, so a fall from 100 MB to 80 MB would wrap around to a huge
        // growth. With max() it counts as 0. The start is read once, because weighAnew() can
        // change it meanwhile.
        const std::size_t growth = std::max(__sanitizer_get_current_allocated_bytes(), before) - before;
        m_largestGrowth = std::max<std::size_t>(m_largestGrowth, growth);
        const bool hangs = timeUsed() - m_fedAt.load() > LONGEST_STEP;
        if (hangs || growth > MOST_GROWTH) {
            std::cerr << (hangs ? "The game hangs" : "The game eats memory") << std::endl;
            pthread_kill(m_watched, SIGABRT);
            return;
        }
    }
}

} // namespace quintfell
