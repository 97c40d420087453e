#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/util/Math.h"

class PixelTexture;
class Sprite;

/// A property's name as a number. Create it from a string once and keep it.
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

/// A shader with values; a file under "Materials/": { "shader": "ColorBlend", "values": { "_TintColor": "#FFFFFF",
/// "_Opacity": 0.5 } }. Renderers share it. Values there are numbers, [x, y], four numbers, "#RRGGBBAA", or the path of
/// a sprite; any other text stays a text, for renderers that know what it means.
class Material : public AssetObject {
public:
    using Value = std::variant<float, Vec2, Color, Asset<Sprite>, std::shared_ptr<PixelTexture>, std::string>;

    const std::string& Shader() const { return _shader; }
    void SetShader(std::string name);

    void SetFloat(PropertyId property, float value) { Set(property, value); }
    void SetInteger(PropertyId property, int value) { Set(property, float(value)); }
    void SetColor(PropertyId property, Color value) { Set(property, value); }
    void SetVector(PropertyId property, Color value) { Set(property, value); }  // four numbers
    void SetVector(PropertyId property, Vec2 value) { Set(property, value); }
    void SetTexture(PropertyId property, Asset<Sprite> value) { Set(property, std::move(value)); }
    void SetTexture(PropertyId property, std::shared_ptr<PixelTexture> value) { Set(property, std::move(value)); }
    // Unset properties read as 0, white or empty.
    float GetFloat(PropertyId property) const;
    Color GetColor(PropertyId property) const;
    const std::string& GetText(PropertyId property) const;
    bool Has(PropertyId property) const { return Find(property) != nullptr; }
    const Value* Find(PropertyId property) const;

    std::shared_ptr<Material> Copy() const;
    uint32_t Version() const { return _version; }  // changes with every write; no two materials ever share one

private:
    friend class MaterialLoader;
    friend class RendererBase;
    friend class DrawList;
    friend class Shaders;
    void Set(PropertyId property, Value value);
    static uint32_t NextVersion();

    std::string _shader = "Sprite";
    mutable int _shaderIndex = -1;  // found on first use
    uint32_t _version = NextVersion();
    bool _isPrivate = false;  // made by `OwnMaterial`
    std::vector<std::pair<PropertyId, Value>> _values;
};

/// Written by the CPU: one 8-bit channel, point filter, sent to the graphics card on request.
class PixelTexture {
public:
    enum class Filter : uint8_t { Point, Smooth };

    PixelTexture(int width, int height, uint8_t value = 0, Filter filter = Filter::Point);
    ~PixelTexture();
    PixelTexture(const PixelTexture&) = delete;
    PixelTexture& operator=(const PixelTexture&) = delete;

    int Width() const { return _width; }
    int Height() const { return _height; }
    uint8_t* Pixels() { return _pixels.data(); }  // rows from the bottom
    void Set(int x, int y, uint8_t value) { _pixels[size_t(y) * size_t(_width) + size_t(x)] = value; }
    uint8_t Get(int x, int y) const { return _pixels[size_t(y) * size_t(_width) + size_t(x)]; }

    /// Appends empty rows and keeps the content. Invalidates the pointer from `Pixels`.
    void Grow(int height);
    /// Sets address space aside, so that growing up to that height copies nothing.
    void Reserve(int height) { _pixels.reserve(size_t(_width) * size_t(height)); }
    /// Schedules an upload before the next draw. Costs nothing without graphics.
    void Upload() { UploadRows(0, _height); }
    void UploadRows(int first, int count);

private:
    friend class Textures;
    int _width, _height;
    Filter _filter;
    int _changedFrom = 0, _changedTo;  // rows
    int _uploadedHeight = 0;           // 0: not on the graphics card
    uint16_t _texture = 0;             // see `Textures`
    std::vector<uint8_t> _pixels;
};
