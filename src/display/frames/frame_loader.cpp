/*
 * Turns a resource into a list of frames and passes it to the owner. An update of the resource
 * leads to framesOf(), which cuts a picture through a shared cache or has a vector clip drawn, and
 * then to deliver(), which stores the result and calls back. A resource that yields no list gets
 * an empty one, unless the loader already has a result.
 */
#include "display/frames/frame_loader.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/text/object_name.h"
#include "display/frames/rasterizer.h"
#include "resources/res_pack_manager.h"
#include "resources/vector_clip.h"

#include <unordered_map>

namespace quintfell {

namespace {

// The frames that were cut from a resource, with the picture and the description that they come from. They are cut
// again when a reload changes either.
struct Cut {
    Frame picture;
    Value desc;
    std::vector<Frame> frames;
};

std::vector<Frame> cutFrames(const Frame& picture, const Archive& desc) {
    // Without this key the whole picture is the one frame.
    if (!desc.hasKey("frames"))
        return {picture};
    std::vector<Frame> frames;
    for (const Archive& entry : desc.getDescs("frames")) {
        const auto rectangle = [&](const std::string& name) {
            return Rectangle{entry.getNumber(name + "X"), entry.getNumber(name + "Y"), entry.getNumber(name + "Width"),
                             entry.getNumber(name + "Height")};
        };
        frames.push_back(picture.cut(rectangle("frame"), rectangle("bound"),
                                     {entry.getNumber("dx"), entry.getNumber("dy")}, entry.getNumber("scale", 1)));
    }
    return frames;
}

// Returns the frames of a picture from a cache. The cache holds them weakly, so it keeps no page in memory.
FrameList sharedFrames(const IResHandler& resource, const Frame& picture) {
    static std::unordered_map<const IResHandler*, std::weak_ptr<const Cut>> cuts;
    std::weak_ptr<const Cut>& known = cuts[&resource];
    std::shared_ptr<const Cut> cut = known.lock();
    // After a reload, the first loader that gets here cuts the new list and the next ones share
    // it.
    if (!cut || cut->picture != picture || cut->desc != resource.desc()) {
        cut = std::make_shared<Cut>(Cut{picture, resource.desc(), cutFrames(picture, Archive(resource.desc()))});
        known = cut;
    }
    // The pointer leads to the list but owns the whole Cut, so the weak cache entry lasts as long
    // as somebody holds the frames.
    return {cut, &cut->frames};
}

// Returns null if the resource isn't a picture.
FrameList framesOf(const IResHandler& resource) {
    if (const Frame* picture = resource.frame())
        return sharedFrames(resource, *picture);
    const auto clip = resource.res<VectorClip>();
    return clip ? Rasterizer::rasterize(*clip) : nullptr;
}

const FrameList& noFrames() {
    static const FrameList none = std::make_shared<const std::vector<Frame>>();
    return none;
}

std::string kindOf(const IResHandler& resource) {
    const auto content = resource.content();
    return content ? shortClassName(*content) : resource.isText() ? "String" : "null";
}

} // namespace

FrameLoader::FrameLoader(std::function<void()> loaded) : m_frames(noFrames()) {
    m_loaded.add(std::move(loaded)).keepForever();
}

const Frame& FrameLoader::frame() const {
    static const Frame none;
    return m_frames->empty() ? none : m_frames->front();
}

void FrameLoader::load(std::string_view id) {
    IResHandler& resource = ResPackManager::getHandlerOrEmpty(id);
    m_id = id;
    m_resource = &resource;
    // Must come before acquire(), which may run the callback at once and set this to true.
    m_ready = false;
    resource.acquire(m_listener, [this] { onResourceUpdated(); });
}

DebugNodeInfo FrameLoader::debug_nodeInfo() const {
    DebugNodeInfo info;
    info.safeAdd(m_resource);
    return info;
}

void FrameLoader::onResourceUpdated() {
    const bool available = m_resource->available();
    // A clip that could not be drawn gives an empty list, not null, so it is delivered here and
    // isn't reported as an unexpected type.
    if (FrameList frames = available ? framesOf(*m_resource) : nullptr)
        return deliver(std::move(frames), Archive(m_resource->desc()));
    if (available && !m_id.empty())
        Logger::error(concat("[FrameLoader][onResourceUpdated][Unexpected resource type][", kindOf(*m_resource), "][",
                             m_id, "]"));
    // A resource that is unavailable but still valid may yet arrive, so nothing is delivered for
    // it. If m_ready is set already, the previous frames stay.
    const bool settled = available || !m_resource->valid();
    if (settled && !m_ready)
        deliver(noFrames(), Archive::EMPTY);
}

void FrameLoader::deliver(FrameList frames, Archive desc) {
    m_frames = std::move(frames);
    m_desc = std::move(desc);
    // FrameGroup asks ready() within the call below, so the flag must be set before it.
    m_ready = true;
    m_loaded.call();
}

} // namespace quintfell
