#pragma once

#include "items/ItemBase.h"

/// Breaks with any hit and throws ivy onto its own cell and the eight around it.
class IvyBasketItem final : public ItemBase {
public:
    static void Describe(Description<IvyBasketItem>& d) { d.Base<ItemBase>(); }
    bool CanFall() const override { return false; }

protected:
    void Execute(const ExecuteBy& executeBy) override;
};

/// Breaks with any hit and spills bubbles onto its own cell and the eight around it.
class SoapItem final : public ItemBase {
public:
    static void Describe(Description<SoapItem>& d) { d.Base<ItemBase>(); }

protected:
    void Execute(const ExecuteBy& executeBy) override;
};
