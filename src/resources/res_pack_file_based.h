#pragma once

#include "resources/client_file_loader.h"
#include "resources/res_pack.h"

namespace quintfell {

// A pack that is a file below the client root.
class ResPackFileBased : public ResPack {
public:
    void unloadSourceData() override;

protected:
    ResPackFileBased(const Archive& record, std::string_view className);

    void fetch() override;

    // Reads the file, and ends the fetch at once or later. Work that continues later must be held by reading(), which
    // ends when the fetch is restarted.
    virtual void startReadingData(const Value& file) = 0;
    Subscription& reading() { return m_reading; }

private:
    static constexpr int MAX_FETCH_TRY = 3; // the number of attempts in a row

    void onFileLoaded(const LoadedFile& file);

    std::string m_fileUrl;
    std::int64_t m_fileSize;
    int m_failedTries = 0;
    Subscription m_reading;
};

} // namespace quintfell
