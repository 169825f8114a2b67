/*
 * Draws a cat and animates the switch from one cat to another. Updates change the species, scale
 * or idle animation, which are kept in fields so that they also apply to an animation created
 * later. A switch keeps two animations alive, m_leaving for the old cat and m_current for the new
 * one, until tick() finds both complete and returns to the idle animation.
 */
#include "bindings/cats/ui_cat.h"

#include "core/math/numbers.h"
#include "servermodel/config/gamec.h"
#include "world/world.h"

namespace quintfell {

// m_scale starts from cfg_skeletonScale, which works because the header declares cfg_skeletonScale
// first. m_canvas is declared before the two animations that draw on it, so it is destroyed after
// them.
UICat::UICat(const Archive& archive)
    : UILeafBase(archive, 0xFFFF80),
      cfg_skeletonScale(archive.getNumber("skeletonScale", 1)),
      cfg_prev{archive.getString("prevInAnimation"), archive.getString("prevOutAnimation")},
      cfg_next{archive.getString("nextInAnimation"), archive.getString("nextOutAnimation")},
      m_species(archive.getString("species")),
      m_scale(cfg_skeletonScale),
      m_idleAnimation(archive.getString("animation")) {
    m_canvas.attachTo(node());
    if (!m_idleAnimation.empty())
        playIdle();
}

void UICat::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* request = std::get_if<UICatUpdateRequest>(&data)) {
        takeCat(*request);
    } else if (const auto* number = std::get_if<double>(&data)) {
        takeNumber(*number);
    } else if (const auto* id = std::get_if<std::string>(&data)) {
        m_idleAnimation = *id;
        // During a switch the new id is just stored, as playing it now would cut off the walk of
        // the arriving cat. tick() plays it when the switch ends.
        if (!m_leaving)
            playIdle();
    }
}

void UICat::tick() {
    if (!visible() || !m_current)
        return;
    // Whichever cat finishes first waits for the other. The hidden control doesn't tick, so a
    // switch pauses until it is visible again.
    if (m_leaving && m_leaving->complete() && m_current->complete()) {
        m_leaving.reset();
        playIdle();
    }
    if (m_leaving)
        m_leaving->tick();
    m_current->tick();
}

void UICat::takeNumber(double number) {
    // With a skeletonScale of 0.5, the number 1.5 sets the scale to 0.75, while 2 selects species
    // 2. A whole number therefore can't be used as a scale here.
    if (number != toInt32(number))
        m_scale = number * cfg_skeletonScale;
    else if (World* world = World::current())
        m_species = world->gamec().catSpeciesName(toInt32(number));
    dressCurrent();
}

void UICat::takeCat(const UICatUpdateRequest& request) {
    m_species = request.species;
    m_scale = request.skeletonScale * cfg_skeletonScale;
    if (const Transition* transition = transitionTo(request)) {
        m_lastTransitionId = request.transitionId;
        // The new animation is built before the old one moves to m_leaving. If a switch is still
        // running, its leaving cat is dropped and the one that was arriving now leaves.
        // transitionTo has already made sure that m_current isn't null.
        m_leaving =
            std::exchange(m_current, std::make_unique<CatAnimation>(m_canvas, transition->in, m_scale, m_species));
        m_leaving->update(transition->out);
    } else {
        dressCurrent();
    }
    // Set after the decision above, so the first request shows its cat without a walk and later
    // ones may use it.
    m_canPlayTransition = true;
}

// Returns null when the cat should change in place, else a pointer to cfg_next or cfg_prev. Both
// animations must be named: "next" with an empty nextOutAnimation gives null.
const UICat::Transition* UICat::transitionTo(const UICatUpdateRequest& request) const {
    if (!m_current || !m_canPlayTransition || request.transitionId == m_lastTransitionId)
        return nullptr;
    if (request.transitionDir != "next" && request.transitionDir != "prev")
        return nullptr;
    const Transition& transition = request.transitionDir == "next" ? cfg_next : cfg_prev;
    return transition.in.empty() || transition.out.empty() ? nullptr : &transition;
}

void UICat::playIdle() {
    if (m_current)
        m_current->update(m_idleAnimation);
    else
        m_current = std::make_unique<CatAnimation>(m_canvas, m_idleAnimation, m_scale, m_species);
}

// Without a current animation the values simply wait in m_species and m_scale until playIdle
// creates one.
void UICat::dressCurrent() {
    if (!m_current)
        return;
    m_current->setSpecies(m_species);
    m_current->setSkeletonScale(m_scale);
}

} // namespace quintfell
