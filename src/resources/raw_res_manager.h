#pragma once

#include <memory>
#include <string>

namespace quintfell {

// Lets developers see what they change without packing anything: the file "raw.yaml" beside the client lists loose
// pictures, sounds, texts and descriptions, which take the place of packed resources of the same name or add new ones.
class RawResManager {
public:
    RawResManager();
    ~RawResManager();

    // Loads everything that is listed, for the first time or again. EvRawLoadComplete tells the end. When another
    // reload still runs, only the newer one goes on.
    void reload(const std::string& rootUrl);

private:
    class Loading;

    std::string m_folder; // of the loose files, as the last list that named one said
    std::unique_ptr<Loading> m_loading;
};

} // namespace quintfell
