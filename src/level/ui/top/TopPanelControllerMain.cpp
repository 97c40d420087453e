#include "level/ui/top/TopPanelControllerMain.h"

#include "board/goals/LevelScoreService.h"
#include "board/loading/LevelDataService.h"
#include "engine/text/Text.h"
#include "level/ui/top/CoinDisplay.h"
#include "level/ui/top/GoalDisplay.h"
#include "tutorials/GameTutorialService.h"

REGISTER_COMPONENT(TopPanelControllerMain);

static constexpr float FadeDuration = 0.15f;

void TopPanelControllerMain::Describe(Description<TopPanelControllerMain>& d) {
    d.Base<AbstractTopPanelController>();
    FIELD(GoalHeaderText);
    FIELD(InfinityImage).Optional();
}

void TopPanelControllerMain::InitializeMoveDisplay() {
    if (!InfinityImage) return;
    const bool isUnlimited = GameTutorialService::IsInfinityMovesLevel(LevelDataService::Instance().LevelNo);
    MoveText->Object()->SetActive(!isUnlimited);
    InfinityImage->SetActive(isUnlimited);
}

void TopPanelControllerMain::InitializeCoinDisplay() {
    AbstractTopPanelController::InitializeCoinDisplay();
    for (const auto& [goalType, display] : _goalDisplayDictionary)
        if (display) display->StartFadeOutAnimation(FadeDuration);

    if (CoinDisplay* const coins = GetCoinDisplay()) {
        coins->Object()->SetLocalPosition(Vec3(0.1f, 0, 0));
        coins->UpdateCoinSpriteScale(1);
        coins->SetText(std::to_string(LevelScoreService::BaseCoinReward()), {0.34f, -0.212f}, TextAlignment::Center, 5);
        coins->PlayFadeInAnimation(FadeDuration, FadeDuration);
    }

    _titleFadeSequence.Kill();
    _titleFadeSequence = Sequence(this);
    _titleFadeSequence.Append(FadeTo(GoalHeaderText, 0, FadeDuration));
    _titleFadeSequence.AppendCallback([this] { GoalHeaderText->SetText("Reward"); });
    _titleFadeSequence.Append(FadeTo(GoalHeaderText, 1, FadeDuration));
}

void TopPanelControllerMain::OnDestroy() {
    _titleFadeSequence.Kill();
    AbstractTopPanelController::OnDestroy();
}
