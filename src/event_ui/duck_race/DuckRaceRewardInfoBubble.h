#pragma once

#include "data/rewards/RewardData.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class RendererBase;
class SpriteRenderer;

/// Pops up beside a trophy and shows what that rank wins. The trophy tournament uses it too.
class DuckRaceRewardInfoBubble final : public Component {
public:
    static void Describe(Description<DuckRaceRewardInfoBubble>& d);

    Ref<SceneObject> RelativeContainer;
    std::vector<Ref<SceneObject>> RewardContainers;  // by rank; their children are the slots of the icons
    std::vector<Ref<SpriteRenderer>> ShadowSpriteRenderers;
    Vec3 Offset{-3.166f, -0.316f, 0};
    int SortingOffset = 0;  // of the icons

    /// Fills the slots, so call it once.
    void Initialize(const std::function<RewardList(int rank)>& rewardsOfRank);
    /// Places it at `Offset` from that world position.
    void SetPosition(Vec3 referencePosition);
    /// Does nothing for a rank without a container.
    void Show(int rank);
    void Hide();
    void KillSequence() { _showSequence.Kill(); }

private:
    std::vector<Ref<RendererBase>> _renderers;  // all but the shadows
    Sequence _showSequence;
};
