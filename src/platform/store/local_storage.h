#pragma once

#include "core/events/subscription.h"
#include "core/serialization/value.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

// Permanent data of the game on this device, such as tokens, choices and counters. Each store is a JSON file that only
// its user may read. Every change is written at once to a new file, which then replaces the old one, so that a crash
// leaves one of the two. If writing fails, for example because the disk is full, it is tried again later, and once more
// when the store is destroyed. If the file can't be opened, the store works in memory. Several programs may use the
// same store. Each keeps the data that it has read, and in the file it changes only those keys that it sets itself.
class LocalStorage {
public:
    explicit LocalStorage(std::string_view name, const std::filesystem::path& folder = userFolder());
    ~LocalStorage();
    LocalStorage(const LocalStorage&) = delete;
    LocalStorage& operator=(const LocalStorage&) = delete;

    // Returns the folder for this user's data, where the system wants programs to keep it.
    static std::filesystem::path userFolder();

    // These return the value of a key, or the default if the key was never set. A value of another type is converted,
    // but getByteArray() returns no bytes for it. A null value counts as false and 0; for a text it gives the default.
    bool getBoolean(std::string_view key, bool otherwise) const;
    std::int32_t getInt(std::string_view key, std::int32_t otherwise) const;
    std::string getString(std::string_view key, std::string_view otherwise = {}) const;
    Value::Bytes getByteArray(std::string_view key, const Value::Bytes& otherwise = {}) const;

    // Sets a boolean, a number, a text, bytes or null. A value that this program already has isn't written again, even
    // if another program has changed it in the file.
    void set(std::string_view key, Value value);

    // Changes a value that several programs change. The function gets the current value in the file.
    void change(std::string_view key, const std::function<Value(const Value& stored)>& edit);

    // Deletes all data.
    void reset();

private:
    void open();
    void makeFolder();
    void read();
    void setAside(std::string_view fault) const;
    ValueMap readAgain() const;
    void save(const ValueMap& data);
    void saveAgain();

    std::filesystem::path m_file;
    bool m_isOpen = false;
    bool m_hasFolder = false; // stays false while the disk has no room for the folder
    ValueMap m_data;
    ValueMap m_unsaved;      // the changes that aren't in the file yet
    bool m_isErased = false; // true if the content of the file must be deleted
    Subscription m_nextTry;
};

} // namespace quintfell
