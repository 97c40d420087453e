#include "data/database/DatabaseHelperService.h"

#include "analytics/local/InstallationId.h"
#include "app/log/Attempt.h"
#include "app/platform/Constants.h"
#include "app/time/TimeUtils.h"
#include "data/database/DatabaseService.h"
#include "data/database/SaveFolderLock.h"
#include "data/stores/GeneralDao.h"
#include "engine/platform/Files.h"
#include "engine/util/Format.h"
#include "engine/util/Numbers.h"

/// Moves the file together with its write-ahead log. If interrupted at any point, one of the two names has all the
/// data.
static void MoveDatabase(const std::string& from, const std::string& to) {
    DatabaseService::DeleteCompanions(to);
    if (Files::Exists(from + "-wal") && !Files::Copy(from + "-wal", to + "-wal"))
        throw DatabaseError("can't copy " + from + "-wal");
    if (!Files::Move(from, to)) throw DatabaseError("can't move " + from + " to " + to);
    DatabaseService::DeleteCompanions(from);
}

/// Moves a damaged file away and returns what can still be read of it. Returns nullopt if that is nothing.
static std::optional<DatabaseCopy> SetAside(const std::string& path) {
    const std::string aside = Format("{0}.damaged-{1}", path, TimeUtils::CurrentUnixTimeInMilliseconds());
    MoveDatabase(path, aside);
    LogManager::LogError(LogTag::Database,
                         "A database is damaged and goes on with what can be read. The old one is kept as " + aside);
    return DatabaseCopy::OfDamagedFile(aside);
}

static std::shared_ptr<DatabaseService> OpenDatabase(const std::string& name,
                                                     std::optional<DatabaseCopy> content = {}) {
    const std::string path = DatabaseHelperService::GetDatabasePath(name);
    return content ? std::make_shared<DatabaseService>(path, name, std::move(*content))
                   : std::make_shared<DatabaseService>(path, name);
}

/// Among the inventories of two devices, the backend believes the one with the latest sync id.
static void ForgetSyncIdOfALostInventory(DatabaseService& database) {
    const auto has = [&](const char* table) {
        return database.ExecuteObjectQuery("SELECT count(*) FROM sqlite_master WHERE name=?", {table}).Integer() > 0;
    };
    if (!has("inventory") && has("user_properties"))
        database.ExecuteUpdate("DELETE FROM user_properties WHERE key='sync_id'");
}

/// Returns the id of the player whose database was written last, or 0.
static int FindLastPlayer() {
    const std::string prefix = DatabaseHelperService::UserDatabaseName;
    int lastPlayer = 0;
    int64_t lastTime = -1;
    for (const std::string& name : Files::List(Files::PersistentFolder())) {
        int userId = 0;
        if (!name.starts_with(prefix) || !ParseNumber(name.substr(prefix.size()), userId) ||
            name != DatabaseHelperService::GetUserDatabaseName(userId))
            continue;
        const std::string path = DatabaseHelperService::GetDatabasePath(name);
        const int64_t time = std::max(Files::ModifiedUtc(path), Files::ModifiedUtc(path + "-wal"));
        if (time > lastTime) {
            lastPlayer = userId;
            lastTime = time;
        }
    }
    return lastPlayer;
}

/// Recovers the current user id from the players' files. It is missing in a fresh general database, or if the game was
/// killed during the first login after user 0's file had been renamed.
static void FindCurrentPlayer() {
    GeneralDao& general = GeneralDao::Instance();
    if (general.CurrentUserId() != 0 ||
        (general.IsCurrentUserStored() && DatabaseHelperService::IsUserDatabaseExist(0)))
        return;
    const int lastPlayer = FindLastPlayer();
    if (lastPlayer == 0) return;
    LogManager::LogWarning(LogTag::Database,
                           Format("The current user was lost. Going on with user id: {0}", lastPlayer));
    general.SetCurrentUserId(lastPlayer);
}

void DatabaseHelperService::Initialize() {
    ScopeManager::CreateScope(ServiceScopeEnum::GeneralDataScope);
    const std::string path = GetDatabasePath(GeneralDatabaseName);
    std::optional<DatabaseCopy> rest;
    if (DatabaseService::IsDamaged(path)) rest = SetAside(path);
    ScopeManager::GeneralDataScope()->RegisterService(OpenDatabase(GeneralDatabaseName, std::move(rest)));
    FindCurrentPlayer();
}

std::shared_ptr<DatabaseService> DatabaseHelperService::OpenExistingUserDatabase(int userId) {
    if (!IsUserDatabaseExist(userId)) return nullptr;
    const std::string name = GetUserDatabaseName(userId), path = GetDatabasePath(name);
    if (!DatabaseService::IsDamaged(path)) return OpenDatabase(name);
    WasSaveDamaged = true;
    auto rest = SetAside(path);
    if (!rest) return nullptr;
    const auto database = OpenDatabase(name, std::move(rest));
    ForgetSyncIdOfALostInventory(*database);
    return database;
}

