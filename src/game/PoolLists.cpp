// What each of the three pooling services holds from the start.

#include "app/pool/Pooling.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/goals/GoalType.h"
#include "board/loading/LevelDataService.h"
#include "data/user/UserService.h"
#include "items/ItemType.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

using Data::Level::LevelData;

// ---- the whole run ----

void ApplicationPoolingService::Initialize() {
    constexpr int Template = -1;  // a single template; else an item kind, with copies of each of its particles
    struct Row {
        const char* name;
        int count, particles;
    };
    constexpr Row rows[] = {
        {"CubeItem", 135, 108},
        {"RocketItem", 20, 0},
        {"SubItems/RocketSubItem", 40, Template},
        {"BombItem", 20, 5},
        {"MagnetItem", 2, 2},
        {"PlaneMachineItem", 15, 0},
        {"SubItems/PlaneAirplaneSubItem", 2, Template},
        {"SubItems/PlaneMissileDefaultSubItem", 6, Template},
        {"ItemEffects/PlaneTrail", 2, Template},
        {"ItemParticles/PlaneAirplaneTransformationExplode", 2, Template},
        {"ItemParticles/PlaneMachineDefaultMissileTrailParticle", 6, Template},
        {"ItemParticles/PlaneDefaultSubItemExplodeParticle", 6, Template},
        {"DoubleRocketComboItem", 1, 1},
        {"BombRocketComboItem", 1, 1},
        {"DoubleBombComboItem", 1, 2},
        {"MagnetRocketComboItem", 1, 0},
        {"MagnetBombComboItem", 1, 0},
        {"DoubleMagnetComboItem", 1, 1},
        {"ItemParticles/MagnetComboRayReachedParticle", 20, Template},
        {"ItemParticles/MagnetComboAfterRayReachedParticle", 20, Template},
        {"PlaneMachineRocketComboItem", 1, 1},
        {"PlaneMachineBombComboItem", 1, 1},
        {"PlaneMachineMagnetComboItem", 1, 0},
        {"DoublePlaneMachineComboItem", 1, 1},
        {"SubItems/PlaneMissileRocketSubItem", 3, Template},
        {"SubItems/PlaneMissileBombSubItem", 3, Template},
        {"SubItems/PlaneMissileMagnetSubItem", 3, Template},
        {"SubItems/PlaneMissileDoublePlaneSubItem", 9, Template},
        {"SubItems/PlaneDoubleAirplaneManagerSubItem", 1, Template},
        {"SubItems/PlaneDoubleAirplaneSubItem", 3, Template},
        {"ItemEffects/DoublePlaneTrail", 9, Template},
        {"ItemParticles/PlaneMissileBombItemExplodeParticle", 3, Template},
        {"ItemParticles/PlaneMachineMagnetMissileTrailParticle", 15, Template},
        {"ItemParticles/DoublePlaneActivateParticle", 1, Template},
        {"ItemParticles/DoublePlaneActivationExplodeParticle", 1, Template},
        {"ItemParticles/SpecialItemComboHintParticle", 30, Template},
        {"ItemParticles/MergeToSpecialItemParticle", 2, Template},
        {"ItemParticles/CreateBoosterSpecialItemParticle", 3, Template},
    };
    for (const auto& [name, count, particles] : rows) {
        if (particles == Template)
            InitializeTemplatePool<IPoolable>(name, count);
        else
            InitializeItemPool<IPoolable>(name, count, particles);
    }
}

// ---- the home scene ----

void MainScenePoolingService::InitializeSocialPagePools() {
    const std::string page = "UI/Pages/SocialPage/";
    if (UserService::Instance().TeamId() == 0) InitializeTemplatePool<IPoolable>(page + "TeamSearchEntry", 7);
    InitializeTemplatePool<IPoolable>(page + "TeamChatEntry", 7);
    InitializeTemplatePool<IPoolable>(page + "TeamChatEntryPlayer", 3);
    InitializeTemplatePool<IPoolable>(page + "TeamMemberEntry", 7);
    InitializeTemplatePool<IPoolable>(page + "TeamMemberEntryPlayer", 1);
    InitializeTemplatePool<IPoolable>(page + "TeamBroadcastMessageEntry", 2);
    InitializeTemplatePool<IPoolable>(page + "TeamLifeRequestEntry", 2);
    InitializeTemplatePool<IPoolable>(page + "TeamLifeRequestEntryPlayer", 1);
}

