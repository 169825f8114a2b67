/*
 * Takes a picture from its address through download and decoding to the display. switchResource()
 * removes the old picture and asks the cache; if that has nothing, the downloaded bytes go to the
 * Worker, whose result arrives in onLoaded(). m_loading holds the step that is under way, and
 * m_shown decides whether the image counts as ready. Success and failure both end in
 * notifyResUpdated().
 */
#include "display/images/external_image.h"

#include "core/logger/logger.h"
#include "core/serialization/archive.h"
#include "core/text/concat.h"
#include "platform/gpu/gpu_texture.h"
#include "platform/loop/worker.h"
#include "platform/net/http_client.h"

#include <functional>

namespace quintfell {

std::unique_ptr<ExternalImage> ExternalImage::create(const Archive& archive, ExternalImageOptions options) {
    // The empty address equals the initial m_url, so the constructor starts no load and leaves the
    // first one to serialize().
    auto image = std::make_unique<ExternalImage>("", 0, 0, std::move(options));
    image->serialize(archive);
    return image;
}

ExternalImage::ExternalImage(const std::string& url, double width, double height, ExternalImageOptions options)
    : m_options(std::move(options)), m_size{width, height} {
    m_outline.attachTo(m_node);
    m_picture.attachTo(m_node);
    m_picture.setVisible(false);
    switchResource(url);
}

void ExternalImage::serialize(const Archive& archive) {
    setSize(archive.getNumber("width"), archive.getNumber("height"));
    m_offset = {archive.getNumber("dx"), archive.getNumber("dy")};
    // Applies the new offset to the node, because move() adds it to the given position.
    move(0, 0);
    switchResource(archive.getString("url"));
}

void ExternalImage::setSize(double width, double height) {
    m_size = {width, height};
    fit();
}

void ExternalImage::switchResource(const std::string& url) {
    if (m_url == url)
        return;
    m_url = url;
    // Ends the previous step first, since a late result would otherwise be shown and cached under
    // the new address.
    m_loading.end();
    ExternalImagesCache::Used cached = m_options.cache ? m_options.cache->getOrNull(url) : nullptr;
    show(std::move(cached));
    if (isReady() || url.empty())
        return notifyResUpdated();

    HttpRequest request;
    request.url = url;
    request.timeout = {}; // all portraits of a list load side by side, so on a slow line each takes long
    request.mostBytes = 2 << 20;
    m_loading = HttpClient::instance().send(std::move(request), std::bind_front(&ExternalImage::onDownloaded, this));
}

void ExternalImage::onDownloaded(HttpResponse response) {
    if (!response.ok()) {
        Logger::warning(concat("[LoaderEx][onError][", response.status, " ", response.error, "] url=", m_url));
        return notifyResUpdated();
    }
    // The task holds the file and not this image, so the decoding doesn't depend on the image.
    m_loading = Worker::instance().run([file = Value(std::move(response.body))] { return WebPicture::decode(file); },
                                       std::bind_front(&ExternalImage::onLoaded, this));
}

void ExternalImage::onLoaded(const WebPicture& picture) {
    if (!picture.fault.empty())
        Logger::warning(
            concat("[ExternalImage][onComplete] loaded data is not bitmap, url:", m_url, ": ", picture.fault));
    else
        show(frameOf(picture));
    notifyResUpdated();
}

ExternalImagesCache::Used ExternalImage::frameOf(const WebPicture& picture) const {
    try {
        return m_options.cache ? m_options.cache->tryRegister(m_url, picture)
                               : std::make_shared<const Frame>(picture.toFrame());
    } catch (const GpuError&) {
        return nullptr; // the reason has been logged
    }
}

void ExternalImage::show(ExternalImagesCache::Used frame) {
    m_picture.update(frame ? *frame : Frame::empty());
    m_picture.setVisible(frame != nullptr);
    // Set before fit(), which asks isReady(). Holding the pointer also keeps the place of the
    // picture in the cache.
    m_shown = std::move(frame);
    fit();
}

void ExternalImage::fit() {
    m_outline.reset();
    if (!isReady())
        return;
    if (m_options.fitInner)
        m_picture.fitInner(m_size.width, m_size.height);
    else
        m_picture.setSize(m_size.width, m_size.height);
    const double width = m_options.outlineWidth;
    const Rectangle shown = m_picture.bounds();
    // The rectangle is grown by the line width on each side: a picture of 80 x 100 at (10, 0) with
    // width 2 gives (8, -2, 84, 104).
    if (width != 0 && !shown.empty())
        m_outline.addOutline({shown.x - width, shown.y - width, shown.width + 2 * width, shown.height + 2 * width},
                             m_options.outlineColor, m_options.outlineAlpha, width);
}

} // namespace quintfell
