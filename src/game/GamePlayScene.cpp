/*
 * Opens and closes the scene in which a level is played. `Initialize` creates the gameplay scope
 * first, may pause for an A/B test response, then builds the UI, the pools and the level, and
 * starts the session. `Destroy` works with whatever exists by then, and wraps the closing work in
 * `Attempt` so that a failure there does not keep the scopes alive.
 */
#include "game/GamePlayScene.h"

#include "analytics/UserFlowStatisticsService.h"
#include "analytics/ab_tests/EarlyAbTestService.h"
#include "app/dialog/DialogService.h"
#include "app/flow/FlowTaskService.h"
#include "app/log/Attempt.h"
#include "app/pool/Pooling.h"
#include "board/Level.h"
#include "board/boosters/BoosterService.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelBuilder.h"
#include "board/loading/LevelDataService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "level/GamePlayInputManager.h"
#include "level/GamePlaySceneUI.h"
#include "level/strategies/LevelStrategyService.h"
#include "tutorials/GameTutorialService.h"

GamePlayScene::GamePlayScene() = default;
GamePlayScene::~GamePlayScene() = default;

Routine GamePlayScene::Initialize(std::function<void()> onSceneScopeCreated) {
    ScopeManager::CreateScope(ServiceScopeEnum::GamePlayScope);
    _inputManager = std::make_unique<GamePlayInputManager>();
    // The scope and the input manager exist by now, so the callback can already use
    // `GetInputManager`.
    onSceneScopeCreated();
    SetUserFlowState();
    // What the test decides must be known before the level is built.
    if (EarlyAbTestService::Instance().IsWaitingForResponseOrTimeout())
        co_await EarlyAbTestService::Instance().TryWaitResponseUntilTimeOut();

    GamePlaySceneUI::CreateUI();
    CreatePool();
    CreateLevel();
    FlowTaskService::Instance().Consume(FlowTaskLaneType::GamePlayInitialize);
    HapticFeedbackService::Instance().PrepareHapticFeedbackGenerators();
    AudioService::Instance().PlaySong();
    _initialized = true;
}

void GamePlayScene::CreatePool() { GamePlayPoolingService::Instance().Initialize(); }

void GamePlayScene::CreateLevel() {
    LevelBuilder::Instance().BuildLevel();
    ItemBuilder::Instance().SetFillPoint();
    // Looked up after `CreateUI`, which `Initialize` runs earlier. A UI without a bottom panel is
    // accepted.
    if (AbstractBottomPanelController* const panel = GamePlaySceneUI::Instance().BottomPanelController.Get())
        panel->AdjustPanels();
    GamePlayPoolingService::Instance().InitializeItemPools();
    GamePlayPoolingService::Instance().InitializeEventPools();
    BoosterService::Instance().InitializeBoosters();
    Level::Instance().CreateSession(LevelStartReason::Map);
}

// Depends on the selected level's type alone, so it can run before the level is built.
void GamePlayScene::SetUserFlowState() {
    const auto state = [] {
        switch (LevelDataService::Instance().LevelType) {
            case LevelType::Puzzle: return UserFlowState::PuzzleGamePlayScene;
            case LevelType::Coin: return UserFlowState::CoinShowerGamePlayScene;
            case LevelType::Rescue: return UserFlowState::RescueLevelGamePlayScene;
            default: return UserFlowState::GamePlayScene;
        }
    };
    UserFlowStatisticsService::Instance().SetCurrentState(state());
}

void GamePlayScene::Destroy() {
    // `Find` may return null, in which case there is no tutorial to end. This has its own
    // `Attempt`, so a failing tutorial does not stop the music and dialogs from being closed.
    if (GameTutorialService* const tutorials = GameTutorialService::Find())
        Attempt(LogTag::Tutorial, "Ending the tutorial", [tutorials] { tutorials->AbandonTutorials(); });
    Attempt(LogTag::Scene, "Closing the level", [&] {
        HapticFeedbackService::Instance().ReleaseHapticFeedbackGenerators();
        AudioService::Instance().StopSongFinal();
        DialogService::Instance().CloseAllDialogs({.animate = false});
        // Null if the scene is destroyed before `Initialize` got as far as creating it.
        if (_inputManager) _inputManager->Destroy();
    });
    // The session ends while the level is still selected; only then may the selection be cleared.
    ScopeManager::DestroyScope(ServiceScopeEnum::LevelSessionScope);
    Attempt(LogTag::Scene, "Forgetting the level", [] {
        if (LevelStrategyService::Instance().CanClearSelectedLevelData())
            LevelDataService::Instance().ClearSelectedLevel();
    });
    ScopeManager::DestroyScope(ServiceScopeEnum::GamePlayScope);
}
