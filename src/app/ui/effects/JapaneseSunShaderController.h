#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Material.h"

class MeshRenderer;

/// Turning sun rays behind rewards, drawn by a shader on a quad.
class JapaneseSunShaderController final : public Component {
public:
    static void Describe(Description<JapaneseSunShaderController>& d);

    Ref<MeshRenderer> JapaneseSunMeshRenderer;
    Asset<Material> JapaneseSunMaterial;   // the initial material; may be null
    Asset<Sprite> MainTexture;             // multiplied with the rays; may be null
    Color Dimensions{-0.5f, -0.5f, 1, 1};  // offset x, y and scale x, y of the middle
    Color InnerColor = Color::Hex(0xFFF3A0), MiddleColor = Color::Hex(0xFFCF14, 0.75f),
          OuterColor = Color::Hex(0xFF8420, 0);
    int Count = 12;  // number of rays
    bool EnableCircularClipping = true, EnableRotation = true;
    float ColorMiddlePointSlider = 0.45f, InnerColorBias = 0, OuterColorBias = 0;
    float RayThickness = 0.5f;
    float Rotation = 0, RotationSpeed = 12;  // degrees, and degrees a second

    /// Writes all values to the material; `UpdateColor` writes only the three colours.
    void UpdateShader();
    void UpdateColor();
    /// Returns a sequence that the caller can add to its own.
    Sequence FadeOut(float duration);
    void SetDimensions(float x, float y);

    void OnStart() override { UpdateShader(); }

private:
    Material& OwnMaterial();
};
