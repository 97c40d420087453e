/*
 * Leads the player from the offer of a duel through the search for an opponent to the running
 * duel. The state goes from Join to Matching and Found and then to Playing, or back to Join when
 * the search fails; SetState keeps texts and interaction in step with it. The join request and the
 * search animation run side by side and meet in a single flag. Clips call back into the dialog for
 * sounds, particles and the last step to Playing, and the opponent's progress moves the bar while
 * the dialog is open.
 */
#include "event_ui/lightning_duel/LightningDuelInfoDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/platform/NetworkUtils.h"
#include "app/time/TimeUtils.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "device/ShopService.h"
#include "engine/particles/ParticleSystem.h"
#include "event_ui/lightning_duel/LightningDuelAvatar.h"
#include "event_ui/lightning_duel/LightningDuelBar.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "home/MainSceneUI.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(LightningDuelInfoDialog);

using Dialog = LightningDuelInfoDialog;

static constexpr const char* JoinInfoText = "Find an opponent\nand DOUBLE your coins!";
static constexpr const char* PlayingInfoText = "Use more magnets\nthan your opponent to win!";
static constexpr const char* TriggerReason = "LightningDuelJoin";
static constexpr float DuelBarInitialDelay = 0.285f, InfoTextFadeDuration = 0.16f;
// The search shows for at least 2.5 s, even if the reply is instant, and gives up after about 15
// s.
static constexpr double MatchSequenceMinWaitTime = 2.5, MatchSequenceMaxWaitTime = 15;

static LightningDuelEventService& Duel() { return LightningDuelEventService::Instance(); }
static LightningDuelOpponentService& Opponent() { return LightningDuelOpponentService::Instance(); }
static void ShowNoConnection() { MainSceneUI::Instance().Panels->ShowNoConnectionMessage(); }

void Dialog::Describe(Description<Dialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ActionButton, DuelBar, PlayerAvatar, OpponentAvatar, RemainingTimeText, JoinPriceText, InfoText, SearchText,
           PrizeText, JoinTextContainer, PlayTextContainer, Animator, CoinParticle);
    // The match-found clip reaches CompleteMatchSequence through this registration, and without
    // that call the dialog would stay in Found.
    METHOD(CompleteMatchSequence);
    METHOD(PlayCoinParticle);
    METHOD(PlayCharactersAppearSfx);
    METHOD(PlayMatchFoundSfx);
    METHOD(PlayCoinAppearSfx);
    METHOD(PlayCoinCollectSfx);
}

void Dialog::Initialize() {
    _state = Duel().IsInPlayingState() ? State::Playing : State::Join;
    _joinPrice = Duel().CurrentJoinPrice();
    JoinPriceText->SetText(_joinPrice < 1 ? "Free!" : std::to_string(_joinPrice));
    PrizeText->SetText(std::to_string(LightningDuelEventService::WinReward));
    ActionButton->AssignAction(UserFlowAction::LightningDuelInfoAction, [this] { OnActionButtonPressed(); });
    PlayerAvatar->InitializeForPlayer();
    if (_state == State::Playing) {
        OpponentAvatar->InitializeForOpponent();
        // Starts the bar at the scores the player last saw and then animates it to the current
        // ones, so progress made in between becomes visible.
        DuelBar->SetBarView(Duel().LastSeenPlayerProgress(), Duel().LastSeenOpponentProgress());
        UpdateDuelBar(DuelBarInitialDelay);
    } else {
        OpponentAvatar->InitializeForUnknownOpponent();
        OpponentAvatar->ShowNickname(false);
        DuelBar->SetBarView(0, 0);
    }
    Animator->Play(_state == State::Playing ? "MatchFoundIdle" : "PlayIn");
    UpdateView();
    Listen(TimeService::Instance().OnSecondPass, [this] { UpdateRemainingTime(); });
    Listen(Opponent().OnProgressUpdated, [this] { UpdateDuelBar(0); });
    // Does nothing while Matching, which leaves the end of a normal search, and its minimum
    // length, to Match.
    Listen(Duel().OnEventStateChanged, [this] {
        // The reply came after the search had given up, or belongs to an earlier dialog.
        if (_state == State::Join && Duel().IsInPlayingState()) EndMatchingAnimation(true);
    });
}

