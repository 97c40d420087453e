/*
 * Turns protobuf text into binary with message types that are only known at run time. The
 * constructor fills a descriptor pool and takes the prototype of the level message from a factory.
 * Encode then makes an empty message of it for each file, parses the text into that and serializes
 * it. Parse errors go to Problems under the file's path.
 */
#include "Levels.h"

#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/text_format.h>

#include "Build.h"

namespace {

class TextErrors : public google::protobuf::io::ErrorCollector {
public:
    explicit TextErrors(const std::filesystem::path& file) : _file(file) {}
    void AddError(int line, int, const std::string& message) override { Problems::Add(_file, line + 1, message); }

private:
    const std::filesystem::path& _file;
};

}  // namespace

// The factory is declared after the pool and so destroyed before it, as its messages use the
// pool's descriptors. The factory also owns what `level` points to.
struct LevelEncoder::Schemas {
    google::protobuf::DescriptorPool pool;
    google::protobuf::DynamicMessageFactory messages;
    const google::protobuf::Message* level = nullptr;
};

LevelEncoder::LevelEncoder(const std::filesystem::path& schemas) : _schemas(std::make_unique<Schemas>()) {
    google::protobuf::FileDescriptorSet files;
    files.ParseFromString(ReadFile(schemas));
    // A file can only be built once the files it imports are in the pool, so the order of the set
    // matters.
    for (const google::protobuf::FileDescriptorProto& file : files.file()) _schemas->pool.BuildFile(file);
    if (const auto* type = _schemas->pool.FindMessageTypeByName("Data.Level.LevelData"))
        _schemas->level = _schemas->messages.GetPrototype(type);
    else
        Problems::Add(schemas, 0, "declares no Data.Level.LevelData");
}
// Stands here because unique_ptr needs the complete Schemas to delete it.
LevelEncoder::~LevelEncoder() = default;

std::optional<std::string> LevelEncoder::Encode(const std::filesystem::path& file) {
    if (!_schemas->level) return std::nullopt;
    const std::unique_ptr<google::protobuf::Message> level(_schemas->level->New());
    TextErrors errors(file);
    google::protobuf::TextFormat::Parser parser;
    parser.RecordErrorsTo(&errors);
    if (!parser.ParseFromString(ReadFile(file), level.get())) return std::nullopt;

    std::string bytes;
    google::protobuf::io::StringOutputStream stream(&bytes);
    google::protobuf::io::CodedOutputStream coded(&stream);
    // Map fields have no fixed order otherwise; this way the same text gives the same bytes in one
    // build.
    coded.SetSerializationDeterministic(true);
    level->SerializeToCodedStream(&coded);
    // Hands back the unused end of the string's buffer. This must come before the return, which
    // takes the string while `coded` still exists.
    coded.Trim();
    return bytes;
}
