/*
 * Keeps a cache of loaded assets, keyed by type and path, and a table with one loader per type. A
 * load looks in the cache first, then runs the loader, stores the result and calls `OnLoaded` on
 * described assets. The cache holds a reference of its own, so an asset outlives its last handle
 * until `UnloadUnused` or `Clear` drops it.
 */
#include "engine/assets/Asset.h"

#include "engine/assets/TemplateLoader.h"
#include "engine/core/LoadContext.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/util/Json.h"

namespace {

struct Key {
    std::type_index kind;
    std::string path;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const { return std::hash<std::string>()(key.path) ^ key.kind.hash_code(); }
};
std::unordered_map<Key, std::shared_ptr<AssetObject>, KeyHash>& Loaded() {
    static auto* map = new std::unordered_map<Key, std::shared_ptr<AssetObject>, KeyHash>();
    return *map;
}
// Made on first use, because static objects in other files may register kinds before the statics
// of this file exist.
std::unordered_map<std::type_index, AssetStore::Loader>& Loaders() {
    static auto* map = new std::unordered_map<std::type_index, AssetStore::Loader>();
    return *map;
}
const EngineReset clearAssets([] { AssetStore::Clear(); });

std::shared_ptr<AssetObject> LoadPlainText(const std::string& path) {
    for (const char* ending : {"", ".txt", ".json"})
        if (auto content = Files::Read(Files::PackagedFolder() + "/" + path + ending)) {
            auto asset = std::make_shared<PlainText>();
            asset->text = std::move(*content);
            return asset;
        }
    return nullptr;
}

std::shared_ptr<AssetObject> LoadDescribed(const std::string& path) {
    std::vector<std::string> problems;
    auto asset = LoadDataAssetFile(path, problems, nullptr);
    for (const std::string& problem : problems) EngineLog::ErrorOnce(problem);
    return asset;
}

struct Registration {
    Registration() {
        AssetStore::RegisterKind(typeid(PlainText), LoadPlainText);
        AssetStore::RegisterKind(typeid(DataAsset), LoadDescribed);
    }
} const registration;

}  // namespace

void AssetStore::RegisterKind(std::type_index kind, Loader loader) { Loaders()[kind] = loader; }

std::shared_ptr<AssetObject> AssetStore::Load(std::string_view path, std::type_index kind) {
    Key key{kind, std::string(path)};
    if (const auto found = Loaded().find(key); found != Loaded().end()) return found->second;
    const auto loader = Loaders().find(kind);
    if (loader == Loaders().end() || path.empty()) return nullptr;
    static std::vector<Key> loading;  // detects assets that refer to themselves
    // If A loads B and B loads A, the inner request for A finds its key here and gets null, and
    // the recursion ends.
    if (std::find(loading.begin(), loading.end(), key) != loading.end()) {
        EngineLog::ErrorOnce(key.path + ": refers to itself");
        return nullptr;
    }
    loading.push_back(key);
    std::shared_ptr<AssetObject> asset;
    Guarded("asset loader", nullptr, [&] { asset = loader->second(key.path); });
    loading.pop_back();
    if (!asset) return nullptr;
    asset->_path = key.path;
    // Stored before `OnLoaded` runs, so a hook that loads its own path gets this object instead of
    // starting a second load. A failed load stores nothing and is tried again on the next call.
    Loaded().emplace(std::move(key), asset);
    if (auto* described = dynamic_cast<DataAsset*>(asset.get()))
        Guarded("OnLoaded", nullptr, [&] { described->OnLoaded(); });
    return asset;
}

void AssetStore::UnloadUnused() {
    for (size_t before = 0; before != Loaded().size();) {  // freeing an asset may release others
        before = Loaded().size();
        // A count of 1 means that only this map holds the asset. If A holds B, B may survive the
        // pass that frees A and go in the next one.
        std::erase_if(Loaded(), [](const auto& entry) { return entry.second.use_count() == 1; });
        UnloadUnusedTemplates();
    }
}
void AssetStore::Clear() {
    ClearTemplates();
    Loaded().clear();
}

// Described types are all cached under `DataAsset`; `Load<T>` casts the result, so a wrong type
// gives an empty handle.
std::shared_ptr<AssetObject> detail::LoadDataAsset(std::string_view path) {
    return AssetStore::Load(path, typeid(DataAsset));
}
