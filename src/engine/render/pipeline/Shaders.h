#pragma once

#include "engine/render/Material.h"
#include "engine/render/pipeline/DrawList.h"

/// The GPU programs, compiled on first use. A shader's number is its `ShaderSource::index`.
class Shaders {
public:
    /// Plain sprites, those drawn much smaller than their texture, the sprites whose effects lie in their vertices, and
    /// the shapes of masks.
    static int Sprite();
    static int ShrunkSprite();
    static int SpriteEffects();
    static int Mask();

    static int Of(const Material& material) {
        if (material._shaderIndex < 0) Find(material);
        return material._shaderIndex;
    }

    static void Start();
    static void Stop();
    /// Sets the uniforms that all programs share. Call once per frame.
    static void BeginFrame(const float (&view)[4], float time);
    /// Makes it the current program, with the material's values.
    static void Use(int shader, const Material* material);
    /// Compiles one program that hasn't been used yet.
    static void PrepareNext();

private:
    static void Find(const Material& material);
};
