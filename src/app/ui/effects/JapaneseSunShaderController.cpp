/*
 * Copies the component's values into a material that belongs to this renderer alone. Each write
 * goes through `OwnMaterial`, which sets up the material when needed, so no method depends on
 * another having run first. A change to a public field shows only after `UpdateShader` or
 * `UpdateColor` has run.
 */
#include "app/ui/effects/JapaneseSunShaderController.h"

#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(JapaneseSunShaderController);

using Sun = JapaneseSunShaderController;

void Sun::Describe(Description<JapaneseSunShaderController>& d) {
    FIELD(JapaneseSunMeshRenderer);
    FIELD(JapaneseSunMaterial).Optional();
    FIELD(MainTexture).Optional();
    FIELDS(Dimensions, InnerColor, MiddleColor, OuterColor, Count, EnableCircularClipping, EnableRotation,
           ColorMiddlePointSlider, InnerColorBias, OuterColorBias, RayThickness, Rotation, RotationSpeed);
}

Material& Sun::OwnMaterial() {
    if (JapaneseSunMaterial) {
        // The exchange empties the field, so the initial material is handed over once and later
        // calls don't set the shared material again.
        JapaneseSunMeshRenderer->SetSharedMaterial(std::exchange(JapaneseSunMaterial, {}));
    } else if (!JapaneseSunMeshRenderer->SharedMaterial()) {
        const auto material = std::make_shared<Material>();
        material->SetShader("Velmar/JapaneseSun");
        JapaneseSunMeshRenderer->SetSharedMaterial(Asset<Material>(material));
    }
    return JapaneseSunMeshRenderer->OwnMaterial();  // a private copy, so that two suns can have different colours
}

void Sun::UpdateShader() {
    Material& material = OwnMaterial();
    if (MainTexture) material.SetTexture("_MainTex", MainTexture);
    material.SetVector("_Dimensions", Dimensions);
    material.SetInteger("_Splits", Count);
    material.SetInteger("_CircularClipping", EnableCircularClipping);
    material.SetInteger("_EnableRotation", EnableRotation);
    // The speed is written only while rotation is on, so a speed changed while it was off reaches
    // the material with the next `UpdateShader` after switching it on.
    if (EnableRotation) material.SetFloat("_RotationSpeed", RotationSpeed);
    material.SetFloat("_ColorMiddlePoint", ColorMiddlePointSlider);
    material.SetFloat("_InnerColorBias", InnerColorBias);
    material.SetFloat("_OuterColorBias", OuterColorBias);
    material.SetFloat("_RayThickness", RayThickness);
    material.SetFloat("_Rotation", Rotation);
    UpdateColor();
}

void Sun::UpdateColor() {
    // Static, so that the names are looked up once, although a fade calls this on every update.
    static const PropertyId inner("_InnerColor"), middle("_MiddleColor"), outer("_OuterColor");
    Material& material = OwnMaterial();
    material.SetColor(inner, InnerColor);
    material.SetColor(middle, MiddleColor);
    material.SetColor(outer, OuterColor);
}

Sequence Sun::FadeOut(float duration) {
    Sequence fade(this);
    // All three tweens start at 0 and so run side by side, each from its current alpha: by default
    // the middle colour falls from 0.75 and the outer one stays at 0. The fields keep their final
    // alpha, so showing the sun again needs new colours.
    for (Color* const color : {&InnerColor, &MiddleColor, &OuterColor})
        fade.Insert(0, TweenValue(color->a, 0.0f, duration, [color](float alpha) { color->a = alpha; }, this));
    // The tweens change only the fields; this step brings them to the material.
    fade.OnUpdate([this] { UpdateColor(); });
    return fade;
}

void Sun::SetDimensions(float x, float y) {
    // The colour serves as four plain numbers: r and g hold the offset, while the scale in b and a
    // is left as it is.
    Dimensions.r = x;
    Dimensions.g = y;
    OwnMaterial().SetVector("_Dimensions", Dimensions);
}
