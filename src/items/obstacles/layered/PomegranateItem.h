#pragma once

#include "engine/animation/Tween.h"
#include "items/LayeredItem.h"

class Animator;

/// Loses its skin layer by layer.
class PomegranateItem final : public LayeredItem {
public:
    static void Describe(Description<PomegranateItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

protected:
    void Execute(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;

private:
    void SetSprite();
    Ref<Animator> _animator;
    Tween _burst;  // of the layer just lost
};
