#pragma once

#include "app/util/LockHolds.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class IClaimAnimation;
class RewardBase;
class TeleTypeTextAnimation;
class Text;

/// What every claim host is made of: the dimmed backdrop, the texts, the full-screen tap, the locks and the pause in
/// the music. A host has one as a child, from the template "UI/Reward/ClaimStage".
class ClaimStage final : public Component {
public:
    static void Describe(Description<ClaimStage>& d);

    Ref<::Animator> Animator;
    Ref<ActionButton> TapToClaimButton;
    /// A view is created in the scale container, which is a child of the container that moves.
    Ref<SceneObject> RewardContainer, RewardScaleContainer;
    std::vector<Ref<Text>> TitleTexts;
    Ref<Text> ActionText, InformativeText;
    std::vector<Ref<TeleTypeTextAnimation>> TeleTypeTextAnimations;

    /// Locks the interface and the home scene's buttons until `End`. The tap starts disabled, and each accepted tap
    /// disables it again.
    void Begin(std::function<void()> onTap);
    /// Fades the music out until shortly after `End`.
    void HoldMusic();
    /// Call when every reward has landed. A stage that is destroyed before releases the held-back counters itself.
    void End();

    void SetText(const std::string& title, const std::string& action, const std::string& informative);
    bool TapEnabled() const { return _tapEnabled; }
    /// Enabling it takes effect once the texts can be read, so that impatient taps don't skip them.
    void SetTapEnabled(bool enabled);

    void PlayBackgroundFadeIn();
    /// Flashes as the reward arrives.
    void PlayRewardHitToTarget();
    /// Types the texts after a short delay.
    void AnimateText();
    void PlayFadeOutText();
    /// Also removes the texts if they are still there.
    void PlayBackgroundFadeOut();
    /// Removes the dimmed backdrop of the dialogs too.
    void FadeOutWithBackdrop(float delay = 0.6f, float duration = 0.45f);

    // ---- the end of an event's standings ----
    static constexpr float StandingsFadeStart = 13 / 60.0f, StandingsFadeDuration = 0.2f;
    struct Result {
        std::string eventName;
        SceneObject* standings = nullptr;
        Vec3 restPosition;  // where the reward waits for the tap
        float restScale = 1;
        float hitTime = 0;  // when it can be tapped
    };
    /// Flies the reward out of the standings, which fade, and waits for the tap. The caller may add to the sequence.
    Sequence PlayResult(RewardBase& reward, IClaimAnimation& host, const Result& result);

    void OnDestroy() override;

private:
    Routine TypeTexts();

    LockHold _inputLock;
    LockHolds _buttonLocks;
    Tween _textFadeIn;
    bool _isRunning = false, _isMusicHeld = false, _isTextFadeOut = false;
    bool _isTapWanted = false, _isTextReadable = false, _tapEnabled = false;
};
