#include "data/database/DatabaseHelperService.h"

#include "app/log/Attempt.h"
#include "app/platform/Constants.h"
#include "app/time/TimeUtils.h"
#include "data/database/DatabaseService.h"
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

static void SetAsideIfDamaged(const std::string& path) {
    if (!Files::Exists(path) || !DatabaseService::IsDamaged(path)) return;
    const std::string aside = Format("{0}.damaged-{1}", path, TimeUtils::CurrentUnixTimeInMilliseconds());
    MoveDatabase(path, aside);
    LogManager::LogError(LogTag::Database, "A database is damaged and starts anew. The old one is kept as " + aside);
}

static void OpenDatabase(ServiceScope& scope, const std::string& name, std::optional<DatabaseCopy> content = {}) {
    const std::string path = DatabaseHelperService::GetDatabasePath(name);
    scope.RegisterService(content ? std::make_shared<DatabaseService>(path, name, std::move(*content))
                                  : std::make_shared<DatabaseService>(path, name));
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
    SetAsideIfDamaged(GetDatabasePath(GeneralDatabaseName));
    OpenDatabase(*ScopeManager::GeneralDataScope(), GeneralDatabaseName);
    FindCurrentPlayer();
}

UserChange DatabaseHelperService::OpenUserDatabase(int userId) {
    GeneralDao& general = GeneralDao::Instance();
    const int oldUserId = general.CurrentUserId();
    const ServiceScope* const old = ScopeManager::UserDataScope();
    // At a start, the file of user 0 is still the player's own if it could not be renamed at the first login.
    const bool takesOver =
        userId != 0 && !IsUserDatabaseExist(userId) && (oldUserId == 0 || (!old && IsUserDatabaseExist(0)));
    std::optional<DatabaseCopy> progress;  // what has to be carried over in memory
    if (old) {
        if (userId == oldUserId) {
            LogManager::LogWarning(LogTag::Database, Format("UserDatabase with user id {0} already open!", userId));
            return UserChange::None;
        }
        const DatabaseService* const database = old->GetService<DatabaseService>();
        if (takesOver && database && !database->IsSaved()) progress = database->Copy();
        ScopeManager::DestroyScope(
            ServiceScopeEnum::UserDataScope);  // its services can be read until the end of the frame
        if (database && database->IsOpen()) throw DatabaseError("the database of the old user is still in use");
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
    SetAsideIfDamaged(GetDatabasePath(GetUserDatabaseName(userId)));
    if (!progress) CopyDefaultUserDatabaseIfNeed(userId);
    OpenDatabase(*ScopeManager::UserDataScope(), GetUserDatabaseName(userId), std::move(progress));
    return takesOver ? UserChange::NamesSave : UserChange::OtherSave;
}

bool DatabaseHelperService::TrySave() {
    bool isSaved = true;
    for (const ServiceScope* const scope : {ScopeManager::UserDataScope(), ScopeManager::GeneralDataScope()})
        if (DatabaseService* const database = scope ? scope->GetService<DatabaseService>() : nullptr)
            isSaved = database->TrySave() && isSaved;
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
