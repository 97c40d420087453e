/*
 * Shows the moves, the coins and the progress of a risk round at the top of a coin level. The coin
 * display keeps its original layout while the risk panel is visible, and that saved layout also
 * serves as the sign that a round is running. Collected coins reach the bar through
 * PlayCollectAnimation, which reads the counters from LevelCoinPartyService.
 */
#include "level/parties/coin/TopPanelControllerCoinParty.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/util/Format.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/coin/LevelCoinPartyService.h"

REGISTER_COMPONENT(RiskPanel);
REGISTER_COMPONENT(CoinPartyCoinDisplay);
REGISTER_COMPONENT(TopPanelControllerCoinParty);

static constexpr int PulsingMoves = 5;
static constexpr Vec2 RiskDisplayPosition{0.105f, 0.3f}, RiskCoinPosition{-0.02f, 0.079f};

// ---- risk panel ----

void RiskPanel::Describe(Description<RiskPanel>& d) { FIELDS(CoinSprite, ProgressSprite, ProgressText); }

void RiskPanel::SetText(int diff, int target) { ProgressText->SetText(Format("{0} / {1}", diff, target)); }

void RiskPanel::FillTo(float ratio, float duration) {
    _progressTween.Kill();
    _progressTween =
        SizeTo(ProgressSprite.Get(), {ratio * ProgressMaxWidth, ProgressHeight}, duration).SetEase(Ease::OutSine);
}

void RiskPanel::FadeInText() {
    SetText(0, LevelCoinPartyService::Instance().CurrentRiskCoins());
    ProgressText->SetAlpha(0);
    _fadeTween.Kill();
    _fadeTween = FadeTo(ProgressText, 1, 0.1f).SetEase(Ease::OutSine);
}

void RiskPanel::ResetProgress() {
    // Stays empty until the flying target lands and FadeInText writes the new numbers.
    ProgressText->SetText("");
    FillTo(0, 0.3f);
}

void RiskPanel::PlayCollectAnimation(int diff, int target) {
    SetText(std::min(diff, target), target);
    FillTo(diff >= target ? 1 : float(diff) / float(target), 0.1f);
}

// ---- coin display ----

void CoinPartyCoinDisplay::Describe(Description<CoinPartyCoinDisplay>& d) {
    d.Base<CoinDisplay>();
    FIELDS(BaseCoin, RiskPanel);
}

Vec3 CoinPartyCoinDisplay::GoalPosition() const { return GoalSpriteRenderer->Object()->Position(); }

void CoinPartyCoinDisplay::OnRiskActivated() {
    ResetGoalCheckAnimation();
    RiskPanel->Object()->SetActive(true);
    RiskPanel->ResetProgress();
    // In later rounds the panel is only emptied. Saving the layout again would store the risk
    // positions as the original ones.
    if (_layoutBeforeRisk) return;
    _layoutBeforeRisk = {BaseCoin->LocalPosition(), GoalSpriteRenderer->Object()->LocalPosition(),
                         BaseCoin->LocalScale()};
    BaseCoin->SetLocalPosition(RiskDisplayPosition);
    BaseCoin->SetLocalScale(1);
    UpdateCoinSpritePosition(Vec3(RiskCoinPosition));
}

void CoinPartyCoinDisplay::HideRisk() {
    // Taking the layout out makes a second call do nothing, so it can run at a session start
    // without a risk before it.
    const std::optional<Layout> layout = std::exchange(_layoutBeforeRisk, std::nullopt);
    if (!layout) return;
    RiskPanel->Object()->SetActive(false);
    BaseCoin->SetLocalPosition(layout->basePosition);
    BaseCoin->SetLocalScale(layout->baseScale);
    UpdateCoinSpritePosition(layout->coinPosition);
}

// The coin must be counted before this call, or the bar and the number lag one behind.
void CoinPartyCoinDisplay::PlayCollectAnimation() {
    CoinDisplay::PlayCollectAnimation();
    LevelCoinPartyService& party = LevelCoinPartyService::Instance();
    if (_layoutBeforeRisk) RiskPanel->PlayCollectAnimation(party.DiffCoins(), party.CurrentRiskCoins());
    party.UpdateCoinView(false);
}

// ---- top panel ----

TopPanelControllerCoinParty& TopPanelControllerCoinParty::Current() {
    return dynamic_cast<TopPanelControllerCoinParty&>(*GamePlaySceneUI::Instance().TopPanelController);
}

void TopPanelControllerCoinParty::Initialize() {
    AbstractTopPanelController::Initialize();
    InitializeCoinDisplay();
}

void TopPanelControllerCoinParty::SetMoveText(int moves) {
    AbstractTopPanelController::SetMoveText(moves);
    // From 5 moves down, each update swells the number to 1.7 and back to 1. A pulse cut short by
    // the next one does no harm, since that one ends at 1 too.
    if (moves > PulsingMoves) return;
    _moveTextSequence.Kill();
    _moveTextSequence = Sequence(this);
    for (const float scale : {1.7f, 1.0f})
        _moveTextSequence.Append(ScaleTo(MoveText->Object(), scale, 0.1f).SetEase(Ease::OutSine));
}
