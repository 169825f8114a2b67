#pragma once

#include "platform/gpu/gpu_batch.h"

namespace quintfell {

// Reduces the number of runs in a batch without changing a pixel. Pages alternate all over a scene, as in "shadow, cat,
// shadow, cat". A run joins an earlier one with the same state, unless it would then lie below something that it
// covers. Reuse the object in every frame, so that it keeps its memory.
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

    // A run as it was painted. The pieces of a joined run form a chain.
    struct Piece {
        std::size_t begin; // the first of its indices
        std::size_t end;
        Box box;
        Box reach;          // the box around the chain up to this piece
        std::size_t before; // the previous piece of the chain
    };

    static Box measure(const GpuBatch& batch, std::size_t begin, std::size_t end);
    bool meets(std::size_t run, const Box& box) const;
    std::size_t runFor(const Box& box, const GpuState& state);
    void gatherIndices(const GpuBatch& batch);

    std::vector<Piece> m_pieces;
    std::vector<std::size_t> m_lastPieces; // the end of the chain, for each joined run
    std::vector<GpuBatch::Run> m_runs;
    std::vector<std::uint32_t> m_indices;
};

} // namespace quintfell
