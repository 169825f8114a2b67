#pragma once

#include "core/serialization/byte_reader.h"

#include <gtest/gtest.h>

#include <functional>
#include <vector>

namespace quintfell {

// Calls the reader with damaged copies of its data. For data that is cut off, at any byte, it must throw DataError. For
// data with one changed byte it may also succeed. The address and undefined-behaviour checks find other faults.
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
