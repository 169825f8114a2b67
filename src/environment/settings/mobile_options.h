#pragma once

#include "core/serialization/value.h"
#include "core/text/url_variables.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

// The settings of one deployment: which services the client talks to. They come from JSON files beside the program,
// whose member "scheme" names the member that counts; a later file wins, key by key.
struct MobileOptions {
    using Text = std::optional<std::string>;

    MobileOptions();

    // A file that doesn't exist is passed over.
    void mergeFiles(const std::filesystem::path& folder, const std::vector<std::string>& names);
    void mergeData(const ValueMap& data);

    // How an address begins by which the web service calls the game back. There is none without a scheme.
    Text responsePrefix() const;
    std::string buildAppCallback(std::string_view method) const;
    std::optional<UrlVariables> tryParseAppCallbackUrl(std::string_view url) const;

    // Without the keys and tokens.
    std::string makeReport() const;

    Text webConnectBaseUrl;
    Text callbackScheme;
    Text tag;
    Text facebookAppID;
    Text logsUploadUrl;
    Text appStoreUrl;
    Text deviceLoginCommand;
    Text adjustAppToken;
    Text googlePlayKey = "(no key)"; // a placeholder
    Text expansionUrl;
    Text serverPublicKey; // the modulus, in hexadecimal
    Text frameCheckMask;
    Text quickLoginPrefix;
    std::vector<std::string> extraLocales;
    bool showStats = false;
    bool adjustUseSandbox = false;
    bool useExpansion = false;

private:
    void mergeFromFile(const std::filesystem::path& file);
    void mergeValue(std::string_view key, const std::string& value);
};

} // namespace quintfell
