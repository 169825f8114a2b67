#pragma once

#include "display/text/label.h"
#include "graphics/quad_batch.h"
#include "resources/packs_loader.h"

#include <functional>
#include <memory>

namespace quintfell {

// Loads the packs that everything needs, and shows how far that is. When they can't be had it says so and stays.
class LoadingView : public DisplayNode {
public:
    // Calls back once, when the packs are there.
    explicit LoadingView(std::function<void()> finished);

    void tick();
    void onResize(Size stage);

private:
    void fail();

    std::function<void()> m_finished;
    PacksLoader m_packs;
    std::unique_ptr<Label> m_text;
    QuadBatch m_bar;
    Subscription m_indexLoaded;
    Subscription m_indexFailed;
};

} // namespace quintfell
