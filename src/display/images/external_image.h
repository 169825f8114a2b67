#pragma once

#include "display/images/external_images_cache.h"
#include "graphics/picture.h"
#include "graphics/quad_batch.h"
#include "graphics/visual.h"

#include <memory>
#include <string>

namespace quintfell {

class Archive;
struct HttpResponse;

struct ExternalImageOptions {
    std::shared_ptr<ExternalImagesCache> cache; // null if the picture is loaded for this image alone
    bool fitInner = false;                      // false stretches the picture over the box
    Color outlineColor = 0;
    double outlineAlpha = 0;
    double outlineWidth = 0; // 0 means no outline
};

// A picture from the web in a box, mostly the avatar of a player. It shows nothing until the picture is loaded. The
// address may come from another player, so the time for the download and the sizes of the file and the picture are
// limited.
class ExternalImage : public IVisual {
public:
    static std::unique_ptr<ExternalImage> create(const Archive& archive, ExternalImageOptions options = {});

    // Begins to load at once. An empty address shows nothing.
    ExternalImage(const std::string& url, double width, double height, ExternalImageOptions options = {});

    // Reads the box from "width", "height", "dx" and "dy", and the address from "url".
    void serialize(const Archive& archive);

    DisplayNode& node() override { return m_node; }

    // Returns the box, also while it is empty.
    Rectangle bounds() const override { return {m_offset.x, m_offset.y, m_size.width, m_size.height}; }

    double width() const { return m_size.width; }
    double height() const { return m_size.height; }

    void setSize(double width, double height);
    void move(double x, double y) { m_node.move(m_offset.x + x, m_offset.y + y); }

    // Loads another picture and removes the old one. The callback of setOnResUpdateCallBack() is called when the new
    // picture has loaded or failed. The same address changes nothing, not even after a failure.
    void switchResource(const std::string& url);

    bool isReady() const { return m_shown != nullptr; }

private:
    void onDownloaded(HttpResponse response);
    void onLoaded(const WebPicture& picture);
    ExternalImagesCache::Used frameOf(const WebPicture& picture) const;
    void show(ExternalImagesCache::Used frame);
    void fit();

    ExternalImageOptions m_options;
    DisplayNode m_node;
    QuadBatch m_outline;
    Picture m_picture;
    Size m_size;
    Point m_offset;
    std::string m_url;
    ExternalImagesCache::Used m_shown;
    Subscription m_loading; // first the download, then the decoding
};

} // namespace quintfell
