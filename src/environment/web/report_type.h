/*
 * Defines the report types as text constants, each with its own name as its value, so that senders
 * don't spell them by hand. The texts are shared with the web service, so a changed value would no
 * longer match there.
 */
#pragma once

#include <string_view>

namespace quintfell {

// The types of reports, as the web service names them.
namespace ReportType {
inline constexpr std::string_view CONNECTED = "CONNECTED";
inline constexpr std::string_view LOGIN_ERROR = "LOGIN_ERROR";
inline constexpr std::string_view PAYMENT_PRODUCT_INFO_ERROR = "PAYMENT_PRODUCT_INFO_ERROR";
inline constexpr std::string_view UNKNOWN_PAYMENT_PRODUCT = "UNKNOWN_PAYMENT_PRODUCT";
inline constexpr std::string_view PAYMENT_PRODUCT_PARSE_ERROR = "PAYMENT_PRODUCT_PARSE_ERROR";
inline constexpr std::string_view PAYMENT_STARTED = "PAYMENT_STARTED";
inline constexpr std::string_view PAYMENT_ERROR = "PAYMENT_ERROR";
inline constexpr std::string_view PAYMENT_CANCELED = "PAYMENT_CANCELED";
inline constexpr std::string_view PAYMENT_TRANSACTION_FINISHED = "PAYMENT_TRANSACTION_FINISHED";
inline constexpr std::string_view PAYMENT_TRANSACTION_PROCESSED = "PAYMENT_TRANSACTION_PROCESSED";
inline constexpr std::string_view PAYMENT_UPDATE_TIMEOUT = "PAYMENT_UPDATE_TIMEOUT";
// Sent when the receipt method is listed as a browser page, which can't take a posted receipt.
inline constexpr std::string_view API_DESCRIPTOR_ERROR = "API_DESCRIPTOR_ERROR";
inline constexpr std::string_view INVITATION_RECIPIENTS_TIMEOUT = "INVITATION_RECIPIENTS_TIMEOUT";
// Sent when a sharing description lacks its title, text, image or link.
inline constexpr std::string_view RESPONSE_PARSE_ERROR = "RESPONSE_PARSE_ERROR";
} // namespace ReportType

} // namespace quintfell
