#pragma once

#include "display/images/web_picture.h"
#include "graphics/frame.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// Shares pictures from the web among all that show them. There are only so many places: a picture that nobody uses
// keeps its own until another one needs it, and for some frames in any case, since a list that is built anew lets its
// pictures go only to ask for them again.
class ExternalImagesCache {
public:
    // A picture in use: its place is kept while somebody holds this.
    using Used = std::shared_ptr<const Frame>;

    // The name is for the log.
    ExternalImagesCache(std::string name, std::size_t size, std::int64_t deleteDelay);
    ExternalImagesCache(const ExternalImagesCache&) = delete;
    ExternalImagesCache& operator=(const ExternalImagesCache&) = delete;

    // Pictures in use stay with their users, and the log names them.
    ~ExternalImagesCache();

    Used getOrNull(const std::string& url);

    // Keeps a downloaded picture, unless somebody else was faster. Answers none when no place is free. Throws GpuError.
    Used tryRegister(const std::string& url, const WebPicture& picture);

private:
    struct Place {
        std::string url;
        Frame frame; // without a texture while the place is empty
        int users = 0;
        std::int64_t releasedAt = 0;
    };

    static Used use(const std::shared_ptr<Place>& place);
    std::shared_ptr<Place> findFree();

    std::string m_name;
    std::int64_t m_deleteDelay; // in frames
    std::vector<std::shared_ptr<Place>> m_places;
    std::size_t m_next = 0; // where the search for a free place goes on
};

} // namespace quintfell
