#pragma once

class Grid;
class ItemBase;

/// Decides once a frame which item falls into which empty cell and where a new one enters, then moves all that fall.
class FallAndFillManager {
public:
    /// Kept between a new item and the one below it, beyond their size.
    static constexpr float FillGap = 0.5f;

    FallAndFillManager();
    void Update();
    /// An item stops in mid-fall: what was coming down behind it takes the cells above it, and what is left enters the
    /// column again from above.
    void RecalculateFallAndFills(ItemBase& exceptionalItem);

private:
    void CalculateFallAndFills();
    void UpdateItemFalls();

    Grid& _grid;
    bool _enabled;  // a mode may have neither fall nor fill
};
