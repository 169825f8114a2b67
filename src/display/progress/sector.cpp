/*
 * Loads a picture and hands it to the renderer, with the centre offset, once it is available. The
 * angles go straight to the renderer, which keeps them, so they may be set before the picture
 * arrives.
 */
#include "display/progress/sector.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <cmath>

namespace quintfell {

Sector::Sector() : m_picture([this] { onLoaded(); }) {}

void Sector::serialize(const Archive& archive) {
    // Stored before load(), because onLoaded() reads it.
    m_centerOffset = {archive.getNumber("centerDx"), archive.getNumber("centerDy")};
    m_picture.load(archive.getString("frame"));
}

void Sector::setSector(double angle1, double angle2) {
    if (std::isnan(angle1) || std::isnan(angle2))
        return Logger::error(
            concat("[SectorRender][setSector] Error range of angles : [ ", angle1, ", ", angle2, " ] "));
    m_render.drawSector(angle1, angle2);
}

void Sector::onLoaded() {
    if (!m_picture.available())
        return;
    m_render.setResource(m_picture.frame(), m_centerOffset, "Sector");
    notifyResUpdated();
}

} // namespace quintfell
