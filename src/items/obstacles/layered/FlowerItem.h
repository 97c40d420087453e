#pragma once

#include "items/LayeredItem.h"

class Animator;

/// Closed it takes a hit to open, open it takes another to be collected. It closes again after the next move.
class FlowerItem final : public LayeredItem {
public:
    static void Describe(Description<FlowerItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;

    /// True if the current move opened it, so it stays open after this move.
    bool IsNewlyOpenedByMove = false;
    void PlayOpenAnimation();
    void PlayCloseAnimation();
    void PlayFallAnimation();

protected:
    std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation() override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    static constexpr int Open = 1, Closed = 2;  // layers

    Ref<Animator> _animator;
    std::vector<Ref<SpriteRenderer>> _leafSprites;  // over the cell above
};
