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
    return std::make_unique<ProgressBarRender>(ProgressBarRender::typeFromString(description.getString("type")));
}

template <class Render>
static std::unique_ptr<IProgressRender> makeRender(const Archive&) {
    return std::make_unique<Render>();
}

struct Progress::Kind {
    std::string_view key;
    std::unique_ptr<IProgressRender> (*makeRender)(const Archive& description);
    std::array<const char*, 3> pieces; // the keys of the pictures for the begin, the centre and the end
};

const Progress::Kind Progress::KINDS[]{
    {"progressbar", makeBar, {"begin", "center", "end"}},
    {"progressarrow", makeRender<ProgressArrowRender>, {"", "arrow", ""}},
    {"progresssector", makeRender<ProgressSectorRender>, {"capStart", "frame", "capEnd"}},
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
      m_backgroundLoader([this] { showBackground(); }),
      m_pieces({kind.pieces.begin(), kind.pieces.end()}, [this] { showPieces(); }) {
    m_background.attachTo(m_node);
    m_render->attachTo(m_node);
    Progress::serialize(description);
}

// Loading the pictures is the last step, because the callback may destroy this object.
void Progress::serialize(const Archive& description) {
    applyColor(toUInt32(description.getNumber("color", WHITE)));
    m_size = {description.getNumber("width"), description.getNumber("height")};
    m_render->serialize(description);
    const Ref<DisplayNode> alive(m_node);
    updateBg(description.getString("background"));
    if (alive)
        m_pieces.load(description);
}

void Progress::update(std::string_view background, std::string_view begin, std::string_view center,
                      std::string_view end) {
    const std::array pieces{std::string(begin), std::string(center), std::string(end)};
    const Ref<DisplayNode> alive(m_node);
    updateBg(background);
    if (alive)
        m_pieces.load(pieces);
}

void Progress::showBackground() {
    m_background.update(m_backgroundLoader.frame());
    m_background.setSize(m_size.width, m_size.height);
    notifyResUpdated();
}

void Progress::showPieces() {
    m_render->setResources(m_pieces[0].frame(), m_pieces[1].frame(), m_pieces[2].frame());
    notifyResUpdated();
}

DebugNodeInfo Progress::debug_nodeInfo() const {
    DebugNodeInfo info = m_backgroundLoader.debug_nodeInfo();
    for (std::size_t i = 0; i < 3; ++i)
        info.safeAdd(m_pieces[i].debug_resHandlerOrNull());
    return info;
}

void Progress::setProgress(double begin, double end) {
    const auto fraction = [](double value) { return value > 0 ? std::min(value, 1.0) : 0; };
    m_render->setProgress(fraction(begin), fraction(end));
}

Rectangle Progress::bounds() const {
    return m_background.bounds().united(m_render->getTransform().calculateBound(m_render->bounds()));
}

} // namespace quintfell
