#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Paths are UTF-8 with forward slashes. Failures are returned, never thrown. Writing creates missing folders.
class Files {
public:
    /// Read only: what was shipped with the game.
    static const std::string& PackagedFolder();
    /// The player's data.
    static const std::string& PersistentFolder();
    /// The folder of that name in the place where the system keeps a user's application data.
    static std::string UserDataFolder(const std::string& name);
    /// Call before first use. Empty paths default to "data" next to the executable and to the game's folder in the
    /// user's data directory.
    static void SetFolders(std::string packaged, std::string persistent);

    static bool Exists(const std::string& path);
    static bool IsFolder(const std::string& path);
    /// Returns the sorted names of files and folders.
    static std::vector<std::string> List(const std::string& folder);
    static std::optional<std::string> Read(const std::string& path);
    /// Writes beside the target and renames, so a crash leaves the old file.
    static bool Write(const std::string& path, std::string_view content);
    static bool WriteOwnerOnly(const std::string& path, std::string_view content);  // no other user can read it
    static bool Append(const std::string& path, std::string_view content);
    /// Copies one file, replacing the target as `Write` does.
    static bool Copy(const std::string& from, const std::string& to);
    /// Moves a file or folder, replacing an existing file.
    static bool Move(const std::string& from, const std::string& to);
    static bool Delete(const std::string& path);  // recursive; returns true if nothing is left
    static bool CreateFolder(const std::string& path);
    static int64_t Size(const std::string& path);  // -1 when missing
    static int64_t ModifiedUtc(const std::string& path);
};

/// Small stored values. An unreadable file is set aside, not overwritten.
class Preferences {
public:
    static std::string GetText(std::string_view key, std::string_view fallback = "");
    static void SetText(std::string_view key, std::string_view value);
    static int GetInt(std::string_view key, int fallback = 0);
    static void SetInt(std::string_view key, int value);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    /// Saves immediately. Values are also saved on pause and quit.
    static void Save();
    /// Writes the file again if it was deleted while the game runs.
    static void Restore();
};

/// Stores strings by key in an owner-only file, encrypted with a per-installation key. An empty value removes the
/// entry.
class SecretStore {
public:
    static std::string Get(std::string_view key);
    static void Set(std::string_view key, std::string_view value);
    /// Writes the files again if they were deleted while the game runs.
    static void Restore();
};
