#pragma once

#include "engine/animation/Curve.h"
#include "engine/render/Sorting.h"
#include "engine/render/Sprite.h"

NAMED_ENUM(DrawMode, Simple, Sliced, Tiled);

class SpriteRenderer : public RendererBase {
public:
    static void Describe(Description<SpriteRenderer>& d);

    const Asset<Sprite>& GetSprite() const { return _sprite; }
    void SetSprite(Asset<Sprite> sprite) { _sprite = std::move(sprite); }

    DrawMode GetDrawMode() const { return _drawMode; }
    void SetDrawMode(DrawMode mode) { _drawMode = mode; }
    /// The size in units before scaling. Only sliced and tiled renderers have their own; simple ones return the
    /// sprite's.
    Vec2 Size() const;
    void SetSize(Vec2 size) { _size = size; }

    bool IsFlippedX() const { return _flipX; }
    bool IsFlippedY() const { return _flipY; }
    void SetFlipX(bool flip) { _flipX = flip; }
    void SetFlipY(bool flip) { _flipY = flip; }

    Rect Bounds() const override;
    Rect LocalBounds() const;

protected:
    void Draw(DrawList& list) override;

private:
    Asset<Sprite> _sprite;
    Vec2 _size;
    DrawMode _drawMode = DrawMode::Simple;
    bool _flipX = false, _flipY = false;
};

/// Cuts renderers that interact with masks by its sprite's alpha; masks unite. Without a range it acts on all of them,
/// else on those between its back and front, both included (what lies in a sorting group of its own stands where the
/// group does). Give masked content a contiguous range of orders: masked and plain sprites in turn cost a draw call
/// each.
class SpriteMask : public Sortable {
public:
    static void Describe(Description<SpriteMask>& d);

    const Asset<Sprite>& GetSprite() const { return _sprite; }
    void SetSprite(Asset<Sprite> sprite) { _sprite = std::move(sprite); }
    void SetCutoff(float alpha) { _cutoff = alpha; }

    void SetRange(int backLayerId, int backOrder, int frontLayerId, int frontOrder);
    void ClearRange() { _hasRange = false; }
    bool HasRange() const { return _hasRange; }
    // Setting one end of the range never clamps the other.
    int BackOrder() const { return _backOrder; }
    int FrontOrder() const { return _frontOrder; }
    // These default to the mask's own layer.
    int BackLayerId() const { return _backLayer.id == SortingLayerId::Unset ? LayerId() : _backLayer.id; }
    int FrontLayerId() const { return _frontLayer.id == SortingLayerId::Unset ? LayerId() : _frontLayer.id; }
    void SetBackOrder(int order) { _backOrder = order; }
    void SetFrontOrder(int order) { _frontOrder = order; }
    void SetBackLayerId(int id) { _backLayer.id = id; }
    void SetFrontLayerId(int id) { _frontLayer.id = id; }

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Renderer;
    void Draw(DrawList& list) const;

    Asset<Sprite> _sprite;
    Vec2 _size;  // sliced when not zero
    float _cutoff = 0.2f;
    bool _hasRange = false;
    SortingLayerId _backLayer, _frontLayer;
    int _backOrder = 0, _frontOrder = 0;
};

/// A unit quad with a material.
class MeshRenderer : public RendererBase {
public:
    static void Describe(Description<MeshRenderer>& d);
    Rect Bounds() const override;

protected:
    void Draw(DrawList& list) override;
};

class TrailRenderer : public RendererBase {
public:
    static void Describe(Description<TrailRenderer>& d);

    void SetLifetime(float seconds) { _lifetime = seconds; }
    float Lifetime() const { return _lifetime; }
    void SetWidth(float width) { _width = width; }
    void SetEmitting(bool emitting) { _emitting = emitting; }
    /// Drops what is drawn; call it after moving a pooled object.
    void Clear() { _points.clear(); }

    Rect Bounds() const override;
    void LateUpdate() override;
    void OnDisable() override;

protected:
    void Draw(DrawList& list) override;

private:
    struct Point {
        Vec2 place;
        double time;
    };
    Asset<Sprite> _sprite;  // stretched along the trail; null draws a plain colour
    float _lifetime = 0.5f, _width = 0.2f;
    Curve _widthOverLength;
    Gradient _colorOverLength;
    bool _emitting = true;
    std::vector<Point> _points;
};
