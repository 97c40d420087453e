#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeindex>

#include "engine/core/Describe.h"

/// Base of everything loaded by path. One shared object per path.
class AssetObject {
public:
    virtual ~AssetObject() = default;
    const std::string& Path() const { return _path; }  // "Sprites/UI/ButtonRed"
    /// The last part of the path.
    std::string_view Name() const { return std::string_view(_path).substr(_path.rfind('/') + 1); }

private:
    friend class AssetStore;
    std::string _path;
};

/// Shared handle to an asset; keeps it loaded.
template <class T> class Asset {
public:
    Asset() = default;
    Asset(std::nullptr_t) {}
    explicit Asset(std::shared_ptr<T> asset) : _asset(std::move(asset)) {}

    T* Get() const { return _asset.get(); }
    T* operator->() const { return _asset ? _asset.get() : throw EmptyReference(); }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return _asset != nullptr; }
    bool operator==(const Asset&) const = default;

    static Asset FromPath(std::string_view path);

private:
    std::shared_ptr<T> _asset;
};

/// An authored object with described fields, a JSON file { "type": "SpriteDictionaryObject", ... }.
class DataAsset : public AssetObject {
public:
    static void Describe(Description<DataAsset>&) {}
    virtual void OnLoaded() {}
};

class PlainText : public AssetObject {
public:
    std::string text;
};

/// Loads, keeps and frees assets. Kinds register a loader for their type.
class AssetStore {
public:
    using Loader = std::shared_ptr<AssetObject> (*)(const std::string& path);

    /// Returns null, without logging, if the asset is missing or of another type.
    static std::shared_ptr<AssetObject> Load(std::string_view path, std::type_index kind);
    static void RegisterKind(std::type_index kind, Loader loader);
    static void UnloadUnused();
    static void Clear();
};

namespace detail {
std::shared_ptr<AssetObject> LoadDataAsset(std::string_view path);
}

template <class T> Asset<T> Load(std::string_view path) {
    if constexpr (std::is_base_of_v<DataAsset, T>)
        return Asset<T>(std::dynamic_pointer_cast<T>(detail::LoadDataAsset(path)));
    else
        return Asset<T>(std::static_pointer_cast<T>(AssetStore::Load(path, typeid(T))));
}
template <class T> Asset<T> Asset<T>::FromPath(std::string_view path) { return Load<T>(path); }

/// Frees what no handle and no live object uses.
inline void UnloadUnused() { AssetStore::UnloadUnused(); }
