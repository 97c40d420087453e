#include "board/Level.h"

#include "analytics/LevelStatistics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "analytics/ab_tests/variants/CubeRatioAbTestService.h"
#include "app/dialog/DialogService.h"
#include "app/flow/FlowTaskService.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/fall/LevelFillService.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelBuilder.h"
#include "board/loading/LevelDataService.h"
#include "board/match/MatchService.h"
#include "device/AudioService.h"
#include "engine/util/Encoding.h"
#include "engine/util/Format.h"
#include "items/ItemGroupManager.h"
#include "items/ItemType.h"
#include "items/character/CharacterAnimationService.h"
#include "items/collect/BaseCollectAnimation.h"
#include "items/effects/ShakeAnimation.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LabyrinthStatisticService.h"
#include "level/strategies/LevelStrategyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/GameTutorialService.h"

using Data::Level::ItemData;

static constexpr int LastLevelWithoutBoosterPanels = 3;

Level::Level() : LevelContainer(Scope()->CreateSceneObject("LevelObject")) {
    LevelContainer->SetPosition(Vec2(0, LevelStrategyService::Instance().GetLevelContainerOffset()));
    GamePlaySceneUI::Instance().SetGridShakeAnimation(LevelContainer->AddComponent<ShakeAnimation>());
}
Level::~Level() = default;

void Level::Initialize() {
    const bool isLabyrinth = Data->leveltype() == LevelType::Labyrinth;
    if (isLabyrinth && GameManager) return;  // the labyrinth's later steps reuse the same manager
    if (Data->leveltype() == LevelType::Main && Data->levelno() <= LastLevelWithoutBoosterPanels) {
        if (const auto& panel = GamePlaySceneUI::Instance().BottomPanelController) {
            panel->ShowPlaneProgressPanel(false);
            panel->ShowBoosterPanel(false);
        }
    }
    GameManager = Scope()->ScopeObject()->AddComponent<::GameManager>();
    GameManager->Initialize();
}

void Level::CreateSession(LevelStartReason reason) {
    ScopeManager::CreateScope(ServiceScopeEnum::LevelSessionScope);
    LockCounter& mainLoop = StateService::Instance().MainLoopLock;
    mainLoop.Increase();  // if building throws, the unfinished board must not run
    LevelStatistics::Instance().Initialize(reason);
    GameSessionAnalyticsId = NewGuidText();
    Grid->Initialize();
    GoalTypeCountService::Instance().Initialize(*Data);
    LevelStrategyService& strategy = LevelStrategyService::Instance();
    ItemGroupManager = LevelBuilder::Instance().CreateItemGroups(*Data);
    strategy.UpdateResolvedItemGroups();
    LevelMoveService::Instance().Initialize(Data->move());
    if (strategy.LevelType() == LevelType::Labyrinth) {
        GamePlayLabyrinthPartyService::Instance().InitializeLevel(*Data);
        LabyrinthStatisticService::Instance().SetLevelStartReason(EnumName(reason));
    }
    if (Data->leveltype() == LevelType::Coin) LevelCoinPartyService::Instance().Initialize(*Data);
    LevelGoalService::Instance().Initialize(*Data);
    LevelScoreService::Instance().Initialize();
    LevelFillService::Instance().Initialize(*Data);
    LevelBuilder::Instance().CreateInitialItems(*Grid, *Data);
    CharacterAnimationService::Instance().OnLevelRetry();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(true);
    FlowTaskService::Instance().Consume(FlowTaskLaneType::LevelSessionStart);
    if (!MatchService::Instance().IsAnyCubeMatchExist()) GameManager->TryShuffle(false);
    CalculateColorCount();
    mainLoop.Decrease();
    strategy.OnLevelSessionStart();
    ScopeManager::LevelSessionScope()->CreateTask(
        [reason]() -> Routine { co_await LevelStrategyService::Instance().PerformLevelStartOperations(reason); });
    strategy.SendLevelStartData();
    strategy.IncrementTryCount();
    LogManager::LogInfo(
        LogTag::Level,
        "Level session started. Level Info: " + LevelDataService::Instance().SelectedLevelInfo() + " - " +
            Format("Move Count: {0} - Reason: {1}", LevelMoveService::Instance().MovesLeft(), EnumName(reason)));
}

void Level::DestroySession() {
    GameTutorialService::Instance().AbandonTutorials();
    DialogService::Instance().CloseAllDialogs({.animate = false});
    BoosterService::Instance().ResetBoosters();
    CubeRatioAbTestService::Instance().ClearRatioType();
    GameManager->ResetLevelSession();
    Grid->Clear();
    ClearCollectionAnimations();
    ScopeManager::DestroyScope(ServiceScopeEnum::LevelSessionScope);
}

void Level::Retry() {
    const bool isLabyrinth = LevelStrategyService::Instance().LevelType() == LevelType::Labyrinth;
    DestroySession();  // reports the attempt, so the run must not have been reset yet
    if (isLabyrinth)
        LabyrinthPartyService::Instance().RestartRun();
    else
        CreateSession(LevelStartReason::TryAgain);
    if (const auto& scene = SceneManager::Instance().ActiveScene) scene->SetUserFlowState();
    AudioService::Instance().OnSoundScopeChange();
    AudioService::Instance().PlaySong();
}

void Level::ClearCollectionAnimations() {
    while (!CollectAnimationList.empty()) {  // newest first
        const auto animation = CollectAnimationList.back();
        CollectAnimationList.pop_back();
        animation->StopAnimation();
    }
}

void Level::Destroy() {
    if (Grid) Grid->Destroy();
    if (GameManager) GameManager->Destroy();
    ClearCollectionAnimations();
    CubeRatioAbTestService::Instance().ClearRatioType();
}

// ---- contents of the level file ----

int Level::ColorCountBit() const {
    int bits = 0;
    std::unordered_set<int> seenGroups;
    const auto add = [&](const ItemData& record) {
        if (record.itemtype() == ItemType::CubeItem) bits |= 1 << record.color();
        if (record.itemtype() != ItemType::GroupItem || !seenGroups.insert(record.groupid()).second) return;
        const ItemGroup* const group = ItemGroupManager->Find(record.groupid());
        if (!group) return;
        for (const ItemData* candidate : group->GetGroupItems())
            if (candidate->itemtype() == ItemType::CubeItem) bits |= 1 << candidate->color();
    };
    for (const ItemData* record : LevelFillService::Instance().GetPredefinedItems()) add(*record);
    for (const auto& column : Data->columndata())
        for (const auto& cell : column.celldata())
            for (const ItemData& record : cell.itemdata()) add(record);
    return bits;
}

void Level::CalculateColorCount() { ColorCount = std::popcount(unsigned(ColorCountBit()) & 0x7F); }

std::map<int, int> Level::GetInitialItemDataCount() const {
    std::map<int, int> counts;
    for (const auto& column : Data->columndata()) {
        for (const auto& cell : column.celldata())
            for (const ItemData& record : cell.itemdata()) ++counts[record.itemtype()];
        for (const ItemData& record : column.predefinedfillcolumndata()) ++counts[record.itemtype()];
    }
    return counts;
}

void Level::OnPretutorialAnimationsCompleted() {
    GameTutorialService& tutorials = GameTutorialService::Instance();
    const auto goOn = [] { LevelStrategyService::Instance().PlayLevelStartEventAnimations(); };
    tutorials.ListUpcomingGameTutorials();
    if (!tutorials.TryTriggerLevelSessionStartTutorials(goOn)) goOn();
}
