#pragma once

#include "core/serialization/archive.h"
#include "ui/link/ui_data.h"

#include <concepts>
#include <string_view>
#include <vector>

namespace quintfell {

// What a link's description wants done with a truth. A key that is set votes one way when it holds and the other way
// when it doesn't.
struct VoteKeys {
    static VoteKeys create(const Archive& archive);

    bool showIfTrue = false;
    bool hideIfTrue = false;
    bool enableIfTrue = false;
    bool disableIfTrue = false;
};

// What the links of one owner have answered in one pass: votes, which may contradict each other, and data.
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

    // Texts, numbers and booleans come out of the value; none is the empty text.
    void pushData(const Value& value);

    template <class Request>
    requires std::is_aggregate_v<Request> && std::is_class_v<Request>
    void pushData(Request request) { add(UIData(std::in_place_type<Request>, std::move(request))); }

    bool visible() const { return m_visible; }
    bool hidden() const { return m_hidden; }
    bool enabled() const { return m_enabled; }
    bool disabled() const { return m_disabled; }

    // Nobody has voted to hide or to disable.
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

// The "variants" of a link: looks from which it chooses one by a number or a truth.
class VariantList {
public:
    VariantList(std::string_view logName, const Archive& archive)
        : m_logName(logName), m_variants(archive.getDescs("variants")) {}

    bool nonEmpty() const { return !m_variants.empty(); }

    // False, with a warning, when there is no such variant.
    bool pushByIndex(int index, UIControlState& state) const;

private:
    std::string_view m_logName; // a literal
    std::vector<Archive> m_variants;
};

} // namespace quintfell
