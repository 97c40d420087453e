// What each kind of quest counts.

#include "app/scopes/ApplicationActionService.h"
#include "board/LevelActionService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/loading/LevelDataService.h"
#include "episodes/tasks/StarActionData.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/team_quest/TeamQuestProcessor.h"
#include "home/MainSceneActionService.h"
#include "items/specials/PlaneMachineItem.h"
#include "level/strategies/LevelStrategyService.h"
#include "parties/PartyService.h"

namespace {

using enum ServiceScopeEnum;

TeamQuestEventService& Quest() { return TeamQuestEventService::Instance(); }

// ---- saved at once ----

class TeamQuestCollectHelpProcessor final : public TeamQuestProcessor {
    void OnScopeRegister(ServiceScopeEnum scope) override {
        if (scope != ApplicationScope) return;
        Listen(scope, ApplicationActionService::Instance().OnHelpedToTeamMember, [] { SaveProgress(1); });
    }
};

class TeamQuestCollectOnTaskClaimProcessor : public TeamQuestProcessor {
    virtual bool ShouldUpdateCollect(const StarActionData&) const { return true; }

    void OnScopeRegister(ServiceScopeEnum scope) override {
        if (scope != MainSceneScope) return;
        Listen(scope, MainSceneActionService::Instance().OnTaskClaimed, [this](const StarActionData& task) {
            if (ShouldUpdateCollect(task)) SaveProgress(1);
        });
    }
};

class TeamQuestCollectShootTheMovieProcessor final : public TeamQuestCollectOnTaskClaimProcessor {
    bool ShouldUpdateCollect(const StarActionData& task) const override {
        return task.Type == StarActionType::RevealAndNextMovie;
    }
};

class TeamQuestDuckRaceProcessor final : public TeamQuestProcessor {
    void OnScopeRegister(ServiceScopeEnum scope) override {
        if (scope != MainSceneScope) return;
        Listen(scope, MainSceneActionService::Instance().OnDuckRaceClaimed, [](int rank) {
            if (rank == 1) SaveProgress(1);
        });
    }
};

class TeamQuestCollectOnStarClaimProcessor final : public TeamQuestProcessor {
    void OnScopeRegister(ServiceScopeEnum scope) override {
        if (scope == LevelSessionScope) Listen(scope, LevelActionService::Instance().OnStarClaimed, SaveProgress);
    }
};

// ---- saved when a level is won ----

class TeamQuestCollectBasedProgressOnWinProcessor : public TeamQuestProcessor {
protected:
    /// Returns what the level that was just won has earned.
    virtual int GetCurrentCollectProgress(int levelType) const = 0;

    void OnScopeRegister(ServiceScopeEnum scope) override {
        if (scope != ApplicationScope) return;
        Listen(scope, Quest().OnLevelWon, [this](int type) { SaveProgress(GetCurrentCollectProgress(type)); });
    }
};

class TeamQuestWinPartyLevelProcessor final : public TeamQuestCollectBasedProgressOnWinProcessor {
    int GetCurrentCollectProgress(int levelType) const override { return PartyService::IsLevelTypeParty(levelType); }
};

class TeamQuestCollectHardLevelProcessor final : public TeamQuestCollectBasedProgressOnWinProcessor {
    int GetCurrentCollectProgress(int) const override {
        const int difficulty = LevelDataService::Instance().LevelDifficulty;
        return difficulty == LevelDifficulty::Hard || difficulty == LevelDifficulty::SuperHard;
    }
};

class TeamQuestRemainingMovesProcessor final : public TeamQuestCollectBasedProgressOnWinProcessor {
    int GetCurrentCollectProgress(int levelType) const override {
        const bool hasMoveLimit = LevelStrategyService::Instance().ShouldCheckMovesLeft();
        return hasMoveLimit && levelType != LevelType::Rescue ? LevelMoveService::Instance().MovesLeft() : 0;
    }
};

int InitialGoalCount(int goalType) {
    LevelGoalService& goals = LevelGoalService::Instance();
    return goals.DoesGoalExist(goalType) ? goals.GetInitialGoalCount(goalType) : 0;
}

class TeamQuestBalloonQuestProcessor final : public TeamQuestCollectBasedProgressOnWinProcessor {
    int GetCurrentCollectProgress(int) const override {
        return InitialGoalCount(GoalType::BalloonGoal) + InitialGoalCount(GoalType::ColorBalloonGoal);
    }
};

class TeamQuestBirdQuestProcessor final : public TeamQuestCollectBasedProgressOnWinProcessor {
    static constexpr int BirdsInHouse = 3;

