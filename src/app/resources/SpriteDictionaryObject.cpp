#include "app/resources/SpriteDictionaryObject.h"

#include "app/log/LogManager.h"
#include "engine/util/Format.h"

REGISTER_DATA_ASSET(SpriteDictionaryObject);

void SpriteDictionaryEntry::Describe(Description<SpriteDictionaryEntry>& d) { FIELDS(Key, Sprite); }

void SpriteDictionaryObject::Describe(Description<SpriteDictionaryObject>& d) { FIELD(SpriteList); }

void SpriteDictionaryObject::OnLoaded() {
    _spriteDictionary.clear();
    _allSprites.clear();
    for (const SpriteDictionaryEntry& entry : SpriteList) {
        if (!_spriteDictionary.emplace(entry.Key, entry.Sprite).second)
            LogManager::LogError(LogTag::Service, Format("Sprite key {0} exists twice in {1}", entry.Key, Name()));
        _allSprites.push_back(entry.Sprite);
    }
}

Asset<Sprite> SpriteDictionaryObject::GetSprite(const std::string& key) const {
    if (const auto found = _spriteDictionary.find(key); found != _spriteDictionary.end()) return found->second;
    LogManager::LogWarning(LogTag::Service, "Sprite with key " + key + " does not exist in " + std::string(Name()) +
                                                " sprite dictionary!");
    return nullptr;
}
