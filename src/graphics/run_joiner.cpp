#include "graphics/run_joiner.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace quintfell {

void RunJoiner::join(GpuBatch& batch) {
    m_pieces.clear();
    m_runs.clear();
    std::size_t begin = 0;
    for (const auto& [state, end] : batch.runs) {
        Piece piece = measure(batch, std::exchange(begin, end), end);
        piece.run = runFor(piece, state);
        m_pieces.push_back(piece);
    }
    gatherIndices(batch);
    batch.runs = m_runs;
    batch.indices = m_indices;
}

RunJoiner::Piece RunJoiner::measure(const GpuBatch& batch, std::size_t begin, std::size_t end) {
    constexpr float FAR = std::numeric_limits<float>::infinity();
    Piece piece{begin, end, FAR, FAR, -FAR, -FAR};
    for (std::size_t i = begin; i < end; ++i) {
        const GpuVertex& corner = batch.vertices[batch.indices[i]];
        piece.left = std::min(piece.left, corner.x);
        piece.top = std::min(piece.top, corner.y);
        piece.right = std::max(piece.right, corner.x);
        piece.bottom = std::max(piece.bottom, corner.y);
    }
    return piece;
}

// The lowest that will do, which leaves the most room for what comes on top.
std::size_t RunJoiner::runFor(const Piece& piece, const GpuState& state) {
    std::size_t run = 0;
    for (const Piece& earlier : m_pieces)
        if (earlier.run > run && earlier.meets(piece))
            run = earlier.run;
    while (run < m_runs.size() && m_runs[run].state != state)
        ++run;
    if (run == m_runs.size())
        m_runs.push_back({state, 0});
    return run;
}

void RunJoiner::gatherIndices(const GpuBatch& batch) {
    m_indices.clear();
    for (std::size_t run = 0; run < m_runs.size(); ++run) {
        for (const Piece& piece : m_pieces)
            if (piece.run == run)
                m_indices.insert(m_indices.end(), batch.indices.data() + piece.begin, batch.indices.data() + piece.end);
        m_runs[run].end = m_indices.size();
    }
}

} // namespace quintfell
