#pragma once

#include "app/scopes/ServiceScope.h"

/// Decides which database files are open: "gd" for the device, and "ud" with the user id for the player. Until the first login
/// that is "ud0", which the first id takes over.
class DatabaseHelperService final : public ApplicationScoped<DatabaseHelperService> {
public:
    static constexpr const char* GeneralDatabaseName = "gd";
    static constexpr const char* UserDatabaseName = "ud";

    /// Opens the device's database. Once, at start.
    void Initialize();
    /// Makes that player's database the open one: the user data scope and all in it are new afterwards. Does nothing but warn
    /// when it is open already.
    void OpenUserDatabase(int userId);

    /// The new player's data can be read now. For services that outlive the user data scope and remember something of it.
    Event<> OnUserDatabaseOpened;

    static std::string GetDatabasePath(const std::string& name);
    static std::string GetUserDatabaseName(int userId);
    static std::string GetDefaultUserDatabasePath();
    static bool IsUserDatabaseExist(int userId);
    void ChangeUserDatabaseId(int oldUserId, int newUserId);
    void CopyDefaultUserDatabaseIfNeed(int userId);
};
