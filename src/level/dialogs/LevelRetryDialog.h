#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;
class SpriteRenderer;
class Text;

/// Shown after a lost or abandoned main level: retry for a life, or go home.
class LevelRetryDialog : public DialogBase {
public:
    static void Describe(Description<LevelRetryDialog>& d);

    Ref<Text> LevelText;
    Ref<ActionButton> RetryButton;
    // The lives left, or the time left of unlimited ones.
    Ref<Text> LifeCountText, LeftText;
    Ref<SpriteRenderer> UnlimitedSpriteRenderer;
    /// Optional parent of the duck race's banner.
    Ref<SceneObject> BannerContainer;

    static void Open(const std::string& path);
    virtual void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::LevelRetryDialog; }
    void Show(ShowOptions options = {}) override;
    void OnCloseButtonPressed() override;

private:
    void OnRetryButtonPressed();
    void ShowOutOfLivesDialog();
    void InitializeDuckRaceBanner();

    void UpdateLifeState();
    void SetLimitedLifeText();
    void UpdateRemainingTime();

    Subscription _remainingTimeChanged;
};
