/*
 * Changes a protobuf message at one random place, using reflection so that it needs no knowledge
 * of the message's type. bend() lets survey() collect the places by field name, picks a name and
 * then one of its places, and hands a list or submessage to bendList() and a single value to
 * bendValue(). bendList() calls bend() again for the message entries it adds, so the two recurse.
 * Values come from the tables below or from those seen earlier in the same field, which the bender
 * gathers over all its calls. The map of places is ordered, so equal seeds and messages lead to
 * equal choices.
 */
#include "tests/playthrough/endurance/message_bender.h"

#include "core/text/concat.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <google/protobuf/reflection.h>
#include <gtest/gtest.h>

#include <limits>
#include <utility>

namespace quintfell {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

// Values that appear twice are twice as likely. bendValue() casts them to the field's type, so
// some turn into others: in an int32 field UINT32_MAX becomes -1 and 1LL << 53 becomes 0, while in
// a uint64 field -1 becomes the largest value.
constexpr std::int64_t BAD_NUMBERS[]{0,         0,          -1,        -1,        1,         2,         -1000,
                                     1000,      1'000'000,  INT32_MAX, INT32_MAX, INT32_MIN, INT32_MIN, INT32_MAX - 1,
                                     1LL << 30, UINT32_MAX, 1LL << 53, INT64_MAX, INT64_MIN};

using Real = std::numeric_limits<double>;
// Real::min() is the smallest positive normal number, not the most negative one.
constexpr double BAD_REALS[]{0, -1, 1e10, -1e10, Real::max(), Real::min(), Real::infinity(), Real::quiet_NaN()};

std::string timesOver(std::string_view text, int times) {
    std::string all;
    while (times-- > 0)
        all += text;
    return all;
}

// The text with a null character needs its explicit length, or it would end before that character.
// The longest texts have 20,000 characters, so code that puts them into descriptions has to
// shorten them.
const std::string BAD_TEXTS[]{"",
                              " ",
                              "unheard_of",
                              "\xFF\xFE broken \xC3",
                              "\xED\xA0\x80 \xF4\x90\x80\x80 \xC0\x80 \xE2\x82",
                              std::string("a\0b", 3),
                              "<b><font size='99999999' color='#'>unclosed",
                              "</p></b><img src='x'><a href='event:'>&#0;&#xD800;&#99999999999;&",
                              "{0} {name} %s %n $1 ^index {",
                              "\u202E\u05E9\u05DC\u05D5\u05DD \U0001F408\u200D\u2B1B \uFFFF\t\r",
                              "../../../window_settings",
                              "window_settings",
                              "conf_view",
                              "http://127.0.0.1:1/\r\n",
                              "e" + timesOver("\u0301", 2000),
                              timesOver("\n", 5000),
                              timesOver("W", 20'000),
                              timesOver("<b>", 5000)};

} // namespace

// A value in a message, or a whole list or submessage if the index is WHOLE.
struct MessageBender::Spot {
    // Real indexes start at 0, so -1 can't be mistaken for an entry.
    static constexpr int WHOLE = -1;

    // This points into the message being bent and doesn't own it. Removing a submessage can leave
    // it dangling, so bend() makes a new survey on each call and uses just one spot of it.
    Message* message;
    const FieldDescriptor* field;
    int index;
    std::string path;

    const google::protobuf::Reflection& fields() const { return *message->GetReflection(); }

    template <class T>
    auto list() const {
        // T must be the C++ type that belongs to the field, which withType() ensures for its
        // callers.
        return fields().GetMutableRepeatedFieldRef<T>(message, field);
    }

    template <class T>
    T get(auto getPlain) const {
        // The index only matters for a repeated field. A single field is read through the
        // Reflection member function that withType() supplies.
        return field->is_repeated() ? list<T>().Get(index) : (fields().*getPlain)(*message, field);
    }

    template <class T>
    std::string set(auto setPlain, const T& value) const {
        field->is_repeated() ? list<T>().Set(index, value) : (fields().*setPlain)(message, field, value);
        // The description is cut to 50 characters, since the value can be one of the very long
        // texts.
        return testing::PrintToString(value).substr(0, 50);
    }

