#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

class PixelTexture;
class Sprite;

/// A property's name as a number. Make one from a text once and keep it.
class PropertyId {
public:
    PropertyId(std::string_view name);
    PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
    PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
    bool operator==(const PropertyId&) const = default;
    int Number() const { return _number; }
    const std::string& Name() const;

private:
    int _number;
};

/// A shader with values; a file under "Materials/": { "shader": "ColorBlend", "values": { "_TintColor": "#FFFFFF", "_Opacity": 0.5 } }.
/// Renderers share it.
class Material : public AssetObject {
public:
    using Value = std::variant<float, Vec2, Color, Asset<Sprite>, std::shared_ptr<PixelTexture>>;

    const std::string& Shader() const { return _shader; }
    void SetShader(std::string name);

    void SetFloat(PropertyId property, float value) { Set(property, value); }
    void SetInteger(PropertyId property, int value) { Set(property, float(value)); }
    void SetColor(PropertyId property, Color value) { Set(property, value); }
    void SetVector(PropertyId property, Color value) { Set(property, value); }  // four numbers
    void SetVector(PropertyId property, Vec2 value) { Set(property, value); }
    void SetTexture(PropertyId property, Asset<Sprite> value) { Set(property, std::move(value)); }
    void SetTexture(PropertyId property, std::shared_ptr<PixelTexture> value) { Set(property, std::move(value)); }
    float GetFloat(PropertyId property) const;
    Color GetColor(PropertyId property) const;
    bool Has(PropertyId property) const { return Find(property) != nullptr; }
    const Value* Find(PropertyId property) const;

    std::shared_ptr<Material> Copy() const;
    uint32_t Version() const { return _version; }  // changes with every write

private:
    friend class MaterialLoader;
    friend class Renderer;
    void Set(PropertyId property, Value value);
    std::string _shader = "Sprite";
    int _shaderIndex = -1;
    uint32_t _version = 0;
    std::vector<std::pair<PropertyId, Value>> _values;
};

/// Written by the CPU: one 8-bit channel, point filter, sent to the graphics card on request.
class PixelTexture {
public:
    PixelTexture(int width, int height, uint8_t value = 0);
    ~PixelTexture();
    int Width() const { return _width; }
    int Height() const { return _height; }
    uint8_t* Pixels() { return _pixels.data(); }  // rows from the bottom
    void Set(int x, int y, uint8_t value) { _pixels[size_t(y) * size_t(_width) + size_t(x)] = value; }
    uint8_t Get(int x, int y) const { return _pixels[size_t(y) * size_t(_width) + size_t(x)]; }
    void Upload() { ++_version; }

private:
    friend class Renderer;
    int _width, _height;
    uint32_t _version = 1, _uploadedVersion = 0;
    unsigned _texture = 0;
    std::vector<uint8_t> _pixels;
};
