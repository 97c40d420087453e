/*
 * Builds the frame of the board from one tile per corner point, and the floor from one sprite per
 * cell. The constructor fills a dictionary of tiles by code, and `CreateBorder` looks up each
 * point's code in it. The shadow and the masks are made by cloning the finished border, so
 * `CreateBorder` must have run before them.
 */
#include "board/grid/BorderBuilder.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "engine/render/SpriteRenderer.h"

/// The offset from a corner point's index to its tile's position.
static constexpr Vec2 Pivot{-0.5f, -0.4f};

BorderBuilder::BorderBuilder() : _sorting(SortingService::Instance().GetSortingForBorder()) {
    if (const auto& sprites = ResourcesService::Instance().GetBorderSprites())
        for (const SpriteDictionaryEntry& entry : sprites->SpriteList) _borderSprites[entry.Key] = {entry.Sprite};

    struct Mirrored {
        const char *code, *source;
        bool flipX, flipY;
    };
    // Flipping horizontally swaps the characters within each half of the code, and flipping
    // vertically swaps the halves. So "0111" becomes "1011" with the first, "1101" with the second
    // and "1110" with both.
    constexpr Mirrored mirrored[] = {
        {"0010", "0001", true, false}, {"0100", "0001", false, true}, {"1000", "0001", true, true},
        {"1100", "0011", false, true}, {"1001", "0110", true, false}, {"1011", "0111", true, false},
        {"1101", "0111", false, true}, {"1110", "0111", true, true},  {"0101", "1010", true, false},
    };
    // A source without a sprite leaves its mirrored codes undefined. The pointer stays valid
    // during the insertion because a `std::map` doesn't move its entries.
    for (const auto& [code, source, flipX, flipY] : mirrored)
        if (const BorderTileData* const tile = FindTile(source)) _borderSprites[code] = {tile->Sprite, flipX, flipY};
}

const BorderBuilder::BorderTileData* BorderBuilder::FindTile(std::string_view code) const {
    const auto found = _borderSprites.find(code);
    return found == _borderSprites.end() ? nullptr : &found->second;
}

void BorderBuilder::CreateBorder(const Grid& grid) {
    _borderObject = CreateObject("Border", Level::Instance().LevelContainer.Get());
    _borderObject->SetLocalPosition(grid.Container->LocalPosition());
    // Corner points outnumber cells by one in each direction, hence `<=`: a board of 3 by 2 cells
    // has 4 by 3 points.
    for (int x = 0; x <= grid.Width; ++x)
        for (int y = 0; y <= grid.Height; ++y) {
            std::string code;
            // Point {x, y} is the lower left corner of cell {x, y}. Points on the edge also ask
            // about cells outside the board, at -1 or at the width or height. At {0, 0} of a full
            // board the code is "0100".
            for (const GridPoint cell : {GridPoint{x - 1, y}, {x, y}, {x - 1, y - 1}, {x, y - 1}})
                code += grid.CellExist(cell) ? '1' : '0';
            AddBorder(_borderObject.Get(), x, y, code);
        }
    // The extra half moves the sprite from the cell's corner to its middle, (0, 0.1) for cell {0,
    // 0}. The floor is ordered one above the frame.
    if (const BorderTileData* const tile = FindTile("Cell"))
        for (const Cell* cell : grid.ExistingCells)
            AddSprite(_borderObject.Get(), cell->Coordinate.ToVec2() + Pivot + Vec2(0.5f, 0.5f), *tile,
                      {_sorting.LayerId, _sorting.Order + 1});
}

void BorderBuilder::ClearBorder() { ::Destroy(_borderObject.Get()); }

void BorderBuilder::AddSprite(SceneObject* parent, Vec2 place, const BorderTileData& tile, Sorting sorting) {
    SceneObject* const object = CreateObject("BorderSprite", parent);
    object->SetLocalPosition(Vec3(place));
    auto* const renderer = object->AddComponent<SpriteRenderer>();
    renderer->SetSprite(tile.Sprite);
    renderer->SetFlipX(tile.FlipX);
    renderer->SetFlipY(tile.FlipY);
    renderer->SetLayerId(sorting.LayerId);
    renderer->SetOrder(sorting.Order);
}

