// assets/Materials/README.md lists the shaders and their values.

#include "engine/render/pipeline/Shaders.h"

// ---- sprites ----

static const ShaderSource sprite("Sprite", R"(
    void main() { result = Picture(uv) * color; }
)");

/// A single sample skips texels here and leaves jagged edges. Four spread over the pixel do the work of mipmaps, which
/// would take a third more memory. At the sprite's edge they would reach its neighbours on the page, so `Brush` passes
/// the opposite corner as `place`.
static const ShaderSource shrunkSprite("ShrunkSprite", R"(
    flat in vec4 corners;
    vec4 Inside(vec2 at) {
        vec2 halfTexel = 0.5 / vec2(textureSize(picture, 0).xy);
        vec2 first = min(corners.xy, corners.zw) + halfTexel, last = max(corners.xy, corners.zw) - halfTexel;
        return Picture(clamp(at, first, last));
    }
    void main() {
        vec2 x = dFdx(uv), y = dFdy(uv), one = 0.375 * x + 0.125 * y, other = 0.375 * y - 0.125 * x;
        result = (Inside(uv + one) + Inside(uv - one) + Inside(uv + other) + Inside(uv - other)) * 0.25 * color;
    }
)");

/// `values`: how grey, how tinted and how covered with the second colour.
static constexpr const char* Effects = R"(
    void main() {
        vec4 pixel = Picture(uv);
        float grey = dot(pixel.rgb, vec3(0.299, 0.587, 0.114));
        vec3 tinted = grey * 2.0 < pixel.a ? 2.0 * grey * second.rgb : pixel.a - 2.0 * (pixel.a - grey) * (1.0 - second.rgb);
        vec3 rgb = mix(pixel.rgb, vec3(grey), values.x);
        rgb = mix(rgb, tinted, values.y);
        rgb = mix(rgb, second.rgb * pixel.a, values.z);
        result = vec4(rgb, pixel.a) * color;
    }
)";
static const ShaderSource colorBlend("ColorBlend", Effects);
static const ShaderSource grayscale("Grayscale", Effects);
static const ShaderSource blackOverlay("BlackOverlay", Effects);

int Shaders::Sprite() { return sprite.index; }
int Shaders::ShrunkSprite() { return shrunkSprite.index; }
int Shaders::SpriteEffects() { return colorBlend.index; }

/// Writes its shape to the stencil buffer. `values.x` is the alpha cutoff.
static const ShaderSource mask("Mask", R"(
    void main() {
        if (Picture(uv).a <= values.x) discard;
        result = vec4(0);
    }
)");
int Shaders::Mask() { return mask.index; }

/// Where a pixel lies in the picture, from its lower left corner. The rectangle (min u, min v, max u, max v) is the
/// sprite's own where none is set.
static const char* const InPicture = R"(
    vec2 InPicture(vec4 rect) {
        if (rect.z <= rect.x || rect.w <= rect.y) return place;
        vec2 at = (uv - rect.xy) / (rect.zw - rect.xy);
        return vec2(at.x, 1.0 - at.y);
    }
)";

// A band of light at `_Distortion` sprite widths from the centre, leaning by `_Rotation` turns.
static const ShaderSource shine("Shine", std::string(InPicture) + R"(
    uniform float _Distortion, _LightIntensity, _Rotation;
    uniform vec4 _TextureRect;
    void main() {
        vec4 pixel = Picture(uv) * color;
        vec2 at = InPicture(_TextureRect) - 0.5;
        float angle = _Rotation * 6.2831853;
        float from = at.x * cos(angle) + at.y * sin(angle) - _Distortion;
        float light = 1.0 - smoothstep(0.05, 0.17, abs(from)) + 0.6 * (1.0 - smoothstep(0.01, 0.05, abs(from + 0.25)));
        pixel.rgb += light * _LightIntensity * pixel.a;
        result = min(pixel, vec4(pixel.a));
    }
)");

static const ShaderSource scratchCover("ScratchCover", R"(
    uniform sampler2DArray _ScratchMap; uniform vec4 _ScratchMapRect; uniform float _ScratchMapLayer;
    void main() { result = Picture(uv) * color * Map(_ScratchMap, _ScratchMapRect, _ScratchMapLayer, place).r; }
)");

// The bright parts of the map go first while the colour's alpha falls from 1 to 0.
static const ShaderSource dissolve("Dissolve", R"(
    uniform sampler2DArray _DissolveTex; uniform vec4 _DissolveTexRect; uniform float _DissolveTexLayer;
    uniform vec4 _Color; uniform float _Appears;
    void main() {
        const float edge = 0.08;
        float goes = Map(_DissolveTex, _DissolveTexRect, _DissolveTexLayer, place).r;
        float left = smoothstep(goes - edge, goes + edge, _Color.a * (1.0 + 2.0 * edge) - edge);
        result = Picture(uv) * color * vec4(_Color.rgb, 1.0) * mix(left, 1.0 - left, _Appears);
    }
)");

// ---- quads ----

