#pragma once

/// A spinner, hidden until it is started. The template is "UI/Shared/Spinner".
class LoadingAnimationContainer final : public Component {
public:
    static void Describe(Description<LoadingAnimationContainer>& d);

    Ref<SceneObject> LoadingTransform;
    Ref<SpriteRenderer> LoadingSprite;

    void StartLoadingAnimation();
    void EndLoadingAnimation();
    void Show(bool show) { show ? StartLoadingAnimation() : EndLoadingAnimation(); }
    bool IsSpinning() const { return _loadingRotateTween.IsActive(); }

    void OnCreate() override { LoadingSprite->SetEnabled(IsSpinning()); }

private:
    Tween _loadingRotateTween;
};