void BorderBuilder::AddBorder(SceneObject* borderParent, int x, int y, std::string_view code) {
    // A code without a tile draws nothing.
    if (const BorderTileData* const tile = FindTile(code))
        AddSprite(borderParent, GridPoint{x, y}.ToVec2() + Pivot, *tile, _sorting);
}

static void AddMask(SceneObject& object, const Asset<Sprite>& sprite, bool flipX, bool flipY) {
    // The mask receives only the sprite, so a flip has to be expressed as a negative scale.
    object.SetLocalScale(Vec2(flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f));
    object.AddComponent<SpriteMask>()->SetSprite(sprite);
}

void BorderBuilder::AddBorderMask(SceneObject* borderParent, int x, int y, std::string_view code) {
    const BorderTileData* const tile = FindTile(code);
    if (!tile) return;
    SceneObject* const object = CreateObject("BorderMask", borderParent);
    object->SetLocalPosition(Vec3(GridPoint{x, y}.ToVec2() + Pivot));
    AddMask(*object, tile->Sprite, tile->FlipX, tile->FlipY);
}

void BorderBuilder::SetBorderSortingLayerAndOffset(int sortingLayer, int offset) {
    if (!_borderObject) return;
    for (SpriteRenderer* renderer : _borderObject->GetComponentsBelow<SpriteRenderer>(Inactive::Include)) {
        renderer->SetLayerId(sortingLayer);
        // The order is shifted, not set, which keeps the floor one above the frame. Repeated calls
        // add up, and the opposite offset restores the order.
        renderer->ShiftOrder(offset);
    }
}

// ---- copies ----

SceneObject* BorderBuilder::CopyBorder(const char* name) const {
    // The clone starts under the border's own parent and is then moved with its world placement
    // kept, so it lies exactly over the original.
    SceneObject* const copy = ClonePicture(_borderObject.Get(), _borderObject->Parent());
    copy->SetParent(Scope()->ScopeObject(), Keep::World);
    copy->SetName(name);
    return copy;
}

SceneObject* BorderBuilder::CreateBorderShadow(float alpha, Sorting sorting) {
    SceneObject* const shadow = CopyBorder("BorderShadow");
    for (SpriteRenderer* renderer : shadow->GetComponentsBelow<SpriteRenderer>(Inactive::Include)) {
        renderer->SetColor({0.2f, 0.2f, 0.2f, alpha});
        renderer->SetLayerId(sorting.LayerId);
        // Frame and floor get the same order here, unlike in the border itself.
        renderer->SetOrder(sorting.Order);
        renderer->SetMaskInteraction(MaskInteraction::Outside);
    }
    return shadow;
}

static void TurnIntoMask(SpriteRenderer& renderer) {
    // The sprite and flips are read from the renderer, so it can be destroyed only afterwards.
    AddMask(*renderer.Object(), renderer.GetSprite(), renderer.IsFlippedX(), renderer.IsFlippedY());
    Destroy(&renderer);
}

SceneObject* BorderBuilder::CreateBorderMask() {
    SceneObject* const mask = CopyBorder("BorderMask");
    for (SpriteRenderer* renderer : mask->GetComponentsBelow<SpriteRenderer>(Inactive::Include))
        TurnIntoMask(*renderer);
    return mask;
}

SceneObject* BorderBuilder::CreateBorderMaskWithRect(GridPoint start, GridPoint end) {
    SceneObject* const mask = CopyBorder("BorderMask");
    for (SpriteRenderer* renderer : mask->GetComponentsBelow<SpriteRenderer>(Inactive::Include)) {
        // Undoes the placement done by `AddBorder`. With start {2, 1}, a tile at (3.5, 1.6)
        // belongs to point {4, 2}, which is {2, 1} counted from the start.
        const Vec2 fromStart = renderer->Object()->LocalPosition().XY() - Pivot - start.ToVec2();
        // Rounded because float arithmetic may leave 1.9999 where 2 is meant, which a plain cast
        // would turn into 1.
        const GridPoint corner{int(std::lround(fromStart.x)), int(std::lround(fromStart.y))};
        if (corner.x >= 0 && corner.x <= end.x && corner.y >= 0 && corner.y <= end.y)
            TurnIntoMask(*renderer);
        else
            ::Destroy(renderer->Object());
    }
    return mask;
}
