#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/render/Sprite.h"

struct SpriteDictionaryEntry {
    static void Describe(Description<SpriteDictionaryEntry>& d);
    std::string Key;
    Asset<::Sprite> Sprite;
};

/// Sprites by key: goal icons, borders, avatars...
class SpriteDictionaryObject final : public DataAsset {
public:
    static void Describe(Description<SpriteDictionaryObject>& d);

    std::vector<SpriteDictionaryEntry> SpriteList;

    /// Logs a warning and returns null if the key is unknown.
    Asset<Sprite> GetSprite(const std::string& key) const;
    /// In the order of the list.
    const std::vector<Asset<Sprite>>& GetAllSprites() const { return _allSprites; }

    void OnLoaded() override;

private:
    std::unordered_map<std::string, Asset<Sprite>> _spriteDictionary;
    std::vector<Asset<Sprite>> _allSprites;
};
