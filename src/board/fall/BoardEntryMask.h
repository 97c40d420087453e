#pragma once

#include <vector>

#include "app/pool/Remembered.h"
#include "engine/core/SceneObject.h"

class Grid;
class ItemBase;
class RendererBase;

/// Hides new items on their way from the fill point to the board, so that they slide in at the top edge of their
/// column. Only their drawing changes. Lives below the grid's container.
class BoardEntryMask final : public Component {
public:
    static void Describe(Description<BoardEntryMask>&) {}
    static BoardEntryMask* Create(const Grid& grid);

    /// Cuts the item off at the board's edge until it is fully on the board or removed.
    void Add(ItemBase& item, int column);

    void LateUpdate() override { ReleaseArrivedItems(); }

private:
    struct Entry {
        Remembered<ItemBase> item;
        int topRow = 0;
        std::vector<Ref<RendererBase>> renderers;
    };
    void ReleaseArrivedItems();

    std::vector<int> _topRows;  // by column
    std::vector<Entry> _entries;
};
