#pragma once

#include "app/dialog/DialogBase.h"
#include "app/util/LockCounter.h"
#include "events/team_quest/TeamQuestTypes.h"

class LoadingAnimationContainer;
class TeamQuestContributorView;
class TeamQuestProgressView;
class TeamQuestQuestView;
class Text;

/// The team quest's main screen: the team's bar with its chests, and below it the quests or the contributors. Opening
/// it enters the team into the event, or asks for the team's state; it closes itself if that fails.
///
/// It is always the lowest dialog, so what its views create later keeps the orders of its template.
class TeamQuestInfoDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/TeamQuest/TeamQuestInfoDialog";
    static void Describe(Description<TeamQuestInfoDialog>& d);

    Ref<ActionButton> InfoButton, ContributorButton;
    Ref<Text> TeamNameText;
    /// Makes way for the coin counter during a claim.
    Ref<SceneObject> TitleBanner;
    Ref<TeamQuestProgressView> ProgressView;
    Ref<TeamQuestContributorView> ContributorView;
    Ref<TeamQuestQuestView> QuestView;
    Ref<LoadingAnimationContainer> LoadingAnimation;
    /// While it is held, the views are not refreshed and the dialog's buttons are locked.
    LockCounter AnimationLock{"Team Quest Info Dialog Animation Lock"};

    /// See `TeamQuestDialogService::ShowInfoDialog`.
    void Initialize(std::function<void()> onComplete);
    /// Refreshes the views, now or when the animation lock is free.
    void OnInfoReceived();
    /// Shows the contributors for good, as soon as the result is there and no card is open.
    void OnEventFinished();
    /// Returns true if the event is over and the server has told its result. If it can't be reached, what was known
    /// before stands in for it.
    bool HasResult() const;
    void ShowContributors(bool show);
    /// Makes the button obey the animation lock too.
    void LockWhileAnimating(ActionButton& button);
    /// Closes it, and every dialog above it, without marking the event's result as shown.
    void Abandon();

    UserFlowState FlowState() const override { return UserFlowState::TeamQuestInfoDialog; }
    void SetActiveState(bool state) override;
    void OnCloseAnimationCompleted(bool changeUserFlowState) override;
    void Update() override;

private:
    void AdjustDialogSize();
    void RequestTeamState();
    void OnRequestFailed(TeamQuestCommandStatus status, int64_t eventId);
    void CloseWithDialogsAbove();
    void UpdateTeamName();
    void UpdateButtons();
    void TryShowTutorial();
    Routine ShowResult();

    std::function<void()> _onComplete;
    LockHold _eventLock;
    bool _firstInfoReceived = false, _isRefreshDeferred = false, _triedShowTutorials = false;
    bool _hasRequestFailed = false;  // the one for the result
    /// Whether closing may end the event. It must not while the player has had no chance to see the chests.
    bool _hasShownState = false;
};
