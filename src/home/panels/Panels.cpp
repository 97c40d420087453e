/*
 * Sets up the panels and buttons that lie over the pages of the home scene and passes calls on to
 * them. Initialize builds the HomePageAnimator from the panels, prepares them, hides them and
 * slides them in. Later slides use the same animator, so none may be asked for before Initialize
 * has run. A tap on the party button opens the party dialog or, while parties are not available, a
 * floating message. There is a single floating text, which the play button service uses for its
 * messages too.
 */
#include "home/panels/Panels.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/text/FadingAndFloatingText.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/task_ui/NextSetCharacterController.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/marathon/MarathonProgressPanel.h"
#include "event_ui/marathon/MarathonScoreMultiplierTimer.h"
#include "events/marathon/MarathonEventService.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/OuterClickListener.h"
#include "home/pages/Pages.h"
#include "home/panels/InfoIndicator.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "home/panels/TopPanel.h"
#include "home/parties/list/PartyDialog.h"
#include "level/ui/PanelSorting.h"
#include "parties/PartyService.h"

REGISTER_COMPONENT(Panels);

static constexpr StateId PartyLockedAnimation = "PartyButtonUnlockAnimation";
static constexpr float MessageHeight = 1.5f, MessageMargin = 0.25f;
static constexpr float NextSetCharacterDelay = 0.32f;
static constexpr Vec3 PartyTextBesideLock{-0.128f, 0.026f, 0}, PartyTextAlone{0, 0.026f, 0};

void Panels::Describe(Description<Panels>& d) {
    FIELDS(TopPanel, BottomPanel, EventDisplayPanelLeft, EventDisplayPanelRight, MarathonProgressPanel,
           EpisodeProgressPanel, PlayButton, PartyButton, PartyInfoIndicator, PartyButtonAnimator,
           PartyButtonLockContainer, PartyButtonTextTransform, OuterClickListener, FloatingText);
}

void Panels::Initialize() {
    // Built first, because HideUI and PlayShowUIAnimation at the end of this method call it
    // without a check.
    _homePageAnimator = std::make_unique<HomePageAnimator>(HomePageAnimator::Parts{
        TopPanel.Get(), BottomPanel.Get(), EventDisplayPanelLeft.Get(), EventDisplayPanelRight.Get(), PlayButton.Get(),
        PartyButton.Get(), MarathonProgressPanel.Get(), EpisodeProgressPanel.Get()});
    TopPanel->Initialize();
    EventDisplayPanelLeft->Initialize();
    EventDisplayPanelRight->Initialize();
    BottomPanel->Initialize();
    MarathonProgressPanel->Initialize();
    OuterClickListener->Initialize();
    TogglePartyNotificationIndicator(false);
    // Must come before the marathon timer, which is created under the play button and gets its
    // template path from the same service.
    MainScenePlayButtonService::Instance().Initialize(PlayButton.Get());
    TryShowMarathonScoreMultiplierTimer(true);
    AssignButtonActions();
    AssignPartyButtonLockCheck(ButtonDefaultLockCheck);
    // The panels are hidden only after they have been set up and the buttons placed, and then
    // slide in from there.
    HideUI();
    PlayShowUIAnimation(true);
}

void Panels::OnDestroy() {
    // Both are checked because the component may be destroyed before Initialize has built the
    // animator, or without a floating text.
    if (FloatingText) FloatingText->KillAnimation();
    if (_homePageAnimator) _homePageAnimator->KillSequences();
}

Vec3 Panels::PlayButtonPosition() const { return PlayButton->PlayButtonTransform->Position(); }

// True means locked. On another page an open dialog lifts the first condition, but EpisodePageLock
// still locks the buttons on every page, with or without a dialog.
bool Panels::ButtonDefaultLockCheck() {
    // Dialogs of any page may lift some of the buttons above themselves.
    const bool isTurnedAway = MainSceneUI::Instance().Pages->CurrentPageIndex != Pages::EpisodePageIndex &&
                              !DialogService::Instance().IsAnyActiveDialog();
    return isTurnedAway || MainSceneStateService::Instance().EpisodePageLock.IsLocked();
}

// ---- party button ----

void Panels::AssignButtonActions() {
    // Placed and scaled in the same way as the play button in
    // MainScenePlayButtonService::Initialize, so the two keep matching sizes. The lock check is
    // assigned separately by Initialize.
    SceneObject& button = *PartyButton->Object();
    button.SetPosition(PartyButton->GetTargetPosition());
    PartyButton->PartyButton->SetRestingScale(button.LocalScale() * MainSceneLevelButton::ButtonScale());
    AssignPartyButtonDefaultAction();
}

void Panels::AssignPartyButtonDefaultAction() {
    // A normal tap never asks for the tutorial. Code that wants it calls PartyButtonDefaultAction
    // or ShowPartyDialog with true.
    AssignPartyButtonAction([this] { PartyButtonDefaultAction(false); });
}
void Panels::AssignPartyButtonAction(std::function<void()> onTouch) {
    PartyButton->PartyButton->AssignAction(std::move(onTouch));
}
void Panels::AssignPartyButtonLockCheck(std::function<bool()> lockCheck) {
    PartyButton->PartyButton->AssignLockCheck(std::move(lockCheck));
}

