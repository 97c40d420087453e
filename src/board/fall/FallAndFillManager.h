#pragma once

class ItemBase;

/// Decides each frame which item falls into which empty cell and where new items enter, then moves all falling items.
class FallAndFillManager {
public:
    /// The extra gap between a new item and the one below it.
    static constexpr float FillGap = 0.5f;

    FallAndFillManager();
    void Update();
    /// Called when an item stops in mid-fall. The items falling behind it take the cells above it, and the rest
    /// re-enter the column from the top.
    void RecalculateFallAndFills(ItemBase& exceptionalItem);

private:
    void CalculateFallAndFills();
    void UpdateItemFalls();

    bool _enabled;  // false in modes without falling and refilling
};
