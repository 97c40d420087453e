#pragma once

#include "app/dialog/DialogBase.h"
#include "app/util/LockHolds.h"

class Animator;
class BaseChestReward;
class DailyBonusEntry;
class JapaneseSunShaderController;
class ParticleSystem;
class SpriteRenderer;
class TeleTypeTextAnimation;

/// Nine scratch cards. The first one that the player touches is granted at once; when it is uncovered, the others are
/// revealed, its reward flies to its place and the dialog closes.
class DailyBonusDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/DailyBonus/DailyBonusDialog";

    static void Describe(Description<DailyBonusDialog>& d);

    std::vector<Ref<DailyBonusEntry>> DailyBonusEntries;
    Ref<Animator> DailyBonusDialogAnimator;
    Ref<ParticleSystem> CardBackParticles, RewardShowParticle;
    Ref<SpriteRenderer> RewardBackgroundSpriteRenderer;  // dims the cards that were not picked
    Ref<::JapaneseSunShaderController> JapaneseSunShaderController;
    std::vector<Ref<TeleTypeTextAnimation>> TeleTypeTextAnimations;
    Ref<SceneObject> TitleTextParent;

    void Initialize();

    UserFlowState FlowState() const override { return UserFlowState::DailyBonusDialog; }
    void SetInteractionsActive(bool active) override;
    void OnDestroy() override;

private:
    Routine AnimateTeletypeText();
    void Pick(DailyBonusEntry& entry);
    void PlayClaimAnimation();
    void PlayRevealAnimations();
    void FadeDialogRenderers(float endValue, float duration);
    void SendRewardOff();

    Ref<DailyBonusEntry> _pickedEntry;
    Ref<BaseChestReward> _pickedIcon;  // it leaves the dialog for its flight
    bool _isRewardHeldBack = false;
    LockHolds _homeButtonLocks;
};
