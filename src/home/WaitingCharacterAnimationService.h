#pragma once

#include "app/scopes/ServiceScope.h"

class CharacterAnimationControllerMainScene;

/// Covers the screen while the player must not interrupt, for example a purchase: "UI/WaitingCharacterAnimation".
class WaitingCharacterAnimationService final : public Component,
                                               public ApplicationScoped<WaitingCharacterAnimationService> {
public:
    static constexpr float DimAlpha = 0.584f;

    static void Describe(Description<WaitingCharacterAnimationService>& d);

    Ref<SceneObject> WaitingRotateBar;
    Ref<CharacterAnimationControllerMainScene> AnimationController;

    void Initialize();
    /// The offset is added to the template's orders.
    void Show(bool show, int sortingOrderOffset);
    bool IsPlaying() const { return Object()->IsActive(); }

    void OnDestroy() override { StopRotation(); }

private:
    void StartRotation();
    void StopRotation();

    Tween _waitingRotateTween;
    int _currentSortingOrderOffset = 0;
};
