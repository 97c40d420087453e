#include "event_ui/champions_league/ChampionsLeagueJoinDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/platform/NetworkUtils.h"
#include "app/time/TimeUtils.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "engine/animation/Animator.h"
#include "event_ui/achievements/AchievementDisplay.h"
#include "event_ui/champions_league/ChampionsLeagueBackgroundController.h"
#include "event_ui/champions_league/ChampionsLeagueViewService.h"
#include "events/EventNames.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(ChampionsLeagueJoinDialog);

using JoinDialog = ChampionsLeagueJoinDialog;
using JoinResult = ChampionsLeagueEventService::JoinResult;

static constexpr const char* NicknameTriggerReason = "ChampionsLeague";
/// Brings the background from above the film sets to between the backdrop and this dialog's frame.
static constexpr int SortingOffset = 32250;
static constexpr float ViewPaneHeight = 8.2f;
static constexpr float ExpandDuration = 1.35f, PauseAfterExpanding = 0.65f, LayerChangeTime = 0.125f;

static ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }

void JoinDialog::Describe(Description<JoinDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(JoinButton, InfoText, Animator);
}

void JoinDialog::Initialize() {
    _backgroundController = &ChampionsLeagueViewService::Instance().GetBackgroundController();
    _backgroundController->SetSorting(SortingLayerUtils::DialogLayerId, -SortingOffset);
    _isBackgroundLifted = true;
    _backgroundController->SetMaskInteraction(MaskInteraction::Inside);
    _backgroundController->SetToJoinStartState();
    _backgroundController->AchievementDisplay->Object()->SetActive(false);
    JoinButton->AssignAction([this] { OnJoinButtonPressed(); });
    Listen(TimeService::Instance().OnSecondPass, [this] { OnSecondsPass(); });
    UpdateDialogState();
}

void JoinDialog::UpdateDialogState() {
    if (const int64_t remaining = League().RemainingTime(); remaining > 0 && remaining <= RemainingTimeLimitForJoin)
        SetStep(Step::Countdown, Format("Next event starts in:\n{0}", TimeUtils::ToShortTimeFormat(remaining)));
    else
        SetStep(Step::Offer, Format("Wow, you finished all current levels!\nEnter {0} to be the best!",
                                    EventNames::ChampionsLeague));
}

void JoinDialog::SetStep(Step step, const std::string& text) {
    _step = step;
    InfoText->SetText(text);
    Animator->Play(step == Step::Offer ? "Offer" : "Wait");
}

void JoinDialog::OnSecondsPass() {
    if (_step != Step::Countdown) return;
    if (League().RemainingTime() <= 0) League().OnJoinCountdownEnded();
    UpdateDialogState();
}

static void ShowNoConnection() {
    MainSceneUI::Instance().Panels->ShowFloatingMessageAtPosition("No internet connection!", {});
}

void JoinDialog::OnJoinButtonPressed() {
    if (_step != Step::Offer) return;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::ChampionsLeagueJoinButton;
    if (!NetworkUtils::IsThereConnection()) return ShowNoConnection();
    UserService::Instance().CheckNickname(NicknameTriggerReason, WhileAlive([this] { Join(); }));
}

void JoinDialog::Join() {
    SetStep(Step::Waiting, "Finding other Legends...");
    League().Join(WhileAlive([this](JoinResult result) { OnJoinAnswered(result); }));
}

void JoinDialog::OnJoinAnswered(JoinResult result) {
    if (result == JoinResult::Joined) return CloseDialogSuccessfully();
    UpdateDialogState();
    if (result == JoinResult::NoEvent) ShowNoConnection();
}

void JoinDialog::CloseDialogSuccessfully() {
    _step = Step::Joined;
    ShowAnimation.Kill();  // it runs again after the nickname dialog
    SetInteractionsActive(false);
    ModalBackdropService::Instance().FadeOut();
    if (_backgroundController) _backgroundController->PlayJoinAnimation();
    Animator->Play("Expand");

    Sequence expand(this);
    expand.Append(ScaleTo(RelativeContainer, CameraService::Instance().ScreenHeight / ViewPaneHeight, ExpandDuration));
    expand.InsertCallback(LayerChangeTime, [this] { ReturnBackgroundToItsLayer(); });
    // The frame's rim has to leave the screen too.
    expand.Append(ScaleTo(RelativeContainer, 1.2f * CameraService::Instance().ScreenHeight / ViewPaneHeight,
                          PauseAfterExpanding));
    expand.OnComplete([this] { Close(); });
}

void JoinDialog::ReturnBackgroundToItsLayer() {
    if (std::exchange(_isBackgroundLifted, false) && _backgroundController)
        _backgroundController->SetSorting(SortingLayers::IdOf("Background"), SortingOffset);
}

void JoinDialog::OnCloseButtonPressed() {
    if (_step != Step::Joined) DefaultCloseButtonAction();
}

void JoinDialog::OnDestroy() {
    DialogBase::OnDestroy();
    if (!_backgroundController || ScopeManager::IsApplicationQuit || !MainSceneUI::Find()) return;
    if (!League().IsPlayingOrWaitingForClaimChampionsLeague()) return ChampionsLeagueViewService::Instance().Disable();
    ReturnBackgroundToItsLayer();
    _backgroundController->SetMaskInteraction(MaskInteraction::None);
    _backgroundController->AchievementDisplay->Appear();
    if (_step != Step::Joined) _backgroundController->PlayJoinAnimation();  // joined on another device
}