    // Calls the function with a value of the field's type, and with the getter and the setter for a single value.
    void withType(auto call) const {
        using Fields = google::protobuf::Reflection;
        // The first argument mainly carries the type, from which the generic lambdas deduce T.
        // bendList() also adds it as a new entry. A field type without a case here fails the test
        // instead of being silently passed over, and the function isn't called.
        switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return call(std::int32_t(), &Fields::GetInt32, &Fields::SetInt32);
        case FieldDescriptor::CPPTYPE_UINT32:
            return call(std::uint32_t(), &Fields::GetUInt32, &Fields::SetUInt32);
        case FieldDescriptor::CPPTYPE_UINT64:
            return call(std::uint64_t(), &Fields::GetUInt64, &Fields::SetUInt64);
        case FieldDescriptor::CPPTYPE_BOOL:
            return call(bool(), &Fields::GetBool, &Fields::SetBool);
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return call(double(), &Fields::GetDouble, &Fields::SetDouble);
        case FieldDescriptor::CPPTYPE_STRING:
            return call(std::string(), &Fields::GetString, &Fields::SetString);
        default:
            ADD_FAILURE() << "Nobody knows how to bend " << field->full_name();
        }
    }
};

std::string MessageBender::bend(Message& message) {
    Spots spots;
    survey(message, "", spots);
    if (spots.empty())
        return "";
    // Picking the name first evens out the odds. If one field occurs 100 times and another once,
    // each is chosen half of the time, and not 100 times to one. No list in the map is empty,
    // because survey() creates a key only when it adds a spot.
    const Spot& spot = m_luck.pick(m_luck.pick(spots).second);
    return concat(" ", spot.path, spot.index == Spot::WHOLE ? bendList(spot) : "=" + bendValue(spot));
}

void MessageBender::survey(Message& message, const std::string& path, Spots& spots) {
    const google::protobuf::Reflection& fields = *message.GetReflection();
    // Each named number of an item counts as a field of its own.
    const FieldDescriptor* id = message.GetDescriptor()->FindFieldByName("id");
    // The name becomes part of the key for the message's other values. The id itself is filed
    // without it, or else every id would count as a field of its own.
    const std::string name = id && id->type() == FieldDescriptor::TYPE_STRING ? fields.GetString(message, id) : "";

    for (int at = 0; at < message.GetDescriptor()->field_count(); ++at) {
        const FieldDescriptor* field = message.GetDescriptor()->field(at);
        // The name is shortened because an earlier bend may have replaced the id with a very long
        // text.
        const std::string place = concat(path, name.substr(0, 30), ".", field->name());
        const bool holdsMessages = field->message_type() != nullptr;
        // Lists and submessages get a spot even if they are empty or absent, so that bendList()
        // can fill or create them.
        if (field->is_repeated() || holdsMessages)
            spots[field->full_name() + "[]"].push_back({&message, field, Spot::WHOLE, place});

        // A single plain value counts as one even if it isn't set, but a submessage only if it is
        // present. MutableMessage() below would otherwise create the absent ones, and the survey
        // of a type that contains itself would never end.
        const int count =
            field->is_repeated() ? fields.FieldSize(message, field) : !holdsMessages || fields.HasField(message, field);
        for (int index = 0; index < count; ++index) {
            const Spot spot{&message, field, index, field->is_repeated() ? concat(place, "[", index, "]") : place};
            if (!holdsMessages)
                spots[field == id ? field->full_name() : field->full_name() + name].push_back(spot);
            else if (field->is_repeated())
                survey(*fields.MutableRepeatedMessage(&message, field, index), spot.path, spots);
            else
                survey(*fields.MutableMessage(&message, field), spot.path, spots);
        }
    }
}

