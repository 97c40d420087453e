#pragma once

#include "event_ui/team_quest/TeamQuestInnerView.h"

class CountdownLabel;
class ProgressBar;
class TeamQuestChest;

/// The team's bar, the chests that stand on it, and the remaining time.
class TeamQuestProgressView final : public TeamQuestInnerView {
public:
    static void Describe(Description<TeamQuestProgressView>& d);

    Ref<::ProgressBar> ProgressBar;
    Ref<CountdownLabel> RemainingTimeText;
    Ref<SceneObject> KeySprite;
    Template<TeamQuestChest> RewardChestPrefab;
    float FullBarWidth = 0;

    void Initialize(TeamQuestInfoDialog& infoDialog) override;
    void UpdateState() override;
    /// Grows the bar to the team's progress when a key has landed, and wakes the chests that it reaches.
    void PlayProgressAnimation();
    Vec3 GetKeyPosition() const { return KeySprite->Position(); }
    /// Opens these chests one after another, skipping those that are not the player's to open.
    void OpenChests(std::vector<int> ranks);
    void OpenAllChests();

private:
    Routine PlayChestClaimAnimations(std::vector<int> ranks);

    std::vector<Ref<TeamQuestChest>> _teamQuestChests;
};
