/*
 * Prints messages as JSON and enum values as names for the log. ToText walks the set fields by
 * reflection and recurses into nested messages, so the hiding of secrets applies at every depth.
 * Single prints the value of a plain field and Element one entry of a repeated field. The LogName
 * overloads pass their enum's descriptor to one shared helper.
 */
#include "protocol/MessageText.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <string_view>
#include <vector>

#include "protocol/core/messageTypes.pb.h"
#include "protocol/core/resultCodes.pb.h"
#include "protocol/core/socket/messageTypes.pb.h"

namespace Protocol {
namespace {

using google::protobuf::EnumDescriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using Json = nlohmann::ordered_json;

/// These names are hidden in every message, so that new messages are covered automatically.
constexpr std::array<std::string_view, 4> HiddenNames = {"token", "receipt", "replySignature", "autoLoginId"};
/// The store's signature, under a harmless name.
constexpr std::string_view HiddenField = "Tessar.Protobuf.Messages.ValidatePaymentMessage.message";

// The short names match in whatever message they occur, while the full name matches just one
// field, because "message" alone would hide harmless texts too.
bool IsHidden(const FieldDescriptor& field) {
    return std::ranges::find(HiddenNames, field.name()) != HiddenNames.end() || field.full_name() == HiddenField;
}

/// Keeps the float's own digits; widened to a double, 0.1 would read 0.10000000149011612.
Json ToJson(float value) {
    // JSON has no literal for these values, and Json::parse would throw on the "nan" or "inf" that
    // to_chars writes.
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    std::array<char, 32> digits;
    // Without a precision, to_chars writes the shortest digits that read back as the same float,
    // which fit easily in 32 characters. It adds no terminator, so the end pointer bounds the
    // parse. 0.1f gives "0.1", and 1.0f gives "1", which prints as an integer.
    const auto end = std::to_chars(digits.data(), digits.data() + digits.size(), value).ptr;
    return Json::parse(digits.data(), end);
}

// Declared early because Single and Element call it for nested messages, and it calls them for its
// fields.
Json ToJson(const Message& message);

/// An encoded payload, a log archive: too long to read, and it may hold a secret.
Json Size(const std::string& bytes) { return "<" + std::to_string(bytes.size()) + " bytes>"; }

Json Single(const Message& message, const FieldDescriptor* field) {
    const auto& reflection = *message.GetReflection();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32: return reflection.GetInt32(message, field);
        // Written as a string, because many JSON readers hold numbers as doubles and would round
        // those above 2^53: 9007199254740993 would become 9007199254740992.
        case FieldDescriptor::CPPTYPE_INT64: return std::to_string(reflection.GetInt64(message, field));
        case FieldDescriptor::CPPTYPE_FLOAT: return ToJson(reflection.GetFloat(message, field));
        case FieldDescriptor::CPPTYPE_BOOL: return reflection.GetBool(message, field);
        case FieldDescriptor::CPPTYPE_MESSAGE: return ToJson(reflection.GetMessage(message, field));
        case FieldDescriptor::CPPTYPE_ENUM: {
            const int number = reflection.GetEnumValue(message, field);
            const auto* value = field->enum_type()->FindValueByNumber(number);
            // A number without a name, as a newer server may send, is printed as it is.
            return value ? Json(value->name()) : Json(number);
        }
        // Strings and bytes share one C++ type, so the declared type tells them apart. A schema
        // that gains a double or unsigned field needs its own case above, since GetString must not
        // be called on one.
        default: {
            const std::string text = reflection.GetString(message, field);
            return field->type() == FieldDescriptor::TYPE_BYTES ? Size(text) : Json(text);
        }
    }
}

/// Only the kinds that the schemas repeat.
Json Element(const Message& message, const FieldDescriptor* field, int index) {
    const auto& reflection = *message.GetReflection();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32: return reflection.GetRepeatedInt32(message, field, index);
        case FieldDescriptor::CPPTYPE_FLOAT: return ToJson(reflection.GetRepeatedFloat(message, field, index));
        case FieldDescriptor::CPPTYPE_MESSAGE: return ToJson(reflection.GetRepeatedMessage(message, field, index));
        case FieldDescriptor::CPPTYPE_STRING: return reflection.GetRepeatedString(message, field, index);
        default: return "<not printed>";
    }
}

Json ToJson(const Message& message) {
    const auto& reflection = *message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    reflection.ListFields(message, &fields);  // the ones that are set, by number

    Json object = Json::object();
    for (const FieldDescriptor* field : fields) {
        // Inserts a null that the branches below fill in. The ordered JSON type keeps the order of
        // insertion, so fields print by number. The reference is used up before the next
        // insertion, which may move the entries.
        Json& value = object[field->json_name()];
        // Tested before the kind of field, so that a repeated or nested secret is hidden as well.
        if (IsHidden(*field)) {
            value = "<hidden>";
        } else if (field->is_repeated()) {
            // The first push_back turns the null into an array. ListFields leaves out empty
            // repeated fields, so no null remains.
            for (int i = 0; i < reflection.FieldSize(message, field); ++i) value.push_back(Element(message, field, i));
        } else {
            value = Single(message, field);
        }
    }
    return object;
}

/// "PING_RESPONSE_MSG" reads "PingResponseMsg".
std::string LogName(const EnumDescriptor* type, int number) {
    const auto* value = type->FindValueByNumber(number);
    if (!value) return std::to_string(number);
    std::string name;
    bool wordStarts = true;
    for (const char c : value->name()) {
        // Lowers a capital by its distance from 'A', so the names must consist of capitals and
        // underscores; a digit may only start a word, where it is copied unchanged.
        if (c != '_') name += wordStarts ? c : static_cast<char>(c - 'A' + 'a');
        wordStarts = c == '_';
    }
    return name;
}

}  // namespace

std::string ToText(const Message& message) {
    // An indent of -1 keeps the text on one line. With the replace handler, invalid UTF-8 in a
    // string becomes a replacement character, where the default handler would throw.
    return ToJson(message).dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::string LogName(Tessar::Protobuf::Messages::MessageTypes type) {
    return LogName(Tessar::Protobuf::Messages::MessageTypes_descriptor(), type);
}

std::string LogName(Tessar::Protobuf::Messages::ResultCodes code) {
    return LogName(Tessar::Protobuf::Messages::ResultCodes_descriptor(), code);
}

std::string LogName(Tessar::Protobuf::Socket::Messages::MessageTypes type) {
    return LogName(Tessar::Protobuf::Socket::Messages::MessageTypes_descriptor(), type);
}

}  // namespace Protocol
