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
    static constexpr std::size_t NONE = SIZE_MAX;

    struct Box {
        float left;
        float top;
        float right;
        float bottom;

        bool meets(const Box& other) const {
            return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
        }

        void include(const Box& other);
    };

    // A run as it was painted. Those of one joined run form a chain.
    struct Piece {
        std::size_t begin; // in indices
        std::size_t end;
        Box box;
        Box reach;          // of the chain up to here
        std::size_t before; // in the chain
    };

    static Box measure(const GpuBatch& batch, std::size_t begin, std::size_t end);
    bool meets(std::size_t run, const Box& box) const;
    std::size_t runFor(const Box& box, const GpuState& state);
    void gatherIndices(const GpuBatch& batch);

    std::vector<Piece> m_pieces;
    std::vector<std::size_t> m_lastPieces; // of each joined run
    std::vector<GpuBatch::Run> m_runs;
    std::vector<std::uint32_t> m_indices;
};

} // namespace quintfell
