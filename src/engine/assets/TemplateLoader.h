#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Template.h"
#include "engine/core/LoadContext.h"

class Json;

/// Engine side: builds prototypes from template files, and data assets from theirs. Every fault of a file becomes a
/// line with file, place and reason; what is left works without the faulty part.
class TemplateLoader {
public:
    TemplateLoader(std::string file, std::vector<LoadContext::Lazy>* templates);

    /// Null when the file is missing or no template at all.
    SceneObject* LoadFile();
    std::vector<std::string>& Problems() { return _context.problems; }

private:
    SceneObject* Build(const Json& json, SceneObject* parent, const std::string& path, std::string_view layer);
    void ApplyObjectKey(SceneObject& object, std::string_view key, const Json& value);
    void AddComponents(SceneObject& object, const Json& list, const std::string& path);
    void SetEnabled(Component& component, const Json& value);
    void ApplyOverride(SceneObject& root, const std::string& address, const Json& value);
    void CheckNames(const SceneObject& object);
    void SetLayerWhereNoneIsNamed(SceneObject& object, int layerId);
    void BindRefs(SceneObject& root);
    void CheckBindings(const SceneObject& object, const std::string& path);

    std::string _file;
    LoadContext _context;
};

std::shared_ptr<AssetObject> LoadDataAssetFile(const std::string& path, std::vector<std::string>& problems,
                                               std::vector<LoadContext::Lazy>* templates);
void UnloadUnusedTemplates();
void ClearTemplates();

/// Reads every template, clip, data asset, material, font and sound in the packaged folder and answers what is wrong, a
/// line each: unknown types, fields and methods, unbound references, missing assets, doubled sibling names, clips
/// without their targets. Sprites and levels are checked when they are built.
std::vector<std::string> CheckAssets();
