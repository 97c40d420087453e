#include "board/fall/BoardEntryMask.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "board/grid/Grid.h"
#include "engine/render/SpriteRenderer.h"
#include "items/ItemBase.h"

REGISTER_COMPONENT(BoardEntryMask);

/// From a cell's position to the inner edge of the frame above it.
static constexpr float FrameEdge = 0.64f;
/// Reaches below the top row, as far as an item that is still entering can.
static constexpr float MaskHeight = 4;

static void AddColumnMask(SceneObject* parent, int column, int topRow) {
    const Asset<Sprite> square = ResourcesService::Instance().GetSquareSprite();
    SceneObject* const object = CreateObject("Column", parent);
    object->SetLocalPosition(Vec3(float(column), float(topRow) + FrameEdge - MaskHeight / 2, 0));
    object->SetLocalScale({1.02f, MaskHeight});  // overlaps its neighbours, so that no seam shows
    auto* const mask = object->AddComponent<SpriteMask>();
    mask->SetSprite(square);
    mask->SetRange(SortingLayerUtils::GameplayLayerId, INT32_MIN, SortingLayerUtils::GameplayCellLayerId, INT32_MAX);
}

BoardEntryMask* BoardEntryMask::Create(const Grid& grid) {
    auto* const self = CreateObject("BoardEntryMask", grid.Container.Get())->AddComponent<BoardEntryMask>();
    self->_topRows = grid.TopCellIndex;
    for (int column = 0; column < grid.Width; ++column)
        AddColumnMask(self->Object(), column, grid.TopCellIndex[size_t(column)]);
    return self;
}

void BoardEntryMask::Add(ItemBase& item, int column) {
    ReleaseArrivedItems();  // the pool may have handed out the same object again within this frame
    Entry entry{&item, _topRows[size_t(column)], {}};
    for (RendererBase* const renderer : item.Object()->GetComponentsBelow<RendererBase>(Inactive::Include)) {
        if (renderer->GetMaskInteraction() != MaskInteraction::None) continue;
        renderer->SetMaskInteraction(MaskInteraction::Inside);
        entry.renderers.emplace_back(renderer);
    }
    _entries.push_back(std::move(entry));
}

void BoardEntryMask::ReleaseArrivedItems() {
    std::erase_if(_entries, [](const Entry& entry) {
        const ItemBase* const item = entry.item.Get();
        if (item && !item->Removed && item->GetLocalPosition().y > float(entry.topRow)) return false;
        for (const Ref<RendererBase>& renderer : entry.renderers)
            if (renderer) renderer->SetMaskInteraction(MaskInteraction::None);
        return true;
    });
}