UserChange DatabaseHelperService::OpenUserDatabase(int userId) {
    GeneralDao& general = GeneralDao::Instance();
    const int oldUserId = general.CurrentUserId();
    const ServiceScope* const old = ScopeManager::UserDataScope();
    if (old && userId == oldUserId) {
        LogManager::LogWarning(LogTag::Database, Format("UserDatabase with user id {0} already open!", userId));
        return UserChange::None;
    }
    // At a start, the file of user 0 is still the player's own if it could not be renamed at the first login.
    const bool takesOver =
        userId != 0 && !IsUserDatabaseExist(userId) && (oldUserId == 0 || (!old && IsUserDatabaseExist(0)));

    // This throws if the file can't be read. The old user's is still open then, so the game can go on.
    IsSaveUnreadable = old != nullptr;
    std::shared_ptr<DatabaseService> database = OpenExistingUserDatabase(userId);
    IsSaveUnreadable = false;

    std::optional<DatabaseCopy> progress;  // what has to be carried over in memory
    if (old) {
        const DatabaseService* const oldDatabase = old->GetService<DatabaseService>();
        if (takesOver && oldDatabase && !oldDatabase->IsSaved()) progress = oldDatabase->Copy();
        ScopeManager::DestroyScope(
            ServiceScopeEnum::UserDataScope);  // its services can be read until the end of the frame
        if (oldDatabase && oldDatabase->IsOpen()) throw DatabaseError("the database of the old user is still in use");
        LogManager::LogInfo(LogTag::Database,
                            Format("Changing UserDatabase; old user id: {0}, new user id: {1}", oldUserId, userId));
    } else {
        LogManager::LogInfo(LogTag::Database, Format("Loading UserDatabase of user id: {0}", userId));
    }

    if (takesOver) {
        LogManager::LogInfo(LogTag::Database, Format("Migrating initial userDatabase to new user id: {0}", userId));
        const bool isRenamed =
            Attempt(LogTag::Database, "Renaming a database", [&] { ChangeUserDatabaseId(0, userId); });
        if (!isRenamed && !progress) progress = DatabaseCopy::OfFile(GetDatabasePath(GetUserDatabaseName(0)));
    }
    general.SetCurrentUserId(userId);
    ScopeManager::CreateScope(ServiceScopeEnum::UserDataScope);
    if (!database && !progress) {
        CopyDefaultUserDatabaseIfNeed(userId);
        database = OpenExistingUserDatabase(userId);
    }
    if (!database) database = OpenDatabase(GetUserDatabaseName(userId), std::move(progress));
    ScopeManager::UserDataScope()->RegisterService(database);
    return takesOver ? UserChange::NamesSave : UserChange::OtherSave;
}

/// Whoever deletes the folder of a running game deletes the login with it, and the next start would be another player.
static void RestoreOtherFiles() {
    InstallationId::Restore();
    SecretStore::Restore();
    Preferences::Restore();
    SaveFolderLock::Restore();
}

bool DatabaseHelperService::TrySave() {
    bool isSaved = true;
    for (const ServiceScope* const scope : {ScopeManager::UserDataScope(), ScopeManager::GeneralDataScope()}) {
        DatabaseService* const database = scope ? scope->GetService<DatabaseService>() : nullptr;
        if (!database) continue;
        if (database->IsFileLost()) RestoreOtherFiles();
        const bool wasSaved = database->IsSaved();
        if (!database->TrySave())
            isSaved = false;
        else if (!wasSaved)
            RestoreOtherFiles();  // their folder may have been missing until now
    }
    return isSaved;
}

std::string DatabaseHelperService::GetDatabasePath(const std::string& name) {
    return Files::PersistentFolder() + "/" + name;
}
std::string DatabaseHelperService::GetUserDatabaseName(int userId) { return UserDatabaseName + std::to_string(userId); }
std::string DatabaseHelperService::GetDefaultUserDatabasePath() {
    return Constants::StreamingAssetsPath() + "/" + UserDatabaseName;
}
bool DatabaseHelperService::IsUserDatabaseExist(int userId) {
    return Files::Exists(GetDatabasePath(GetUserDatabaseName(userId)));
}

void DatabaseHelperService::ChangeUserDatabaseId(int oldUserId, int newUserId) {
    const std::string from = GetDatabasePath(GetUserDatabaseName(oldUserId)),
                      to = GetDatabasePath(GetUserDatabaseName(newUserId));
    MoveDatabase(from, to);
    LogManager::LogInfo(LogTag::Backend, "DB renamed " + from + " -> " + to);
}

void DatabaseHelperService::CopyDefaultUserDatabaseIfNeed(int userId) {
    if (IsUserDatabaseExist(userId)) return;
    LogManager::LogInfo(LogTag::Database, Format("User {0} db is not found. Default db will be copied.", userId));
    const std::string path = GetDatabasePath(GetUserDatabaseName(userId)), shipped = GetDefaultUserDatabasePath();
    if (!Files::Exists(shipped)) return;  // the tables create themselves
    DatabaseService::DeleteCompanions(path);
    if (!Files::Copy(shipped, path))
        LogManager::LogError(LogTag::Database, "The default db can't be copied to " + path);
}
