#pragma once

#include "core/stats/game_stats.h"

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

namespace quintfell {

// Copies values of an item into named stats.
template <class Typed>
class ItemStats {
public:
    struct Row {
        std::string_view name;
        std::function<std::int64_t(const Typed&)> value; // only the low 32 bits are used
    };

    ItemStats(std::initializer_list<Row> rows) : m_rows(rows) {}

    void write(const Typed& item, GameStatsList& stats) const {
        for (const Row& row : m_rows)
            stats.updateStatsRealValue(row.name, static_cast<std::int32_t>(row.value(item)));
    }

    void reset(GameStatsList& stats) const {
        for (const Row& row : m_rows)
            stats.updateStatsRealValue(row.name, 0);
    }

private:
    std::vector<Row> m_rows;
};

} // namespace quintfell
