#pragma once

#include "app/levels/MatchType.h"
#include "level/ui/top/AbstractTopPanelController.h"

class Animator;
class ParticleSystem;
class RadialProgressController;
class ReflexPartyTintController;

/// A disco ball in the target colour that drains with the countdown, the score ring around it, the lives and the streak
/// badge.
class TopPanelControllerReflexParty final : public AbstractTopPanelController {
public:
    static void Describe(Description<TopPanelControllerReflexParty>& d);

    std::vector<Ref<SpriteRenderer>> Lives;
    Ref<SpriteRenderer> ScoreBar, DiscoBall, DiscoBallHighlight;
    Ref<ReflexPartyTintController> DiscoBallTintController;
    Ref<RadialProgressController> ScoreBarController;
    Ref<SceneObject> RelativeContainer, StreakText, CollectParticleTarget;
    Ref<ParticleSystem> StreakParticle, LifeLostParticle, DiscoBallFillParticle;
    Ref<Animator> DiscoBallAnimator;
    std::vector<Ref<ParticleSystem>> DiscoBallParticles1, DiscoBallParticles2;  // for a normal and a streak score

    void Initialize() override;
    void SetMoveText(int) override {}
    GoalDisplay* InitializeGoalDisplay(const Data::Level::GoalData&) override { return nullptr; }

    void UpdateLives(int lives, bool playParticle);
    void UpdateDiscoBallColor(MatchType matchType);
    /// Takes the seconds left.
    void UpdateDiscoBallFill(float countdown);
    void EnableDiscoBallFillParticle(bool enable);
    void UpdateScoreBar(float ratio);
    void UpdateStreakView(bool enable);
    void PlayLevelWonParticle();
    Vec3 GetCollectParticleTargetPosition() const { return CollectParticleTarget->Position(); }

private:
    float HideOffset() const override { return 6.75f; }
    void InitializeCharacterAnimation() override {}
    void PlayScoreBurst(bool isDouble);

    Sequence _streakSequence;
    bool _streakEnabled = false;
    float _discoBallFullHeight = 0;
};
