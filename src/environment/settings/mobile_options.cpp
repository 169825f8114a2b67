/*
 * Fills the settings from JSON files, and builds and recognizes the callback addresses that depend
 * on them. mergeFiles() takes the names in their order, mergeFromFile() selects the map to use,
 * and mergeData() passes its pairs to mergeValue(), which finds the member in a table. A value
 * replaces what the member held before, so the order of the names matters. responsePrefix() is
 * computed from callbackScheme at each call, so a later merge also changes the callbacks.
 */
#include "environment/settings/mobile_options.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/serialization/read_file.h"
#include "core/text/bytes.h"
#include "core/text/joined.h"
#include "core/text/string_utils.h"
#include "environment/settings/compile_info.h"

#include <map>

namespace quintfell {

namespace {

// The pointers to members let mergeValue() set a field by its key. A new text option needs its
// member and a line here, or else its key is only logged as unknown.
const std::map<std::string_view, MobileOptions::Text MobileOptions::*> TEXT_OPTIONS{
    {"WEB_CONNECT_BASE_URL", &MobileOptions::webConnectBaseUrl},
    {"CALLBACK_SCHEME", &MobileOptions::callbackScheme},
    {"TAG", &MobileOptions::tag},
    {"FB_APP_ID", &MobileOptions::facebookAppID},
    {"LOGS_UPLOAD_URL", &MobileOptions::logsUploadUrl},
    {"APP_STORE_URL", &MobileOptions::appStoreUrl},
    {"DEVICE_LOGIN_COMMAND", &MobileOptions::deviceLoginCommand},
    {"ADJUST_APP_TOKEN", &MobileOptions::adjustAppToken},
    {"GOOGLE_PLAY_KEY", &MobileOptions::googlePlayKey},
    {"EXPANSION_URL", &MobileOptions::expansionUrl},
    {"SERVER_PUBLIC_KEY", &MobileOptions::serverPublicKey},
    {"FRAME_CHECK_MASK", &MobileOptions::frameCheckMask},
    {"QUICK_LOGIN_PREFIX", &MobileOptions::quickLoginPrefix},
};

const std::map<std::string_view, bool MobileOptions::*> BOOLEAN_OPTIONS{
    {"SHOW_STATS", &MobileOptions::showStats},
    {"ADJUST_USE_SANDBOX", &MobileOptions::adjustUseSandbox},
    {"USE_EXPANSION", &MobileOptions::useExpansion},
};

// mergeData() traces the value of every key that isn't listed here. An option that must stay out
// of the log has to be added.
bool isSecretOption(std::string_view key) {
    return key == "GOOGLE_PLAY_KEY" || key == "ADJUST_APP_TOKEN" || key == "QUICK_LOGIN_PREFIX";
}

} // namespace

// The package version remains the tag unless merged data contains "TAG".
MobileOptions::MobileOptions() : tag(PACKAGE_VERSION) {}

void MobileOptions::mergeFiles(const std::filesystem::path& folder, const std::vector<std::string>& names) {
    for (const std::string& name : names) {
        // The try block is inside the loop so that a file that fails doesn't keep the later ones
        // from being merged. Errors of std::filesystem also arrive here, because filesystem_error
        // derives from system_error.
        try {
            if (std::filesystem::exists(folder / name))
                mergeFromFile(folder / name);
        } catch (const std::system_error&) {
            Logger::error("[MobileOptions][mergeFromFile] Error parsing file. Filename : " + name);
        }
    }
}

void MobileOptions::mergeFromFile(const std::filesystem::path& file) {
    const std::string name = file.filename();
    const Value::Bytes bytes = readFile(file);
    if (bytes.empty())
        return Logger::error("[MobileOptions][mergeFromFile] Error file read. Filename : " + name);
    const Value json = tryParseJSON(textOf(bytes));
    const Value& scheme = json["scheme"];
    // For {"scheme": "live", "live": {"TAG": "7"}} the map under "live" is merged. Other members
    // of the file are ignored, so one file can hold several sets of settings.
    if (scheme.text().empty() || !json[scheme.text()].isMap())
        return Logger::error(concat("[MobileOptions][mergeFromFile] Error: field \"scheme\" or field ", scheme.toText(),
                                    " is missed in JSON file ", name));
    Logger::trace("[MobileOptions][mergeFromFile]: " + name);
    mergeData(json[scheme.text()].map());
}

void MobileOptions::mergeData(const ValueMap& data) {
    for (const auto& [key, value] : data) {
        if (!isSecretOption(key))
            Logger::trace(concat("[MobileOptions][mergeData] ", key, "=", value.toText()));
        mergeValue(key, value.toText());
    }
}

void MobileOptions::mergeValue(std::string_view key, const std::string& value) {
    if (const auto text = TEXT_OPTIONS.find(key); text != TEXT_OPTIONS.end())
        this->*text->second = value;
    else if (const auto boolean = BOOLEAN_OPTIONS.find(key); boolean != BOOLEAN_OPTIONS.end())
        this->*boolean->second = value == "true";
    else if (key == "EXTRA_LOCALES")
        extraLocales = StringUtils::split(value, ',');
    else
        Logger::warning(concat("[MobileOptions][mergeValue] unknown key: ", key));
}

MobileOptions::Text MobileOptions::responsePrefix() const {
    // A missing scheme and an empty one count the same. Without this check the prefix would be a
    // bare "callback?method=", which could match addresses that aren't meant for this game.
    if (callbackScheme.value_or("").empty())
        return std::nullopt;
    return *callbackScheme + "callback?method=";
}

std::string MobileOptions::buildAppCallback(std::string_view method) const {
    return concat(responsePrefix().value_or(""), method);
}

std::optional<UrlVariables> MobileOptions::tryParseAppCallbackUrl(std::string_view url) const {
    const Text prefix = responsePrefix();
    if (!prefix || url.find(*prefix) == std::string_view::npos)
        return std::nullopt;
    try {
        return readUrlVariables(url.substr(url.find('?') + 1));
    } catch (const DataError&) {
        Logger::warning(concat("[MobileOptions] failed to parse app callback url: ", url));
        return std::nullopt;
    }
}

std::string MobileOptions::makeReport() const {
    // A setting appears in the report only if it has a line here. An unset text is printed as
    // "null".
    const std::pair<std::string_view, Text> lines[] = {
        {"tag", tag},
        {"webConnectBaseUrl", webConnectBaseUrl},
        {"callbackScheme", callbackScheme},
        {"responsePrefix", responsePrefix()},
        {"fbAppID", facebookAppID},
        {"logsUploadUrl", logsUploadUrl},
        {"appStoreUrl", appStoreUrl},
        {"extraLocales", joined(extraLocales, ",")},
        {"deviceLoginCmd", deviceLoginCommand},
        {"adjustUseSandbox", concat(adjustUseSandbox)},
        {"useExpansion", concat(useExpansion)},
    };
    std::string report = concat("[ MobileOptions ][ report ]\nshowStats: ", showStats, "\n");
    for (const auto& [name, value] : lines)
        report += concat(name, ": \"", value.value_or("null"), "\"\n");
    return report;
}

} // namespace quintfell
