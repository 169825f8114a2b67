#pragma once

#include "app/states/overlay.h"
#include "platform/services/expansion_downloader.h"

#include <memory>
#include <vector>

namespace quintfell {

class IFileStorage;

// The first state of the start. If the store delivers the client's files in an archive, this state downloads the
// archive when it is missing, and registers it with the file loader.
class ExpansionOverlay final : public IOverlay {
public:
    // The registered storage is put into `storage`. The owner must unregister it at the end of the application.
    ExpansionOverlay(ExpansionDownloader& downloader, bool useExpansion, std::shared_ptr<IFileStorage>& storage);

    void run() override;
    void done() override;

private:
    void download();
    void onStatus(ExpansionDownloader::State state, std::string_view message);
    void onDownloaded();
    void registerStorage();

    ExpansionDownloader& m_downloader;
    bool m_isWanted;
    std::shared_ptr<IFileStorage>& m_storage;
    std::vector<Subscription> m_download;
};

} // namespace quintfell
