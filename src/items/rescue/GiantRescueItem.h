#pragma once

#include "items/giants/GiantItem.h"

class RescueLevelGoal;

/// An item of one by two cells that nothing can damage. When it rests uncovered at the bottom of its column, it flies
/// to the next goal slot of the rescue scene. If there is no slot for it, it only scores.
class GiantRescueItem : public RectangularGiantItem {
public:
    static void Describe(Description<GiantRescueItem>& d) { d.Base<RectangularGiantItem>(); }

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    bool CanBeUsedHammerBooster() const override { return false; }

protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }

    /// Starts the flight, which must end with `Arrive`.
    virtual void PlayCollectSequence(RescueLevelGoal& goal) = 0;
    /// Reports the progress and removes the item.
    void Arrive(RescueLevelGoal* goal);

private:
    void CheckCollectionCondition();
    void ScoreAndRemove() { Execute(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated)); }
};
