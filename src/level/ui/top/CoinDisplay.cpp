#include "level/ui/top/CoinDisplay.h"

#include "device/HapticFeedbackService.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(CoinDisplay);

void CoinDisplay::Describe(Description<CoinDisplay>& d) {
    d.Base<CollectDisplay>();
    FIELD(CurrentAmountText);
}

void CoinDisplay::SetText(const std::string& text, Vec2 position, TextAlignment alignment, float fontSize) {
    CurrentAmountText->SetText(text);
    CurrentAmountText->SetAlignment(alignment);
    CurrentAmountText->SetFontSize(fontSize);
    CurrentAmountText->Object()->SetLocalPosition(position);
}

void CoinDisplay::PlayStars() {
    CollectDisplay::PlayStars();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}

void CoinDisplay::PlayGoalCheckAnimation() {
    if (!std::exchange(_isGoalCheckPlayed, true)) PlayCheckMark();
}
void CoinDisplay::ResetGoalCheckAnimation() {
    _isGoalCheckPlayed = false;
    HideCheckMark();
}

void CoinDisplay::PlayFadeInAnimation(float delay, float fadeDuration) {
    SceneObject* const coin = GoalSpriteRenderer->Object();
    const Vec2 scale = coin->LocalScale();
    const float popDuration = fadeDuration * 1.5f;
    GoalSpriteRenderer->SetAlpha(0);
    CurrentAmountText->SetAlpha(0);
    coin->SetLocalScale(0);

    Sequence pop(this);
    pop.Append(ScaleTo(coin, scale * 1.2f, popDuration * 4 / 7).SetEase(Ease::InSine));
    pop.Append(ScaleTo(coin, scale * 0.9f, popDuration * 2 / 7).SetEase(Ease::OutSine));
    pop.Append(ScaleTo(coin, scale, popDuration / 7).SetEase(Ease::InSine));

    _goalFadeInSequence.Kill();
    _goalFadeInSequence = Sequence(this);
    _goalFadeInSequence.Insert(delay, FadeTo(GoalSpriteRenderer, 1, fadeDuration));
    _goalFadeInSequence.Insert(delay, FadeTo(CurrentAmountText, 1, fadeDuration));
    _goalFadeInSequence.Insert(delay, pop);
}

void CoinDisplay::UpdateCoinSpriteScale(float scale) {
    _goalDisplayScale = scale;
    GoalSpriteRenderer->Object()->SetLocalScale(scale);
}
void CoinDisplay::UpdateCoinSpritePosition(Vec3 position) { GoalSpriteRenderer->Object()->SetLocalPosition(position); }

void CoinDisplay::OnDestroy() {
    _goalFadeInSequence.Kill();
    CollectDisplay::OnDestroy();
}
