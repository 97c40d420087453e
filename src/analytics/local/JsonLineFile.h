#pragma once

#include <mutex>
#include <string>

class Json;

/// A file of JSON lines in the folder "analytics" of the player's data. When it is full it becomes the ".old" file,
/// which replaces the previous one. Safe from any thread; a failed write is ignored. Only the owner can read it, since
/// events carry the device id.
class JsonLineFile {
public:
    static constexpr int64_t DefaultMaxBytes = 2 << 20;

    explicit JsonLineFile(const std::string& name, int64_t maxBytes = DefaultMaxBytes);

    void Append(const Json& line);
    const std::string& Path() const { return _path; }

private:
    const std::string _path;
    const int64_t _maxBytes;
    std::mutex _lock;
};
