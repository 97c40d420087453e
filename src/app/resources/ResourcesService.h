#pragma once

#include "app/resources/AnimationCurvesObject.h"
#include "app/resources/ItemResourcesObject.h"
#include "app/resources/SpriteDictionaryObject.h"
#include "app/scopes/ServiceScope.h"

enum class InventoryType;

class AchievementTrophyObject;
class AudioClip;
class EpisodeTemplateObject;
class Material;

/// Knows the path of every asset that the game loads by name. Sprite dictionaries and item resources stay loaded for
/// the whole run; everything else is looked up on each request. Missing assets are returned as null.
class ResourcesService final : public ApplicationScoped<ResourcesService> {
public:
    ResourcesService();

    Asset<AnimationCurvesObject> AnimationCurves;

    /// Takes a name such as "CubeItem". A failed load is cached as null until it is removed from the cache.
    const Asset<ItemResourcesObject>& LoadItemType(const std::string& itemName);
    void RemoveItemResourceFromDictionary(const std::string& itemName) {
        _itemResourcesObjectDictionary.erase(itemName);
    }

    /// "UI/GamePlay/GoalDisplay"
    template <class T> Template<T> GetTemplate(const std::string& path) const {
        return LoadTemplate<T>("Prefabs/" + path);
    }
    template <class T> Template<T> GetInGameBoosterTemplate(const std::string& boosterName) const {
        return LoadTemplate<T>("Prefabs/InGameBoosters/" + boosterName);
    }
    Template<SceneObject> GetQuestInternalViewTemplate(int questType) const;

    Asset<Sprite> GetSplashSprite() const;
    Asset<Sprite> GetBackgroundSprite(const std::string& suffix) const;
    Asset<Sprite> GetSquareSprite() const;
    Asset<Sprite> GetMaskSprite(const std::string& maskName) const;
    Asset<Sprite> GetMovieThumbnailSprite(int movieIndex, bool locked) const;
    Asset<AudioClip> GetAudioFile(const std::string& path) const;
    Asset<Material> GetMaterial(const std::string& materialName) const;
    Asset<EpisodeTemplateObject> GetEpisodeObject(const std::string& name) const;
    Asset<AchievementTrophyObject> GetAchievementTrophyObject(int achievementType) const;

    Asset<Sprite> GetGoalSprite(int goalType) const;
    Asset<Sprite> GetBorderSprite(const std::string& name) const;
    const Asset<SpriteDictionaryObject>& GetBorderSprites() const { return _borderSpriteDictionary; }
    const Asset<SpriteDictionaryObject>& GetLabyrinthBorderSprites();
    Asset<Sprite> GetShopBoosterSprite(InventoryType inventoryType) const;
    Asset<Sprite> GetShopBundleSprite(int bundleId) const;
    Asset<Sprite> GetTeamBadgeSprite(int badgeId) const;
    Asset<Sprite> GetAvatarSprite(int avatarId) const;
    int GetTeamBadgeSpriteCount() const;
    int GetAvatarSpriteCount() const;

    /// Keyed by the sprites' own names.
    static std::unordered_map<std::string, Asset<Sprite>> GetSpriteNameDictionary(
        const SpriteDictionaryObject& container);

private:
    Asset<SpriteDictionaryObject> _goalSpriteDictionary, _borderSpriteDictionary, _shopSpriteDictionary,
        _teamBadgeSpriteDictionary, _avatarSpriteDictionary, _labyrinthBorderSpriteDictionary;
    std::unordered_map<std::string, Asset<ItemResourcesObject>> _itemResourcesObjectDictionary;
};
