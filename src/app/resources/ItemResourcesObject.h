#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/Template.h"
#include "engine/render/Sprite.h"

class ParticleController;

/// What one kind of item is made of. The order of sprites and particles belongs to the kind's class.
class ItemResourcesObject final : public DataAsset {
public:
    static void Describe(Description<ItemResourcesObject>& d);

    Template<SceneObject> ItemTemplate;
    std::vector<Asset<Sprite>> Sprites;
    std::vector<Template<ParticleController>> Particles;

    /// Returns null, without an error, if the index is out of range.
    Asset<Sprite> GetSprite(int index) const {
        return size_t(index) < Sprites.size() ? Sprites[size_t(index)] : nullptr;
    }
    const Template<ParticleController>& GetParticle(int index) const;
};