// This does not look at the lock check, which belongs to the button, so a direct call works on a
// locked button too.
void Panels::PartyButtonDefaultAction(bool triggerTutorial) {
    UserFlowStatisticsService& flow = UserFlowStatisticsService::Instance();
    if (PartyService::IsPartyModeAvailable()) {
        flow.CurrentAction = UserFlowAction::PlayButton;
        return ShowPartyDialog(triggerTutorial);
    }
    // Parties are not available yet: the tap is reported as an exceptional flow, the lock is
    // animated, and the message names the level to reach, 1.5 units above the button.
    flow.ExceptionalFlowPartyBefore();
    PartyButtonAnimator->PlayAt(PartyLockedAnimation, 0);
    ShowFloatingMessageAtPosition(Format("Reach Level {0}!", PartyService::RequiredLevelCountToEnter),
                                  PartyButton->Object()->Position() + Vec3(0, MessageHeight, 0));
}

void Panels::SetPartyButtonSortingLayer(int layerId) {
    // Inactive children are included, so that a part hidden now is on the right layer when it
    // appears later.
    PanelSorting::SetLayer(*PartyButton->Object(), layerId, Inactive::Include);
}
void Panels::SetEpisodeProgressPanelSortingLayer(int layerId) {
    PanelSorting::SetLayer(*EpisodeProgressPanel->Object(), layerId, Inactive::Include);
}
void Panels::TogglePartyNotificationIndicator(bool value) { PartyInfoIndicator->Enable(value, {.animate = true}); }

void Panels::SetPartyButton(bool isLocked) {
    PartyButtonLockContainer->SetActive(isLocked);
    // The text moves 0.128 to the left to make room for the lock and returns to the centre without
    // it. The height is the same in both cases.
    PartyButtonTextTransform->SetLocalPosition(isLocked ? PartyTextBesideLock : PartyTextAlone);
}

void Panels::ShowPartyDialog(bool triggerTutorial) { OpenDialog<PartyDialog>(triggerTutorial); }

// ---- messages and the rest ----

void Panels::ShowFloatingMessageAtPosition(const std::string& message, Vec3 position) {
    // The text has to be set before the width is measured, or the limits would be those of the
    // previous message.
    FloatingText->SetText(message);
    // How far the centre of the text may move from x = 0 to either side. With a screen 10 wide and
    // a text 6 wide it is (10 - 6) / 2 - 0.25 = 1.75, so a message asked for at x = 3 appears at
    // 1.75. A text too wide for the screen would give a negative room, and std::clamp must not get
    // a lower limit above the upper one; the 0 centres such a text instead.
    const float room = std::max(
        0.0f, (CameraService::Instance().ScreenWidth - FloatingText->Text->PreferredWidth()) / 2 - MessageMargin);
    position.x = std::clamp(position.x, -room, room);
    FloatingText->SetPosition(position);
    FloatingText->Object()->SetActive(true);
    FloatingText->DoAnimation(1, 2, true);
}

void Panels::ShowNoConnectionMessage(float y) { ShowFloatingMessageAtPosition("No internet connection!", {0, y, 0}); }

void Panels::TryShowMarathonScoreMultiplierTimer(bool appearInstant) {
    // At most one timer hangs on the button, and a multiplier of 1 or less has nothing to show.
    // That makes repeated calls harmless.
    if (_marathonScoreMultiplierTimer || MarathonEventService::Instance().GetCurrentScoreMultiplier() <= 1) return;
    _marathonScoreMultiplierTimer = &CreateFromTemplate<MarathonScoreMultiplierTimer>(
        MainScenePlayButtonService::Instance().GetMarathonMultiplierTimerPath(), PlayButton->PlayButtonTransform.Get());
    _marathonScoreMultiplierTimer->Initialize(appearInstant);
}

void Panels::PlayShowEpisodeProgressPanelAnimation() {
    EpisodeProgressPanel->ShowPanel(true);
    _homePageAnimator->PlayShowEpisodeProgressAnimation();
}

// Not a mirror of the method above: the panel told to show itself here is the marathon's, while
// the episode panel is left to the animator.
void Panels::PlayHideEpisodeProgressPanelAnimation(bool showUI) {
    MarathonProgressPanel->ShowPanel(true);
    _homePageAnimator->PlayHideEpisodeProgressAnimation(showUI);
}

void Panels::PlayNextSetCharacterFlow(int setIndex, const std::string& infoText,
                                      std::function<void()> onMovedToNextSet) {
    // The whole UI is sent away first, and then the episode progress is brought back alone.
    PlayHideUIAnimation();
    PlayShowEpisodeProgressPanelAnimation();
    auto& character =
        CreateFromTemplate<NextSetCharacterController>("UI/Pages/EpisodePage/NextSetCharacterController", Object());
    // The callback is handed over to the character here, before its sequence is started with a
    // delay of 0.32 seconds.
    character.Initialize(setIndex, infoText, std::move(onMovedToNextSet));
    character.PlayInSequence(NextSetCharacterDelay);
}
