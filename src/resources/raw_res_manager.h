#pragma once

#include <memory>
#include <string>

namespace quintfell {

// Lets developers see changes without packing the content. The file "raw.yaml" beside the client lists loose pictures,
// sounds, texts and descriptions. They replace loaded resources of the same name or add new ones.
class RawResManager {
public:
    RawResManager();
    ~RawResManager();

    // Loads all listed files, and then posts EvRawLoadComplete. If an earlier reload is still running, it is dropped.
    void reload(const std::string& rootUrl);

private:
    class Loading;

    std::string m_folder; // the folder of the loose files, from the last list that named one
    std::unique_ptr<Loading> m_loading;
};

} // namespace quintfell
