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

// The social network's log-in and dialogs, on a desktop: the player chooses one of two accounts, and what is sent or
// posted reaches nobody.
class SocialNetwork {
public:
    // A log-in that has left the game comes back by this address with "access_token", "error" or neither behind it.
    static constexpr std::string_view ANSWER_ADDRESS = "quintfell-social://authorize?";

    struct LogIn {
        bool success = false;
        bool userCancelled = false;
        std::optional<std::string> error;
    };

    // What a test makes go wrong.
    struct Trouble {
        std::optional<std::string> logInError;
        bool answersByStartAddress = false;
        std::optional<std::string> dialogParams; // in place of those of a dialog that was sent
    };

    SocialNetwork(IQuestionPanel& panel, const std::filesystem::path& dataFolder);

    void start(std::string_view appId) { calls.add(concat("start ", appId)); }
    void reportActive() { calls.add("active"); }

    // Asks the player only when no token is kept. The permissions are parted by commas.
    [[nodiscard]] Subscription logIn(std::string_view permissions, LaterAnswer<LogIn>::Handler handler);

    // Forgets the token.
    void logOut();
    std::optional<std::string> accessToken() const;

    static bool isAnswerAddress(std::string_view address) { return address.starts_with(ANSWER_ADDRESS); }
    [[nodiscard]] Subscription takeAnswerAddress(std::string_view address, LaterAnswer<LogIn>::Handler handler);

    // "apprequests" takes {to, message} and "feed" {name, caption, picture, link}. The result is {params} in the form
    // of a query, or {cancel: true}.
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
