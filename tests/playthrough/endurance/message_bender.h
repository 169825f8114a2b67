#pragma once

#include "protocol/messages.h"
#include "tests/playthrough/endurance/luck.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace quintfell {

// Gives the fields of messages values that no server should send, and leaves the messages well-formed. It knows no kind
// of message, so it reaches every field of each.
class MessageBender {
public:
    explicit MessageBender(Luck& luck) : m_luck(luck) {}

    // Changes one field, at any depth, and says what it did. A rare field is as likely to be hit as a common one.
    std::string bend(google::protobuf::Message& message);

private:
    struct Spot;
    using Spots = std::map<std::string, std::vector<Spot>>; // by the field's name

    void survey(google::protobuf::Message& message, const std::string& path, Spots& spots);
    std::string bendList(const Spot& spot);
    std::string bendValue(const Spot& spot);
    std::int64_t badNumber(std::int64_t honest, const std::string& fieldName);
    std::string badText(const std::string& honest, const std::string& fieldName);

    Luck& m_luck;
    bool m_isInLongList = false; // long lists in long lists would keep the bender itself busy
    // What each field held before it was bent: the id of another item, the class of another type.
    std::map<std::string, std::set<std::int64_t>> m_numbersSeen;
    std::map<std::string, std::set<std::string>> m_textsSeen;
};

} // namespace quintfell
