#pragma once

#include <functional>
#include <optional>

#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"

/// The current player and their public profile. It is recreated for every player, so never keep it across `SetUser`.
class UserService final : public UserDataScoped<UserService> {
public:
    /// Makes that player the current one, with all of their data.
    static void SetUser(int userId);
    /// The same after a login, with the session's secret.
    static void SetUser(int userId, const std::string& token);

    int UserId();        // the server's; 0 before the first login
    int16_t AvatarId();  // below 1 when none was chosen
    void SetAvatarId(int16_t avatarId);
    int64_t TeamId();  // 0 when in no team
    void SetTeamId(int64_t teamId);
    /// A secret: for requests only, never to be logged or shown.
    const std::string& Token();
    const std::string& Nickname();  // empty when there is none
    void SetNickname(const std::string& nickname);

    std::string GetNicknameWithPlaceholder() { return HasNickname() ? Nickname() : "You"; }
    bool HasNickname() { return !Nickname().empty(); }
    bool HasAvatar() { return AvatarId() > 0; }
    bool CanShareWithThirdParty() const { return true; }

    /// Run `onComplete`, at once or after the player has chosen what is missing.
    void CheckAvatar(const std::string& triggerReason, std::function<void()> onComplete);
    void CheckNickname(const std::string& triggerReason, std::function<void()> onComplete);
    void ShowAvatarDialog(const std::string& triggerReason, std::function<void()> onContinue);
    void ShowNicknameDialog(const std::string& triggerReason, std::function<void()> onContinue);

    /// The player's choice. Sent now, and again with the home scene's commands until the server has confirmed it.
    void ChangeAvatar(int16_t avatarId);
    void ChangeNickname(const std::string& nickname);
    void TryAddUserPropertiesSyncCommands(CommandList& commands);
    /// The backend has got that one. A newer choice is still to be sent.
    void AvatarIdSynced(int16_t avatarId);
    void NicknameSynced(const std::string& nickname);
    /// These two ignore the backend while it doesn't know the player's choice.
    void TakeAvatarFromBackend(int16_t avatarId);
    void TakeNicknameFromBackend(const std::string& nickname);

    /// A main level was won.
    void WinLevel();
    void UpdateLastPlayedExclusiveLevel();

private:
    static void ChangeUser(int userId, const std::string* token);
    void SetToken(const std::string& token);

    int _userId = 0;
    std::string _token;
    // Empty until first read.
    std::optional<int16_t> _avatarId;
    std::optional<int64_t> _teamId;
    std::optional<std::string> _nickname;
};
