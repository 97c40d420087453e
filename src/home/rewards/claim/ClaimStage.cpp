/*
 * Runs the surroundings of a claim: input locks, the tap button, texts, background and music.
 * Begin takes the locks and stores the tap action, SetTapEnabled and TypeTexts together decide
 * when a tap counts, and End gives everything back; OnDestroy covers a stage that is destroyed
 * before End. PlayResult builds a whole presentation from these parts for the end of an event.
 * AnimateText has to be called in each claim, because only its routine marks the text as readable,
 * without which no tap passes.
 */
#include "home/rewards/claim/ClaimStage.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "app/ui/touch/ActionButton.h"
#include "data/rewards/RewardGiver.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Text.h"
#include "home/MainSceneStateService.h"
#include "home/rewards/views/RewardBase.h"

REGISTER_COMPONENT(ClaimStage);

static constexpr double TeleTypeStartDelay = 16 / 60.0, ReadingDelay = 0.25, MusicReturnDelay = 0.425;
static constexpr float MusicFadeDuration = 0.2f, TextFadeDuration = 0.2f, FlashFadeDuration = 0.15f;
static constexpr float FlightDuration = 25 / 60.0f, HitSoundTime = 0.25f;

static void ReleaseMusic() {
    // Looks the service up without requiring it, as this can also run during teardown.
    if (AudioService* const audio = AudioService::Find()) audio->DecreaseStingerStop();
}

void ClaimStage::Describe(Description<ClaimStage>& d) {
    FIELDS(Animator, TapToClaimButton, RewardContainer, RewardScaleContainer, TitleTexts, ActionText, InformativeText,
           TeleTypeTextAnimations);
}

void ClaimStage::Begin(std::function<void()> onTap) {
    _isRunning = true;
    _inputLock = SceneManager::Instance().ActiveScene->GetInputManager()->UILock.Hold();
    _buttonLocks = MainSceneStateService::Instance().HoldAllButtonLocks();
    // The button reports itself as unlocked; the locks just taken would otherwise stop the one tap
    // that the stage waits for.
    TapToClaimButton->AssignLockCheck([] { return false; });
    TapToClaimButton->AssignAction([this, onTap = std::move(onTap)] {
        if (!_tapEnabled) return;
        // Disabled before the action runs, so a second tap cannot start the claim twice.
        SetTapEnabled(false);
        onTap();
    });
    SetTapEnabled(false);
}

void ClaimStage::HoldMusic() {
    // The service counts its holders, so a repeated call must not add a second one that nobody
    // would take back.
    if (!std::exchange(_isMusicHeld, true)) AudioService::Instance().IncreaseStingerStop(MusicFadeDuration);
}

void ClaimStage::End() {
    _isRunning = false;
    _inputLock.Release();
    _buttonLocks.Release();
    // Clearing the flag hands the release over to the task below, so OnDestroy does not release a
    // second time.
    if (!std::exchange(_isMusicHeld, false)) return;
    // The next scene frees the music itself. To do so while this one closes would start the song again.
    ScopeManager::MainSceneScope()->CreateTask([]() -> Routine { co_await Seconds(MusicReturnDelay); }, true,
                                               ReleaseMusic);
}

void ClaimStage::OnDestroy() {
    if (_isMusicHeld) ReleaseMusic();
    // If the locks are gone, the home scene has closed and has released the counters itself.
    if (_isRunning && _inputLock.IsHeld() && MainSceneStateService::Find()) RewardGiver::ReleaseHeldBack();
}

void ClaimStage::SetText(const std::string& title, const std::string& action, const std::string& informative) {
    for (const auto& text : TitleTexts) text->SetText(title);
    ActionText->SetText(action);
    InformativeText->SetText(informative);
}

void ClaimStage::SetTapEnabled(bool enabled) {
    // Remembers the wish even while the text is unreadable, so TypeTexts can apply it later. In a
    // dialog the wish comes about 0.22 s after the arrival and the text is readable after more
    // than 0.5 s, so the text decides.
    _isTapWanted = enabled;
    _tapEnabled = TapToClaimButton->SoundEnabled = TapToClaimButton->HapticEnabled = enabled && _isTextReadable;
}

void ClaimStage::PlayBackgroundFadeIn() { Animator->Play("BackgroundFadeIn"); }
void ClaimStage::PlayRewardHitToTarget() { Animator->Play("RewardHitToTarget"); }
void ClaimStage::AnimateText() { StartRoutine(TypeTexts(), {.whileInactive = true}); }

