/*
 * Runs a house whose layer count decides its picture, particle and sound, and whether a hit peels
 * a layer or frees the birds. `Execute` plays the effects for the current count, then lowers it
 * and refreshes the picture, or on the last layer hands over to `ReleaseBirds`. Meanwhile the
 * birds inside pick a new idle clip whenever they are free, and a hit that leaves the house
 * standing interrupts them with a jump.
 */
#include "items/obstacles/birds/BirdHouseItem.h"

#include "app/random/RandomService.h"
#include "board/goals/LevelGoalService.h"
#include "board/obstacles/BirdHouseItemControllerService.h"
#include "device/AudioService.h"
#include "engine/core/Time.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(BirdHouseSubItem);
REGISTER_COMPONENT(BirdHouseSubItemAnimationController);
REGISTER_COMPONENT(BirdHouseItem);

// ---- the birds inside ----

void BirdHouseSubItem::PlayAnimation(StateId state, float pause) {
    _animator->PlayAt(state, 0);
    // At time 10, a clip of 1.5 seconds with a pause of 2.5 keeps the bird busy until 14.
    _nextAnimationTime = Time::Game() + _animator->ClipLength(state) + pause;
}

bool BirdHouseSubItem::IsBusy() const { return Time::Game() < _nextAnimationTime; }

void BirdHouseSubItemAnimationController::TryPlayIdleAnimations() {
    static constexpr StateId Idles[] = {"BirdhouseItem_Idle-1", "BirdhouseItem_Idle-2", "BirdhouseItem_Idle-3",
                                        "BirdhouseItem_Idle-4"};
    for (const Ref<BirdHouseSubItem>& bird : _birdHouseSubItems)
        if (!bird->IsBusy())
            bird->PlayAnimation(Idles[RandomService::Instance().Random(0, 4)],
                                Random::Number(IdleMinWaitTime, IdleMaxWaitTime));
}

void BirdHouseSubItemAnimationController::TryPlayJumpAnimations() {
    std::vector<StateId> jumps{"BirdhouseItem_StateJump-1", "BirdhouseItem_StateJump-2", "BirdhouseItem_StateJump-3"};
    RandomService::Instance().Shuffle(jumps);
    // Each bird takes a clip off the shuffled list, so no two jump alike. With three clips, there
    // may be at most three birds.
    for (const Ref<BirdHouseSubItem>& bird : _birdHouseSubItems) {
        bird->PlayAnimation(jumps.back(), 0);
        jumps.pop_back();
    }
}

// ---- the house ----

void BirdHouseItem::Describe(Description<BirdHouseItem>& d) {
    d.Base<RectangularGiantItem>();
    FIELDS(_animationController, _birdPositions, _sortingGroups, _itemLayers, _birdHouseItemAnimator, _branchParent);
}

void BirdHouseItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    RectangularGiantItem::Initialize(itemData, resources, {2, 2});
    // The cap keeps the index into `Sounds` from going below 0, and the count must be set before
    // `SetSprite` reads it.
    SetLayerCount(std::min(itemData.layercount(), MaxStateNumber));
    _animationController->TryPlayIdleAnimations();
    SetSprite();
}

void BirdHouseItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    _itemLayers[NestIndex]->Object()->SetActive(true);
    ItemBase::InitializeForTutorial(resources);
}

void BirdHouseItem::SetSprite() {
    const int layers = LayerCount();
    // Five layers show leaves, both door parts, walls and the first shadow. Four lose the leaves,
    // three keep only walls and shadow, two show the nest on the second shadow, and one shows that
    // shadow with the branch.
    const std::pair<Layer, bool> shown[] = {
        {LeavesIndex, layers >= 5}, {DoorIndex, layers >= 4}, {DoorBackIndex, layers >= 4}, {WallsIndex, layers >= 3},
        {ShadowIndex, layers >= 3}, {NestIndex, layers == 2}, {Shadow2Index, layers <= 2},
    };
    for (const auto& [layer, isShown] : shown) _itemLayers[layer]->Object()->SetActive(isShown);
    _branchParent->SetActive(layers <= 1);
}

void BirdHouseItem::ChangeSorting(::Sorting sorting) {
    ItemBase::ChangeSorting(sorting);
    int offset = 1;
    // With three sorting groups, layers 0 and 1 get offsets 1 and 2, the groups 3 to 5, and the
    // remaining layers 6 and up.
    for (size_t i = 0; i <= DoorBackIndex; ++i) sorting.ApplyTo(*_itemLayers[i], offset++);
    for (const Ref<SortingGroup>& group : _sortingGroups) sorting.ApplyTo(*group, offset++);
    for (size_t i = DoorBackIndex + 1; i < _itemLayers.size(); ++i) sorting.ApplyTo(*_itemLayers[i], offset++);
}

void BirdHouseItem::Execute(const ExecuteBy& executeBy) {
    static constexpr AudioTag Sounds[MaxStateNumber] = {
        AudioTag::Item_Birdhouse_Explode_1, AudioTag::Item_Birdhouse_Explode_2, AudioTag::Item_Birdhouse_Explode_3,
        AudioTag::Item_Birdhouse_Explode_4, AudioTag::Item_Birdhouse_Explode_5};
    _birdHouseItemAnimator->PlayAt("BirdHouseItem_StateExplosionAnimation", 0);
    // Particle and sound go by the count before the hit: five layers give particle 4 and sound 0,
    // one layer gives particle 0 and sound 4.
    PlayParticleAt(LayerCount() - 1, RelativeContainer()->Position());
    AudioService::Instance().Play(Sounds[MaxStateNumber - LayerCount()]);
    if (LayerCount() == 1) return ReleaseBirds(executeBy);
    SetLayerCount(LayerCount() - 1);
    _animationController->TryPlayJumpAnimations();
    SetSprite();
}

void BirdHouseItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    // With one layer left, `Execute` takes its release branch instead of peeling a layer.
    SetLayerCount(1);
    ItemBase::ExecuteByGloveItem(executeBy);
}

void BirdHouseItem::ReleaseBirds(const ExecuteBy& executeBy) {
    std::vector<Vec3> positions;
    // Read before the base class runs the hit, so the birds' starting places don't depend on what
    // the hit does to the house.
    for (const Ref<SceneObject>& position : _birdPositions) positions.push_back(position->LocalPosition());
    const Vec3 center = GetLocalPosition() + RelativeContainer()->LocalPosition();
    ItemBase::Execute(executeBy);
    // The birds raise their goal first, so that the level does not count as won in between.
    BirdHouseItemControllerService::Instance().GenerateBirds(positions, center);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}
