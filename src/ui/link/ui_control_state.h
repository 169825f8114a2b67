#pragma once

#include "core/serialization/archive.h"
#include "ui/link/ui_data.h"

#include <concepts>
#include <string_view>
#include <vector>

namespace quintfell {

// The keys of a link's description that turn a boolean into votes. A key that is set votes one way for true and the
// other way for false.
struct VoteKeys {
    static VoteKeys create(const Archive& archive);

    bool showIfTrue = false;
    bool hideIfTrue = false;
    bool enableIfTrue = false;
    bool disableIfTrue = false;
};

// What a link can push apart from texts, numbers and values.
template <class T>
concept LinkRequest = std::is_aggregate_v<T> && std::is_class_v<T>;

// Collects the votes and the data of all links of one owner in one pass. Votes may contradict each other.
class UIControlState {
public:
    UIControlState();
    UIControlState(UIControlState&&) noexcept;
    ~UIControlState();

    void show() { m_visible = true; }
    void hide() { m_hidden = true; }
    void enable() { m_enabled = true; }
    void disable() { m_disabled = true; }
    void vote(const VoteKeys& keys, bool holds);

    void pushData(std::string_view text);
    void pushData(const std::string& text) { pushData(std::string_view(text)); }
    void pushData(const char* text) { pushData(std::string_view(text)); }
    void pushData(AnyNumber auto number) { pushNumber(static_cast<double>(number)); }

    // Adds the text, number or boolean in the value, or else the value itself. A null value counts as an empty text.
    void pushData(const Value& value);

    void pushData(LinkRequest auto request) { add(UIData(std::in_place_type<decltype(request)>, std::move(request))); }

    bool visible() const { return m_visible; }
    bool hidden() const { return m_hidden; }
    bool enabled() const { return m_enabled; }
    bool disabled() const { return m_disabled; }

    // True if no link has voted to hide or to disable.
    bool available() const { return !m_hidden && !m_disabled; }

    const std::vector<UIData>& data() const { return m_data; }

private:
    void pushNumber(double number);
    void add(UIData&& data);

    bool m_visible = false;
    bool m_hidden = false;
    bool m_enabled = false;
    bool m_disabled = false;
    std::vector<UIData> m_data;
};

// The "variants" of a link, from which it chooses one by a number or a boolean.
class VariantList {
public:
    VariantList(std::string_view logName, const Archive& archive)
        : m_logName(logName), m_variants(archive.getDescs("variants")) {}

    bool nonEmpty() const { return !m_variants.empty(); }

    // Pushes a variant. If it doesn't exist, logs a warning and returns false.
    bool pushByIndex(int index, UIControlState& state) const;

private:
    std::string_view m_logName; // refers to a string literal
    std::vector<Archive> m_variants;
};

} // namespace quintfell
