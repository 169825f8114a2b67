#pragma once

#include "core/serialization/byte_reader.h"

#include <gtest/gtest.h>

#include <functional>
#include <vector>

namespace quintfell {

// Hands a reader its own data with each byte changed in turn, and cut off at each place. It may take what it gets or
// throw DataError; cut data it must refuse. The address and undefined-behaviour checks watch over the rest.
inline void bendAndCut(const std::vector<std::uint8_t>& data, const std::function<void(ByteReader&)>& read) {
    for (std::size_t i = 0; i < data.size(); ++i) {
        const std::vector<std::uint8_t> cut(data.begin(), data.begin() + static_cast<std::ptrdiff_t>(i));
        ByteReader cutReader(cut);
        EXPECT_THROW(read(cutReader), DataError) << "cut at byte " << i;

        for (const int change : {0x01, 0x80}) {
            std::vector<std::uint8_t> bent = data;
            bent[i] = static_cast<std::uint8_t>(bent[i] ^ change);
            ByteReader bentReader(bent);
            try {
                read(bentReader);
            } catch (const DataError&) {
                continue;
            }
        }
    }
}

} // namespace quintfell
