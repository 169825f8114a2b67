#pragma once

#include "core/events/events_queue.h"

#include <memory>
#include <string>

namespace quintfell {

// The pack index has been read, or reading it has failed.
class EvResIndexLoadComplete final : public IEvent {
public:
    static inline const EventId OK_ID;
    static inline const EventId ERROR_ID;

    static std::unique_ptr<IEvent> ok() { return std::make_unique<EvResIndexLoadComplete>(OK_ID); }
    static std::unique_ptr<IEvent> error() { return std::make_unique<EvResIndexLoadComplete>(ERROR_ID); }

    explicit EvResIndexLoadComplete(const EventId& id) : m_id(id) {}
    const EventId& id() const override { return m_id; }

private:
    const EventId& m_id;
};

// All loose files have loaded or failed.
class EvRawLoadComplete final : public IEvent {
public:
    static inline const EventId OK_ID;
    static inline const EventId ERROR_ID;

    static std::unique_ptr<IEvent> ok() { return std::make_unique<EvRawLoadComplete>(OK_ID); }
    static std::unique_ptr<IEvent> error() { return std::make_unique<EvRawLoadComplete>(ERROR_ID); }

    explicit EvRawLoadComplete(const EventId& id) : m_id(id) {}
    const EventId& id() const override { return m_id; }

private:
    const EventId& m_id;
};

// A pack has loaded, or loading it has failed. This is posted again at each later load.
class EvResPackLoadComplete final : public IEvent {
public:
    static inline const EventId OK_ID;
    static inline const EventId ERROR_ID;

    static std::unique_ptr<IEvent> ok(std::string packName) {
        return std::make_unique<EvResPackLoadComplete>(OK_ID, std::move(packName));
    }

    static std::unique_ptr<IEvent> error(std::string packName) {
        return std::make_unique<EvResPackLoadComplete>(ERROR_ID, std::move(packName));
    }

    EvResPackLoadComplete(const EventId& id, std::string packName) : m_id(id), m_packName(std::move(packName)) {}
    const EventId& id() const override { return m_id; }
    const std::string& packName() const { return m_packName; }

private:
    const EventId& m_id;
    std::string m_packName;
};

} // namespace quintfell