void MainScenePoolingService::InitializeLeaderboardPagePools() {
    for (const char* entry : {"UserLeaderboardEntry", "TeamLeaderboardEntry", "AchievementLeaderboardEntry"})
        InitializeTemplatePool<IPoolable>(std::string("UI/Pages/LeaderboardPage/") + entry, 7);
}

// ---- a level ----

/// How many items of a goal can be on the board at one time.
static int GetInitialItemCount(const LevelData& levelData, const Data::Level::GoalData& goal) {
    const auto& rules = levelData.countofdata();
    const auto rule = std::ranges::find(rules, goal.goaltype(), &Data::Level::CountOfData::goaltype);
    return std::clamp(rule == rules.end() ? goal.amount() : rule->amount(), 0, levelData.width() * levelData.height());
}

struct GroupCounts {
    int groups = 0, largestGroup = 0;
};
static GroupCounts GetGroupItemCounts(const LevelData& levelData, int itemType) {
    std::map<int, int> counts;
    for (const Data::Level::ColumnData& column : levelData.columndata())
        for (const Data::Level::CellData& cell : column.celldata())
            for (const Data::Level::ItemData& item : cell.itemdata())
                if (item.itemtype() == itemType) ++counts[item.itemgroupid()];
    GroupCounts result{.groups = int(counts.size())};
    for (const auto& [id, count] : counts) result.largestGroup = std::max(result.largestGroup, count);
    return result;
}

void GamePlayPoolingService::InitializeItemPools() {
    Level& level = Level::Instance();
    const LevelData& levelData = *level.Data;
    for (const Data::Level::GoalData& goal : levelData.goaldata()) {
        const int count = GetInitialItemCount(levelData, goal), particles = std::min(count, 8);
        if (goal.goaltype() == GoalType::BalloonGoal) InitializeItemPool<IPoolable>("BalloonItem", count, particles);
        if (goal.goaltype() == GoalType::JarGoal) InitializeItemPool<IPoolable>("JarItem", count, particles);
    }

    const auto poolParticle = [this](const Asset<ItemResourcesObject>& resources, int index, int count) {
        if (ParticleController* source = resources ? resources->GetParticle(index).Get() : nullptr)
            PoolingExtensions::InitializePool(*source, *this, count);
    };
    for (const auto& [itemType, count] : level.GetInitialItemDataCount()) {
        const auto resources = [type = itemType] {
            return ResourcesService::Instance().LoadItemType(ItemTypeExtensions::ToItemName(type));
        };
        if (itemType == ItemType::WallItem) {
            const GroupCounts walls = GetGroupItemCounts(levelData, itemType);
            poolParticle(resources(), 0, walls.largestGroup);
            poolParticle(resources(), 1, walls.groups);
        } else if (itemType == ItemType::CannonItem) {
            const Asset<ItemResourcesObject> cannon = resources();
            for (int i = 0; cannon && i < int(cannon->Particles.size()); ++i) poolParticle(cannon, i, count);
            InitializeTemplatePool<IPoolable>("SubItems/CannonThrowSubItem", count);
        } else if (itemType == ItemType::PopcornItem) {
            poolParticle(resources(), 0, count);
        }
    }

    if (levelData.leveltype() == LevelType::Coin) {
        const int cells = levelData.width() * levelData.height();
        InitializeItemPool<IPoolable>("CoinItem", cells, cells / 2);
    }
}

void GamePlayPoolingService::InitializeEventPools() { LevelStrategyService::Instance().InitializeEventPools(); }
void GamePlayPoolingService::InitializeMarathonEventTemplates() {
    InitializeTemplatePool<IPoolable>("UI/Marathon/MarathonGamePlayCollectAnimation", 5);
}
void GamePlayPoolingService::InitializeLightningDuelTemplates() {
    InitializeTemplatePool<IPoolable>("UI/LightningDuel/LightningDuelGamePlayProgressAnimation", 3);
}
void GamePlayPoolingService::InitializeReflexPartyTemplates() {
    InitializeTemplatePool<IPoolable>("ItemParticles/ReflexPartyExplodeParticle", 10);
}
