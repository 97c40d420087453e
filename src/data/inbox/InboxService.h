#pragma once

#include <optional>

#include "app/scopes/ServiceScope.h"
#include "data/inbox/InboxDao.h"

/// Where a life in the inbox came from. Stored.
class InboxSourceType {
public:
    static constexpr int DidaRuvu = 1, Chest = 2, GiftBox = 3, DailyBonus = 4, TeamHelp = 5;
    static std::string ToString(int sourceType);  // empty for others
};

/// Lives from friends and rewards that wait until the player takes them.
class InboxService final : public ApplicationScoped<InboxService> {
public:
    static constexpr int InboxEntityLimit = 15;
    static constexpr int LifeAskLimit = 10;  // with more, friends are not asked
    /// For friends' lives. Others may have filled the inbox since the player asked for them, and a request brings five.
    static constexpr int TeamHelpLimit = InboxEntityLimit + 5;

    InboxService();
    void Destroy() override;

    /// Excludes the lives that are still flying to the inbox.
    int GetCount() const;
    bool HasRoomFor(int lives) const { return lives <= InboxEntityLimit - GetCount(); }
    /// Lives above the limit are dropped. An empty sender is replaced by the source's name.
    void AddInboxLife(int amount, int sourceType, std::string from);
    /// Lives that are in the inbox but still fly there on the screen; negative when they land.
    void UpdateDelayedInboxLifeCount(int amount);
    /// Call when the flights are cancelled.
    void ClearDelayedInboxLives() { _delayedInboxLifeCount = 0; }
    /// Call after the count has changed.
    void UpdateInboxCount() { OnCountChanged.Raise(); }
    Event<> OnCountChanged;
    std::vector<std::shared_ptr<InboxEntity>> GetAllInboxEntity() const { return InboxDao::Instance().GetAllEntries(); }
    /// Returns null if it was already removed; the caller must not grant a life then.
    std::shared_ptr<InboxEntity> RemoveById(std::optional<int> id);

private:
    int _delayedInboxLifeCount = 0;
    Subscription _onUserChanged;
};
