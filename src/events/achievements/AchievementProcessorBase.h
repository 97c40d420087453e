#pragma once

#include "app/resources/AchievementTrophyObject.h"
#include "events/achievements/AchievementType.h"

struct AchievementEntity;

/// Decides when one kind of achievement is earned, and answers what its dialogs ask. It can be earned once per league,
/// and each time the next of its targets applies.
class AchievementProcessorBase {
public:
    explicit AchievementProcessorBase(AchievementType type);
    virtual ~AchievementProcessorBase() = default;
    AchievementProcessorBase(const AchievementProcessorBase&) = delete;

    const AchievementType Type;
    /// Its picture, colours, title and targets.
    const Asset<AchievementTrophyObject> Data;

    /// Returns the value that is compared with the target.
    virtual int GetCurrentProgress() const = 0;
    /// Returns true if it was earned in the current league.
    virtual bool IsClaimedInCurrentState() const = 0;
    /// Returns false once it can no longer be earned in the current league.
    virtual bool IsAchievementAvailable() const { return true; }
    virtual int GetCurrentStage() const;
    /// Returns the target for a player who has earned it `count` times, or -1 if it has none. The last one repeats.
    virtual int GetTarget(int count) const;
    virtual std::string ToString() const;

    int GetCount() const;
    float GetClaimPercentage() const;
    bool IsEverClaimedEvent() const;
    int GetCurrentAchievementTarget() const { return GetTarget(GetCount()); }
    int GetPreviousAchievementTarget() const { return GetTarget(std::max(GetCount() - 1, 0)); }
    std::string GetUnclaimedExplanationText() const;
    std::string GetClaimedExplanationText() const;

    /// Returns true if it waits to be presented. One that was earned in an earlier league is marked as shown instead.
    bool ShouldShowClaim();
    void SetAsShown();

protected:
    /// Returns the record of the player who is signed in now.
    std::shared_ptr<AchievementEntity> Entity() const;
};
