#pragma once

#include "event_ui/EventDisplayBase.h"
#include "events/team_quest/TeamQuestTypes.h"

class ActionButton;
class NumberLabel;
class TeamQuestQuestInternalView;

/// The team quest's button in the right panel. It shows the held quest and the number of chests that wait.
class TeamQuestEventDisplay final : public EventDisplayBase {
public:
    static constexpr const char* TemplatePath = "UI/TeamQuest/TeamQuestEventDisplay";
    static void Describe(Description<TeamQuestEventDisplay>& d);
    static bool ShouldBeShown();

    Ref<ActionButton> DisplayButton;
    Ref<::Animator> Animator;
    Ref<SceneObject> ChestIndicator;
    Ref<Text> NotClaimedChestCountText;
    Ref<SceneObject> QuestViewContainer;
    /// Holds the icon that flies in with new progress.
    Ref<SceneObject> ScaleAndPositionContainer;
    Ref<NumberLabel> ProgressText;

    void Initialize() override;
    bool CheckRewardStatus() const override;
    /// Counts up the progress beside the display and flies it in.
    Routine DoProgress(int progressAmount, TeamQuestQuestType questType);

    // For the tutorial that points at the display. While it runs, a tap ignores the home scene's locks and ends it.
    void SetSortingLayer(int layerId);
    void SetTutorialMode(bool active) { _isTutorialActive = active; }

private:
    void OnEventChanged();
    void UpdateTimer();
    void UpdateQuestView();
    void PlayIdle();
    void OnActionButtonClick();
    // Called by the clip "Collect".
    void TriggerIncreaseProgressOverTime();
    void PlayOnStartProgressIncrease();
    void PlayOnParrotHit();

    Ref<TeamQuestQuestInternalView> _activeQuestView, _collectedQuestView;
    TeamQuestQuestType _activeQuestType = TeamQuestQuestType::None;
    int _progressAmount = 0;
    bool _isTutorialActive = false;
};