void Dialog::SetActiveState(bool state) {
    if (state && Object()->IsActive()) return SetUserFlowState();   // only an overlay has closed
    if (state && _state == State::Found) SetState(State::Playing);  // the clip that does it was cut short
    DialogBase::SetActiveState(state);
    // Starts the clip at its end, so a dialog that comes back shows its final layout without
    // playing the entrance again.
    if (state) Animator->PlayAt(_state == State::Playing ? "MatchFoundIdle" : "PlayIn", 1);
}

// ---- the view ----

void Dialog::SetState(State state) {
    _state = state;
    // Matching and Found both count as matching here, so the dialog stays locked until the
    // match-found clip has completed.
    SetInteractionsActive(!IsMatching());
    ShowInfoText(!IsMatching());
    if (IsMatching())
        SearchText->SetText(_state == State::Found ? "Opponent found!" : "Looking for an opponent...");
    else
        UpdateView();
}

void Dialog::UpdateView() {
    const bool isPlaying = _state == State::Playing;
    InfoText->SetText(isPlaying ? PlayingInfoText : JoinInfoText);
    PlayTextContainer->SetActive(isPlaying);
    JoinTextContainer->SetActive(!isPlaying);
    RemainingTimeText->SetText(TimeUtils::ToShortTimeFormat(std::max<int64_t>(GetRemainingTime(), 0)));
}

int64_t Dialog::GetRemainingTime() const {
    // While playing, the duel's own end counts; before that, the time left to join.
    return _state == State::Playing ? Opponent().RemainingTime() : Duel().RemainingTime();
}

void Dialog::UpdateRemainingTime() {
    if (GetRemainingTime() > 0) return RemainingTimeText->SetText(TimeUtils::ToShortTimeFormat(GetRemainingTime()));
    // Once the time is up there is nothing left to offer, so the dialog closes and the service is
    // told to move its state on.
    Close();
    Duel().UpdateState();
}

void Dialog::UpdateDuelBar(float delay) {
    const int player = Duel().CurrentProgress(), opponent = Opponent().CalculateCurrentProgress();
    DuelBar->SetBarViewAnimated(player, opponent, delay);
    // Stored as soon as the animation is started, so closing the dialog halfway does not replay
    // the same gain next time.
    Duel().SetLastSeenProgress(player, opponent);
}

void Dialog::ShowInfoText(bool show) {
    // A quick change of state can come within the 0.16 s fade; the old one is killed so that the
    // two do not pull the texts in opposite directions.
    _infoTextSequence.Kill();
    _infoTextSequence = Sequence(this);
    for (const auto& [text, isShown] : {std::pair{InfoText, show}, {SearchText, !show}}) {
        _infoTextSequence.Join(FadeTo(text, isShown ? 1 : 0, InfoTextFadeDuration));
        _infoTextSequence.Join(ScaleTo(text, isShown ? 1.0f : 0.0f, InfoTextFadeDuration));
    }
}

void Dialog::OnActionButtonPressed() {
    // The action is taken out before it runs, so it runs at most once even if it leads back here.
    if (const auto tutorialAction = std::exchange(_tutorialAction, {})) tutorialAction();
    if (_state == State::Join)
        TryJoinEvent();
    else if (_state == State::Playing)
        MainScenePlayButtonService::Instance().EventInfoDialogPlayButtonBehavior([this] { Close(); });
}

// ---- joining ----

void Dialog::TryJoinEvent() {
    // A request can still be open after the search has given up. Until it is answered, a tap must
    // not pay or join a second time.
    if (Duel().IsJoinRequestOpen()) return;
    if (Duel().UpdateState() != LightningDuelEventServiceState::WaitingForJoin)
        return Close();  // under an hour is left
    // Checked before any coins are spent, so a player who is offline does not pay for a request
    // that cannot be sent.
    if (!NetworkUtils::IsThereConnection()) {
        UserFlowStatisticsService::Instance().SetCurrentState(UserFlowState::LightningDuelNoConnection);
        return ShowNoConnection();
    }
    // A free join never reaches the spending call. If the coins do not suffice, the shop opens,
    // and joining goes on only when it reports a payment.
    if (_joinPrice < 1 || Duel().TrySpendCoinsForEventJoin()) return CheckProfileAndJoin();
    ShopService::Instance().TriggerShopDialog(ShopTrigger::LightningDuelJoin, WhileAlive([this](bool isPaid) {
                                                  if (isPaid) CheckProfileAndJoin();
                                              }));
}

