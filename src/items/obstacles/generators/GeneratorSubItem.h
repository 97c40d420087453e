#pragma once

#include "app/NotBuiltYet.h"
#include "app/pool/Pooling.h"

/// What a generator has thrown, on its way.
class GeneratorSubItem : public Component, public IPoolable {
public:
    static void Describe(Description<GeneratorSubItem>&) { NOT_BUILT_YET("items that generators throw"); }
    SceneObject* PooledObject() const override { return Object(); }
    virtual void UpdateAnimation(float delta) {}
};
