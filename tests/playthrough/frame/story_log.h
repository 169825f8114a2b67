#pragma once

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <set>

namespace quintfell {

// Receives the log of a playthrough. Fails the test for each error or warning that the story hasn't announced.
class StoryLog final : public ILoggerSink {
public:
    ~StoryLog() override {
        Logger::connect(nullptr);
        for (const std::string& part : expected)
            EXPECT_TRUE(holds(m_complaints, part)) << "No complaint with: " << part;
    }

    void write(std::string_view message, MessageLevel level) override {
        const std::string& line = m_lines.emplace_back(concat(level.tag(), " ", message));
        if (std::getenv("QUINTFELL_LOG"))
            std::cout << line << std::endl;
        if (level != MessageLevel::ERROR && level != MessageLevel::WARNING)
            return;
        const auto isIn = [&](const std::string& part) { return line.find(part) != std::string::npos; };
        if (m_complaints.insert(line).second && std::ranges::none_of(allowed, isIn) &&
            std::ranges::none_of(expected, isIn))
            ADD_FAILURE() << "The log says: " << line;
    }

    std::vector<std::string> getLastMessages(int count) const override {
        return {m_lines.end() - std::min<std::ptrdiff_t>(count, std::ssize(m_lines)), m_lines.end()};
    }

    bool holds(std::string_view part) const { return holds(m_lines, part); }

    std::vector<std::string> allowed;
    std::vector<std::string> expected;

private:
    static bool holds(const auto& lines, std::string_view part) {
        return std::ranges::any_of(lines, [&](const std::string& line) { return line.find(part) != line.npos; });
    }

    std::vector<std::string> m_lines;
    std::set<std::string> m_complaints;
};

} // namespace quintfell
