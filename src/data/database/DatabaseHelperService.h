#pragma once

#include "app/scopes/ServiceScope.h"

/// Decides which database files are open: "gd" for the device, and "ud" with the user id for the player. Until the
/// first login that is "ud0", which the first id takes over.
class DatabaseHelperService final : public ApplicationScoped<DatabaseHelperService> {
public:
    static constexpr const char* GeneralDatabaseName = "gd";
    static constexpr const char* UserDatabaseName = "ud";

    /// Opens the device's database. Once, at start.
    void Initialize();
    /// Makes that player's database the open one: the user data scope and all in it are new afterwards. False, with a
    /// warning, when it is open already. Called by `UserService::SetUser` only.
    bool OpenUserDatabase(int userId);

    /// Another player plays now, and is signed in. For services that outlive the user data scope and remember something
    /// of it.
    Event<> OnUserChanged;

    static std::string GetDatabasePath(const std::string& name);
    static std::string GetUserDatabaseName(int userId);
    static std::string GetDefaultUserDatabasePath();
    static bool IsUserDatabaseExist(int userId);
    void ChangeUserDatabaseId(int oldUserId, int newUserId);
    void CopyDefaultUserDatabaseIfNeed(int userId);
};
