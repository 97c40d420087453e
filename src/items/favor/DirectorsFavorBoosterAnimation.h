#pragma once

#include "board/boosters/SpecialItemBoosterService.h"

class Animator;
class ParticleSystem;

/// The director rolls in with the favor's special items and throws them onto the board. Lives in the level session
/// and destroys itself.
class DirectorsFavorBoosterAnimation final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/DirectorsFavor/DirectorsFavorBoosterAnimation";
    static void Describe(Description<DirectorsFavorBoosterAnimation>& d);

    Ref<SceneObject> AnimationContainer;
    std::vector<Ref<SceneObject>> BombContainers;  // where up to four items wait
    Ref<::Animator> Animator;
    Ref<ParticleSystem> GlowParticle;

    void SetDirectorsFavorAnimationOffset();
    /// Locks the board until `onComplete`. Items without a cell leave with the presenter, who destroys them.
    void PlayBoosterPlacementAnimation(std::vector<SpecialItemCellPair> pairs, std::function<void()> onComplete);

private:
    void PlayScreenSizeFix(int thrownCount);
    Routine PlaceItems(std::vector<SpecialItemCellPair> pairs, std::function<void()> onComplete);
    Routine ThrowItems(std::vector<SpecialItemCellPair> pairs);
};
