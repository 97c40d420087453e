#include "data/user/UserService.h"

#include "analytics/hosted/AppsflyerHelper.h"
#include "analytics/hosted/FirebaseService.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "app/dialog/DialogService.h"
#include "app/log/Attempt.h"
#include "app/time/TimeService.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/profile/SetAvatarCommand.h"
#include "backend/profile/SetNicknameCommand.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/GeneralDao.h"
#include "data/stores/UserPropertiesDao.h"
#include "events/LiveEvents.h"
#include "home/profile/AvatarSelectDialog.h"
#include "home/profile/SetNicknameDialog.h"

static constexpr const char* AvatarSyncFlag = "avatar_sync_flag";
static constexpr const char* NicknameSyncFlag = "nickname_sync_flag";
static constexpr const char* SyncNeeded = "sync needed";

// ---- current player ----

void UserService::SetUser(int userId) { ChangeUser(userId, nullptr); }
void UserService::SetUser(int userId, const std::string& token) { ChangeUser(userId, &token); }

void UserService::ChangeUser(int userId, const std::string* token) {
    // Copied, since the original may belong to the service being destroyed.
    const std::string newToken = token ? *token : "";
    const UserChange change = DatabaseHelperService::Instance().OpenUserDatabase(userId);
    AnalyticsAPIService::Instance().SetApplicationUserId(userId);
    FirebaseService::Instance().SetUserId();
    if (token) Instance().SetToken(newToken);
    // Notify last: listeners may contact the server at once, which needs the token.
    if (change == UserChange::None) return;
    DatabaseHelperService::Instance().OnUserChanged.Raise(change);
    InventoryService::OnCoinsAmountChanged.Raise();
}

int UserService::UserId() {
    if (_userId == 0) _userId = GeneralDao::Instance().CurrentUserId();
    return _userId;
}

const std::string& UserService::Token() {
    if (_token.empty()) _token = UserPropertiesDao::Instance().Token();
    return _token;
}

void UserService::SetToken(const std::string& token) {
    UserPropertiesDao::Instance().SetToken(token);
    _token = token;
}

// ---- the profile ----

int16_t UserService::AvatarId() {
    if (!_avatarId) _avatarId = UserPropertiesDao::Instance().AvatarId();
    return *_avatarId;
}

void UserService::SetAvatarId(int16_t avatarId) {
    UserPropertiesDao::Instance().SetAvatarId(avatarId);
    _avatarId = avatarId;
}

int64_t UserService::TeamId() {
    if (!_teamId) _teamId = UserPropertiesDao::Instance().TeamId();
    return *_teamId;
}

void UserService::SetTeamId(int64_t teamId) {
    UserPropertiesDao::Instance().SetTeamId(teamId);
    _teamId = teamId;
}

const std::string& UserService::Nickname() {
    if (!_nickname) _nickname = UserPropertiesDao::Instance().Nickname();
    return *_nickname;
}

void UserService::SetNickname(const std::string& nickname) {
    UserPropertiesDao::Instance().SetNickname(nickname);
    _nickname = nickname;
}

void UserService::ChangeAvatar(int16_t avatarId) {
    SetAvatarId(avatarId);
    // Set before sending, since the request may never arrive.
    UserPropertiesDao::Instance().SetKey(AvatarSyncFlag, SyncNeeded);
    TessarBackendService::Instance().Send(std::make_shared<SetAvatarCommand>(avatarId));
}

void UserService::ChangeNickname(const std::string& nickname) {
    SetNickname(nickname);
    UserPropertiesDao::Instance().SetKey(NicknameSyncFlag, SyncNeeded);
    TessarBackendService::Instance().Send(std::make_shared<SetNicknameCommand>(nickname));
}

void UserService::TryAddUserPropertiesSyncCommands(CommandList& commands) {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    if (properties.HasKey(NicknameSyncFlag)) commands.push_back(std::make_shared<SetNicknameCommand>(Nickname()));
    if (properties.HasKey(AvatarSyncFlag)) commands.push_back(std::make_shared<SetAvatarCommand>(AvatarId()));
}

void UserService::AvatarIdSynced(int16_t avatarId) {
    if (avatarId == AvatarId()) UserPropertiesDao::Instance().UnsetKey(AvatarSyncFlag);
}

void UserService::NicknameSynced(const std::string& nickname) {
    if (nickname == Nickname()) UserPropertiesDao::Instance().UnsetKey(NicknameSyncFlag);
}

void UserService::TakeAvatarFromBackend(int16_t avatarId) {
    if (!UserPropertiesDao::Instance().HasKey(AvatarSyncFlag)) SetAvatarId(avatarId);
}

void UserService::TakeNicknameFromBackend(const std::string& nickname) {
    if (!UserPropertiesDao::Instance().HasKey(NicknameSyncFlag)) SetNickname(nickname);
}

// ---- what others need to see ----

void UserService::CheckAvatar(const std::string& triggerReason, std::function<void()> onComplete) {
    if (HasAvatar())
        onComplete();
    else
        ShowAvatarDialog(triggerReason, std::move(onComplete));
}

void UserService::CheckNickname(const std::string& triggerReason, std::function<void()> onComplete) {
    if (HasNickname())
        onComplete();
    else
        ShowNicknameDialog(triggerReason, std::move(onComplete));
}

void UserService::ShowAvatarDialog(const std::string& triggerReason, std::function<void()> onContinue) {
    OpenDialog<AvatarSelectDialog>(triggerReason, std::move(onContinue));
}

void UserService::ShowNicknameDialog(const std::string& triggerReason, std::function<void()> onContinue) {
    OpenDialog<SetNicknameDialog>(triggerReason, std::move(onContinue));
}

// ---- progress ----

void UserService::WinLevel() {
    InventoryService& inventory = InventoryService::Instance();
    Attempt(LogTag::Analytics, "Reporting a won level",
            [&] { AppsflyerHelper::SendLevelEndEvent(inventory.CurrentLevel()); });
    inventory.SetCurrentLevel(inventory.CurrentLevel() + 1);
    UserPropertiesDao::Instance().SetLastLevelWonTime(TimeService::Instance().CurrentTimeInSeconds());
    LiveEvents::OnWinStored();
}

void UserService::UpdateLastPlayedExclusiveLevel() {
    UserPropertiesDao::Instance().SetLastPlayedExclusiveLevel(InventoryService::Instance().CurrentLevel());
}
