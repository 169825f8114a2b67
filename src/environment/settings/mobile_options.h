#pragma once

#include "core/serialization/value.h"
#include "core/text/url_variables.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

// The settings of a deployment, such as the addresses of its services. They are read from JSON files. The key "scheme"
// of a file names the member with the settings. A later file overrides single keys of the earlier ones.
struct MobileOptions {
    using Text = std::optional<std::string>;

    MobileOptions();

    // Reads the files. Ignores files that don't exist.
    void mergeFiles(const std::filesystem::path& folder, const std::vector<std::string>& names);
    void mergeData(const ValueMap& data);

    // Returns the beginning of the addresses with which the web service calls the game back. Empty without a
    // callbackScheme.
    Text responsePrefix() const;
    std::string buildAppCallback(std::string_view method) const;
    std::optional<UrlVariables> tryParseAppCallbackUrl(std::string_view url) const;

    // Lists the settings for reports, without keys and tokens.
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
    Text serverPublicKey; // the modulus in hexadecimal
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
