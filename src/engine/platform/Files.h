#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Paths are UTF-8 with forward slashes. Failures are answered, never thrown. What writes makes the folders on the way.
class Files {
public:
    /// Read only: what was shipped with the game.
    static const std::string& PackagedFolder();
    /// The player's data.
    static const std::string& PersistentFolder();
    /// The folder of that name in the place where the system keeps a user's application data.
    static std::string UserDataFolder(const std::string& name);
    /// Before the first use. Empty ones are found: "data" beside the program, and a folder of the game in the user's
    /// data.
    static void SetFolders(std::string packaged, std::string persistent);

    static bool Exists(const std::string& path);
    static bool IsFolder(const std::string& path);
    /// Names, sorted; files and folders.
    static std::vector<std::string> List(const std::string& folder);
    static std::optional<std::string> Read(const std::string& path);
    /// Writes beside the target and renames, so a crash leaves the old file.
    static bool Write(const std::string& path, std::string_view content);
    static bool WriteOwnerOnly(const std::string& path, std::string_view content);  // no other user can read it
    static bool Append(const std::string& path, std::string_view content);
    /// One file; replaces the target as `Write` does.
    static bool Copy(const std::string& from, const std::string& to);
    /// A file or a folder; a file in its place is replaced.
    static bool Move(const std::string& from, const std::string& to);
    static bool Delete(const std::string& path);  // folders with all inside; true when nothing is left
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
    /// At once; otherwise written at pause and quit.
    static void Save();
};

/// Text by key in an owner-only file, encrypted with a key made per installation. An empty value removes.
class SecretStore {
public:
    static std::string Get(std::string_view key);
    static void Set(std::string_view key, std::string_view value);
};
