#pragma once

#include "protocol/messages.h"
#include "tests/playthrough/endurance/luck.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace quintfell {

// Gives the fields of messages values that no server should send. The messages stay well-formed. This works for all
// types of messages and reaches every field.
class MessageBender {
public:
    explicit MessageBender(Luck& luck) : m_luck(luck) {}

    // Changes one field, at any depth, and returns a description of the change. Rare fields are as likely to be chosen
    // as common ones.
    std::string bend(google::protobuf::Message& message);

private:
    struct Spot;
    using Spots = std::map<std::string, std::vector<Spot>>; // by the name of the field

    void survey(google::protobuf::Message& message, const std::string& path, Spots& spots);
    std::string bendList(const Spot& spot);
    std::string bendValue(const Spot& spot);
    std::int64_t badNumber(std::int64_t honest, const std::string& fieldName);
    std::string badText(const std::string& honest, const std::string& fieldName);

    Luck& m_luck;
    bool m_isInLongList = false; // prevents long lists within long lists, which would take too much time
    // The values that each field had before it was changed. The bender can use them again, such as the id of another
    // item or the class of another type.
    std::map<std::string, std::set<std::int64_t>> m_numbersSeen;
    std::map<std::string, std::set<std::string>> m_textsSeen;
};

} // namespace quintfell
