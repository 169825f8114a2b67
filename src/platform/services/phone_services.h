#pragma once

#include "platform/services/browser.h"
#include "platform/services/device_id.h"
#include "platform/services/device_system.h"
#include "platform/services/expansion_downloader.h"
#include "platform/services/publisher_sdk.h"
#include "platform/services/push_extension.h"
#include "platform/services/social_network.h"
#include "platform/services/store.h"

namespace quintfell {

// All that a phone offers the game and a desktop lacks. Each has a stand-in that a player can use and that sends
// nothing to a third party; a test makes it fail through its `trouble`.
struct PhoneServices {
    // The panel must outlive this. The installation folder holds the store's prices, the data folder what the services
    // keep from one run to the next.
    PhoneServices(IQuestionPanel& panel, const std::filesystem::path& installFolder,
                  const std::filesystem::path& dataFolder = LocalStorage::userFolder())
        : store(panel, installFolder / "store-prices.json", dataFolder),
          social(panel, dataFolder),
          expansion(dataFolder) {}

    DeviceSystem system;
    Browser browser;
    DeviceId deviceId;
    Store store;
    SocialNetwork social;
    PushExtension push;
    ExpansionDownloader expansion;
    PublisherSdk publisher;
    CallRecord attribution;
};

} // namespace quintfell