// Upright, its length along y. A white core inside the colour's glow, which adds its light to what lies below;
// trembling.
static const ShaderSource ray("Ray", R"(
    uniform float _WidthMultiplier;
    void main() {
        float tremble = 0.10 * sin(place.y * 11.0 - time * 37.0) * sin(place.y * 5.0 + time * 23.0);
        float from = abs(place.x * 2.0 - 1.0 + tremble) / max(_WidthMultiplier, 0.001);
        float glow = max(1.0 - from, 0.0), core = 1.0 - smoothstep(0.16, 0.34, from);
        result = mix(vec4(color.rgb, color.a * 0.3) * pow(glow, 1.5), vec4(color.a), core) * min(_WidthMultiplier * 4.0, 1.0);
    }
)");

// Both shaders measure in units: `_scaleX` and `_scaleY` are the quad's size, (`_x`, `_y`) is the centre as a fraction
// of it.
static const char* const FromCentre = R"(
    uniform float _scaleX, _scaleY, _x, _y;
    vec2 FromCentre() { return (place - vec2(_x, _y)) * vec2(_scaleX, _scaleY); }
)";

// The colour everywhere at `_slide` 1; below 0 a clear circle of that radius.
static const ShaderSource screenGradient("ScreenGradient", std::string(FromCentre) + R"(
    uniform float _slide, _alpha;
    void main() { result = color * _alpha * clamp(length(FromCentre()) * 0.4 + _slide * (_slide < 0.0 ? 0.4 : 1.0), 0.0, 1.0); }
)");

// Its radius is `_ratio` and its width `_thickness` quad widths.
static const ShaderSource screenRing("ScreenRing", std::string(FromCentre) + R"(
    uniform float _ratio, _thickness, _alpha;
    void main() {
        float inside = _ratio - length(FromCentre()) / _scaleX;
        float width = max(_thickness, 0.0001);
        float ring = clamp(1.0 - inside / width, 0.0, 1.0) * smoothstep(-0.08 * width, 0.0, inside);
        result = color * _alpha * ring * ring;
    }
)");

// The picture inside a growing circle with a soft edge.
static const ShaderSource roundReveal("RoundReveal", std::string(InPicture) + R"(
    uniform float _radius, _x, _y, _scaleX, _scaleY, _ratio, _transitionLength;
    uniform vec4 _textureRect;
    void main() {
        float from = length((InPicture(_textureRect) - vec2(_x, _y)) * vec2(_scaleX, _scaleY)) * _ratio;
        float shown = (_radius - from) / max(_transitionLength, 0.001) + min(_radius, 1.0);
        result = Picture(uv) * color * clamp(shown, 0.0, 1.0);
    }
)");

// From one angle to another, clockwise from the top.
static const ShaderSource radialFill("RadialFill", R"(
    uniform float _startOffset, _endOffset, _ratio;
    void main() {
        vec2 at = place - 0.5;
        float angle = degrees(atan(at.x, at.y));
        float end = mix(_startOffset, _endOffset, _ratio);
        float soft = 0.35 / max(length(at), 0.01);
        float shown = clamp((end - angle) / soft + 0.5, 0.0, 1.0) * clamp((angle - _startOffset) / soft + 0.5, 0.0, 1.0);
        if (_ratio <= 0.0) shown = 0.0;
        if (_ratio >= 1.0 && _endOffset - _startOffset >= 360.0) shown = 1.0;
        result = Picture(uv) * color * shown;
    }
)");

// `_Dimensions`: where the picture begins, from the quad's centre, and how often it fits into the quad.
static const ShaderSource japaneseSun("Velmar/JapaneseSun", R"(
    uniform sampler2DArray _MainTex; uniform vec4 _MainTexRect; uniform float _MainTexLayer;
    uniform vec4 _Dimensions, _InnerColor, _MiddleColor, _OuterColor;
    uniform float _Splits, _CircularClipping, _EnableRotation, _ColorMiddlePoint, _InnerColorBias, _OuterColorBias, _RayThickness, _Rotation,
        _RotationSpeed;
    void main() {
        vec2 at = (place - 0.5 - _Dimensions.xy) * _Dimensions.zw;
        vec2 from = at - 0.5;
        float radius = length(from) * 2.0;
        float turn = radians(_Rotation + (_EnableRotation > 0.5 ? _RotationSpeed * time : 0.0));
        float share = fract((atan(from.y, from.x) + turn) / 6.2831853 * _Splits);   // across one ray and its gap
        float soft = max(fwidth(from.x) * _Splits / max(radius * 3.14159, 0.001), 0.0001);
        float ray = clamp((0.5 * _RayThickness - abs(share - 0.5)) / soft + 0.5, 0.0, 1.0);
        float middle = clamp(_ColorMiddlePoint, 0.001, 0.999);
        vec4 tone = radius < middle ? mix(_InnerColor, _MiddleColor, pow(radius / middle, exp2(_InnerColorBias)))
                                    : mix(_MiddleColor, _OuterColor, pow(min((radius - middle) / (1.0 - middle), 1.0), exp2(_OuterColorBias)));
        if (_CircularClipping > 0.5) ray *= clamp((1.0 - radius) / max(fwidth(radius), 0.0001), 0.0, 1.0);
        tone.a *= ray;
        result = vec4(tone.rgb * tone.a, tone.a) * Map(_MainTex, _MainTexRect, _MainTexLayer, clamp(at, 0.0, 1.0)) * color;
    }
)");
