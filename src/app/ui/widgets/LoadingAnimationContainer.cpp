#include "app/ui/widgets/LoadingAnimationContainer.h"

REGISTER_COMPONENT(LoadingAnimationContainer);

void LoadingAnimationContainer::Describe(Description<LoadingAnimationContainer>& d) {
    FIELDS(LoadingTransform, LoadingSprite);
}

void LoadingAnimationContainer::StartLoadingAnimation() {
    LoadingSprite->SetEnabled(true);
    _loadingRotateTween.Kill();
    _loadingRotateTween = RotateBy(LoadingTransform, -360, 10).SetEase(Ease::Linear).SetLoops(Forever);
}

void LoadingAnimationContainer::EndLoadingAnimation() {
    LoadingSprite->SetEnabled(false);
    _loadingRotateTween.Kill();
}
