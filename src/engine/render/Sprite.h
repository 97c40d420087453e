#pragma once

#include "engine/assets/Asset.h"
#include "engine/util/Math.h"

/// A picture, or a part of one, with its size in the scene. Sizes are the same in tests without a display.
class Sprite : public AssetObject {
public:
    Vec2 Size() const { return _size; }    // in units, as authored
    Vec2 Pivot() const { return _pivot; }  // from the lower left corner, in units
    float PixelsPerUnit() const { return _pixelsPerUnit; }
    Vec2 TextureSize() const { return _textureSize; }  // pixels
    Rect PixelRect() const { return _pixelRect; }      // in the texture, from its upper left corner
    /// min u, min v, max u, max v; v counts from the texture's upper edge
    Rect UvRect() const {
        return {{_pixelRect.min.x / _textureSize.x, _pixelRect.min.y / _textureSize.y},
                {_pixelRect.max.x / _textureSize.x, _pixelRect.max.y / _textureSize.y}};
    }
    /// Left, top, right, bottom in units: what a sliced renderer never stretches.
    struct Borders {
        float left = 0, top = 0, right = 0, bottom = 0;
    };
    Borders Slices() const { return _slices; }
    /// Where the visible rectangle lies inside the authored size, from the lower left corner, in units.
    Rect VisibleRect() const { return _visible; }
    int Page() const { return _page; }  // index of its atlas page

    /// The visible rectangle as it is drawn: around the pivot, and for its corners (lower left, upper left, upper
    /// right, lower right) where they lie on the texture and inside the authored size, 0 to 65535.
    struct Corner {
        uint16_t x, y;
    };
    struct Quad {
        Vec2 center, half;
        Corner texture[4], place[4];
    };
    const Quad& VisibleQuad() const { return _quad; }

private:
    friend class SpriteLoader;
    friend class Textures;
    Vec2 _size, _pivot, _textureSize{1, 1};
    Rect _pixelRect, _visible;
    Borders _slices;
    Quad _quad{};
    float _pixelsPerUnit = 100;
    int _page = -1;
    std::shared_ptr<class SpritePage> _texture;  // shared by all sprites on the page and freed with the last one
};
