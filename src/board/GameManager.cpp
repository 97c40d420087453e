#include "board/GameManager.h"

#include "analytics/LevelStatistics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/fall/FallAndFillManager.h"
#include "board/goals/LevelMoveService.h"
#include "board/loading/LevelDataService.h"
#include "board/match/HintService.h"
#include "board/match/ShuffleManager.h"
#include "board/obstacles/ItemControllerService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "board/planes/PlaneMachineProgressParticleService.h"
#include "board/planes/PlaneMachineService.h"
#include "board/specials/BombService.h"
#include "board/specials/MagnetService.h"
#include "board/specials/RocketService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "engine/util/Format.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "items/character/CharacterAnimationService.h"
#include "level/GamePlaySceneUI.h"
#include "level/LevelExceptionService.h"
#include "level/dialogs/NoPossibleMovesDialog.h"
#include "level/extra_moves/EgoService.h"
#include "level/strategies/LevelStrategyService.h"
#include "tutorials/GameTutorialService.h"

REGISTER_COMPONENT(GameManager);

GameManager::~GameManager() = default;

void GameManager::Initialize() {
    _fallAndFillManager = std::make_unique<FallAndFillManager>();
    _shuffleManager = std::make_unique<ShuffleManager>();
    _itemControllerServiceManager = std::make_unique<ItemControllerServiceManager>();
    _updatableList.clear();
}

void GameManager::RegisterItemControllerService(ItemControllerService& service) {
    _itemControllerServiceManager->RegisterService(service);
}
bool GameManager::TryShuffle(bool animated) { return _shuffleManager->TryShuffle(animated); }
void GameManager::RecalculateFallAndFill(ItemBase& exceptionalItem) {
    _fallAndFillManager->RecalculateFallAndFills(exceptionalItem);
}

// ---- the frame ----

void GameManager::StepServices() {
    PlaneMachineService::Instance().Update();
    MagnetService::Instance().Update();
    BombService::Instance().Update();
    RocketService::Instance().Update();
    _fallAndFillManager->Update();
    HintService::Instance().Update();
    PlaneMachineGeneratorService::Instance().Update();
    PlaneMachineProgressParticleService::Instance().Update();
    _itemControllerServiceManager->Update();
    // An update may register another object.
    for (size_t i = 0; i < _updatableList.size(); ++i) _updatableList[i]->Update();
    GameTutorialService::Instance().Update();
}

void GameManager::Update() {
    // Between two attempts, and while the level closes, there is no board to run.
    if (!ScopeManager::IsLevelSessionExists()) return;
    if (StateService::Instance().MainLoopLock.IsLocked()) return;
    StepServices();

    const StateService* const state = StateService::Find();  // a step may have ended the attempt
    if (!state || state->LevelWinFlowStarted) return;
    if (LevelStrategyService::Instance().CheckLevelWinCondition()) return WinLevel();

    const bool isMoveOver = !state->FallExist && !state->LogicLock.IsLocked() && !state->FallLock.IsLocked() &&
                            !PlaneMachineProgressParticleService::Instance().IsPmGeneratorActive();
    if (!isMoveOver) return;
    if (LevelStrategyService::Instance().CheckLevelLoseCondition())
        ScopeManager::LevelSessionScope()->CreateTask(
            [this]() -> Routine { return TryGeneratePlaneMachineAndShowEgoDialog(); });
    else
        ShuffleAndNoPossibleMovesCheck();
}

// ---- the end ----

