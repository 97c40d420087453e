/*
 * Appends JSON values to a size-limited file, one per line, under a lock that covers both the
 * change of files and the write.
 */
#include "analytics/local/JsonLineFile.h"

#include "engine/platform/Files.h"
#include "engine/util/Json.h"

JsonLineFile::JsonLineFile(const std::string& name, int64_t maxBytes)
    : _path(Files::PersistentFolder() + "/analytics/" + name), _maxBytes(maxBytes) {}

void JsonLineFile::Append(const Json& line) {
    const std::string text = line.Dump() + "\n";
    const std::lock_guard lock(_lock);
    // Moving first keeps the file within the limit, unless one line alone is longer. The path is
    // then free, so the next line creates a new file with owner-only access.
    if (Files::Size(_path) + int64_t(text.size()) > _maxBytes) Files::Move(_path, _path + ".old");
    Files::Exists(_path) ? Files::Append(_path, text) : Files::WriteOwnerOnly(_path, text);
}