    int GetCurrentCollectProgress(int) const override {
        return InitialGoalCount(GoalType::BirdGoal) + BirdsInHouse * InitialGoalCount(GoalType::BirdHouseGoal);
    }
};

// ---- counted on the board; each attempt starts from zero ----

class TeamQuestCollectOnBoardProcessor : public TeamQuestCollectBasedProgressOnWinProcessor {
protected:
    virtual void ListenToBoard(LevelActionService& actions) = 0;

    int CollectCount = 0;

private:
    int GetCurrentCollectProgress(int) const final { return CollectCount; }

    void OnScopeRegister(ServiceScopeEnum scope) final {
        TeamQuestCollectBasedProgressOnWinProcessor::OnScopeRegister(scope);
        if (scope != LevelSessionScope) return;
        CollectCount = 0;
        ListenToBoard(LevelActionService::Instance());
    }
};

class TeamQuestCollectOnItemRemoveProcessor : public TeamQuestCollectOnBoardProcessor {
public:
    explicit TeamQuestCollectOnItemRemoveProcessor(int itemType) : _itemType(itemType) {}

private:
    /// Asked only for items of the processor's type.
    virtual bool ShouldUpdateCollect(const ItemBase&) const { return true; }

    void ListenToBoard(LevelActionService& actions) final {
        Listen(LevelSessionScope, actions.OnBeforeItemRemoved, [this](const ItemBase& item) {
            if (item.ItemType == _itemType && ShouldUpdateCollect(item)) ++CollectCount;
        });
    }

    const int _itemType;
};

class TeamQuestCollectCubeRemoveProcessor final : public TeamQuestCollectOnItemRemoveProcessor {
public:
    explicit TeamQuestCollectCubeRemoveProcessor(MatchType color)
        : TeamQuestCollectOnItemRemoveProcessor(ItemType::CubeItem), _color(color) {}

private:
    bool ShouldUpdateCollect(const ItemBase& item) const override { return item.MatchType == _color; }

    const MatchType _color;
};

class TeamQuestCollectPlaneRemoveProcessor final : public TeamQuestCollectOnItemRemoveProcessor {
public:
    TeamQuestCollectPlaneRemoveProcessor() : TeamQuestCollectOnItemRemoveProcessor(ItemType::PlaneMachineItem) {}

private:
    bool ShouldUpdateCollect(const ItemBase& item) const override {
        return !static_cast<const PlaneMachineItem&>(item).IsMagnetMissile();
    }
};

class TeamQuestCollectOnComboMatchExecuteProcessor final : public TeamQuestCollectOnBoardProcessor {
public:
    explicit TeamQuestCollectOnComboMatchExecuteProcessor(int comboItemType) : _comboItemType(comboItemType) {}

private:
    void ListenToBoard(LevelActionService& actions) override {
        Listen(LevelSessionScope, actions.OnAfterComboMatchExecuted, [this](int itemType) {
            if (itemType == _comboItemType) ++CollectCount;
        });
    }

    const int _comboItemType;
};

// ---- the streak ----

/// The stored streak is 0 while a level is played, so that losing, leaving and killing the game all end it.
class TeamQuestCollectConsecutiveWinProcessor final : public TeamQuestProcessor {
    void OnScopeRegister(ServiceScopeEnum scope) override {
        if (scope != ApplicationScope) return;
        _currentStreak = Quest().ActiveQuestProgress();
        Listen(scope, Quest().OnLevelStart, [this] { OnLevelStart(); });
        Listen(scope, Quest().OnLevelWon, [this](int levelType) { OnLevelWon(levelType); });
    }

