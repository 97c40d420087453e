#pragma once

#include "engine/core/SceneObject.h"

class Animator;
class SpriteRenderer;

/// The piece of a set that one task reveals: its object and everything below.
class SetItem : public Component {
public:
    static void Describe(Description<SetItem>& d);

    // All three may be null.
    Ref<::Animator> Animator;
    Ref<SceneObject> AppearancePoint;  // where the reveal effect bursts
    Ref<SceneObject> ActionButtonPoint;

    virtual void SetActive(bool active) { Object()->SetActive(active); }
    virtual std::vector<SpriteRenderer*> GetRenderers(Inactive inactive = Inactive::Skip) const;
    /// The objects that make up the item.
    virtual std::vector<SceneObject*> GetParts() const { return {Object()}; }

    SceneObject* GetEffectParent() const { return AppearancePoint ? AppearancePoint.Get() : Object(); }
    /// In the world.
    Vec3 GetButtonPosition() const;
};

/// An item of several objects, which may lie anywhere in the episode. Its own object stays active.
class DistributedGameObjectSetItem final : public SetItem {
public:
    static void Describe(Description<DistributedGameObjectSetItem>& d);

    std::vector<Ref<SceneObject>> GameObjects;

    void SetActive(bool active) override;
    std::vector<SceneObject*> GetParts() const override;
};

/// An item of single sprites, such as parts of another item's figure. Only the renderers are switched.
class DistributedSpriteSetItem final : public SetItem {
public:
    static void Describe(Description<DistributedSpriteSetItem>& d);

    std::vector<Ref<SpriteRenderer>> SpriteRenderers;

    void SetActive(bool active) override;
    std::vector<SpriteRenderer*> GetRenderers(Inactive inactive = Inactive::Skip) const override;
    std::vector<SceneObject*> GetParts() const override { return {}; }
};
