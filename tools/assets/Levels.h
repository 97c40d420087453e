#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

/// Encodes level files, written as protobuf text. `schemas` is a file that protoc makes of their schemas.
class LevelEncoder {
public:
    explicit LevelEncoder(const std::filesystem::path& schemas);
    ~LevelEncoder();

    /// None if the text is broken: the problem is reported then. One thread at a time.
    std::optional<std::string> Encode(const std::filesystem::path& file);

private:
    struct Schemas;
    std::unique_ptr<Schemas> _schemas;
};
