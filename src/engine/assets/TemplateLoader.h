#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Template.h"
#include "engine/core/LoadContext.h"

class Json;

/// Engine-internal: builds prototypes and data assets from their files. Each error is reported with file, location and
/// reason, and the rest loads without the faulty part.
class TemplateLoader {
public:
    TemplateLoader(std::string file, std::vector<LoadContext::Lazy>* templates);

    /// Returns null if the file is missing or is not a template.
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

/// Reads every template, clip, data asset, material, font and sound in the packaged folder and returns one line per
/// problem: unknown types, fields and methods, unbound references, missing assets, duplicate sibling names, clips
/// without their targets. Sprites and levels are checked when they are built.
std::vector<std::string> CheckAssets();
