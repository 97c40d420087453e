/*
 * Counts magnet gains during a level and shows them in floating counters. Board events lead to
 * CountOne or CountBoard, which raise Progress at once and then pass the same gain to the counter
 * of the item that caused it. The display may lag behind, so game logic must read Progress and not
 * the counters. Initialize has to run before a gain can count, and Destroy ends the counting and
 * recycles the counters still on show.
 */
#include "events/lightning_duel/LightningDuelProgressService.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/grid/Grid.h"
#include "event_ui/lightning_duel/level/LightningDuelGamePlayProgressAnimation.h"
#include "items/ItemType.h"
#include "items/combos/DoubleMagnetComboItem.h"
#include "items/specials/MagnetItem.h"

using Counter = LightningDuelGamePlayProgressAnimation;

static constexpr Vec2 MagnetOffset{0, 1.2f}, DoubleMagnetOffset{0, 1.75f};
static constexpr float DoubleMagnetDelay = 1.125f, DoubleMagnetDuration = 0.948f;

void LightningDuelProgressService::Initialize() {
    LevelActionService& board = LevelActionService::Instance();
    // Dropping earlier subscriptions first keeps a second call from counting an event twice.
    _boardEvents.clear();
    _boardEvents.push_back(board.OnMagnetItemExecuted.Subscribe([this](MagnetItem& magnet) {
        if (magnet.ItemType == ItemType::MagnetItem) CountOne(magnet);  // combos raise it too
    }));
    _boardEvents.push_back(board.OnMagnetTrailStarted.Subscribe([this](MagnetItem& magnet) { CountOne(magnet); }));
    _boardEvents.push_back(
        board.OnDoubleMagnetExecuted.Subscribe([this](DoubleMagnetComboItem& combo) { CountBoard(combo); }));
}

void LightningDuelProgressService::Destroy() {
    _boardEvents.clear();
    // The map is moved out before the loop because a recycled counter calls
    // RemoveProgressAnimation, which would otherwise erase from the map being walked.
    for (const auto& [id, animation] : std::exchange(_animations, {}))
        if (animation) PoolingExtensions::Recycle(*animation);
}

void LightningDuelProgressService::CountOne(const ItemBase& magnet) {
    ++Progress;
    GetAnimation(magnet, MagnetOffset, 0).IncreaseProgress(1);
}

void LightningDuelProgressService::CountBoard(const ItemBase& combo) {
    const int cellCount = int(Level::Instance().Grid->ExistingCells.size());
    // The full gain counts now, though the counter climbs later: 60 cells add 60 points before the
    // delay has passed.
    Progress += cellCount;
    GetAnimation(combo, DoubleMagnetOffset, DoubleMagnetDelay)
        .IncreaseProgressOverTime(cellCount, DoubleMagnetDuration, DoubleMagnetDelay);
}

Counter& LightningDuelProgressService::GetAnimation(const ItemBase& item, Vec2 offset, float delay) {
    // Offset and delay matter only when the item has no counter yet; later gains reuse the
    // existing one.
    Ref<Counter>& animation = _animations[item.InstanceId];
    if (!animation) {
        animation = PoolingExtensions::Spawn(ResourcesService::Instance().GetTemplate<Counter>(Counter::TemplatePath));
        const Vec3 position = item.GetLocalPosition() + Level::Instance().Grid->Container->Position();
        animation->Initialize(item.InstanceId, position.XY() + offset, delay);
    }
    return *animation;
}
