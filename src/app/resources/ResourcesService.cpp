#include "app/resources/ResourcesService.h"

#include "app/camera/CameraService.h"
#include "app/resources/AchievementTrophyObject.h"
#include "app/resources/EpisodeTemplateObject.h"
#include "engine/audio/Audio.h"
#include "engine/render/Material.h"
#include "engine/util/Format.h"

static Asset<SpriteDictionaryObject> LoadDictionary(const char* name) {
    return Load<SpriteDictionaryObject>(std::string("ScriptableObjects/") + name);
}
static Asset<Sprite> SpriteOf(const Asset<SpriteDictionaryObject>& dictionary, const std::string& key) {
    return dictionary ? dictionary->GetSprite(key) : nullptr;
}
static int CountOf(const Asset<SpriteDictionaryObject>& dictionary) {
    return dictionary ? int(dictionary->GetAllSprites().size()) : 0;
}

ResourcesService::ResourcesService()
    : AnimationCurves(Load<AnimationCurvesObject>("Animations/AnimationCurves/AnimationCurves")),
      _goalSpriteDictionary(LoadDictionary("GoalSpriteDictionary")),
      _borderSpriteDictionary(LoadDictionary("BorderSpriteDictionary")),
      _shopSpriteDictionary(LoadDictionary("ShopSpriteDictionary")),
      _teamBadgeSpriteDictionary(LoadDictionary("TeamBadgeSpriteDictionary")),
      _avatarSpriteDictionary(LoadDictionary("AvatarSpriteDictionary")) {}

const Asset<ItemResourcesObject>& ResourcesService::LoadItemType(const std::string& itemName) {
    const auto [entry, isNew] = _itemResourcesObjectDictionary.try_emplace(itemName);
    if (isNew) entry->second = Load<ItemResourcesObject>("ItemResources/" + itemName + "Resources");
    return entry->second;
}

Template<SceneObject> ResourcesService::GetQuestInternalViewTemplate(int questType) const {
    return GetTemplate<SceneObject>("UI/TeamQuest/Quests/QuestView" + std::to_string(questType));
}

Asset<Sprite> ResourcesService::GetSplashSprite() const {
    const bool isWide = CameraService::Instance().Ratio == AspectRatio::Ratio3x4;
    return Load<Sprite>(isWide ? "Sprites/Backgrounds/SplashScreen3x4" : "Sprites/Backgrounds/SplashScreen");
}
Asset<Sprite> ResourcesService::GetBackgroundSprite(const std::string& suffix) const {
    return Load<Sprite>("Sprites/Backgrounds/Game" + suffix);
}
Asset<Sprite> ResourcesService::GetSquareSprite() const { return Load<Sprite>("Sprites/PrimitiveShapes/square"); }
Asset<Sprite> ResourcesService::GetMaskSprite(const std::string& maskName) const {
    return Load<Sprite>("Sprites/Mask/" + maskName);
}
Asset<Sprite> ResourcesService::GetMovieThumbnailSprite(int movieIndex, bool locked) const {
    return Load<Sprite>(Format(
        locked ? "Sprites/EpisodeThumbnails/movie{0}_locked" : "Sprites/EpisodeThumbnails/movie{0}", movieIndex));
}
Asset<AudioClip> ResourcesService::GetAudioFile(const std::string& path) const {
    return Load<AudioClip>("Audio/" + path);
}
Asset<Material> ResourcesService::GetMaterial(const std::string& materialName) const {
    return Load<Material>("Materials/" + materialName);
}
Asset<EpisodeTemplateObject> ResourcesService::GetEpisodeObject(const std::string& name) const {
    return Load<EpisodeTemplateObject>("ScriptableObjects/Episodes/" + name);
}
Asset<AchievementTrophyObject> ResourcesService::GetAchievementTrophyObject(int achievementType) const {
    return Load<AchievementTrophyObject>("ScriptableObjects/Achievements/Achievement" +
                                         std::to_string(achievementType));
}

Asset<Sprite> ResourcesService::GetGoalSprite(int goalType) const {
    return SpriteOf(_goalSpriteDictionary, std::to_string(goalType));
}
Asset<Sprite> ResourcesService::GetBorderSprite(const std::string& name) const {
    return SpriteOf(_borderSpriteDictionary, name);
}
const Asset<SpriteDictionaryObject>& ResourcesService::GetLabyrinthBorderSprites() {
    if (!_labyrinthBorderSpriteDictionary)
        _labyrinthBorderSpriteDictionary = LoadDictionary("LabyrinthBorderSpriteDictionary");
    return _labyrinthBorderSpriteDictionary;
}
Asset<Sprite> ResourcesService::GetShopBoosterSprite(InventoryType inventoryType) const {
    return SpriteOf(_shopSpriteDictionary, "booster_" + std::to_string(int(inventoryType)));
}
Asset<Sprite> ResourcesService::GetShopBundleSprite(int bundleId) const {
    return SpriteOf(_shopSpriteDictionary, "Gold_" + std::to_string(bundleId));
}
Asset<Sprite> ResourcesService::GetTeamBadgeSprite(int badgeId) const {
    return SpriteOf(_teamBadgeSpriteDictionary, std::to_string(badgeId));
}
Asset<Sprite> ResourcesService::GetAvatarSprite(int avatarId) const {
    return SpriteOf(_avatarSpriteDictionary, std::to_string(avatarId));
}
int ResourcesService::GetTeamBadgeSpriteCount() const { return CountOf(_teamBadgeSpriteDictionary); }
int ResourcesService::GetAvatarSpriteCount() const { return CountOf(_avatarSpriteDictionary); }

std::unordered_map<std::string, Asset<Sprite>> ResourcesService::GetSpriteNameDictionary(
    const SpriteDictionaryObject& container) {
    std::unordered_map<std::string, Asset<Sprite>> sprites;
    for (const Asset<Sprite>& sprite : container.GetAllSprites())
        if (sprite) sprites.emplace(sprite->Name(), sprite);
    return sprites;
}
