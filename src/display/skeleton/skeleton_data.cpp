/*
 * Finds the keys around a time by binary search and blends their values.
 */
#include "display/skeleton/skeleton_data.h"

#include <algorithm>
#include <iterator>

namespace quintfell {

SkeletonData::Timeline::Values SkeletonData::Timeline::at(float time) const {
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float at, const Key& key) { return at < key.time; });
    // The first key is at time 0, so a key lies before `next` as long as `time` isn't negative.
    const Key& last = *std::prev(next);
    if (next == keys.end())
        return last.values;
    const float done = last.toNext.at((time - last.time) / (next->time - last.time));
    Values values;
    for (std::size_t i = 0; i < values.size(); ++i)
        values[i] = last.values[i] + (next->values[i] - last.values[i]) * done;
    return values;
}

} // namespace quintfell
