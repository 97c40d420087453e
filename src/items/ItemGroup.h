#pragma once

#include <vector>

namespace Data::Level {
class ItemData;
class ItemRatioData;
}  // namespace Data::Level

/// Weighted records that random items are drawn from. Records under a count-of rule join a draw only while the board
/// holds fewer items of their goal than the rule allows.
class ItemGroup {
public:
    /// `levelColors` are the level's cube colours, used when the group has run empty.
    explicit ItemGroup(std::vector<int> levelColors = {});
    ~ItemGroup();
    ItemGroup(const ItemGroup&) = delete;

    float TotalRatio = 0;  // sum over `ItemRatioList`
    std::vector<Data::Level::ItemRatioData> ItemRatioList;
    std::vector<Data::Level::ItemRatioData> ItemWithCountOfRuleRatioList;

    void AddItemRatio(const Data::Level::ItemData& itemData, float ratio);
    /// Takes out every record of a goal.
    void RemoveItemRatio(int goalType);
    void RecalculateTotalRatio();

    Data::Level::ItemData GetRandomItemData();
    /// Returns the records of both lists.
    std::vector<const Data::Level::ItemData*> GetGroupItems() const;

private:
    Data::Level::ItemData GetSubstitute();

    std::vector<int> _levelColors;
    bool _emptyDrawLogged = false;
};
