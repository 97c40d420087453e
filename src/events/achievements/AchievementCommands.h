#pragma once

#include <map>

#include "backend/channel/Command.h"

struct AchievementEntity;

/// Fetches the server's copy of every achievement.
class GetAchievementsCommand final
    : public CommandOf<Messages::GetAchievementsMessage, Messages::GetAchievementsResponseMessage> {
private:
    void Apply(const Reply& reply) override;
};

/// Sends the records as they are when the request leaves.
class SyncAchievementsCommand final
    : public CommandOf<Messages::SyncAchievementsMessage, Messages::SyncAchievementsResponseMessage> {
public:
    explicit SyncAchievementsCommand(std::vector<std::shared_ptr<AchievementEntity>> records)
        : _records(std::move(records)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const std::vector<std::shared_ptr<AchievementEntity>> _records;
    mutable std::map<int, int> _sentSyncIds;  // by type
};
