#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"

/// The game's sorting layers from back to front. A layer has an id and a value, its place in that list. (In
/// core/Layers.cpp.)
class SortingLayers {
public:
    static int IdOf(std::string_view name);  // 0, the default layer, when unknown
    static int ValueOf(int id);
    static const std::string& NameOf(int id);
    static const std::vector<std::string>& Names();  // in order
};

/// A layer's id as a described field: its name in JSON. Left out, it comes from the nearest "layer" above in the
/// template.
struct SortingLayerId {
    static constexpr int Unset = INT32_MIN;
    int id = Unset;
};
template <> struct detail::Ops<SortingLayerId> {
    static const ValueOps& value;
};

/// Base of everything that is drawn or decides about drawing: sprites, texts, meshes, particles, trails, masks, groups.
/// Drawn by layer, order, z (smaller in front), creation (later in front). Orders are full 32-bit numbers, never
/// clamped.
class Sortable : public Component {
public:
    static void Describe(Description<Sortable>& d);
    Sortable();

    int LayerId() const { return HasLayer() ? _layer.id : 0; }
    bool HasLayer() const { return _layer.id != SortingLayerId::Unset; }
    void SetLayerId(int id) { _layer.id = id; }
    void SetLayer(std::string_view name) { _layer.id = SortingLayers::IdOf(name); }
    int Order() const { return _order; }
    void SetOrder(int order) { _order = order; }
    /// The opposite difference undoes it, also beyond the largest order.
    void ShiftOrder(int difference) { _order = int(unsigned(_order) + unsigned(difference)); }

private:
    friend class Renderer;
    template <class T> friend class CreationList;
    /// The object's world z; smaller is in front.
    float Depth() const;

    SortingLayerId _layer;
    int _order = 0;
    uint32_t _creation;
    mutable uint32_t _depthVersion = 0;  // the transform version at which `_depth` was read
    mutable float _depth = 0;
};

/// Draws its subtree as one unit at its own layer and order; also where a design says "canvas".
class SortingGroup : public Sortable {
public:
    static void Describe(Description<SortingGroup>& d);
    void OnEnable() override;
    void OnDisable() override;
};

NAMED_ENUM(MaskInteraction, None, Inside, Outside);

/// Base of components that draw; has a colour, a material and bounds.
class RendererBase : public Sortable {
public:
    static void Describe(Description<RendererBase>& d);

    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha) { _color.a = alpha; }

    MaskInteraction GetMaskInteraction() const { return _maskInteraction; }
    void SetMaskInteraction(MaskInteraction interaction) { _maskInteraction = interaction; }

    /// Shared by all who use it: changing it changes them all.
    Asset<class Material> SharedMaterial() const { return _material; }
    void SetSharedMaterial(Asset<Material> material);
    /// A private copy, made on first use.
    Material& OwnMaterial();

    /// In world space.
    virtual Rect Bounds() const = 0;

    void OnEnable() override;
    void OnDisable() override;

protected:
    friend class Renderer;
    friend class DrawList;
    /// Adds what is to be drawn this frame.
    virtual void Draw(class DrawList& list) = 0;

    Asset<Material> _material;
    Color _color;
    MaskInteraction _maskInteraction = MaskInteraction::None;
    bool _ownsMaterial = false;  // `_material` is this renderer's private copy
};
