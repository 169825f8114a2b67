#pragma once

#include "display/images/web_picture.h"
#include "graphics/frame.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// Shares pictures from the web among the images that show them. The number of places is limited. An unused picture
// keeps its place until another one needs it, and for some frames in any case, because a list that is rebuilt releases
// its pictures and then asks for them again.
class ExternalImagesCache {
public:
    // A picture in use. It keeps its place as long as this pointer exists.
    using Used = std::shared_ptr<const Frame>;

    // The name is only for the log.
    ExternalImagesCache(std::string name, std::size_t size, std::int64_t deleteDelay);
    ExternalImagesCache(const ExternalImagesCache&) = delete;
    ExternalImagesCache& operator=(const ExternalImagesCache&) = delete;

    // Logs the pictures that are still in use. They stay valid for their users.
    ~ExternalImagesCache();

    Used getOrNull(const std::string& url);

    // Adds a downloaded picture, or returns the one that another image has added meanwhile. Returns null if no place is
    // free. Throws GpuError.
    Used tryRegister(const std::string& url, const WebPicture& picture);

private:
    struct Place {
        std::string url;
        Frame frame; // has no texture while the place is empty
        int users = 0;
        std::int64_t releasedAt = 0;
    };

    static Used use(const std::shared_ptr<Place>& place);
    std::shared_ptr<Place> findFree();

    std::string m_name;
    std::int64_t m_deleteDelay; // in frames
    std::vector<std::shared_ptr<Place>> m_places;
    std::size_t m_next = 0; // where the next search for a free place begins
};

} // namespace quintfell
