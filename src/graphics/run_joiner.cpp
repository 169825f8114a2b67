#include "graphics/run_joiner.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace quintfell {

void RunJoiner::Box::include(const Box& other) {
    left = std::min(left, other.left);
    top = std::min(top, other.top);
    right = std::max(right, other.right);
    bottom = std::max(bottom, other.bottom);
}

void RunJoiner::join(GpuBatch& batch) {
    m_pieces.clear();
    m_lastPieces.clear();
    m_runs.clear();
    std::size_t begin = 0;
    for (const auto& [state, end] : batch.runs) {
        const Box box = measure(batch, begin, end);
        const std::size_t run = runFor(box, state);
        Piece piece{begin, end, box, box, std::exchange(m_lastPieces[run], m_pieces.size())};
        if (piece.before != NONE)
            piece.reach.include(m_pieces[piece.before].reach);
        m_pieces.push_back(piece);
        m_runs[run].end += end - begin; // holds the length until the ends are computed below
        begin = end;
    }
    gatherIndices(batch);
    batch.runs = m_runs;
    batch.indices.swap(m_indices);
}

RunJoiner::Box RunJoiner::measure(const GpuBatch& batch, std::size_t begin, std::size_t end) {
    constexpr float FAR = std::numeric_limits<float>::infinity();
    Box box{FAR, FAR, -FAR, -FAR};
    for (std::size_t i = begin; i < end; ++i) {
        const GpuVertex& corner = batch.vertices[batch.indices[i]];
        box.include({corner.x, corner.y, corner.x, corner.y});
    }
    return box;
}

// Nodes are mostly painted row by row, so the search ends at `reach` after a few steps.
bool RunJoiner::meets(std::size_t run, const Box& box) const {
    for (std::size_t i = m_lastPieces[run]; i != NONE && m_pieces[i].reach.meets(box); i = m_pieces[i].before)
        if (m_pieces[i].box.meets(box))
            return true;
    return false;
}

// Returns the lowest run that the box can join, which leaves the most freedom for the boxes on top.
std::size_t RunJoiner::runFor(const Box& box, const GpuState& state) {
    std::size_t found = m_runs.size();
    for (std::size_t run = m_runs.size(); run-- > 0;) {
        if (m_runs[run].state == state)
            found = run;
        if (meets(run, box))
            break;
    }
    if (found == m_runs.size()) {
        m_runs.push_back({state, 0});
        m_lastPieces.push_back(NONE);
    }
    return found;
}

// The chain of a run leads from its last piece to its first, so each run is filled from the end.
void RunJoiner::gatherIndices(const GpuBatch& batch) {
    m_indices.resize(batch.indices.size());
    const std::uint32_t* painted = batch.indices.data();
    for (std::size_t run = 0; run < m_runs.size(); ++run) {
        m_runs[run].end += run > 0 ? m_runs[run - 1].end : 0;
        std::uint32_t* filled = m_indices.data() + m_runs[run].end;
        for (std::size_t i = m_lastPieces[run]; i != NONE; i = m_pieces[i].before)
            filled = std::copy_backward(painted + m_pieces[i].begin, painted + m_pieces[i].end, filled);
    }
}

} // namespace quintfell
