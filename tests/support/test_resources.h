#pragma once

#include "core/serialization/deflate.h"
#include "resources/indexed_res_handler.h"
#include "resources/res_pack_manager.h"

#include <string_view>

namespace quintfell {

// Resources made in memory, behind the same handles as those of packs: ResPackManager gives them by name. To set one
// again is a reload, which all its listeners hear of.
struct TestResources {
    // A whole picture. With "frames" in its description it is a page that they are cut from.
    static void picture(std::string_view name, const Bitmap& bitmap, Value desc = {}) {
        set(name, Frame::whole(Texture::fromBitmap(bitmap)), std::move(desc));
    }

    static void text(std::string_view name, std::string_view text) { set(name, Value(text), {}); }

    // A record of a binary kind, as its reader gets it (see content_reader.h).
    static void binary(std::string_view name, std::span<const std::uint8_t> record, Value desc = {}) {
        set(name, Value(deflate(record)), std::move(desc));
    }

    // {kind, data}: "sound", "font" or "picture", with the bytes of the file.
    static void asset(std::string_view name, std::string_view kind, Value::Bytes file, Value desc = {}) {
        set(name, Value(ValueMap{{"kind", kind}, {"data", std::move(file)}}), std::move(desc));
    }

    // A window, a configuration, a style: nothing but a description.
    static void description(std::string_view name, Value desc) {
        IndexedResHandler& handler = ResPackManager::getOrCreateIndexedResHandler(name);
        handler.setDescAsRes(std::move(desc));
        handler.fireUpdateEvent();
    }

    // It is on its way, until it is set or fails.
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
