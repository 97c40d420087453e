#pragma once

#include "items/ItemBase.h"

/// Owes one throw for each hit. The generator controller lets it throw, and ends it when the level needs no more.
class GeneratorItem : public ItemBase {
public:
    static void Describe(Description<GeneratorItem>& d) { d.Base<ItemBase>(); }
    GeneratorItem();
    ~GeneratorItem() override;

    using ItemBase::Initialize;
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources,
                    const Data::Level::ItemData& targetItemData);
    bool CanFall() const override { return false; }

    /// The record of what it throws.
    virtual const Data::Level::ItemData& GetTargetItemData() const { return *_targetItemData; }
    virtual bool CanGenerate() const { return _generateCount > 0; }
    /// With no target the throw is lost.
    virtual void Generate(Cell* target);

    bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) override;
    bool PlaneMachineFinalHitCheck(::PlanePriorityData& cellData) override;

protected:
    void Execute(const ExecuteBy& executeBy) override;
    virtual void OnExecute(const ExecuteBy& executeBy) = 0;
    virtual void OnGenerate(Cell& target) = 0;
    virtual void OnCancel() = 0;
    virtual void OnExplode(const ExecuteBy& executeBy) = 0;

private:
    int _generateCount = 0;
    std::unique_ptr<Data::Level::ItemData> _targetItemData;
};
