#include "items/obstacles/layered/JarItem.h"

#include "app/pool/Remembered.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/grid/SortingService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"

REGISTER_COMPONENT(JarItem);

void JarItem::Describe(Description<JarItem>& d) {
    d.Base<LayeredItem>();
    FIELDS(_animator, _secondLayer, _firstLayerParent);
}

void JarItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    LayeredItem::Initialize(itemData, resources);
    SetLayerCount(2);
}

bool JarItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    const Cell* const cell = PhysicalCell();
    return cell && cell->Exist && LayeredItem::IsExecutionConditionsMet(executeBy);
}

void JarItem::Execute(const ExecuteBy& executeBy) {
    if (LayerCount() == 2) {
        SetLayerCount(1);
        ItemFall->StopFallAndStickToCell();
        PlayHitEffect(AudioTag::Item_Jar_Explode, GlassParticle);
        _animator->Object()->SetLocalPosition(Vec2(0, 0.1f));
        _animator->PlayAt("LayerExplode", 0);
        return;
    }
    Removed = true;  // ignores further hits
    AudioService::Instance().Play(AudioTag::Item_Jar_Jam_Explode);
    LevelGoalService::Scope()->CreateTask(Splash(executeBy));
}

Routine JarItem::Splash(ExecuteBy executeBy) {
    const auto logicLock =
        StateService::Instance().LogicLock.Hold();  // the move is not over before the jam has counted
    const Remembered<JarItem> self = this;
    _animator->PlayAt("JarItemExplode", 0);
    ::Sorting above = SortingService::Instance().GetSortingForUpperCell(*this);
    above.Order += int(_spriteRenderers.size());
    ChangeSorting(above);
    co_await Seconds(1 / 60.f);
    if (!self.Get()) co_return;
    PlayParticle(SplashParticle);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    LayeredItem::Execute(executeBy);
}

void JarItem::DestroyItem() { PoolingExtensions::Recycle(*this); }

void JarItem::OnRecycle() {
    LayeredItem::OnRecycle();
    _animator->PlayAt("Idle", 0);  // a pending break animation would otherwise play at the next use
    _animator->Object()->SetLocalPosition(Vec3());
    _firstLayerParent->SetActive(false);
    _secondLayer->SetActive(true);
}
