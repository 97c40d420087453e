#pragma once

#include "items/combos/ComboItem.h"
#include "items/specials/MagnetTrail.h"

/// A magnet merged with another kind: its rays turn what they reach into items of that kind, which then go off one
/// after another.
class MagnetItemReplacerComboItem : public LaunchedCombo<MagnetItem> {
public:
    static void Describe(Description<MagnetItemReplacerComboItem>& d) { d.Base<MagnetItem>(); }

protected:
    class ComboItemTrail : public Trail {
    public:
        using Trail::Trail;

    protected:
        virtual Data::Level::ItemData ItemToMake() const = 0;
        virtual void Prepare(SpecialItem& item) const {}
        bool CheckCeilItemState() const override { return !_rayReached && Trail::CheckCeilItemState(); }
        void PlaySpecializedEffects() override;

    private:
        void MakeSpecialItem(std::optional<Vec3> fallsFrom);
    };

    void CreateTrails() override;
    void TriggerMagnetEffect() override;
    float LineDelayInterval() const override { return 0.1f; }
    /// Seconds between two items that go off; 0: all in one frame.
    virtual float WaitBetweenComboTrails() const { return 0.1f; }
    void AddExplosionScore() const override { AddPlaneMachineScore(ComboPlaneMachineScore, 0); }
};