void GameManager::WinLevel() {
    GameTutorialService::Instance().AbandonTutorials();
    LogManager::LogInfo(LogTag::Level, "Level won! - " + LevelDataService::Instance().SelectedLevelInfo() + " - " +
                                           Format("Moves Made: {0}", LevelMoveService::Instance().MovesDone));
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::LevelWon;
    CharacterAnimationService::Instance().OnLevelWon();
    StateService& state = StateService::Instance();
    state.LevelWinFlowStarted = true;
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    state.InputLock.Increase();
    HintService::Instance().DisableHints(true);
    LevelStrategyService::Instance().RegisterTutorialsTriggeredByLevelWin();
    // In one step, or a killed game could keep the star, the coins or an event's points, and win them again.
    const bool isStored = InventoryService::Instance().TryChangeTogether(
        "Storing a won level", [] { LevelStrategyService::Instance().WinLevel(); });
    if (!isStored) LifeService::Instance().ReadInventory();
}

Routine GameManager::TryGeneratePlaneMachineAndShowEgoDialog() {
    // Lock now, so that the next frame doesn't start a second offer.
    LockHold logic = StateService::Instance().LogicLock.Hold();
    co_await PlaneMachineGeneratorService::Instance().TryCreateAllPlaneMachines();
    StateService& state = StateService::Instance();
    logic.Release();
    if (state.LevelWinFlowStarted) co_return;
    state.MainLoopLock.Increase();
    EgoService::Instance().ShowEgoDialog();
}

void GameManager::LoseLevel() {
    LogManager::LogInfo(LogTag::Level, "Level lost!");
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::LevelFail;
    CharacterAnimationService::Instance().OnLevelLost();
    StopGamePlay();
    LevelStrategyService::Instance().LoseLevel();
    LevelStrategyService::Instance().SendLevelLoseData();
}

void GameManager::ShuffleAndNoPossibleMovesCheck() {
    const StateService& state = StateService::Instance();
    if (state.MatchState & MatchState::CubeItemMatchExist || state.IsAnyLockActive()) return;
    if (!LevelExceptionService::Instance().CanTriggerNoPossibleMovesCondition()) return;
    if (_shuffleManager->TryShuffle(true)) {
        LogManager::LogInfo(LogTag::Shuffle, "No moves left, board is forced to shuffle.");
        LevelStatistics::Instance().ShufflePerformed();
        return;
    }
    if (state.MatchState & MatchState::SpecialItemExist) return;
    ScopeManager::LevelSessionScope()->CreateTask([this]() -> Routine { return EndWithoutPossibleMoves(); });
}

Routine GameManager::EndWithoutPossibleMoves() {
    LogManager::LogInfo(LogTag::Level, "No possible moves left!");
    CharacterAnimationService::Instance().OnLevelLost();
    StopGamePlay();
    LockHold input = StateService::Instance().InputLock.Hold();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    if (BoosterService::Instance().IsBoosterSelected()) BoosterService::Instance().DeselectBooster();
    LevelStrategyService::Instance().OnNoPossibleMoves();
    SpecialItemBoosterService::Instance().GiveBackPlacedPrelevelBoosters();
    BoosterService::Instance().GiveBackUsedBoosters();
    DirectorsFavorEventService::Instance().RestoreState();
    LevelStatistics::Instance().SendLevelEnd(LevelEndReason::FailNoPossibleMoves);
    co_await Seconds(0.5);
    input.Release();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(true);
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::LevelNoPossibleMoves;
    OpenDialog<NoPossibleMovesDialog>();
}

void GameManager::StopGamePlay() {
    StateService::Instance().MainLoopLock.Increase();
    MagnetService::Instance().StopAllLoopAudios();
    PlaneMachineService::Instance().StopAllLoopAudios();
}

void GameManager::ResetLevelSession() {
    HintService::Instance().Reset();
    PlaneMachineService::Instance().Reset();
    MagnetService::Instance().Reset();
    BombService::Instance().Reset();
    RocketService::Instance().Reset();
    PlaneMachineGeneratorService::Instance().Reset();
    PlaneMachineProgressParticleService::Instance().Reset();
    _itemControllerServiceManager->Reset();
    _updatableList.clear();
    _shuffleManager->Stop();
}

void GameManager::Destroy() { _shuffleManager->Stop(); }
