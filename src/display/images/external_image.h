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
    std::shared_ptr<ExternalImagesCache> cache; // none: the picture is loaded for this image alone
    bool fitInner = false;                      // or it is stretched over the box
    Color outlineColor = 0;
    double outlineAlpha = 0;
    double outlineWidth = 0; // 0 draws none
};

// A picture from the web in a box, mostly the face that a player chose. It shows nothing until the picture is there.
// The address may come from another player, so everything about the answer is limited.
class ExternalImage : public IVisual {
public:
    static std::unique_ptr<ExternalImage> create(const Archive& archive, ExternalImageOptions options = {});

    // Begins to load at once; no address shows nothing.
    ExternalImage(const std::string& url, double width, double height, ExternalImageOptions options = {});

    // The box from "width" and "height", moved by "dx" and "dy", and the address "url".
    void serialize(const Archive& archive);

    DisplayNode& node() override { return m_node; }

    // The box, whatever is shown in it.
    Rectangle bounds() const override { return {m_offset.x, m_offset.y, m_size.width, m_size.height}; }

    double width() const { return m_size.width; }
    double height() const { return m_size.height; }

    void setSize(double width, double height);
    void move(double x, double y) { m_node.move(m_offset.x + x, m_offset.y + y); }

    // Another address takes the old picture away. Whoever lays the image out hears when the new one is there or can't
    // be had.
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
    Subscription m_loading; // the download, and then its decoding
};

} // namespace quintfell
