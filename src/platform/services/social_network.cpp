#include "platform/services/social_network.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "core/text/string_utils.h"
#include "core/text/url_variables.h"
#include "platform/services/random_token.h"

#include <array>

namespace quintfell {

namespace {

constexpr std::string_view ACCESS_TOKEN = "access_token";

struct SocialAccount {
    std::string_view name;
    std::string_view token;
};

constexpr std::array SOCIAL_ACCOUNTS{SocialAccount{"Account 1", "account-1"}, SocialAccount{"Account 2", "account-2"}};

struct SocialDialog {
    std::string text;
    std::string params;
};

SocialDialog requestsDialog(const Value& parameters) {
    UrlVariables reached;
    for (const std::string& recipient : StringUtils::split(parameters["to"].text(), ','))
        reached.emplace(concat("to[", reached.size(), "]"), recipient);
    return {concat("Send this to ", reached.size(), reached.size() == 1 ? " friend?\n\n" : " friends?\n\n",
                   parameters["message"].text()),
            writeUrlVariables(reached)};
}

SocialDialog feedDialog(const Value& parameters) {
    return {concat("Tell your friends?\n\n", parameters["name"].text(), "\n", parameters["caption"].text()),
            "post_id=" + randomToken()};
}

} // namespace

SocialNetwork::SocialNetwork(IQuestionPanel& panel, const std::filesystem::path& dataFolder)
    : m_panel(panel), m_storage("social_network", dataFolder) {}

Subscription SocialNetwork::logIn(std::string_view permissions, LaterAnswer<LogIn>::Handler handler) {
    calls.add(concat("log in ", permissions));
    if (trouble.answersByStartAddress)
        return {};
    if (trouble.logInError || accessToken())
        return LaterAnswer<LogIn>::give({.success = !trouble.logInError, .error = trouble.logInError},
                                        std::move(handler));

    Question question{.text = "Log in to the social network.\nIts accounts are make-believe."};
    for (const SocialAccount& account : SOCIAL_ACCOUNTS)
        question.buttons.emplace_back(account.name);
    question.buttons.emplace_back("Cancel");
    const LaterAnswer<LogIn> answer;
    m_questions.next() = m_panel.ask(std::move(question), [this, answer](std::size_t button) {
        answer.give(button < SOCIAL_ACCOUNTS.size() ? accept(SOCIAL_ACCOUNTS[button].token)
                                                    : LogIn{.userCancelled = true});
    });
    return answer.to(std::move(handler));
}

SocialNetwork::LogIn SocialNetwork::accept(std::string_view token) {
    m_storage.set(ACCESS_TOKEN, token);
    return {.success = true};
}

void SocialNetwork::logOut() {
    calls.add("log out");
    m_storage.set(ACCESS_TOKEN, {});
}

std::optional<std::string> SocialNetwork::accessToken() const {
    const std::string token = m_storage.getString(ACCESS_TOKEN);
    return token.empty() ? std::nullopt : std::optional(token);
}

Subscription SocialNetwork::takeAnswerAddress(std::string_view address, LaterAnswer<LogIn>::Handler handler) {
    return LaterAnswer<LogIn>::give(readAnswer(address.substr(ANSWER_ADDRESS.size())), std::move(handler));
}

SocialNetwork::LogIn SocialNetwork::readAnswer(std::string_view query) {
    try {
        UrlVariables answer = readUrlVariables(query);
        if (const std::string& token = answer[std::string(ACCESS_TOKEN)]; !token.empty())
            return accept(token);
        return answer.contains("error") ? LogIn{.error = answer["error"]} : LogIn{.userCancelled = true};
    } catch (const DataError& fault) {
        return {.error = fault.what()};
    }
}

Subscription SocialNetwork::openDialog(std::string_view name, const Value& parameters,
                                       LaterAnswer<Value>::Handler handler) {
    const SocialDialog dialog = name == "feed" ? feedDialog(parameters) : requestsDialog(parameters);
    const Value sent = ValueMap{{"params", trouble.dialogParams.value_or(dialog.params)}};
    const LaterAnswer<Value> answer;
    m_questions.next() = m_panel.ask({dialog.text, {"Send", "Cancel"}}, [sent, answer](std::size_t button) {
        answer.give(button == 0 ? sent : ValueMap{{"cancel", true}});
    });
    return answer.to(std::move(handler));
}

} // namespace quintfell