void Dialog::CheckProfileAndJoin() {
    const std::function<void()> join = WhileAlive([this] { JoinEvent(); });
    // Nickname first, then avatar, then the join: each check gets the next step as its callback.
    // The last step is bound to the dialog, which may be closed while the player is still editing
    // the profile.
    UserService::Instance().CheckNickname(TriggerReason,
                                          [join] { UserService::Instance().CheckAvatar(TriggerReason, join); });
}

void Dialog::JoinEvent() {
    // Cleared before the request goes out, so the success of an earlier attempt cannot end the new
    // search.
    _opponentDataReceived = false;
    SetState(State::Matching);
    // Only status 0 sets the flag. With another status the search goes on until its deadline and
    // then fails like one without a reply.
    Duel().SendJoinCommand(WhileAlive([this](int status) { _opponentDataReceived = status == 0; }));
    // The dialog may still be inactive under the profile dialogs, and the search has to run all
    // the same.
    StartRoutine(Match(), {.whileInactive = true});
}

Routine Dialog::Match() {
    co_await NextFrame();  // lets the profile dialogs close
    // The profile checks may just have changed the name or picture.
    PlayerAvatar->InitializeForPlayer();
    OpponentAvatar->PlayMatchingLoopAnimation();
    co_await Seconds(MatchSequenceMinWaitTime);
    // The minimum wait is already over, so 15 - 2.5 = 12.5 s remain. A reply after 1 s ends the
    // search at 2.5 s, one after 6 s ends it at 6 s.
    const double deadline = Time::Real() + MatchSequenceMaxWaitTime - MatchSequenceMinWaitTime;
    co_await Until([this, deadline] { return _opponentDataReceived || Time::Real() >= deadline; });
    EndMatchingAnimation(_opponentDataReceived);
}

void Dialog::EndMatchingAnimation(bool success) {
    // Set first, because leaving Join keeps the state listener from ending the same search twice.
    SetState(success ? State::Found : State::Join);
    if (success) {
        OpponentAvatar->InitializeForOpponent();
        UpdateDuelBar(0);
        Animator->Play(_joinPrice < 1 ? "MatchFoundFree" : "MatchFoundPaid");
    } else {
        ShowNoConnection();
    }
    // Needed after a failure too, since it is what stops the spin and its looping sound.
    OpponentAvatar->PlayMatchFoundAnimation();
}

void Dialog::CompleteMatchSequence() {
    SetState(State::Playing);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
}

void Dialog::PlayCoinParticle() {
    CoinParticle->Play();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}

void Dialog::PlayCharactersAppearSfx() { AudioService::Instance().Play(AudioTag::Lightning_Duel_Characters_Appear); }
void Dialog::PlayMatchFoundSfx() { AudioService::Instance().Play(AudioTag::Lightning_Duel_Match_Found); }
void Dialog::PlayCoinAppearSfx() { AudioService::Instance().Play(AudioTag::Lightning_Duel_Coin_Appear); }
void Dialog::PlayCoinCollectSfx() { AudioService::Instance().Play(AudioTag::Lightning_Duel_Coin_Collect); }

// ---- the join tutorial ----

void Dialog::SetActionButtonSorting(int layerId) {
    // Includes inactive children because one of the button's two text containers is hidden, and it
    // must be on the right layer when it is shown.
    for (Sortable* const sortable : ActionButton->Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->SetLayerId(layerId);
}

// Puts the button back on the dialog's layer and drops an action that was never used, so a later
// tap does not trigger it.
void Dialog::OnTutorialEnd() {
    SetActionButtonSorting(SortingLayerUtils::DialogLayerId);
    _tutorialAction = {};
}
