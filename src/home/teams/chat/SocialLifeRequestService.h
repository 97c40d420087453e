#pragma once

#include "app/scopes/ServiceScope.h"

struct TeamLifeRequestEntryData;

/// Keeps the life requests that the chat shows, one for each member at most. Sends and rewards the player's help, and
/// moves the lives that the player was sent into the inbox.
class SocialLifeRequestService final : public MainSceneScoped<SocialLifeRequestService> {
public:
    static constexpr int MaxHelpAmount = 5;
    static constexpr int LifeRequestHelpRewardCoins = 5;

    SocialLifeRequestService();
    void Destroy() override { _helpNotified.End(); }

    /// The member's earlier request leaves the chat.
    void RegisterLifeRequestEntryData(std::shared_ptr<TeamLifeRequestEntryData> entry);
    void TryRemoveLifeRequest(int64_t userId);
    void RemoveAllLifeRequests();

    /// Neither callback runs for a help that is confirmed after the home scene has closed.
    void HelpLifeRequest(int64_t targetUserId, std::function<void(int coins)> onSuccess,
                         std::function<void()> onFailure);
    void ConsumeInbox();

private:
    void AddHelperToRequest(int64_t targetUserId, int64_t helperUserId);
    void Remove(int64_t userId);

    std::map<int64_t, std::shared_ptr<TeamLifeRequestEntryData>> _activeLifeRequestDictionary;  // by who asks
    Subscription _helpNotified;
};
