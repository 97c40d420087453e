/*
 * Colours a sprite through the parameters of a blend material. Initialize has to come first, since
 * it stores the sprite and assigns the material that SetTint then adjusts.
 */
#include "level/parties/reflex/ReflexPartyTintController.h"

#include "app/resources/ResourcesService.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(ReflexPartyTintController);

namespace {
struct Tint {
    float red, green, blue;  // up to 255
    float opacity;
};
// By `MatchType`, from `None` to `Orange`.
constexpr Tint Tints[] = {{189, 189, 189, 1},  {255, 183, 0, 1},     {253, 0, 0, 0.8f}, {0, 162, 255, 1},
                          {18, 255, 0, 0.75f}, {148, 0, 255, 0.85f}, {255, 96, 0, 1}};
// For values outside the table. The opacity of 0 leaves the sprite untinted.
constexpr Tint NoTint{255, 255, 255, 0};
}  // namespace

void ReflexPartyTintController::Initialize(SpriteRenderer& target) {
    _target = &target;
    target.SetSharedMaterial(ResourcesService::Instance().GetMaterial("ColorBlendMaterial"));
}

void ReflexPartyTintController::SetTint(MatchType matchType) {
    // A negative value becomes a huge one in the cast, so the one comparison covers both ends of
    // the table.
    const Tint& tint = size_t(matchType) < std::size(Tints) ? Tints[size_t(matchType)] : NoTint;
    Material& material = _target->OwnMaterial();
    // The shader takes parts of 1, so a green of 183 becomes about 0.72.
    material.SetColor("_TintColor", {tint.red / 255, tint.green / 255, tint.blue / 255, 1});
    material.SetFloat("_Opacity", tint.opacity);
}