std::string MessageBender::bendList(const Spot& spot) {
    const google::protobuf::Reflection& fields = spot.fields();
    const int size = spot.field->is_repeated() ? fields.FieldSize(*spot.message, spot.field) : 0;
    // A list with entries is emptied in a quarter of the cases, shortened in another quarter (a
    // third of the remaining three) and extended in half of them. An empty list is always
    // extended. A submessage is cleared if it is present and created empty if it is absent.
    if (!spot.field->is_repeated() || (size > 0 && m_luck.oneIn(4))) {
        if (spot.field->is_repeated() || fields.HasField(*spot.message, spot.field))
            fields.ClearField(spot.message, spot.field);
        else
            fields.MutableMessage(spot.message, spot.field);
        return " emptied";
    }
    if (size > 0 && m_luck.oneIn(3)) {
        // Only the last entry can be removed directly, so a random one is swapped there first.
        // From a, b, c, d with a roll of 1, this leaves a, d, c.
        fields.SwapElements(spot.message, spot.field, m_luck.roll(size), size - 1);
        fields.RemoveLast(spot.message, spot.field);
        return " shortened";
    }

    // New entries are changed copies of existing ones. If the list is empty, they are made from nothing.
    const int more = !m_isInLongList && m_luck.oneIn(6) ? 30 : 1;
    // The flag stays set for all lists that bend() reaches below a long one, which then grow by
    // one entry at most. It has to be restored after the loop, or no later list could become long.
    const bool wasInLongList = std::exchange(m_isInLongList, m_isInLongList || more > 1);
    std::string done;
    for (int index = size; index < size + more; ++index) {
        if (spot.field->message_type()) {
            Message& added = *fields.AddMessage(spot.message, spot.field);
            // Since size is the length before the loop, only the original entries serve as models.
            // A copy gets 0 to 2 bends, so it can remain an exact duplicate, while an entry made
            // from nothing gets 0 to 7.
            if (size > 0)
                added.CopyFrom(fields.GetRepeatedMessage(*spot.message, spot.field, m_luck.roll(size)));
            // Only the last new entry is described, which keeps the text short when there are 30.
            done.clear();
            for (int bends = m_luck.roll(size > 0 ? 3 : 8); bends > 0; --bends)
                done += bend(added);
        } else {
            // bendValue() works on an existing entry, so a default value is added first. Each
            // round adds one, which makes index the position of the new entry.
            spot.withType([&]<class T>(const T& nothing, auto, auto) { spot.list<T>().Add(nothing); });
            done = bendValue({spot.message, spot.field, index, ""});
        }
    }
    m_isInLongList = wasInLongList;
    return concat(" has ", more, " more {", done, "}");
}

std::string MessageBender::bendValue(const Spot& spot) {
    std::string done;
    spot.withType([&]<class T>(const T&, auto getPlain, auto setPlain) {
        // Only a bool is certain to change. A number or a text can receive the value it already
        // had, for instance when that is the only one seen so far.
        const T honest = spot.get<T>(getPlain);
        if constexpr (std::is_same_v<T, bool>)
            done = spot.set(setPlain, !honest);
        else if constexpr (std::is_same_v<T, double>)
            done = spot.set(setPlain, m_luck.pick(BAD_REALS));
        else if constexpr (std::is_same_v<T, std::string>)
            done = spot.set(setPlain, badText(honest, spot.field->full_name()));
        else
            done = spot.set(setPlain,
                            static_cast<T>(badNumber(static_cast<std::int64_t>(honest), spot.field->full_name())));
    });
    return done;
}

std::int64_t MessageBender::badNumber(std::int64_t honest, const std::string& fieldName) {
    // The key is the field's full name, so all messages of a type share their values. Inserting
    // first means that pick() below always has a choice. After several bends of one message, the
    // value inserted can itself be a bent one.
    std::set<std::int64_t>& seen = m_numbersSeen[fieldName];
    seen.insert(honest);
    switch (m_luck.roll(8)) {
    case 0:
        return m_luck.pick(seen);
    case 1:
        return m_luck.roll(50); // can be a class, a type, a notification or an item's id
    case 2:
        // This flips one of the three lowest bits, which gives a near miss: 5 becomes 4, 7 or 1.
        return honest ^ (1 << m_luck.roll(3));
    default:
        return m_luck.pick(BAD_NUMBERS);
    }
}

std::string MessageBender::badText(const std::string& honest, const std::string& fieldName) {
    std::set<std::string>& seen = m_textsSeen[fieldName];
    seen.insert(honest);
    // A quarter of the texts are ones seen in this field, and the others come from the table.
    return m_luck.oneIn(4) ? m_luck.pick(seen) : m_luck.pick(BAD_TEXTS);
}

} // namespace quintfell
