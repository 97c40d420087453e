#pragma once

#include "engine/assets/SpriteAtlas.h"
#include "engine/render/Sprite.h"

/// Makes sprites from the built atlas's index; needs no graphics.
class SpriteLoader {
public:
    /// Returns the atlas of the packaged folder.
    static const SpriteAtlas& Atlas();
    static std::shared_ptr<AssetObject> Load(const std::string& path);
};
