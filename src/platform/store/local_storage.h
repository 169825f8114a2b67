#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

// What the game remembers on this device from one run to the next: tokens, choices, counters. Each store is one JSON
// file that only its user may read. Every change is written at once, in a new file that then takes the old one's place,
// so that a crash leaves one of the two. A store whose file can't be had works in memory. Several programs may
// have the same store: each goes on with what it has read, and changes in the file only the keys that it sets.
class LocalStorage {
public:
    explicit LocalStorage(std::string_view name, const std::filesystem::path& folder = userFolder());

    // Where the system wants programs to keep the data of this user.
    static std::filesystem::path userFolder();

    // The value under the key, made to fit where it is of another kind; the default when the key was never set. One
    // that was set to none is false and 0; a text keeps its default.
    bool getBoolean(std::string_view key, bool otherwise) const;
    std::int32_t getInt(std::string_view key, std::int32_t otherwise) const;
    std::string getString(std::string_view key, std::string_view otherwise = {}) const;
    Value::Bytes getByteArray(std::string_view key, const Value::Bytes& otherwise = {}) const;

    // A boolean, a number, a text, bytes or none.
    void set(std::string_view key, Value value);

    // For a value that several programs add to: the new one is made of what the file holds now.
    void change(std::string_view key, const std::function<Value(const Value& stored)>& edit);

    // Forgets everything.
    void reset();

private:
    void open();
    void setAside(std::string_view fault) const;
    ValueMap readAgain() const;
    void save(const ValueMap& data);

    std::filesystem::path m_file;
    bool m_isOpen = false;
    ValueMap m_data;
    ValueMap m_unsaved;      // what was set and is not in the file yet
    bool m_isErased = false; // what the file holds is to go
};

} // namespace quintfell
