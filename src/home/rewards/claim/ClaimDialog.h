#pragma once

#include "app/dialog/DialogBase.h"
#include "home/rewards/views/RewardBase.h"

class ClaimStage;

struct ClaimOptions {
    std::string title, action = "Tap to Claim", info;
    /// Leave empty for the usual view of the reward's type.
    Template<RewardBase> view;
    /// The world position from which the reward rises, and its scale there.
    Vec3 from;
    float startScale = 0.85f;
    /// Where it comes to rest, as a share of the screen's height above the middle.
    float restHeight = -0.05f;
    /// It dips and swings up instead of rising in a straight line.
    bool swing = false;
    /// Runs when the dialog has closed.
    std::function<void()> onComplete;
};

/// Presents one reward that has already been given: it rises to the middle of the screen, waits for a tap and flies to
/// its place; then the dialog closes. Use it as it is, or derive from it. Choices need `RewardClaimAnimation`.
class ClaimDialog : public DialogBase, public IClaimAnimation {
public:
    static constexpr const char* TemplatePath = "UI/Reward/ClaimDialog";
    static void Describe(Description<ClaimDialog>& d);

    Ref<ClaimStage> Stage;

    /// The claim starts when the dialog is shown.
    void Initialize(std::shared_ptr<RewardData> reward, ClaimOptions options = {});
    /// Null until the dialog is shown.
    RewardBase* View() const { return _view.Get(); }

    void Show(ShowOptions options = {}) override;
    void PlayShowAnimation() override { OnShowAnimationCompleted(); }

    Sorting GetSortingOffset() const override;
    void PlayFadeOutText() override;
    void PlayFadeOutAnimation() override;
    void OnAnimationFinished(bool animationFinished) override;
    SceneObject* GetTransform() const override { return Object(); }

protected:
    /// Runs when the reward reaches the middle of the screen, shortly before the tap is enabled.
    virtual void OnRewardArrived() {}

private:
    Routine PlayEntrance();
    Routine Rise();

    std::shared_ptr<RewardData> _reward;
    ClaimOptions _options;
    Ref<RewardBase> _view;
};
