#pragma once

#include "core/events/pending_calls.h"
#include "core/text/concat.h"
#include "platform/services/call_record.h"
#include "platform/services/later_answer.h"
#include "platform/services/question.h"
#include "platform/store/local_storage.h"

#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// The stand-in for the social network. The player chooses one of two accounts at the log-in. Messages and posts aren't
// sent to anybody.
class SocialNetwork {
public:
    // A log-in outside the game returns with this address, followed by "access_token", "error" or nothing.
    static constexpr std::string_view ANSWER_ADDRESS = "quintfell-social://authorize?";

    struct LogIn {
        bool success = false;
        bool userCancelled = false;
        std::optional<std::string> error;
    };

    // For tests: simulated failures.
    struct Trouble {
        std::optional<std::string> logInError;
        bool answersByStartAddress = false;
        std::optional<std::string> dialogParams; // replaces the parameters in the result of a dialog
    };

    SocialNetwork(IQuestionPanel& panel, const std::filesystem::path& dataFolder);

    void start(std::string_view appId) { calls.add(concat("start ", appId)); }
    void reportActive() { calls.add("active"); }

    // Logs in. Asks the player only if there is no stored token. The permissions are separated by commas.
    [[nodiscard]] Subscription logIn(std::string_view permissions, LaterAnswer<LogIn>::Handler handler);

    // Deletes the token.
    void logOut();
    std::optional<std::string> accessToken() const;

    static bool isAnswerAddress(std::string_view address) { return address.starts_with(ANSWER_ADDRESS); }
    [[nodiscard]] Subscription takeAnswerAddress(std::string_view address, LaterAnswer<LogIn>::Handler handler);

    // Opens the dialog "apprequests" with {to, message}, or "feed" with {name, caption, picture, link}. The result is
    // {params}, in the form of an address query, or {cancel: true}.
    [[nodiscard]] Subscription openDialog(std::string_view name, const Value& parameters,
                                          LaterAnswer<Value>::Handler handler);

    CallRecord calls;
    Trouble trouble;

private:
    LogIn accept(std::string_view token);
    LogIn readAnswer(std::string_view query);

    IQuestionPanel& m_panel;
    LocalStorage m_storage;
    PendingCalls m_questions;
};

} // namespace quintfell
