/*
 * Gives drawn components their sorting keys and keeps the scene's lists of them current. A
 * Sortable takes a creation number when constructed and caches its world z until its object's
 * place version changes. Groups and renderers join the shared SceneLists in OnEnable and leave in
 * OnDisable, and a renderer swaps a shared material for its own copy on demand.
 */
#include "engine/render/Sorting.h"

#include "engine/render/Material.h"
#include "engine/render/pipeline/SceneLists.h"

REGISTER_COMPONENT(SortingGroup);

SceneLists& SceneLists::Get() {
    // Allocated once and never deleted, so a component disabled while the program exits still
    // finds the lists.
    static auto* lists = new SceneLists();
    return *lists;
}

void Sortable::Describe(Description<Sortable>& d) { FIELDS(_layer, _order); }

Sortable::Sortable() {
    static uint32_t last = 0;
    _creation = ++last;
}

float Sortable::Depth() const {
    const SceneObject* const object = Object();
    const uint32_t version = object->PlaceVersion();
    if (version != _depthVersion) {
        _depthVersion = version;
        _depth = object->Position().z;
    }
    return _depth;
}

void SortingGroup::Describe(Description<SortingGroup>& d) { d.Base<Sortable>(); }
void SortingGroup::OnEnable() { SceneLists::Get().groups.Add(this); }
void SortingGroup::OnDisable() { SceneLists::Get().groups.Remove(this); }

void RendererBase::Describe(Description<RendererBase>& d) {
    d.Base<Sortable>();
    FIELD(_color);
    FIELD(_material).Optional();
    FIELD(_maskInteraction);
}

void RendererBase::SetSharedMaterial(Asset<Material> material) {
    _material = std::move(material);
    _ownsMaterial = false;
}

Material& RendererBase::OwnMaterial() {
    if (!_ownsMaterial) {
        // Without a material the private one starts as a default Material. Later calls skip this
        // and return the same copy until SetSharedMaterial clears the flag.
        const auto copy = _material ? _material->Copy() : std::make_shared<Material>();
        copy->_isPrivate = true;
        _material = Asset<Material>(copy);
        _ownsMaterial = true;
    }
    return *_material;
}

void RendererBase::OnEnable() {
    // A cloned renderer still points to its source's private material.
    if (_material && _material->_isPrivate) OwnMaterial();
    SceneLists::Get().renderers.Add(this);
}
void RendererBase::OnDisable() { SceneLists::Get().renderers.Remove(this); }
