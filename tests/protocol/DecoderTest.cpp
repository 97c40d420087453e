/*
 * Damages encoded messages at random and checks that the decoder either refuses the bytes or
 * yields a message of bounded size that prints and re-encodes stably. The test takes one prototype
 * per schema from EveryMessage, has Inputs fill a message through reflection, encodes it, spoils
 * the bytes and decodes them into a new message. One generator with a fixed seed drives the
 * filling and the spoiling, so each input depends on all draws before it, and on the order in
 * which the directory walk returns the schemas.
 */
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <random>
#include <string>
#include <vector>

#include "protocol/MessageCodec.h"
#include "protocol/MessageText.h"

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

/// A forged length must not cause a large allocation; this limit aborts the test if it does.
extern "C" const char* __asan_default_options() { return "max_allocation_size_mb=16"; }

namespace {

// Returns the first top-level message of each schema; others are reached only as fields of these.
// The prototypes belong to the generated factory and must not be deleted.
std::vector<const Message*> EveryMessage() {
    namespace fs = std::filesystem;
    std::vector<const Message*> messages;
    for (const auto& file : fs::recursive_directory_iterator(SCHEMA_ROOT)) {
        if (file.path().extension() != ".proto") continue;
        // The pool knows a schema by the path it was compiled under, such as
        // "protocol/core/request.proto", not by its place on disk.
        const std::string path = "protocol" / fs::relative(file.path(), SCHEMA_ROOT);
        const auto* schema = google::protobuf::DescriptorPool::generated_pool()->FindFileByName(path);
        EXPECT_TRUE(schema) << path << " is not linked";
        // A schema that holds only enums has no message to test.
        if (!schema || schema->message_type_count() == 0) continue;
        messages.push_back(
            google::protobuf::MessageFactory::generated_factory()->GetPrototype(schema->message_type(0)));
    }
    return messages;
}

class Inputs {
public:
    /// Valid, with some fields of every kind set.
    void Fill(Message& message) {
        const auto& type = *message.GetDescriptor();
        const auto& reflection = *message.GetReflection();
        for (int i = 0; i < type.field_count(); ++i) {
            const FieldDescriptor* field = type.field(i);
            // A repeated field gets 0 to 3 elements; a single one is set three times out of four.
            const int count = field->is_repeated() ? Below(4) : Below(4) > 0;
            for (int n = 0; n < count; ++n) Set(message, reflection, field);
        }
    }

    /// Truncates the bytes, flips some bits, or replaces them with noise.
    std::string Spoil(std::string bytes) {
        const int way = Below(3);
        // The added 1 lets the full length come up too, and keeps the limit above zero for empty
        // bytes.
        if (way == 0) bytes.resize(Below(static_cast<int>(bytes.size()) + 1));
        // Below(0) would divide by zero, hence the check for empty bytes. Flips may hit the same
        // bit, but three of them cannot cancel out entirely, so at least one bit changes.
        if (way == 1 && !bytes.empty()) {
            for (int i = 0; i < 3; ++i)
                bytes[Below(static_cast<int>(bytes.size()))] ^= static_cast<char>(1 << Below(8));
        }
        if (way == 2) {
            bytes.resize(Below(64));
            for (char& byte : bytes) byte = static_cast<char>(_random());
        }
        return bytes;
    }

private:
    // Gives 0 to limit - 1; the limit must be positive.
    int Below(int limit) { return static_cast<int>(_random() % static_cast<unsigned>(limit)); }

    void Set(Message& message, const google::protobuf::Reflection& reflection, const FieldDescriptor* field) {
        const bool many = field->is_repeated();
        // The shift varies the magnitude: by 0 it keeps all 32 bits, and so allows negative
        // numbers, by 31 it leaves 0 or 1. Varints of many lengths result.
        const auto number = static_cast<std::int32_t>(_random() >> Below(32));
        const std::string text(Below(12), static_cast<char>('a' + Below(26)));
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                return many ? reflection.AddInt32(&message, field, number)
                            : reflection.SetInt32(&message, field, number);
            case FieldDescriptor::CPPTYPE_FLOAT:
                return many ? reflection.AddFloat(&message, field, 0.1f * static_cast<float>(number))
                            : reflection.SetFloat(&message, field, 0.1f * static_cast<float>(number));
            case FieldDescriptor::CPPTYPE_STRING:
                return many ? reflection.AddString(&message, field, text) : reflection.SetString(&message, field, text);
            case FieldDescriptor::CPPTYPE_MESSAGE:
                return Fill(many ? *reflection.AddMessage(&message, field)
                                 : *reflection.MutableMessage(&message, field));
            // From here on the kinds are handled as single fields only; reflection aborts if one
            // of them is repeated.
            case FieldDescriptor::CPPTYPE_INT64:
                return reflection.SetInt64(&message, field, std::int64_t{number} << 20);
            case FieldDescriptor::CPPTYPE_BOOL: return reflection.SetBool(&message, field, true);
            case FieldDescriptor::CPPTYPE_ENUM: return reflection.SetEnumValue(&message, field, number);
            default: FAIL() << field->full_name() << " has a kind that is new here";
        }
    }

    std::mt19937 _random{20};
};

}  // namespace

TEST(Decoder, SurvivesCorruptBytesOfEveryMessage) {
    constexpr int InputsPerMessage = 650;
    google::protobuf::LogSilencer silencer;
    Inputs inputs;
    int refused = 0, accepted = 0;
    for (const Message* type : EveryMessage()) {
        SCOPED_TRACE(type->GetTypeName());
        const std::unique_ptr<Message> message(type->New());
        for (int i = 0; i < InputsPerMessage; ++i) {
            message->Clear();
            inputs.Fill(*message);
            const std::string bytes = inputs.Spoil(Protocol::Encode(*message));

            // A new target each time, because a cleared message keeps its memory and would spoil
            // the size check.
            const std::unique_ptr<Message> decoded(type->New());
            if (!Protocol::DecodeInto(*decoded, bytes)) {
                ++refused;
                continue;
            }
            ++accepted;
            // Memory may grow only with the input: 10 bytes may take at most 2000 bytes more than
            // the empty message.
            ASSERT_LE(decoded->SpaceUsedLong(), type->SpaceUsedLong() + 200 * bytes.size());
            ASSERT_FALSE(Protocol::ToText(*decoded).empty());
            // Damaged input need not be in the encoder's own form, so the first re-encoding is the
            // reference and a second round must reproduce it. The target is already filled here,
            // so merging instead of replacing would double its repeated fields.
            const std::string again = Protocol::Encode(*decoded);
            ASSERT_TRUE(Protocol::DecodeInto(*decoded, again));
            ASSERT_EQ(Protocol::Encode(*decoded), again);
        }
    }
    // Both paths must be well exercised. Together the two limits need more than 40,000 inputs,
    // which at 650 each takes at least 62 messages.
    EXPECT_GT(refused, 20'000);
    EXPECT_GT(accepted, 20'000);
}
