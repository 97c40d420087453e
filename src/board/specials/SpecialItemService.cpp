#include "board/specials/SpecialItemService.h"

#include "app/random/RandomService.h"
#include "app/util/LockHolds.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/loading/ItemBuilder.h"
#include "board/match/MatchGroup.h"
#include "device/AudioService.h"
#include "items/CubeItem.h"
#include "items/specials/SpecialItem.h"
#include "level/LevelExceptionService.h"
#include "protocol/level/ItemData.pb.h"

static constexpr float SoundTime = 0.2f;
static constexpr float FallUnlockTime = 13 / 60.f;

void SpecialItemService::CreateSpecialItem(std::shared_ptr<CubeMatchGroup> matchGroup, Cell& clickedCell) {
    _animationSequence.Kill();
    clickedCell.SetReserved(true);
    // The cell was being reserved for an item in flight.
    if (ItemBase* const holder = clickedCell.LogicalItem(); holder && holder->ItemType == ItemType::InvisibleItem)
        holder->Remove();

    StateService& state = StateService::Instance();
    const auto locks = std::make_shared<LockHolds>(state.LogicLock, state.InputLock, clickedCell.FallLockCounter);

    _merging = matchGroup;
    _animationSequence = Sequence(Scope()->ScopeObject());
    _animationSequence.InsertCallback(
        SoundTime, [] { AudioService::Instance().Play(AudioTag::Gameplay_SpecialItem_Merge, AudioPlayMode::Frame); });
    const Sorting layer = SortingService::Instance().GetSortingForSpecialItemCollectionAnimation();
    for (ItemBase* const item : matchGroup->MatchItems) {
        item->ChangeSorting({layer.LayerId, item->Sorting.Order + layer.Order});
        GenerateSpecialItemAnimationTween(*static_cast<CubeItem*>(item), clickedCell);
    }
    _animationSequence.InsertCallback(FallUnlockTime, [falls = state.FallLock.HoldShared()] { falls->Release(); });
    _animationSequence.OnComplete([this, locks, &clickedCell, matchGroup] {
        _merging = nullptr;
        OnCollectAnimationEnded(*matchGroup, clickedCell);
        locks->Release();
        clickedCell.SetReserved(false);
        _animationSequence = {};
    });
}

void SpecialItemService::GenerateSpecialItemAnimationTween(CubeItem& cube, const Cell& clickedCell) {
    SceneObject* const object = cube.Object();
    const Vec2 start = object->LocalPosition().XY(), target = clickedCell.FixedPosition.XY();
    const Vec2 away = (start - target).Length() > 1e-5f ? (start - target).Normalized() : Vec2();
    RandomService& random = RandomService::Instance();
    const float side = random.Random(0, 2) == 1 ? 1 : -1;
    const float firstTurn = side * float(random.Random(5, 10)), secondTurn = -side * float(random.Random(5, 15));

    const auto insert = [this](float time, Tween tween, Ease ease = Ease::InOutSine) {
        _animationSequence.Insert(time, tween.SetEase(ease));
    };
    insert(0, ScaleTo(object, 0.9f, 1 / 15.f));
    insert(1 / 15.f, ScaleTo(object, 1, 1 / 15.f));
    insert(2 / 15.f, ScaleTo(object, 1.1f, 2 / 15.f));
    insert(4 / 15.f, ScaleTo(object, 0.3f, 0.2f));
    insert(2 / 15.f, RotateTo(object, firstTurn, 7 / 60.f));
    insert(0.25f, RotateTo(object, secondTurn, 0.2f));
    insert(0, MoveTo(object, start - away * 0.21f, 1 / 15.f));
    insert(1 / 15.f, MoveTo(object, start + away * 0.35f, 0.15f));
    insert(13 / 60.f, MoveTo(object, target, 7 / 30.f), Ease::InSine);

    const Ref<CubeItem> glowing = &cube;
    _animationSequence.InsertCallback(13 / 60.f, [glowing] {
        if (glowing) glowing->PlayCollectToSpecialItem(0.5f, 7 / 30.f);
    });
    _animationSequence.OnKill(
        [object = Ref<SceneObject>(object), scale = object->LocalScale(), rotation = object->LocalRotation()] {
            if (!object) return;
            object->SetLocalScale(scale);
            object->SetLocalRotation(rotation);
        });
}

void SpecialItemService::OnCollectAnimationEnded(CubeMatchGroup& matchGroup, Cell& clickedCell) {
    matchGroup.TryToCollectOrDestroy();
    Data::Level::ItemData record;
    if (matchGroup.Size >= MagnetMatchSize) {
        record.set_itemtype(ItemType::MagnetItem);
        record.set_color(int(matchGroup.MatchType));
    } else if (matchGroup.Size >= BombMatchSize) {
        record.set_itemtype(ItemType::BombItem);
    } else {
        record.set_itemtype(ItemType::RocketItem);
        const auto forced = LevelExceptionService::Instance().GetExceptionOrientation();
        record.set_orientation(forced ? *forced : RandomService::Instance().Random(0, 2));
    }
    ItemBase* const item = ItemBuilder::Instance().CreateItemInCell(clickedCell, record);
    if (auto* const special = dynamic_cast<SpecialItem*>(item)) special->PlayItemCreatedAnimation(1);
}

void SpecialItemService::Destroy() {
    _animationSequence.Kill();
    if (const auto merging = std::exchange(_merging, nullptr)) merging->DestroyItems();
}
