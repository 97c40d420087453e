#pragma once

#include "data/rewards/RewardData.h"
#include "home/parties/list/PartyInfoBubble.h"

class RankedRewardChest;
class TeamQuestInfoDialog;

/// Shows what a chest holds and how many quests are missing.
class TeamQuestChestInfoBubble final : public PartyInfoBubble {
public:
    static void Describe(Description<TeamQuestChestInfoBubble>& d);

    /// Everything but the pointer. It is moved sideways to stay on the screen.
    Ref<SceneObject> Paper;
    float PaperWidth = 0;
    std::vector<Ref<SceneObject>> RewardTransforms;

    void SetInfoBubbleView(const RewardList& rewards);
    void ShowAt(Vec2 tip);
};

/// One chest on the team's bar, with its target or its open button below it.
class TeamQuestChest final : public Component {
public:
    static void Describe(Description<TeamQuestChest>& d);
    /// Bronze, metal or gold.
    static RankedRewardChest& CreateRewardChest(int rank, SceneObject* parent);

    Ref<SceneObject> ChestContainer;
    Ref<ActionButton> OpenButton, InfoButton;
    Ref<Animator> OpenButtonAnimator;
    Ref<Text> TargetText;
    Ref<SceneObject> TargetPlate, Checkmark;

    void Initialize(TeamQuestInfoDialog& infoDialog, int rank);
    void UpdateView(int target);
    /// Lets the chest jump and offer its button if the team has just reached it.
    void TryPlayClaimableAnimation();
    // Before and after its claim.
    void Hide();
    void FadeInOpened();

private:
    enum class ChestState { None, Claimable, ClaimableWhenContributor, Claimed };

    ChestState FindState() const;
    void OnOpenButton();
    void InfoButtonPressed();

    Ref<TeamQuestInfoDialog> _infoDialog;
    Ref<RankedRewardChest> _rewardChest;
    Ref<TeamQuestChestInfoBubble> _infoBubble;
    int _rank = 0, _target = 0;
    ChestState _chestState = ChestState::None;
};
