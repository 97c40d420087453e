/*
 * Animates a number from the risk dialog to the top panel, once for the extra moves and once for
 * the new target. Both flights share one timeline and differ in the final scale and in what
 * happens on arrival. Each holds the main loop until its sequence completes, about 1.03 seconds
 * after the start.
 */
#include "level/parties/coin/CoinPartyRiskAnimationController.h"

#include "app/resources/CreateFromTemplate.h"
#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/parties/coin/TopPanelControllerCoinParty.h"

REGISTER_COMPONENT(CoinPartyRiskAnimationController);

void CoinPartyRiskAnimationController::Describe(Description<CoinPartyRiskAnimationController>& d) {
    FIELDS(Text, TrailParticle, ReachedParticle);
}

CoinPartyRiskAnimationController& CoinPartyRiskAnimationController::Create(int number, Vec3 from) {
    auto& flight = CreateFromTemplate<CoinPartyRiskAnimationController>(
        "UI/Party/Coin/CoinPartyRiskAnimation", ScopeManager::LevelSessionScope()->ScopeObject());
    flight.Object()->SetPosition(from);
    flight.Object()->SetLocalScale(0.35f);
    flight.Text->SetText(std::to_string(number));
    // Starts invisible, and PlayAnimation fades it in during the first growth.
    flight.Text->SetAlpha(0);
    return flight;
}

void CoinPartyRiskAnimationController::FlyMoves(int moves, Vec3 from) {
    Create(moves, from).PlayAnimation(TopPanelControllerCoinParty::Current().MoveTextPosition(), moves);
}

void CoinPartyRiskAnimationController::FlyTarget(int coins, Vec3 from) {
    const RiskPanel& panel = *TopPanelControllerCoinParty::Current().Display().RiskPanel;
    Create(coins, from).PlayAnimation(panel.ProgressText->Object()->Position(), std::nullopt);
}

void CoinPartyRiskAnimationController::PlayAnimation(Vec3 target, std::optional<int> riskMoves) {
    // Kept in a member so that the hold outlasts this call. Each flight has its own, so the board
    // waits for both.
    _mainLoopHold = StateService::Instance().MainLoopLock.Hold();
    const auto scale = [this](float to, float duration) {
        return ScaleTo(Object(), to, duration).SetEase(Ease::InOutSine);
    };
    // The moves end larger than the target: they swell to 2.18 * 1.31, about 2.86, and settle at
    // 2.18, while the target goes from 1.31 to 1.
    const float endScale = riskMoves ? 2.18f : 1;

    Sequence inFlight(this);
    inFlight.Append(scale(2.5f, 0.35f)).Append(scale(endScale * 1.31f, 0.2f)).Append(scale(endScale, 0.1f));
    // Runs 0.65 seconds into the flight, just before the movement ends at 0.67. The target's
    // number gives way to the panel's text here. IncreaseRiskCounters has run by then, so
    // FadeInText reads the new target.
    inFlight.AppendCallback([this, riskMoves] {
        ReachedParticle->Play();
        if (riskMoves) return;
        Text->Object()->SetActive(false);
        TopPanelControllerCoinParty::Current().Display().RiskPanel->FadeInText();
    });
    // The moves pulse once more and stay visible until the end. The target is already hidden, so
    // its branch only waits the same 0.1 seconds.
    if (riskMoves)
        inFlight.Append(scale(endScale * 1.224f, 0.05f)).Append(scale(endScale, 0.05f));
    else
        inFlight.AppendInterval(0.1f);

    Sequence whole(this);
    whole.Append(scale(1.65f, 1 / 6.0f)).Join(FadeTo(Text, 1, 1 / 6.0f).SetEase(Ease::InOutSine));
    whole.Append(scale(1.31f, 7 / 60.0f));
    whole.AppendCallback([this] { TrailParticle->Play(); });
    whole.Append(MoveWorldTo(Object(), target, 2 / 3.0f).SetEase(Ease::InOutSine)).Join(inFlight);
    whole.OnComplete([this, riskMoves] {
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        LevelCoinPartyService::Instance().UpdateCoinView(false);
        // The moves are added before the hold is released, so the main loop doesn't resume without
        // them.
        if (riskMoves) LevelMoveService::Instance().AddEgoMoves(*riskMoves);
        _mainLoopHold.Release();
        Text->Object()->SetActive(false);
        TrailParticle->Stop();
        ::Destroy(Object(), 0.5f);  // after its particles have faded
    });
}
