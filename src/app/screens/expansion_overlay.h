#pragma once

#include "app/screens/overlay.h"
#include "platform/services/expansion_downloader.h"

#include <memory>
#include <vector>

namespace quintfell {

class IFileStorage;

// The first state of the start. Where the client's files come in an archive from the store, it has that fetched when it
// is missing, and lets the file loader look there first.
class ExpansionOverlay final : public IOverlay {
public:
    // The storage that it registers is left with the owner, who takes it back at the end of the application.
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
