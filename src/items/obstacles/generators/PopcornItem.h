#pragma once

#include "engine/animation/Tween.h"
#include "items/ItemBase.h"

class Animator;

/// Pops one piece for its goal with every wave of hits. It only breaks, together with all others, when the goal is
/// complete.
class PopcornItem final : public ItemBase {
public:
    static void Describe(Description<PopcornItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    bool CanFall() const override { return false; }
    /// The number of pieces that the goal still asks for.
    int LayerCount() const override;
    bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) override;
    bool PlaneMachineFinalHitCheck(::PlanePriorityData& cellData) override;

    bool IsCollecting = false;  // while it pops it is drawn over the row above

protected:
    int Score() const override { return ItemScoreConstants::Zero; }
    void Execute(const ExecuteBy& executeBy) override;

private:
    void SetCollecting(bool isCollecting);

    Ref<Animator> _animator;
    Tween _stateChange;
};
