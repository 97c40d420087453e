#include "event_ui/duck_race/dialogs/DuckRaceInfoDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/random/RandomService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Text.h"
#include "event_ui/duck_race/DuckRaceDialogHelper.h"
#include "event_ui/duck_race/DuckRaceRewardInfoBubble.h"
#include "event_ui/duck_race/dialogs/DuckRaceClaimBanner.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/duck_race/DuckRaceAnalyticsHelper.h"
#include "events/duck_race/DuckRaceCommandHelper.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceProgressService.h"
#include "home/panels/MainScenePlayButtonService.h"

REGISTER_COMPONENT(DuckRaceInfoDialog);

using enum DuckRaceState;

static constexpr float CloseButtonSafeOffset = 0.45f, LaneStartStagger = 0.1f, FadeOutDuration = 0.3f;

static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }
static DuckRaceProgressService& Progress() { return DuckRaceProgressService::Instance(); }
static int PlayerRank() { return Progress().GetCurrentPlayerProgress().rank; }

static void GiveWelcomeGift(GiveLifeAnimation::Kind kind) {
    GiveLifeAnimation::GiveAndPlay(kind, [] { Race().SetWelcomeGiftGiven(); });
}

void DuckRaceInfoDialog::Describe(Description<DuckRaceInfoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(Lanes, LaneBodies, InfoButton, BackgroundButton, PlayButton, ClaimBanner, ConfettiParticle);
    FIELDS(CaptionText, RemainingTimeText, PlayButtonText, StageText, DifficultyTargetText);
    FIELDS(PlayButtonContainer, FinishLineTransform, CloudLeft, CloudRight, SwimAudioController);
}

void DuckRaceInfoDialog::Initialize(bool justJoined) {
    AdjustDialog();
    InfoButton->AssignAction([] { DuckRaceDialogHelper::ShowTutorialDialog(UserFlowAction::DuckRaceInfoButton); });
    BackgroundButton->AssignAction([this] { HideRewardInfo(); });
    _subscriptions.push_back(
        TimeService::Instance().OnSecondPass.Subscribe(WhileAlive([this] { UpdateRemainingTime(); })));
    _subscriptions.push_back(Progress().OnSimulationProgressed.Subscribe(WhileAlive([this] { _dataChanged = true; })));
    _subscriptions.push_back(Race().OnCurrentEventChanged.Subscribe(WhileAlive([this] { UpdateState(); })));
    UpdateState();
    InitializeProgress({.playRaceStartSequence = justJoined});
    StartRoutine(PlayProgressesForever(), {.whileInactive = true});

    AudioService& audio = AudioService::Instance();
    audio.Play(AudioTag::Duck_Race_Progress_Pop_Up_Transition);
    _ambientAudioSource = audio.CreateAndPlayExternal(Object(), AudioTag::Duck_Race_Progress_Pop_Up_Ambiance, true);
    DuckRaceCommandHelper::TrySendJoinCommand();
}

void DuckRaceInfoDialog::OnDestroy() {
    DialogBase::OnDestroy();
    _subscriptions.clear();
    if (AudioService* const audio = AudioService::Find(); audio && _ambientAudioSource)
        audio->RemoveExternal(_ambientAudioSource.Get());
}

void DuckRaceInfoDialog::PlayShowAnimation() {
    if (std::exchange(_didPlayShowAnimation, true)) return OnShowAnimationCompleted();  // it may have been cut short
    DialogBase::PlayShowAnimation();
}

/// Places what follows the edges of the screen. The template holds the other differences between screen shapes.
void DuckRaceInfoDialog::AdjustDialog() {
    const CameraService& camera = CameraService::Instance();
    const float w = camera.ScreenWidth / 2, h = camera.ScreenHeight / 2;
    const bool isShort = camera.Ratio == AspectRatio::Ratio9x16, isWide = camera.Ratio == AspectRatio::Ratio3x4;
    const Vec2 corner = isShort ? Vec2(w - 0.4f, h - 0.7f) : Vec2(w - 1.2f, h - 1.5f);
    const float playHeight = isShort ? -0.65f : camera.Ratio == AspectRatio::Ratio9x21 ? 1.115f : 1;

    PlayButtonContainer->SetLocalY(playHeight - h);
    CloseButton->Object()->SetLocalPosition(Vec2(isWide ? 5.32f : corner.x, corner.y));
    InfoButton->Object()->SetLocalPosition(Vec2(isWide ? -5.32f : -corner.x, corner.y));
    CloudLeft->SetLocalX(-w);
    CloudRight->SetLocalX(w);
    // At the trophies, which keep their place on phones that show more at the sides.
    FinishLineTransform->SetLocalX(isWide ? w : CameraService::ColumnSizeToShow / 2 + 1);
    for (SceneObject* const button : {CloseButton->Object(), InfoButton->Object()})
        button->SetY(std::min(button->Position().y, camera.GetTopPosition(true) - CloseButtonSafeOffset));
}

// ---- texts ----

