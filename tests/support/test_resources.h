#pragma once

#include "core/serialization/deflate.h"
#include "resources/indexed_res_handler.h"
#include "resources/res_pack_manager.h"

#include <string_view>

namespace quintfell {

// Makes resources in memory. Like those of packs, they are found by name in the ResPackManager. Setting a resource
// again counts as a reload and notifies its listeners.
struct TestResources {
    // Sets a picture. If its description has "frames", these are cut from the bitmap.
    static void picture(std::string_view name, const Bitmap& bitmap, Value desc = {}) {
        set(name, Frame::whole(Texture::fromBitmap(bitmap)), std::move(desc));
    }

    static void text(std::string_view name, std::string_view text) { set(name, Value(text), {}); }

    // Sets a resource of a binary kind. The record is the data that its reader gets (see content_reader.h).
    static void binary(std::string_view name, std::span<const std::uint8_t> record, Value desc = {}) {
        set(name, Value(deflate(record)), std::move(desc));
    }

    // Sets a file as the resource. The kind is "sound", "font", "picture" or "clip".
    static void asset(std::string_view name, std::string_view kind, Value::Bytes file, Value desc = {}) {
        set(name, Value(ValueMap{{"kind", kind}, {"data", std::move(file)}}), std::move(desc));
    }

    // Sets a resource that is only a description, such as a window, a configuration or a style.
    static void description(std::string_view name, Value desc) {
        IndexedResHandler& handler = ResPackManager::getOrCreateIndexedResHandler(name);
        handler.setDescAsRes(std::move(desc));
        handler.fireUpdateEvent();
    }

    // Marks the resource as loading, until it is set or fails.
    static void pending(std::string_view name) { ResPackManager::getOrCreateIndexedResHandler(name).setRawLoadTry(); }

    static void fail(std::string_view name) {
        IndexedResHandler& handler = ResPackManager::getOrCreateIndexedResHandler(name);
        handler.setStateError();
        handler.fireUpdateEvent();
    }

private:
    static void set(std::string_view name, const RawRes& res, Value desc) {
        IndexedResHandler& handler = ResPackManager::getOrCreateIndexedResHandler(name);
        handler.setDesc(std::move(desc));
        handler.setRes(res);
        handler.fireUpdateEvent();
    }
};

} // namespace quintfell
