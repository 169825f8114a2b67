#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/value.h"
#include "core/text/concat.h"
#include "platform/services/call_record.h"

#include <set>
#include <stdexcept>
#include <string>

namespace quintfell {

// The publisher's SDK for advertising and tracking, on a desktop: it records its calls and sends nothing.
class PublisherSdk {
public:
    // What a test makes go wrong.
    struct Trouble {
        std::set<std::string, std::less<>> failingCalls;
    };

    // Throws std::runtime_error when the SDK refuses. A token is the last argument, and is not recorded.
    void call(std::string_view name, const Value::List& arguments = {}, std::string_view /*token*/ = {}) {
        if (trouble.failingCalls.contains(name))
            throw std::runtime_error(concat(name, " failed"));
        calls.add(concat(name, "(", Value(arguments).toText(), ")"));
    }

    Callbacks<std::string_view, std::string_view> status; // a code and a level
    CallRecord calls;
    CallRecord debugOutput;
    Trouble trouble;
};

} // namespace quintfell
