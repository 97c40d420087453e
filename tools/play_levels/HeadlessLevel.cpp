#include "play_levels/HeadlessLevel.h"

#include <sstream>
#include <stdexcept>

#include "app/files/FileService.h"
#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "engine/assets/Template.h"
#include "engine/platform/Files.h"
#include "engine/util/Format.h"
#include "items/ItemType.h"
#include "level/GamePlaySceneUI.h"
#include "level/LevelExceptionService.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/parties/reflex/ReflexLevelStrategy.h"
#include "level/rescue/RescueLevelService.h"
#include "level/strategies/DefaultLevelStrategy.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/MessageCodec.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/GameTutorialService.h"

using Data::Level::LevelData;

namespace {

/// There are no goal displays, so birds, popcorn and pearls fly to a point above the board. Cubes skip their flight,
/// which changes nothing on the board and would only slow the games down.
class GoalsWithoutDisplays final : public LevelGoalService {
public:
    Vec3 GetGoalDisplayPosition(int goalType) override {
        const bool flies = DoesGoalExist(goalType) && GoalTypeExtensions::ToMatchType(goalType) == MatchType::None;
        return flies ? Vec3(3, 7, 0) : InvalidGoalTargetPosition;
    }
};

}  // namespace

/// Counts moves and goals, or runs the countdown of a rescue level, and only records how the level ends.
class HeadlessLevel::Strategy final : public DefaultLevelStrategy {
public:
    End HowItEnded = End::None;

    int LevelType() override { return ::LevelType::Main; }
    using DefaultLevelStrategy::GetLevelName;
    std::string GetLevelName(int levelNo) override { return Format("Level{0:D3}.tessar", levelNo); }
    std::string GetLevelFolder() override { return ""; }
    std::string GetMode() override { return "Headless"; }
    std::string GetLevelQuitDialogPath() override { return ""; }
    std::string GetLevelRetryDialogPath() override { return ""; }
    std::string GetEgoDialogPath() override { return ""; }
    bool ShouldCheckMovesLeft() override {
        return !GameTutorialService::IsInfinityMovesLevel(LevelDataService::Instance().LevelNo);
    }

    void CreateUI() override {
        auto& panel = GamePlaySceneUI::Instance().BottomPanelController;  // with the plane bar
        panel = Instantiate(LoadTemplate<AbstractBottomPanelController>(GetBottomPanelPath()),
                            GamePlaySceneUI::Scope()->ScopeObject());
        panel->Initialize();
        BoosterService::Instance().InitializeBoosters();
    }
    std::shared_ptr<LevelGoalService> GetLevelGoalService() override {
        return std::make_shared<GoalsWithoutDisplays>();
    }
    void CreateBorder() override {}
    /// No tutorial runs, so the board must not wait for one.
    Routine PerformLevelStartOperations(LevelStartReason) override {
        LevelExceptionService& exceptions = LevelExceptionService::Instance();
        exceptions.IsHammerTutorialCompleted = exceptions.IsWreckingBallTutorialCompleted = true;
        co_return;
    }
    void OnLevelSessionStart() override {
        HowItEnded = End::None;
        if (IsRescue()) RescueLevelService::Instance().OnLevelStart();
        if (Is(::LevelType::Reflex)) LevelReflexPartyService::Instance().OnLevelStart();
    }
    bool CanCreateSpecialItems() override { return !IsRescue() && !IsJudgedByItsTrial(); }
    bool HasFallAndFill() override { return !Is(::LevelType::Labyrinth); }
    float GetItemFallSpeedMultiplier() override {
        return Is(::LevelType::Reflex) ? ReflexLevelStrategy::ItemFallSpeedMultiplier : 1;
    }
    bool CheckLevelWinCondition() override {
        if (IsJudgedByItsTrial()) return false;
        return IsRescue() ? RescueLevelService::Instance().IsLevelWinConditionMet()
                          : DefaultLevelStrategy::CheckLevelWinCondition();
    }
    bool CheckLevelLoseCondition() override {
        return IsRescue() ? RescueLevelService::Instance().IsTimerRunOut()
                          : DefaultLevelStrategy::CheckLevelLoseCondition();
    }

