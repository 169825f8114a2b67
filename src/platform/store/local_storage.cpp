#include "platform/store/local_storage.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/serialization/object_utils.h"
#include "core/serialization/read_file.h"
#include "core/serialization/replace_file.h"
#include "core/text/base64.h"
#include "core/text/bytes.h"
#include "core/text/string_utils.h"
#include "platform/loop/device_loop.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <system_error>

namespace quintfell {

namespace {

constexpr std::chrono::seconds UNTIL_NEXT_TRY(10); // after a failed save; a full disk may have room again then

constexpr std::string_view BYTES = "base64"; // JSON can't contain bytes, so they are written as a map with this key

std::string toJson(const ValueMap& data) {
    std::vector<ValueMap::Entry> entries;
    for (const auto& [key, value] : data)
        entries.emplace_back(key, value.isBytes() ? ValueMap{{std::string(BYTES), byteArrayToBase64(value.bytes())}}
                                                  : value);
    return writeJson(ValueMap(std::move(entries)), 2) + "\n";
}

ValueMap fromJson(std::string_view text) {
    const Value data = readJson(text);
    if (!data.isMap())
        throw DataError("no map");
    std::vector<ValueMap::Entry> entries;
    for (const auto& [key, value] : data.map())
        entries.emplace_back(key, value.isMap() ? base64ToByteArray(value[BYTES].text()) : value);
    return ValueMap(std::move(entries));
}

// Returns the number in a text, or 0 if the text contains anything else.
double numberIn(const std::string& text) {
    char* end = nullptr;
    const double number = std::strtod(text.c_str(), &end);
    return StringUtils::trim(end).empty() ? number : 0;
}

// While a lock exists, no other program can read or change a store in this folder. A second lock waits for the first
// one, also within this program. So don't open or change a store while you hold a lock.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder)
        : m_descriptor(::open(folder.c_str(), O_RDONLY | O_CLOEXEC)) {
        if (m_descriptor >= 0)
            ::flock(m_descriptor, LOCK_EX);
    }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    ~FolderLock() {
        if (m_descriptor >= 0)
            ::close(m_descriptor);
    }

private:
    int m_descriptor;
};

} // namespace

LocalStorage::LocalStorage(std::string_view name, const std::filesystem::path& folder)
    : m_file(folder / concat(name, ".json")) {
    open();
}

LocalStorage::~LocalStorage() {
    if (m_nextTry)
        saveAgain();
}

std::filesystem::path LocalStorage::userFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
        return std::filesystem::path(data) / "quintfell";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share/quintfell";
}

void LocalStorage::open() {
    m_data = {};
    try {
        makeFolder();
        const FolderLock lock(m_file.parent_path());
        m_isOpen = true;
        if (std::filesystem::exists(m_file))
            read();
    } catch (const std::system_error& fault) {
        m_isOpen = fault.code() == std::errc::no_space_on_device; // save() makes the folder when there is room
        Logger::warning(concat("[LocalStorage][initStorage] creation exeption. ErrorId:", fault.code().value()));
    }
}

// Only this user may open the folder, because others could hold its lock.
void LocalStorage::makeFolder() {
    if (m_hasFolder)
        return;
    std::filesystem::create_directories(m_file.parent_path());
    std::error_code ignored;
    std::filesystem::permissions(m_file.parent_path(), std::filesystem::perms::owner_all, ignored);
    m_hasFolder = true;
}

// Sets a broken file aside before the folder is unlocked. Later, another program may have replaced it by a valid one.
void LocalStorage::read() {
    try {
        m_data = fromJson(textOf(readFile(m_file)));
    } catch (const DataError& fault) {
        setAside(fault.what());
    }
}

void LocalStorage::setAside(std::string_view fault) const {
    const std::string broken = m_file.string() + ".broken";
    std::error_code ignored;
    std::filesystem::rename(m_file, broken, ignored);
    Logger::warning(concat("[LocalStorage][initStorage] ", fault, "; starting empty, the file is kept as ", broken));
}

// Returns the content of the file with this program's changes. If the file is missing or broken, returns this program's
// own data.
ValueMap LocalStorage::readAgain() const {
    try {
        ValueMap data = m_isErased ? ValueMap() : fromJson(textOf(readFile(m_file)));
        ObjectUtils::merge(data, m_unsaved);
        return data;
    } catch (const std::runtime_error&) {
        return m_data;
    }
}

void LocalStorage::save(const ValueMap& data) {
    if (!m_isOpen)
        return;
    try {
        makeFolder();
        replaceFile(m_file, toJson(data));
        m_unsaved = {};
        m_isErased = false;
        m_nextTry.end();
    } catch (const std::system_error& fault) {
        Logger::warning(
            concat("[LocalStorage][tryFlush] flush shared object exeption. Error id:", fault.code().value()));
        m_nextTry = DeviceLoop::instance().callAfter(UNTIL_NEXT_TRY, [this] { saveAgain(); });
    }
}

void LocalStorage::saveAgain() {
    const FolderLock lock(m_file.parent_path());
    save(readAgain());
}

void LocalStorage::set(std::string_view key, Value value) {
    const Value* present = m_data.find(key);
    const bool isSame = present && *present == value;
    if (!isSame || !m_unsaved.empty())
        change(key, [&](const Value&) { return value; });
}

void LocalStorage::change(std::string_view key, const std::function<Value(const Value&)>& edit) {
    const FolderLock lock(m_file.parent_path());
    ValueMap data = readAgain();
    const Value* stored = data.find(key);
    const Value value = edit(stored ? *stored : Value());
    for (ValueMap* map : {&data, &m_data, &m_unsaved})
        map->set(key, value);
    save(data);
}

void LocalStorage::reset() {
    if (!m_isOpen)
        open();
    const FolderLock lock(m_file.parent_path());
    m_isErased = true;
    m_unsaved = {};
    m_data = {};
    save(m_data);
}

bool LocalStorage::getBoolean(std::string_view key, bool otherwise) const {
    const Value* value = m_data.find(key);
    if (!value)
        return otherwise;
    if (value->isNumber())
        return value->number() != 0 && !std::isnan(value->number());
    if (value->isText())
        return !value->text().empty();
    return value->isBool() ? value->boolean() : !value->isNone();
}

std::int32_t LocalStorage::getInt(std::string_view key, std::int32_t otherwise) const {
    const Value* value = m_data.find(key);
    if (!value)
        return otherwise;
    if (value->isText())
        return toInt32(numberIn(value->text()));
    return value->isBool() ? value->boolean() : toInt32(value->number());
}

std::string LocalStorage::getString(std::string_view key, std::string_view otherwise) const {
    const Value* value = m_data.find(key);
    return value && !value->isNone() ? value->toText() : std::string(otherwise);
}

Value::Bytes LocalStorage::getByteArray(std::string_view key, const Value::Bytes& otherwise) const {
    const Value* value = m_data.find(key);
    return value ? value->bytes() : otherwise;
}

} // namespace quintfell
