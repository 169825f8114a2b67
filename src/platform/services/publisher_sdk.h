#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/value.h"
#include "core/text/concat.h"
#include "platform/services/call_record.h"

#include <set>
#include <stdexcept>
#include <string>

namespace quintfell {

// The stand-in for the publisher's SDK for advertising and tracking. It only records its calls.
class PublisherSdk {
public:
    // For tests: simulated failures.
    struct Trouble {
        std::set<std::string, std::less<>> failingCalls;
    };

    // Throws std::runtime_error if the SDK refuses the call. A token is a separate last argument, which isn't recorded.
    void call(std::string_view name, const Value::List& arguments = {}, std::string_view /*token*/ = {}) {
        if (trouble.failingCalls.contains(name))
            throw std::runtime_error(concat(name, " failed"));
        calls.add(concat(name, "(", Value(arguments).toText(), ")"));
    }

    Callbacks<std::string_view, std::string_view> status; // the arguments are a code and a level
    CallRecord calls;
    CallRecord debugOutput;
    Trouble trouble;
};

} // namespace quintfell
