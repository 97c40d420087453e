#pragma once

#include <string>

/// A random id that is made once per data folder and kept in a file beside the databases. It is enough to log in as the
/// player, so it is never logged.
class InstallationId {
public:
    static constexpr const char* FileName = "installation_id";

    /// Another file name gives another id, for a service that identifies installations in its own way.
    /// Returns an empty string if the file exists but can't be read.
    static std::string ReadOrCreate(const std::string& fileName = FileName);
    /// Writes the ids of this run again if their files were deleted.
    static void Restore();
};