    void WinLevel() override { HowItEnded = End::Won; }
    void LoseLevel() override { HowItEnded = End::OutOfMoves; }
    void OnNoPossibleMoves() override { HowItEnded = End::NoPossibleMoves; }

private:
    static bool Is(int levelType) { return LevelDataService::Instance().LevelType == levelType; }
    static bool IsRescue() { return Is(::LevelType::Rescue); }
    /// These have no goals; whoever plays them here decides when they end.
    static bool IsJudgedByItsTrial() { return Is(::LevelType::Reflex) || Is(::LevelType::Labyrinth); }
};

std::shared_ptr<LevelData> HeadlessLevel::ReadFile(int levelNo) {
    const std::string path = Format("{0}/Level{1:D3}.tessar", FileService::MainLevelsFolder(), levelNo);
    const auto bytes = Files::Read(path);
    auto level = std::make_shared<LevelData>();
    if (!bytes || !Protocol::DecodeInto(*level, *bytes)) throw std::runtime_error("can't read " + path);
    if (const std::string fault = LevelDataRules::FindFault(*level); !fault.empty())
        throw std::runtime_error(path + ": " + fault);
    LevelDataRules::Complete(*level);
    level->set_levelno(levelNo);
    return level;
}

HeadlessLevel::HeadlessLevel(std::shared_ptr<LevelData> level, const TestEngine::Options& options)
    : _strategy(std::make_shared<Strategy>()), _board(_strategy, std::move(level), options) {
    Frame();
}

void HeadlessLevel::Tap(GridPoint cell) {
    const Vec2 place = BareBoard::PlaceOf(*Grid().Item(cell));
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Engine().Touch(place, phase);
        Frame();
    }
    _quietFrames = 0;
}

void HeadlessLevel::Frame(float seconds) {
    Engine().StepUneven(seconds);
    const bool isShuffling = StateService::Instance().ShuffleAnimationActiveLock.IsLocked();
    if (isShuffling && !_isShuffling) ++_shuffles;
    _isShuffling = isShuffling;
    _quietFrames = BareBoard::IsQuiet() ? _quietFrames + 1 : 0;
    if (OnFrame) OnFrame();
}

bool HeadlessLevel::RunUntilRest(float seconds, float frameSeconds) {
    for (float time = 0; time < seconds && !IsAtRest(); time += frameSeconds) Frame(frameSeconds);
    return IsAtRest();
}

HeadlessLevel::End HeadlessLevel::HowItEnded() const { return _strategy->HowItEnded; }

void HeadlessLevel::Retry() {
    Level::Instance().Retry();
    _quietFrames = _shuffles = 0;
    Frame();
}

void HeadlessLevel::BuyMoves() {
    constexpr int moves = 5;
    _strategy->HowItEnded = End::None;
    LevelMoveService::Instance().AddEgoMoves(moves);
    SpecialItemBoosterService::Instance().PopulateEgoBoosters(
        {ItemType::PlaneMachineItem, ItemType::BombItem, ItemType::RocketItem});
    StateService& state = StateService::Instance();
    while (state.MainLoopLock.IsLocked()) state.MainLoopLock.Decrease();  // of the offer, and of the level given up
    _quietFrames = 0;
}

/// Filters the log lines to expect here: there are no dialogs, not every obstacle is a goal, and a board may run out of
/// cubes.
static bool IsExpected(const std::string& line) {
    static constexpr const char* expected[] = {"There is no dialog template",
                                               "Goal display with goal type",
                                               "There is no possible cell to create PlaneMachine",
                                               "Can't generate!",
                                               "call for invisible item",
                                               "reports no internet",
                                               "Reason: NoConnection",
                                               "had to be removed multiple times",
                                               "before initialization!",
                                               "Decided to join coin ab variant",
                                               "Early ab test fetch is not required",
                                               "User ID is 0"};
    return std::any_of(std::begin(expected), std::end(expected),
                       [&](const char* text) { return line.find(text) != std::string::npos; });
}

std::string HeadlessLevel::Complaints() {
    std::string complaints;
    const auto add = [&](const std::string& line) {
        if (!IsExpected(line)) complaints += line + "\n";
    };
    std::for_each(Engine().Log().begin(), Engine().Log().end(), add);
    LogManager::Flush();
    std::istringstream log(Files::Read(Files::PersistentFolder() + "/logs/tessar.log").value_or(""));
    for (std::string line; std::getline(log, line);)
        if (line.find("| Warning |") != std::string::npos || line.find("| Error |") != std::string::npos) add(line);
    return complaints;
}
