#pragma once

#include "platform/gpu/gpu_batch.h"

namespace quintfell {

// Makes fewer runs of a batch without changing a pixel. Pages alternate all over a scene: a shadow, a cat, a shadow, a
// cat; a plate, its icon, its text. A run joins an earlier one of the same state unless that would take it beneath
// something that it covers. Keep it from frame to frame: it keeps its memory then.
class RunJoiner {
public:
    void join(GpuBatch& batch);

private:
    // A run as it was painted.
    struct Piece {
        std::size_t begin; // in indices
        std::size_t end;
        float left;
        float top;
        float right;
        float bottom;
        std::size_t run = 0; // which of the joined ones it goes to

        bool meets(const Piece& other) const {
            return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
        }
    };

    static Piece measure(const GpuBatch& batch, std::size_t begin, std::size_t end);
    std::size_t runFor(const Piece& piece, const GpuState& state);
    void gatherIndices(const GpuBatch& batch);

    std::vector<Piece> m_pieces;
    std::vector<GpuBatch::Run> m_runs;
    std::vector<std::uint32_t> m_indices;
};

} // namespace quintfell
