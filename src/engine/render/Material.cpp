/*
 * Numbers property names, stores material values with a version that tells when they changed, and
 * loads materials from JSON. Names go through one shared table, so equal names give equal ids and
 * lookups compare numbers. Loading fills a fresh material and returns it only if the shader is
 * known and its values could be read; the constructor of a static object hands the loader to the
 * asset store.
 */
#include "engine/render/Material.h"

#include "engine/core/LoadContext.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/render/Sprite.h"
#include "engine/render/pipeline/DrawList.h"
#include "engine/util/Json.h"

// ---- names of properties ----

namespace {
// `names` points at the map's keys, which stay put as a `std::map` grows. Entries must never be
// erased.
struct PropertyNames {
    std::map<std::string, int, std::less<>> numbers;
    std::vector<const std::string*> names;
};
PropertyNames& Properties() {
    // Made on first use and never deleted, so static objects can use ids while the program starts
    // or ends.
    static auto* names = new PropertyNames();
    return *names;
}
}  // namespace

PropertyId::PropertyId(std::string_view name) {
    auto& [numbers, names] = Properties();
    auto found = numbers.find(name);
    if (found == numbers.end()) {
        found = numbers.emplace(std::string(name), int(names.size())).first;
        names.push_back(&found->first);
    }
    _number = found->second;
}
const std::string& PropertyId::Name() const { return *Properties().names[size_t(_number)]; }

// ---- materials ----

uint32_t Material::NextVersion() {
    static uint32_t last = 0;
    return ++last;
}

void Material::SetShader(std::string name) {
    _shader = std::move(name);
    _shaderIndex = -1;
    _version = NextVersion();
}

void Material::Set(PropertyId property, Value value) {
    for (auto& [id, old] : _values)
        if (id == property) {
            // An equal value keeps the version. Pixel textures compare by pointer, so new pixels
            // in the same texture don't count as a change.
            if (old == value) return;
            old = std::move(value);
            _version = NextVersion();
            return;
        }
    _values.emplace_back(property, std::move(value));
    _version = NextVersion();
}

const Material::Value* Material::Find(PropertyId property) const {
    for (auto& [id, value] : _values)
        if (id == property) return &value;
    return nullptr;
}
template <class T> static const T& ValueOr(const Material::Value* value, const T& fallback) {
    // A value of another type reads as the fallback too, just like an unset one.
    const T* const found = value ? std::get_if<T>(value) : nullptr;
    return found ? *found : fallback;
}
float Material::GetFloat(PropertyId property) const { return ValueOr(Find(property), 0.f); }
Color Material::GetColor(PropertyId property) const { return ValueOr(Find(property), Color()); }
const std::string& Material::GetText(PropertyId property) const {
    static const std::string none;
    return ValueOr(Find(property), none);
}

std::shared_ptr<Material> Material::Copy() const {
    // The copy has a version of its own and isn't marked private; pixel textures among the values
    // stay shared with the original.
    auto copy = std::make_shared<Material>();
    copy->_shader = _shader;
    copy->_shaderIndex = _shaderIndex;
    copy->_values = _values;
    return copy;
}

// ---- files ----

class MaterialLoader {
public:
    static std::shared_ptr<AssetObject> Load(const std::string& path) {
        const auto text = Files::Read(Files::PackagedFolder() + "/" + path + ".json");
        if (!text) return nullptr;
        Json json;
        std::string error;
        if (!Json::Parse(*text, json, &error)) return Refuse(path, error);
        auto material = std::make_shared<Material>();
        // An unknown key is only logged; the material still loads.
        for (const auto& [key, value] : json.Members())
            if (key != "shader" && key != "values" && key != "comment")
                EngineLog::ErrorOnce(path + ": unknown key " + key);
        material->_shader = json["shader"].Text();
        if (!ShaderSource::Find(material->_shader)) return Refuse(path, "unknown shader " + json["shader"].Dump());
        for (const auto& [name, value] : json["values"].Members())
            if (!SetValue(*material, name, value))
                return Refuse(path, "unreadable value of " + name + ": " + value.Dump());
        return material;
    }

private:
    static std::nullptr_t Refuse(const std::string& path, const std::string& reason) {
        EngineLog::ErrorOnce(path + ": " + reason);
        return nullptr;
    }

    static bool SetValue(Material& material, const std::string& name, const Json& value) {
        const auto number = [&](int index) { return float(value[index].Number()); };
        // The order matters: a text is tried as a color, then as a sprite, and is kept as text
        // only if it starts with neither `#` nor `Sprites/`. So a broken one of these is refused.
        // `::Load` is spelled out because the member `Load` hides the global one.
        if (value.IsNumber())
            material.SetFloat(name, float(value.Number()));
        else if (value.IsList() && value.Size() == 2)
            material.SetVector(name, Vec2(number(0), number(1)));
        else if (value.IsList() && value.Size() == 4)
            material.SetVector(name, Color(number(0), number(1), number(2), number(3)));
        else if (Color color; value.IsText() && ParseColor(value.Text(), color))
            material.SetColor(name, color);
        else if (const auto sprite = value.IsText() ? ::Load<Sprite>(value.Text()) : nullptr)
            material.SetTexture(name, sprite);
        else if (value.IsText() && !value.Text().starts_with("#") && !value.Text().starts_with("Sprites/"))
            material.Set(name, value.Text());
        else
            return false;
        return true;
    }
};

static const struct Registration {
    Registration() { AssetStore::RegisterKind(typeid(Material), MaterialLoader::Load); }
} registration;
