/*
 * Creates objects at a position relative to their parent, and builds an object's path by recursing
 * up to its root.
 */
#pragma once

#include "engine/core/SceneObject.h"

class SceneObjectExtensions {
public:
    static SceneObject* CreateSceneObject(std::string name, SceneObject* parent, Vec3 localPosition) {
        SceneObject* const object = CreateObject(std::move(name), parent);
        object->SetLocalPosition(localPosition);
        return object;
    }
    /// "Root/Child/Object"
    static std::string GetPath(const SceneObject& object) {
        return object.Parent() ? GetPath(*object.Parent()) + "/" + object.Name() : object.Name();
    }
};
