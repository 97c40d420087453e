#pragma once

#include "items/ItemBase.h"

/// Breaks under special items and boosters only.
class GnomeItem final : public ItemBase {
public:
    static void Describe(Description<GnomeItem>& d) { d.Base<ItemBase>(); }

protected:
    int Score() const override { return ItemScoreConstants::GnomeItem; }
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;
};
