// Lists the people who can get a gift or an invitation, and describes the stories that a player can share.

#include "core/text/ordinal.h"
#include "core/text/string_utils.h"
#include "core/text/user_id.h"
#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/themes/modules/bonus_boxes.h"
#include "sandbox/web_service/web_methods.h"

namespace quintfell {

// Inserts the substitutions into the text. All numbers in the stories are places, such as "1st".
static std::string withSubstitutions(std::string text, const Value::List& substitutions) {
    for (const Value& substitution : substitutions) {
        const std::string& name = substitution["name"].text();
        if (const std::size_t at = text.find(name); !name.empty() && at != std::string::npos)
            text.replace(at, name.size(), ordinal(StringUtils::safeParseInt(substitution["value"].text(), 0)));
    }
    return text;
}

// Gifts go to friends who play, invitations to those who don't yet. The list for gifts leaves out friends who haven't
// answered the player's last gift. It is empty while the player is being taught, because the client offers to send
// gifts as soon as it has an entry.
Value WebMethods::listRecipients(std::uint64_t playerId, const Value& parameters) {
    const std::string& request = parameters["request"].text();
    require(request == "gift" || request == "default");
    Value::List recipients;
    const auto add = [&](const std::string& name, std::uint64_t number, const Value& gameIdHex) {
        recipients.emplace_back(ValueMap{{"name", name},
                                         {"avatar", avatarOf(number)},
                                         {"recipient", concat("friend-", number)},
                                         {"gameIdHex", gameIdHex},
                                         {"number", number}});
    };
    if (request == "gift") {
        const rules::Player& player = m_game.player(playerId);
        const bool isTime = m_game.surprises.contains(rules::Surprise::GIFTS) && !player.isBeingTaught();
        for (const rules::Neighbour& neighbour : rules::neighbours())
            if (neighbour.isFriend && isTime && !player.gifted.contains(concat(neighbour.id)))
                add(neighbour.name, neighbour.id, userIdToHex(neighbour.id));
    } else {
        for (const rules::Numbers& name : rules::numbers("people.acquaintances").entries())
            add(name.text(), recipients.size(), {});
    }
    return ValueMap{{"recipients", recipients}, {"completeRequestRecipientsFields", Value::List{"number"}}};
}

Value WebMethods::completeRequest(std::uint64_t playerId, const Value& parameters) {
    require(parameters.isMap());
    m_game.play(playerId, [&](rules::Turn& turn) {
        if (parameters["request"].text() != "gift")
            return rules::thankForInviting(turn);
        for (const Value& recipient : parameters["recipients"].list())
            turn.player.gifted[recipient["number"].toText()] = true;
    });
    return ValueMap();
}

Value WebMethods::describeStory(std::uint64_t playerId, const Value& parameters) {
    const Value story = rules::numbers("stories").value()[parameters["id"].text()];
    require(story.isMap());
    const Value::List& substitutions = parameters["substitution"].list();
    return ValueMap{{"title", withSubstitutions(story["title"].text(), substitutions)},
                    {"text", withSubstitutions(story["text"].text(), substitutions)},
                    {"image", avatarOf(playerId)},
                    {"link", m_baseUrl}};
}

} // namespace quintfell
