#pragma once

#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "home/rewards/views/RewardBase.h"

class ClaimStage;
class LifePanel;

/// The welcome gift of a duck race or a trophy tournament: gives 15 minutes of unlimited lives at once, then shows a
/// heart over the home scene that flies to the life panel on a tap. It destroys itself at the end.
class GiveLifeAnimation : public Component, public IClaimAnimation {
public:
    enum class Kind { DuckRace, DuckRaceOverDialog, TrophyTournament };
    static void Describe(Description<GiveLifeAnimation>& d);

    Ref<ClaimStage> Stage;

    /// `markClaimed` is stored in one transaction with the gift.
    static void GiveAndPlay(Kind kind, std::function<void()> markClaimed = {});
    static bool IsPlaying();
    static Routine WaitUntilEnded();

    Sorting GetSortingOffset() const override { return {SortingLayerUtils::DialogLayerId, 0}; }
    void PlayFadeOutText() override;
    void PlayFadeOutAnimation() override;
    void OnAnimationFinished(bool animationFinished) override;
    SceneObject* GetTransform() const override { return Object(); }

protected:
    virtual void StartClaimAnimation(std::shared_ptr<RewardData> reward, const std::string& title);

    Ref<RewardBase> ClaimRewardBase;

private:
    Routine Reveal();

    LockHold _logicLock;  // no prompt may open over the gift
};

/// The variant above an open dialog. It brings the life panel down into view and puts it back afterwards.
class GiveLifeDialogAnimation final : public GiveLifeAnimation {
public:
    static constexpr int SortingOffset = 550;
    static void Describe(Description<GiveLifeDialogAnimation>& d) { d.Base<GiveLifeAnimation>(); }

    Sorting GetSortingOffset() const override { return {SortingLayerUtils::DialogLayerId, SortingOffset}; }
    void OnAnimationFinished(bool animationFinished) override;
    void OnDestroy() override;

private:
    void StartClaimAnimation(std::shared_ptr<RewardData> reward, const std::string& title) override;

    Ref<LifePanel> _lifePanel;
    Tween _panelMove;
};