    void OnLevelStart() {
        if (LevelDataService::Instance().LevelType != LevelType::Main) return;
        _currentStreak = Quest().ActiveQuestProgress();
        Quest().SetProgress(0);
    }

    void OnLevelWon(int levelType) {
        if (levelType != LevelType::Main) return;
        const int streak = std::exchange(_currentStreak, 0) + 1;
        if (Quest().IsQuestClaimableWithGivenProgress(streak)) CreateTeamQuestProgressFlowTask(streak);
        Quest().SetProgress(streak);
    }

    int _currentStreak = 0;
};

std::unique_ptr<TeamQuestProcessor> CreateProcessor(TeamQuestQuestType type) {
    using Type = TeamQuestQuestType;
    using std::make_unique;
    using Cubes = TeamQuestCollectCubeRemoveProcessor;
    using Items = TeamQuestCollectOnItemRemoveProcessor;
    using Combos = TeamQuestCollectOnComboMatchExecuteProcessor;
    switch (type) {
        case Type::ShootTheMovie: return make_unique<TeamQuestCollectShootTheMovieProcessor>();
        case Type::Help: return make_unique<TeamQuestCollectHelpProcessor>();
        case Type::Task: return make_unique<TeamQuestCollectOnTaskClaimProcessor>();
        case Type::BlueCube: return make_unique<Cubes>(MatchType::Blue);
        case Type::RedCube: return make_unique<Cubes>(MatchType::Red);
        case Type::GreenCube: return make_unique<Cubes>(MatchType::Green);
        case Type::Bomb: return make_unique<Items>(ItemType::BombItem);
        case Type::Rocket: return make_unique<Items>(ItemType::RocketItem);
        case Type::Magnet: return make_unique<Items>(ItemType::MagnetItem);
        case Type::Plane: return make_unique<TeamQuestCollectPlaneRemoveProcessor>();
        case Type::BombRocket: return make_unique<Combos>(ItemType::BombRocketComboItem);
        case Type::BombBomb: return make_unique<Combos>(ItemType::DoubleBombComboItem);
        case Type::MagnetRocket: return make_unique<Combos>(ItemType::MagnetRocketComboItem);
        case Type::MagnetBomb: return make_unique<Combos>(ItemType::MagnetBombComboItem);
        case Type::MagnetMagnet: return make_unique<Combos>(ItemType::DoubleMagnetComboItem);
        case Type::PlaneRocket: return make_unique<Combos>(ItemType::PlaneMachineRocketComboItem);
        case Type::PlaneBomb: return make_unique<Combos>(ItemType::PlaneMachineBombComboItem);
        case Type::PlaneMagnet: return make_unique<Combos>(ItemType::PlaneMachineMagnetComboItem);
        case Type::PartyLevel: return make_unique<TeamQuestWinPartyLevelProcessor>();
        case Type::HardLevel: return make_unique<TeamQuestCollectHardLevelProcessor>();
        case Type::ConsecutiveWin: return make_unique<TeamQuestCollectConsecutiveWinProcessor>();
        case Type::RemainingMoves: return make_unique<TeamQuestRemainingMovesProcessor>();
        case Type::Star: return make_unique<TeamQuestCollectOnStarClaimProcessor>();
        case Type::Balloon: return make_unique<TeamQuestBalloonQuestProcessor>();
        case Type::Bird: return make_unique<TeamQuestBirdQuestProcessor>();
        case Type::DuckRace: return make_unique<TeamQuestDuckRaceProcessor>();
        default: return nullptr;
    }
}

}  // namespace

std::unique_ptr<TeamQuestProcessor> TeamQuestProcessor::Create(TeamQuestQuestType type) {
    std::unique_ptr<TeamQuestProcessor> processor = CreateProcessor(type);
    if (processor) processor->Type = type;
    return processor;
}
