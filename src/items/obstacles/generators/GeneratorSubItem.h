#pragma once

#include "app/pool/Pooling.h"
#include "protocol/level/ItemData.pb.h"

/// Something that a generator has thrown. The generator controller moves it every frame until it is removed.
class GeneratorSubItem : public Component, public IPoolable {
public:
    static void Describe(Description<GeneratorSubItem>&) {}

    SceneObject* PooledObject() const override { return Object(); }
    virtual void UpdateAnimation(float delta) = 0;

protected:
    void Initialize(const Data::Level::ItemData& targetItemData);
    /// Leaves the controller at once and returns to the pool after `delay` seconds.
    void Remove(float delay);

    Data::Level::ItemData _targetItemData;  // what it becomes when it lands
};
