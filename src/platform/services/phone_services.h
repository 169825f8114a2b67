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

// The services that a phone offers to its programs. Those that a desktop lacks are replaced by stand-ins, which the
// player can use and which send nothing to third parties. Tests simulate failures with the `trouble` of a service.
struct PhoneServices {
    // The panel must outlive this object. The installation folder contains the store's prices, and the data folder the
    // permanent data of the services.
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
