#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/ui/Sorting.h"
#include "app/util/Direction.h"
#include "engine/render/Sprite.h"

class Grid;

/// Draws the floor of a board of any shape and the frame around it. The four cells that meet at a corner point,
/// existing or not, give the name of the tile placed there: upper left, upper right, lower left, lower right, "0001"
/// for a lower right cell alone.
class BorderBuilder : public GamePlayScoped<BorderBuilder> {
public:
    struct BorderTileData {
        Asset<::Sprite> Sprite;
        bool FlipX = false, FlipY = false;
    };

    BorderBuilder();

    virtual void CreateBorder(const Grid& grid);
    void ClearBorder();
    SceneObject* BorderObject() const { return _borderObject.Get(); }
    void SetBorderSortingLayerAndOffset(int sortingLayer, int offset);

    // These create copies of the border for tutorials under the scene's root. The caller destroys them.
    SceneObject* CreateBorderShadow(float alpha, Sorting sorting);
    SceneObject* CreateBorderMask();
    /// Keeps only the tiles around a rectangle of cells. `end` is its last cell, counted from `start`.
    SceneObject* CreateBorderMaskWithRect(GridPoint start, GridPoint end);

    void AddBorder(SceneObject* borderParent, int x, int y, std::string_view code);
    void AddBorderMask(SceneObject* borderParent, int x, int y, std::string_view code);

protected:
    Ref<SceneObject> _borderObject;

private:
    const BorderTileData* FindTile(std::string_view code) const;
    static void AddSprite(SceneObject* parent, Vec2 place, const BorderTileData& tile, Sorting sorting);
    SceneObject* CopyBorder(const char* name) const;

    std::map<std::string, BorderTileData, std::less<>> _borderSprites;
    Sorting _sorting;
};
