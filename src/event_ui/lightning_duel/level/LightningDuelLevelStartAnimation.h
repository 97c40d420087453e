#pragma once

#include "engine/core/SceneObject.h"

class LightningDuelAvatar;

/// One side of the face-off: a portrait with its score.
class LightningDuelLevelStartCardView final : public Component {
public:
    static void Describe(Description<LightningDuelLevelStartCardView>& d);

    Ref<LightningDuelAvatar> Avatar;
    Ref<Text> ProgressText;

    void InitializeUser();
    void InitializeOpponent();
};

/// The face-off of the two players over the dimmed board.
class LightningDuelLevelStartAnimation final : public Component {
public:
    static void Describe(Description<LightningDuelLevelStartAnimation>& d);

    Ref<::Animator> Animator;
    Ref<LightningDuelLevelStartCardView> UserCard, OpponentCard;

    /// Creates one in the level session.
    static LightningDuelLevelStartAnimation& Create();
    /// At its end it places the boosters that the level starts with, and destroys itself.
    Routine PlayLevelStartAnimation();
    void OnDestroy() override;

private:
    void StopDimming();

    bool _isDimming = false;
};