void DuckRaceInfoDialog::UpdateState() {
    _currentState = Race().GetState();
    if (!Race().CurrentTry()) return;  // another save is open, and the scene is about to close
    if (DuckRaceAnalyticsHelper::ShouldSendResultData()) DuckRaceAnalyticsHelper::SendEventResultAnalyticsData();
    UpdateRemainingTime();
    const int target = Race().AnnouncedTarget(), stage = Race().AnnouncedDifficulty();
    CaptionText->SetText(Format("Win {0} levels, get the prize!", target));
    DifficultyTargetText->SetText(std::to_string(target));
    StageText->SetText(Format("Stage {0}", stage));
    CreateInfoBubble(stage);

    constexpr const char* places[] = {"1st", "2nd", "3rd"};
    if (_currentState == PlayerFinished)
        ShowOutcome(Format("Congratulations! You came\n{0} in the race!", places[PlayerRank() - 1]), "Well Done!");
    else if (_currentState == OthersFinished)
        ShowOutcome("The race is over! Take\nthe lead next time!", "Try Again");
    else if (_currentState == DurationFinished || _currentState == None)
        ShowOutcome("Time's up! Reach the\nfinish line next time!", "Finished");
    UpdatePlayButtonState();
    if (Race().ShouldEndTryOnInfoDialogClose()) _subscriptions.clear();
}

void DuckRaceInfoDialog::ShowOutcome(const std::string& caption, const std::string& word) {
    CaptionText->SetText(caption);
    RemainingTimeText->ShowWord(word);
}

void DuckRaceInfoDialog::UpdateRemainingTime() {
    if (_currentState == Playing) RemainingTimeText->ShowTime(Race().RemainingTime());
}

void DuckRaceInfoDialog::UpdatePlayButtonState() {
    if (_currentState == Playing) {
        ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
        PlayButtonText->SetText(league.IsPlayingChampionsLeague()
                                    ? Format("Round {0}", league.CurrentStage())
                                    : Format("Level {0}", InventoryService::Instance().CurrentLevel()));
        PlayButton->AssignAction([this] {
            if (!_playLevelTask.IsRunning()) _playLevelTask = StartRoutine(PlayLevel());
        });
    } else if (!DuckRaceEventService::IsFinished(_currentState)) {
        return;
    } else if (_shouldShowClaim) {
        PlayButtonText->SetText("Claim");
        PlayButton->AssignAction([this] { OnClaimButtonPressed(); });
        PlayButton->AssignLockCheck(
            [this] { return ButtonBase::DefaultCheckInputIsLocked() || !ClaimBanner->IsBannerActivated(); });
    } else {
        PlayButtonText->SetText("Continue");
        PlayButton->AssignAction([this] { OnCloseButtonPressed(); });
    }
}

// ---- the reward bubble ----

void DuckRaceInfoDialog::CreateInfoBubble(int difficulty) {
    if (std::exchange(_infoBubbleDifficulty, difficulty) == difficulty) return;
    if (_infoBubble) Destroy(_infoBubble->Object());
    _infoBubble = &CreateFromTemplate<DuckRaceRewardInfoBubble>(
        Format("UI/DuckRace/DuckRaceInfoDialog/DuckRaceRewardInfoBubbleDifficulty{0}", difficulty),
        RelativeContainer.Get());
    _infoBubble->Object()->SetActive(false);
    _infoBubble->Initialize([&](int rank) { return DuckRaceEventService::GetRewards(rank, difficulty)->Rewards; });
}

void DuckRaceInfoDialog::ShowRewardInfo(int rank, Vec3 referencePosition) {
    BackgroundButton->HapticEnabled = true;
    _infoBubble->SetPosition(referencePosition);
    _infoBubble->Show(rank);
}

void DuckRaceInfoDialog::HideRewardInfo() {
    if (std::exchange(BackgroundButton->HapticEnabled, false)) _infoBubble->Hide();
}

// ---- the ducks ----

void DuckRaceInfoDialog::InitializeProgress(DuckRaceLaneOptions options) {
    HideRewardInfo();
    DuckRaceProgresses progresses = Progress().LastSeenProgresses;
    progresses.resize(Lanes.size());
    std::vector<int> animationOrders = {1, 2, 3, 4, 5};
    RandomService::Instance().Shuffle(animationOrders);
    const bool hasPlayerLeft = Race().IsRewardClaimShown() && Race().GetState() == PlayerFinished;

    LaneBodies[0]->PlayIdleAnimation(0);
    for (size_t i = 0; i < Lanes.size(); ++i) {
        options.hideDuck = i == 0 && hasPlayerLeft;
        Lanes[i]->Initialize(*this, progresses[i], Race().GetMaxStep(), animationOrders.at(i), options);
        LaneBodies[i + 1]->PlayIdleAnimation(animationOrders[i]);
    }
    UpdateRemainingTime();
    _dataChanged = true;
    if (!options.playRaceStartSequence) return;
    _raceStartTask.Kill();
    _raceStartTask = StartRoutine(PlayRaceStart(options.animateTrophies), {.whileInactive = true});
}

