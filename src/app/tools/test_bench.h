#pragma once

#include "app/tools/command_arguments.h"
#include "core/scripts/juggler.h"
#include "graphics/quad_batch.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

class Animation;
class CompositeAnimationWithUI;
class DebugStrip;
class IAnimatedElement;
class IVisual;
class Progress;
class Root;
class Sector;
class TestProgressSector;
class TestSector;

// The toolbox's canvas above the game, on which developers try out resources. Each public function that takes
// CommandArguments is a console command. To clear the canvas, the toolbox makes a new bench.
class TestBench {
public:
    explicit TestBench(Root& root);
    ~TestBench();

    // Closes the controls on the bench. Call this before destroying the bench.
    void close();

    void tick();
    void onWheel(double lines);

    bool showsAnimation() const { return m_animation != nullptr; }

    void ani(CommandArguments args);
    void progress(CommandArguments args);
    void rect(CommandArguments args);
    void skeleton(CommandArguments args);
    void skeletonSlot(CommandArguments args);
    void composites(CommandArguments args);
    void composite(CommandArguments args);
    void compositeUi(CommandArguments args);
    void strip(CommandArguments args);
    void externalImage(CommandArguments args);
    void windowTest(CommandArguments args);
    void walk(CommandArguments args);

    void sector(CommandArguments args);
    void sector2(CommandArguments args);
    void progressSector(CommandArguments args);

private:
    static constexpr Point TEST_PLACE{600, 100};

    void show(DisplayNode& node, Point place);
    void showAnimated(std::unique_ptr<IAnimatedElement> element, Point place);
    void changeAnimation(std::string text);
    void initSector(CommandArguments args);
    void addSector(CommandArguments args);
    void initProgressSector(CommandArguments args);

    Root& m_root;
    DisplayNode m_canvas;
    DisplayNode m_slotContent;
    QuadBatch m_outlines;
    std::unique_ptr<Animation> m_animation;
    std::unique_ptr<Progress> m_progress;
    std::vector<std::unique_ptr<IVisual>> m_stills; // panels, and pictures from the web
    std::unique_ptr<CompositeAnimationWithUI> m_compositeui;
    std::unique_ptr<DebugStrip> m_strip;
    std::vector<std::unique_ptr<IAnimatedElement>> m_animations;
    std::unique_ptr<TestSector> m_testSector;
    std::unique_ptr<TestProgressSector> m_testProgressSector;
    std::vector<std::unique_ptr<Sector>> m_sectors;
    Juggler m_juggler;
};

} // namespace quintfell
