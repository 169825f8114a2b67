#include "display/progress/progress.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "display/progress/progress_arrow_render.h"
#include "display/progress/progress_bar_render.h"
#include "display/progress/progress_sector_render.h"

#include <algorithm>
#include <array>

namespace quintfell {

static std::unique_ptr<IProgressRender> makeBar(const Archive& description) {
    const double hpadding = description.getNumber("hpadding");
    const double vpadding = description.getNumber("vpadding");
    auto bar = std::make_unique<ProgressBarRender>(
        ProgressBarRender::typeFromString(description.getString("type")), description.getNumber("width") - 2 * hpadding,
        description.getNumber("height") - 2 * vpadding, description.getNumber("progressOffset"));
    bar->move(hpadding, vpadding);
    return bar;
}

static std::unique_ptr<IProgressRender> makeArrow(const Archive& description) {
    return std::make_unique<ProgressArrowRender>(description.getNumber("anglemin"),
                                                 description.getNumber("anglemax", 180));
}

static std::unique_ptr<IProgressRender> makeSector(const Archive& description) {
    return std::make_unique<ProgressSectorRender>(
        description.getNumber("anglestart", -180), description.getNumber("angleend"),
        Point{description.getNumber("centerDx"), description.getNumber("centerDy")});
}

struct Progress::Kind {
    std::string_view key;
    std::unique_ptr<IProgressRender> (*makeRender)(const Archive& description);
    std::array<const char*, 3> pieces; // the keys of the begin, centre and end pictures
};

const Progress::Kind Progress::KINDS[]{
    {"progressbar", makeBar, {"begin", "center", "end"}},
    {"progressarrow", makeArrow, {"", "arrow", ""}},
    {"progresssector", makeSector, {"capStart", "frame", "capEnd"}},
};

std::unique_ptr<Progress> Progress::create(const Archive& archive) {
    const Kind* kind = std::ranges::find_if(KINDS, [&](const Kind& known) { return archive.hasKey(known.key); });
    if (kind == std::end(KINDS)) {
        Logger::error("Nor specifed UI progress parameters.");
        kind = KINDS;
    }
    std::unique_ptr<Progress> progress(new Progress(*kind, archive.getDesc(kind->key)));
    progress->m_node.move(archive.getNumber("x"), archive.getNumber("y"));
    return progress;
}

Progress::Progress(const Kind& kind, const Archive& description)
    : m_render(kind.makeRender(description)),
      m_backgroundLoader([this, description] { showBackground(description); }),
      m_pieces({kind.pieces.begin(), kind.pieces.end()}, [this] { showPieces(); }) {
    m_background.attachTo(m_node);
    m_render->attachTo(m_node);
    applyColor(toUInt32(description.getNumber("color", WHITE)));
    m_backgroundLoader.load(description.getString("background"));
    m_pieces.load(description);
}

void Progress::showBackground(const Archive& description) {
    m_background.update(m_backgroundLoader.frame());
    m_background.setSize(description.getNumber("width"), description.getNumber("height"));
    notifyResUpdated();
}

void Progress::showPieces() {
    m_render->setResources(m_pieces[0].frame(), m_pieces[1].frame(), m_pieces[2].frame());
    notifyResUpdated();
}

void Progress::setProgress(double begin, double end) {
    const auto fraction = [](double value) { return value > 0 ? std::min(value, 1.0) : 0; };
    m_render->setProgress(fraction(begin), fraction(end));
}

Rectangle Progress::bounds() const {
    return m_background.bounds().united(m_render->getTransform().calculateBound(m_render->bounds()));
}

} // namespace quintfell
