#pragma once

#include "display/progress/progress.h"
#include "display/text/label.h"
#include "resources/packs_loader.h"

#include <functional>
#include <memory>

namespace quintfell {

// Loads the packs that everything needs, and shows how far that is.
class LoadingView : public DisplayNode {
public:
    // Calls back once, when the packs are there or can't be had.
    explicit LoadingView(std::function<void()> finished);

    void tick();
    void onResize(Size stage);

private:
    void loadPreloads();

    std::function<void()> m_finished;
    PacksLoader m_packs;
    std::unique_ptr<ILabel> m_text;
    QuadBatch m_bar;
    Subscription m_indexLoaded;
    Subscription m_indexFailed;
};

} // namespace quintfell
