#include "core/serialization/replace_file.h"
#include "environment/settings/compile_info.h"
#include "environment/settings/local_data.h"
#include "environment/settings/locale.h"
#include "environment/settings/mobile_options.h"
#include "platform/store/local_storage.h"
#include "tests/environment/heard_reports.h"
#include "tests/environment/matchers.h"
#include "tests/support/log.h"
#include "tests/support/temporary_folder.h"

namespace quintfell {

TEST(MobileOptions, TheSchemeOfEachFileCountsAndALaterFileWinsKeyByKey) {
    const TemporaryFolder folder;
    replaceFile(folder.path() / "first", R"({"scheme": "test", "live": {"APP_STORE_URL": "live"}, "test": {
        "WEB_CONNECT_BASE_URL": "first", "EXTRA_LOCALES": "a,b", "CALLBACK_SCHEME": "old://", "SHOW_STATS": true,
        "USE_EXPANSION": "TRUE", "ADJUST_APP_TOKEN": "secret", "GOOGLE_PLAY_KEY": "secret", "NEW": 1}})");
    replaceFile(folder.path() / "second",
                R"({"scheme": "x", "x": {"EXTRA_LOCALES": "c, d", "TAG": 17, "CALLBACK_SCHEME": "cat://"}})");
    Log log;
    MobileOptions options;
    options.mergeFiles(folder.path(), {"first", "missing", "second"});

    EXPECT_EQ(options.makeReport(), R"([ MobileOptions ][ report ]
showStats: true
tag: "17"
webConnectBaseUrl: "first"
callbackScheme: "cat://"
responsePrefix: "cat://callback?method="
fbAppID: "null"
logsUploadUrl: "null"
appStoreUrl: "null"
extraLocales: "c, d"
deviceLoginCmd: "null"
adjustUseSandbox: "false"
useExpansion: "false"
)");
    EXPECT_THAT(options.extraLocales, ElementsAre("c", " d"));
    EXPECT_EQ(options.adjustAppToken, "secret");
    const auto lines = log.take();
    EXPECT_THAT(lines, Contains("W [MobileOptions][mergeValue] unknown key: NEW"));
    EXPECT_THAT(lines, Not(Contains(HasSubstr("secret"))));
}

TEST(MobileOptions, AFileOfNoUseIsLoggedWithoutItsContentAndChangesNothing) {
    const struct {
        const char* text;
        const char* line;
        std::size_t errors;
    } cases[] = {
        {"", "Error file read. Filename : bad", 0},
        {R"({"TAG": "secret)", R"(Error: field "scheme" or field null is missed in JSON file bad)", 1},
        {R"({"scheme": "a", "b": {"TAG": "secret"}})", "or field a is missed in JSON file bad", 0},
        {nullptr, "Error parsing file. Filename : bad", 0},
    };
    for (const auto& [text, line, errors] : cases) {
        const TemporaryFolder folder;
        if (text)
            replaceFile(folder.path() / "bad", text);
        else
            std::filesystem::create_directory(folder.path() / "bad");
        Log log;
        HeardReports reports;
        MobileOptions options;
        options.mergeFiles(folder.path(), {"bad"});
        EXPECT_THAT(log.take(), ElementsAre(HasSubstr(line)));
        EXPECT_EQ(reports.errors.size(), errors);
        EXPECT_THAT(reports.errors, Not(Contains(HasSubstr("secret"))));
        EXPECT_EQ(options.tag, PACKAGE_VERSION);
    }
}

TEST(MobileOptions, OnlyAnAddressWithTheWholePrefixIsACallback) {
    Log log;
    MobileOptions options;
    EXPECT_FALSE(options.tryParseAppCallbackUrl("callback?method=restart"));
    options.mergeData({{"CALLBACK_SCHEME", "cat://"}});
    EXPECT_EQ(options.tryParseAppCallbackUrl(options.buildAppCallback("restart")),
              UrlVariables({{"method", "restart"}}));
    EXPECT_FALSE(options.tryParseAppCallbackUrl("cat://other?method=restart"));
    EXPECT_FALSE(options.tryParseAppCallbackUrl("cat://callback?method=restart&broken"));
    EXPECT_THAT(log.take(), Contains(HasSubstr("failed to parse app callback url")));
}

TEST(CompileInfo, ReadsItsLinesAndSaysWhatIsMissing) {
    const CompileInfo info("Build Time: 13.07.2016 17:48\r\nRev:   abc  \nRev: later");
    EXPECT_EQ(info.buildTime, "13.07.2016 17:48");
    EXPECT_EQ(info.revision, "abc");
    EXPECT_EQ(info.tag, "Tag not found");
    EXPECT_EQ(CompileInfo("").revision, "no data (Rev)");
    EXPECT_THAT(CompileInfo::instance().buildTime, testing::MatchesRegex(R"(..\...\..... ..:..)"));
}

TEST(Locale, TakesTheFirstAllowedLanguageOfTheDevice) {
    const struct {
        std::vector<std::string> device;
        std::string otherwise, language, name;
    } cases[] = {
        {{"de-DE", "not a tag", "EN-gb", "en-US"}, "en", "en", "en-GB"},
        {{"de"}, "en", "en", "en"},
        {{}, "no such", "no such", "i-default"},
    };
    for (const auto& [device, otherwise, language, name] : cases) {
        Locale::initializeStatic(device, {"en"}, otherwise);
        EXPECT_THAT(Locale::LIST(), ElementsAre(language));
        EXPECT_EQ(Locale::localeName(), name);
    }
}

TEST(LocalData, KeepsEachValueUnderItsKeyFromOneRunToTheNext) {
    const TemporaryFolder folder;
    {
        LocalStorage storage("player_info", folder.path());
        LocalData data(storage);
        EXPECT_EQ(data.incrementBinaryOfferDeclineCounter("a"), 1);
        EXPECT_EQ(data.incrementBinaryOfferDeclineCounter("a"), 2);
        data.incrementBinaryOfferDeclineCounter("b");
        data.resetBinaryOfferDeclineCounter("b");
        data.setUpsellBonusType(500, 3);
        data.setPlayerDescription({1, 2});
        data.setLogonType("ddl");
        data.setLogonType(std::nullopt);
    }
    LocalStorage storage("player_info", folder.path());
    const LocalData data(storage);
    EXPECT_EQ(storage.getInt("offer_counter/a", 0), 2);
    EXPECT_EQ(data.getBinaryOfferDeclineCounter("b"), 0);
    EXPECT_EQ(storage.getInt("upsell_bonus/500", 0), 3);
    EXPECT_EQ(data.getUpsellBonusType(500, -1), 3);
    EXPECT_EQ(data.getUpsellBonusType(50, -1), -1);
    EXPECT_EQ(data.getPlayerDescriptionOrNull(), Value::Bytes({1, 2}));
    EXPECT_FALSE(data.getLogonTypeOrNull());
}

} // namespace quintfell
