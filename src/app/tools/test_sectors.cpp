/*
 * Moves two demo shapes step by step: each tick() asks its TestPace whether a step is due, then
 * passes new angles or progress to the display object.
 */
#include "app/tools/test_sectors.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

bool TestPace::tick() {
    // Frames are counted only while started. With a delay of 10, every tenth call returns true.
    if (!started || ++frame < delay)
        return false;
    frame = 0;
    return true;
}

void TestSector::tick() {
    if (!m_pace.tick())
        return;
    // From 0 with steps of 5, the end reaches 360 after 72 steps. The next step sets both angles
    // to 5.
    if (m_angle2 - m_angle1 < 360)
        m_angle2 += m_stepDegrees;
    else
        setStartAngle(m_angle1 + m_stepDegrees);
    Logger::info(concat("[TestSector][tick] angleStart, angleEnd: ", m_angle1, ", ", m_angle2));
    m_sector.setSector(m_angle1, m_angle2);
}

TestProgressSector::TestProgressSector(const Value& description)
    : m_progress(Progress::create(Archive(ValueMap{{"progresssector", description}}))) {
    m_progress->setProgress(0, 1);
}

void TestProgressSector::tick() {
    if (!m_pace.tick())
        return;
    setProgress(m_currProgress + STEP);
    // The exact comparison works because std::clamp returns the bound itself. The full shape stays
    // visible until the next step.
    if (m_currProgress == 1)
        m_currProgress = 0;
}

void TestProgressSector::setProgress(double progress) {
    m_currProgress = std::clamp(progress, 0.0, 1.0);
    m_progress->setProgress(0, m_currProgress);
}

} // namespace quintfell
