#include "items/obstacles/layered/OysterItem.h"

#include "app/ui/effects/ParticleController.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/SortingService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(OysterItem);

void OysterItem::Describe(Description<OysterItem>& d) {
    d.Base<LayeredItem>();
    FIELDS(_animator, _lastStateSprites);
}

void OysterItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    LayeredItem::Initialize(itemData, resources);
    SetLayerCount(itemData.layercount());
    ShowLayers();
}

void OysterItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    LayeredItem::InitializeForTutorial(resources);
    SetLayerCount(1);
    ShowLayers();
}

void OysterItem::ShowLayers() {
    _animator->SetInteger("layer", LayerCount());
    _animator->Advance(0);
}

void OysterItem::Execute(const ExecuteBy& executeBy) {
    struct Stage {
        AudioTag sound;
        const char* state;
    };
    static constexpr Stage Stages[] = {{AudioTag::Item_Oyster_Layer_3, "ThirdOpen"},
                                       {AudioTag::Item_Oyster_Layer_2, "SecondOpen"},
                                       {AudioTag::Item_Oyster_Layer_1, "FirstOpen"}};  // by the layers left
    const int left = LayerCount() - 1;
    SetLayerCount(left);
    if (left < 1) return Collect(executeBy);
    if (left > int(std::size(Stages))) return;
    const auto& [sound, state] = Stages[left - 1];
    AudioService::Instance().Play(sound);
    if (ParticleController* const particle = SpawnParticle(LayerParticle)) {
        particle->Object()->SetPosition(Object()->Position() + Vec2(0, 0.25f));
        particle->Play();
    }
    _animator->PlayAt(state, 0);
}

void OysterItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    _animator->PlayAt("ThirdOpen", 0);
    LayeredItem::ExecuteByGloveItem(executeBy);
}

void OysterItem::Collect(const ExecuteBy& executeBy) {
    LevelGoalService& goals = LevelGoalService::Instance();
    const bool isCounted = goals.DecreaseGoal(GoalType, {.delayed = true});
    SetWillBeRemoved(true);
    SetLogicalCell(nullptr);  // the cell is free at once
    ChangeSorting(SortingService::Instance().GetSortingForCollection());
    PlayHitEffect(AudioTag::Item_Oyster_Explode, ExplodeParticle);
    for (const Ref<SceneObject>& shell : _lastStateSprites) shell->SetActive(false);
    std::make_shared<OysterCollectAnimation>(Object(), Sorting.Order)
        ->TryPlayCollectAnimation(
            goals.GetGoalDisplayPosition(GoalType),
            [this, executeBy, isCounted] {
                if (isCounted) LevelGoalService::Instance().DecreaseDelayedCollectCount(GoalType);
                ItemBase::Execute(executeBy);
            },
            [this] { DestroyItem(); });
}

PathCollectAnimation::Flight OysterCollectAnimation::PlanFlight(Vec3 endPosition) const {
    const Vec3 start = Target->Position(), way = endPosition - start;
    SteppedBezierCurve path(start, start + way * 0.2f - Vec2(0, 0.75f * way.Length()), endPosition, StepCount);
    const float length = path.Length();
    path.SpeedDistancePeriods.push_back(
        std::make_shared<SpeedDistancePeriod>(0.f, length, 13.f, 50.f, EaseFunctions::Sinusoidal::In));
    return {std::move(path), 0, 0.725f, length / 31.5f * 1.5f};
}