Routine ClaimStage::TypeTexts() {
    co_await Seconds(TeleTypeStartDelay);
    // The texts are already leaving, so they must not be typed in again.
    if (_isTextFadeOut) co_return;
    for (const auto& text : TeleTypeTextAnimations) {
        text->Object()->SetActive(true);
        co_await NextFrame();  // lets it start and hide its letters
        StartRoutine(text->Animate(), {.whileInactive = true});
    }
    _textFadeIn = FadeTo(InformativeText, 1, TextFadeDuration);
    co_await Seconds(ReadingDelay);
    // With two animations at 60 frames a second this is reached after about 16/60 + 2/60 + 0.25 =
    // 0.55 s. Repeating the stored wish enables the tap if it was asked for meanwhile.
    _isTextReadable = true;
    SetTapEnabled(_isTapWanted);
}

void ClaimStage::PlayFadeOutText() {
    // Several steps of a claim ask for this: a chest does so when it opens, and the background's
    // fade-out does so again. Only the first call counts.
    if (std::exchange(_isTextFadeOut, true)) return;
    // Otherwise the fade-in could go on raising the alpha that is being lowered below.
    _textFadeIn.Kill();
    Sequence fadeOut(this);
    for (const auto& text : TeleTypeTextAnimations) {
        // The texts swell and shrink one after another, 0.2 + 1/3 s each, while the two fades
        // below start at once.
        fadeOut.Append(ScaleTo(text, 1.1f, 0.2f).SetEase(Ease::OutSine));
        fadeOut.Append(ScaleTo(text, 0, 1 / 3.0f).SetEase(Ease::OutSine));
    }
    fadeOut.Insert(0, FadeTo(ActionText, 0, TextFadeDuration));  // it must not ask for a tap that has been made
    fadeOut.Insert(0, FadeTo(InformativeText, 0, TextFadeDuration));
}

void ClaimStage::PlayBackgroundFadeOut() {
    Animator->CrossFadeSeconds("BackgroundFadeOut", FlashFadeDuration);  // the player may tap during the flash
    PlayFadeOutText();
}

void ClaimStage::FadeOutWithBackdrop(float delay, float duration) {
    // Background and backdrop leave together after the delay. The call is tied to this stage, as
    // it uses its members.
    DelayedCall(
        delay,
        [this, duration] {
            PlayBackgroundFadeOut();
            ModalBackdropService::Instance().FadeOut(duration);
        },
        this);
}

// ---- the end of an event's standings ----

static void FadeOutStandings(Ref<SceneObject> standings) {
    for (ParticleSystem* const particles : standings->GetComponentsBelow<ParticleSystem>()) particles->Stop();
    // An animator would overwrite the fading alpha of what it drives.
    for (::Animator* const animator : standings->GetComponentsBelow<::Animator>()) animator->SetEnabled(false);
    FadeBelowTo(standings, 0, ClaimStage::StandingsFadeDuration).OnComplete([standings] {
        // Deactivated only once invisible.
        standings->SetActive(false);
    });
}

// Keeps references to `reward` and `host` in the tap action and in the sequence, so both must
// outlive the claim. The sequence is returned so that the caller can wait for it or add to it. It
// does not hold the music; a caller that wants silence calls HoldMusic.
Sequence ClaimStage::PlayResult(RewardBase& reward, IClaimAnimation& host, const Result& result) {
    TapToClaimButton->Object()->SetActive(true);
    SetText(Format("{0}\nReward!", result.eventName), "Tap to Claim", "");
    // Comes before any tween, so input is locked for the whole flight.
    Begin([&reward, &host] { reward.StartCollectToSourceAnimation(host); });
    PlayBackgroundFadeIn();
    ModalBackdropService::Instance().FadeIn();
    AudioService::Instance().Play(AudioTag::Trophy_Reward_Approach);

    Sequence show(this);
    show.Append(MoveWorldTo(RewardContainer, result.restPosition, FlightDuration).SetEase(Ease::InCubic));
    show.Join(ScaleTo(RewardScaleContainer, result.restScale, FlightDuration).SetEase(Ease::InCubic));
    show.InsertCallback(StandingsFadeStart, [standings = result.standings] { FadeOutStandings(standings); });
    // Starts 0.25 s into a flight of 25/60 = 0.417 s, so the sound leads the landing by a sixth of
    // a second.
    show.InsertCallback(HitSoundTime, [] { AudioService::Instance().Play(AudioTag::Main_Reward_Hit); });
    show.InsertCallback(FlightDuration, [this] {
        PlayRewardHitToTarget();
        AnimateText();
    });
    show.InsertCallback(result.hitTime, [this, &reward] {
        reward.PlayHitActions();
        // As in the dialog, this is only a wish until TypeTexts has made the text readable.
        SetTapEnabled(true);
    });
    return show;
}
