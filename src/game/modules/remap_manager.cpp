/*
 * Starts a remapping of profiles once the remapper is ready, and settles which profile is kept.
 * Readiness is checked in start and also arrives as EvRemapReady, and both lead to
 * proceedRemapping, which creates a transaction behind a waiting window. If that succeeds,
 * chooseProfile completes it at once when there is at most one valuable profile, or else opens a
 * window for the choice, which keepValuableProfile carries out.
 */
#include "game/modules/remap_manager.h"

#include "core/collection/entry.h"
#include "core/events/promise.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "environment/logon/remapper.h"
#include "environment/web/result_code.h"
#include "ui/state/ui_options.h"

namespace quintfell {

static constexpr std::string_view PROCEED_REMAPPING = "[RemapManager][proceedRemapping]";

RemapManager::RemapManager(Remapper& remapper, IGameWindows& windows)
    : m_remapper(remapper),
      m_windows(windows),
      m_readiness(EventsQueue::instance().subscribe<EvRemapReady>([this](auto&) { proceedRemapping(); })) {}

void RemapManager::start() {
    if (m_remapper.isReady())
        proceedRemapping();
}

void RemapManager::debug_initiateTransaction() {
    m_remapper.initiateTransaction();
}

const EnvironmentUserInfo* RemapManager::findValuableProfile(int index) const {
    return entry(m_remapper.transactionValuableProfiles(), index);
}

void RemapManager::keepValuableProfile(int index) {
    if (const EnvironmentUserInfo* profile = findValuableProfile(index))
        m_remapper.completeTransaction(placeAmongAll(*profile));
    else
        Logger::warning(concat("[RemapManager] no valuable profile at ", index));
}

void RemapManager::proceedRemapping() {
    if (!m_remapper.isReady())
        return Logger::warning(concat(PROCEED_REMAPPING, " remapper isn't ready"));
    // The process is kept after it has ended, so a second call is turned away, whether it comes
    // from start or from the event.
    if (m_processOrNull)
        return Logger::warning(concat(PROCEED_REMAPPING, " already"));
    // Opened before the transaction is created, so that the callback already holds the function
    // that closes the window. It is closed whatever the result is.
    const auto stopWaiting = m_windows.openOverAll(UIOptions::REMAP_TRANSACTION_SYNC_WINDOW);
    m_processOrNull = std::make_shared<Promise>([this, stopWaiting](const std::string& result) {
        stopWaiting();
        if (result == ResultCode::E_OK)
            chooseProfile();
    });
    m_remapper.createTransaction(m_processOrNull);
}

void RemapManager::chooseProfile() {
    const auto& valuable = m_remapper.transactionValuableProfiles();
    if (valuable.size() > 1) {
        m_windows.open(UIOptions::REMAP_SELECTION_WINDOW);
        return;
    }
    // Without a valuable profile the first of all profiles is taken.
    const int place = valuable.empty() ? 0 : placeAmongAll(*valuable.front());
    Logger::info(concat(PROCEED_REMAPPING, valuable.empty() ? "[no valuable profiles" : "[single valuable profile",
                        " -> auto-select] ", place));
    m_remapper.completeTransaction(place);
}

int RemapManager::placeAmongAll(const EnvironmentUserInfo& profile) const {
    // The remapper wants a place among all profiles, while the selection counts only the valuable
    // ones. If these are at 1 and 4 among all, keepValuableProfile(1) completes with 4. The place
    // is a distance between addresses, so `profile` must refer to an element of that very array,
    // not to a copy.
    return static_cast<int>(&profile - m_remapper.transactionAllProfiles().data());
}

} // namespace quintfell
