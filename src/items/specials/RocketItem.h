#pragma once

#include "items/specials/SpecialItem.h"

class RocketItemAnimationController;

/// Clears its row or its column.
class RocketItem final : public SpecialItem {
public:
    enum Orientation : int { Vertical, Horizontal, ToBeDetermined };  // stored in level files

    static void Describe(Description<RocketItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

    void SetOrientation(int orientation);
    int GetOrientation() const { return _orientation; }
    /// Chooses the orientation of a rocket that is about to be placed on `target` as a booster.
    int SetOrientationAsBoosterItem(const Cell& target);
    std::string GetOrientationName() const;

    bool CanBeInsideCellItem(int itemType) const override;
    void OnItemSetToCell() override;
    void PlayItemCreatedAnimation(float duration) override;
    void PlayCreationAnimation() override;
    void PlayCreatedFromMagnetAnimation() override;
    void OnRecycle() override;

protected:
    int Score() const override { return ItemScoreConstants::RocketItem; }
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    Ref<RocketItemAnimationController> _animationController;
    int _orientation = Vertical;
};