Routine DuckRaceInfoDialog::PlayRaceStart(bool haveOpponentsJoined) {
    for (size_t i = 0; i < Lanes.size(); ++i) Lanes[i]->PlayRaceStartSequence(float(i) * LaneStartStagger);
    if (!haveOpponentsJoined) co_return;
    co_await Seconds(1);
    for (const auto& lane : Lanes) lane->PlayTrophyEnter();
}

Wait DuckRaceInfoDialog::WhileAnimating() {
    return While([this] { return AnimationLock.IsLocked(); });
}

Routine DuckRaceInfoDialog::PlayProgressesForever() {
    while (true) {
        co_await Until([this] { return _dataChanged; });
        co_await WhileAnimating();
        _dataChanged = false;
        Progress().UpdateLastSeenProgresses();
        co_await WaitAndPlayProgresses(Progress().LastSeenProgresses);
    }
}

Routine DuckRaceInfoDialog::WaitAndPlayProgresses(DuckRaceProgresses newProgresses) {
    newProgresses.resize(Lanes.size());
    _shouldShowClaim |= newProgresses[0].currentStep == Race().GetMaxStep() && newProgresses[0].IsOnPodium();
    for (size_t i = 0; i < Lanes.size(); ++i) Lanes[i]->UpdateTrophy(newProgresses[i].rank);
    const bool wasClaimShown = Race().IsRewardClaimShown();
    if (wasClaimShown && _shouldShowClaim) ShowClaimBanner(false);
    UpdatePlayButtonState();
    co_await Seconds(0.5);

    for (size_t i = 0; i < Lanes.size(); ++i) Lanes[i]->ProgressTo(newProgresses[i]);
    co_await WhileAnimating();
    if (_shouldShowClaim && !wasClaimShown) co_await CelebrateFinish();
}

Routine DuckRaceInfoDialog::CelebrateFinish() {
    Lanes[0]->ExplodeTrophy();
    SwimAudioController->SetSwimLoopMute(true);
    ConfettiParticle->SetActive(true);
    AudioService::Instance().Play(AudioTag::Duck_Race_Win_Collect);
    co_await Seconds(0.5);

    AudioService::Instance().Play(AudioTag::Duck_Race_Win_Cheer);
    ShowClaimBanner(true);
    SwimAudioController->SetSwimLoopMute(false);
    Race().SetRewardClaimShown();
}

// ---- leaving ----

Routine DuckRaceInfoDialog::PlayLevel() {
    if (Race().IsWelcomeGiftDue()) {
        HideRewardInfo();
        GiveWelcomeGift(GiveLifeAnimation::Kind::DuckRaceOverDialog);
        co_await DuckRaceDialogHelper::WaitUntilGiveLifeAnimationEnded();
    }
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::DuckRaceInfoDialogButton;
    MainScenePlayButtonService::Instance().EventInfoDialogPlayButtonBehavior(WhileAlive([this] { Close(); }));
}

void DuckRaceInfoDialog::OnCloseButtonPressed() {
    if (_shouldShowClaim && !Race().IsRewardClaimShown()) Race().SetRewardClaimShown();
    if (_claimAvailable && Race().ShouldForceRewardClaim() && Race().IsRewardClaimable())
        return ClaimBanner->ClaimReward();

    DefaultCloseButtonAction();
    if (!Race().IsFinished() && Race().IsWelcomeGiftDue()) GiveWelcomeGift(GiveLifeAnimation::Kind::DuckRace);
    if (!Race().ShouldEndTryOnInfoDialogClose()) return;
    Race().EndCurrentTry();
    Race().ProcessEventData();
}

// ---- the claim ----

void DuckRaceInfoDialog::ShowClaimBanner(bool isAnimated) {
    if (ClaimBanner->IsBannerActivated()) return;
    _claimAvailable = true;
    ClaimBanner->ShowClaimBanner(PlayerRank(),
                                 {.onBeforeClaim = WhileAlive([this] { OnBeforeClaim(); }),
                                  .onClaim = OnClaim,
                                  .onAfterClaim = WhileAlive([this] { OnAfterClaim(); })},
                                 isAnimated);
}

void DuckRaceInfoDialog::OnClaimButtonPressed() {
    Race().SetRewardClaimShown();
    ClaimBanner->ClaimReward();
}

void DuckRaceInfoDialog::OnBeforeClaim() {
    _claimAvailable = false;
    HideRewardInfo();
    for (ParticleSystem* const particles : Object()->GetComponentsBelow<ParticleSystem>()) particles->Stop();
}

void DuckRaceInfoDialog::OnClaim() {
    Race().OnEventClaimed(PlayerRank());
    Race().EndCurrentTry();
    Race().SetRewardClaimed();
    DuckRaceCommandHelper::TrySyncSetStateCommand();
}

void DuckRaceInfoDialog::OnAfterClaim() {
    FadeBelowTo(Object(), 0, FadeOutDuration).OnComplete([this] { Close(); });
}
