#pragma once

#include "core/events/events_queue.h"
#include "display/content_readers.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "tests/support/run_until.h"

#include <gtest/gtest.h>

namespace quintfell {

// Reads the index of the sample content, once for the whole test program. The tests of the suite BootContent run
// before, without an index.
inline void readIndex() {
    static bool isRead = false;
    if (isRead)
        return;
    registerDisplayReaders();
    const Subscription ok = EventsQueue::instance().subscribe<EvResIndexLoadComplete>(
        EvResIndexLoadComplete::OK_ID, [&](EvResIndexLoadComplete&) { isRead = true; });
    ResPackManager::initFromUrl(CLIENT_FOLDER "/", {"en", "common"});
    runUntil([&] {
        EventsQueue::instance().processAll();
        return isRead;
    });
}

inline void loadResource(const std::string& name) {
    IResHandler& handler = ResPackManager::getHandler(name);
    Subscription listener;
    handler.acquire(listener, [] {});
    runUntil([&] { return handler.available() || !handler.valid(); });
    EXPECT_TRUE(handler.available()) << name;
}

} // namespace quintfell
