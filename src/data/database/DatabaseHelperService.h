#pragma once

#include "app/scopes/ServiceScope.h"

class DatabaseService;

/// What a new user id means for the open save.
enum class UserChange {
    None,       // it was that player's already
    NamesSave,  // the first login: same player, same save
    OtherSave,
};

/// Decides which database files are open: "gd" for the device, and "ud" with the user id for the player. Until the
/// first login that is "ud0", which the first id takes over.
class DatabaseHelperService final : public ApplicationScoped<DatabaseHelperService> {
public:
    static constexpr const char* GeneralDatabaseName = "gd";
    static constexpr const char* UserDatabaseName = "ud";

    /// Opens the device's database. Once, at start.
    void Initialize();
    /// Opens that player's database and recreates the user data scope. Only warns if it is already open. Throws if the
    /// file can't be read, and leaves the old player's database open. Only `UserService::SetUser` calls this.
    UserChange OpenUserDatabase(int userId);
    /// The player who has logged in plays on in another player's save, since the own one can't be read.
    bool IsSaveUnreadable = false;
    /// Set when a player's file was damaged. Whoever tells the player clears it.
    bool WasSaveDamaged = false;

    /// Writes what the open databases hold in memory only. Returns true if everything is on the disk.
    static bool TrySave();

    /// Raised once another user id is signed in, for services that outlive the user data scope and cache some of its
    /// data. Never with `None`.
    Event<UserChange> OnUserChanged;

    static std::string GetDatabasePath(const std::string& name);
    static std::string GetUserDatabaseName(int userId);
    static std::string GetDefaultUserDatabasePath();
    static bool IsUserDatabaseExist(int userId);
    void ChangeUserDatabaseId(int oldUserId, int newUserId);
    void CopyDefaultUserDatabaseIfNeed(int userId);

private:
    /// Returns null if there is no such file, or nothing in it can be read any more.
    std::shared_ptr<DatabaseService> OpenExistingUserDatabase(int userId);
};
