/*
 * Converts messages to wire bytes and back, and compares two of them through those bytes. Encoding
 * first asks the type's descriptor whether a float can occur in it. If so, it works on a copy,
 * clears the negative zeros there and serializes that, so the caller's message stays as it was.
 */
#include "protocol/MessageCodec.h"

#include <google/protobuf/message.h>

#include <climits>
#include <memory>
#include <vector>

namespace Protocol {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Walks the schema and not the values, so the answer is the same for every message of a type. A
// type that contains itself must have a float before that field, or the recursion does not end.
bool HoldsFloats(const Descriptor& type) {
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor& field = *type.field(i);
        if (field.cpp_type() == FieldDescriptor::CPPTYPE_FLOAT) return true;
        if (field.cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE && HoldsFloats(*field.message_type())) return true;
    }
    return false;
}

// -0 == 0 holds, so the comparison with 0 finds it. Repeated floats keep theirs, since dropping an
// element would shift the ones after it.
void ClearNegativeZeros(Message& message) {
    const auto& reflection = *message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    reflection.ListFields(message, &fields);
    for (const FieldDescriptor* field : fields) {
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
            if (!field->is_repeated()) ClearNegativeZeros(*reflection.MutableMessage(&message, field));
            for (int i = 0; field->is_repeated() && i < reflection.FieldSize(message, field); ++i)
                ClearNegativeZeros(*reflection.MutableRepeatedMessage(&message, field, i));
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_FLOAT && !field->is_repeated() &&
                   reflection.GetFloat(message, field) == 0) {
            reflection.ClearField(&message, field);
        }
    }
}

}  // namespace

std::string Encode(const Message& message) {
    if (!HoldsFloats(*message.GetDescriptor())) return message.SerializeAsString();

    // The protobuf runtime omits 0 but writes -0; our format omits both.
    const std::unique_ptr<Message> copy(message.New());
    copy->CopyFrom(message);
    ClearNegativeZeros(*copy);
    return copy->SerializeAsString();
}

bool DecodeInto(Message& message, std::string_view bytes) {
    // The parser takes an int, and a larger size would not survive the cast.
    return bytes.size() <= INT_MAX && message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()));
}

bool AreEqual(const Message& a, const Message& b) {
    // Different types can share the same bytes, for example when both are empty, so the
    // descriptors are compared first.
    return a.GetDescriptor() == b.GetDescriptor() && a.SerializeAsString() == b.SerializeAsString();
}

}  // namespace Protocol
