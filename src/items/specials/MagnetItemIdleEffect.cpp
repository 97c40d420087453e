/*
 * Sweeps a shine over a magnet sprite by moving one material value from -1.5 to 1.5 in 1.75
 * seconds. Initialize has to run first, because PlayMagnetShine takes its sprites from the
 * resources loaded there. The same object is reused: a new shine moves it to another parent and
 * replaces the running sweep, and Kill parks it under the gameplay scope.
 */
#include "items/specials/MagnetItemIdleEffect.h"

#include "app/resources/ResourcesService.h"
#include "engine/render/Material.h"
#include "items/ItemType.h"

REGISTER_COMPONENT(MagnetItemIdleEffect);

static constexpr float DistortionAmount = 1.5f;
static constexpr float ShineDuration = 1.75f;
static constexpr const char* Distortion = "_Distortion";

void MagnetItemIdleEffect::Describe(Description<MagnetItemIdleEffect>& d) { FIELD(_magnetSpriteRenderer); }

void MagnetItemIdleEffect::Initialize() {
    _magnetItemResources =
        ResourcesService::Instance().LoadItemType(ItemTypeExtensions::ToItemName(ItemType::MagnetItem));
    _magnetSpriteRenderer->SetEnabled(false);
}

void MagnetItemIdleEffect::PlayMagnetShine(MatchType color, SceneObject* parent, Sorting sorting) {
    // Sprites count from 0 and colors from 1, so color 3 takes sprite 2. A color of value 0 would
    // ask for index -1.
    const Asset<Sprite> sprite = _magnetItemResources->GetSprite(int(color) - 1);
    _magnetSpriteRenderer->SetSprite(sprite);
    const Rect place = sprite ? sprite->UvRect() : Rect();
    _magnetSpriteRenderer->OwnMaterial().SetVector("_TextureRect",
                                                   Color(place.min.x, place.min.y, place.max.x, place.max.y));
    _magnetSpriteRenderer->SetLayerId(sorting.LayerId);
    _magnetSpriteRenderer->SetOrder(sorting.Order);
    Object()->SetParent(parent, Keep::Nothing);
    Object()->SetLocalScale(1);
    // The old sweep has to go first, or its completion callback could hide the renderer in the
    // middle of the new one.
    _sequence.Kill();
    _magnetSpriteRenderer->SetEnabled(true);
    _magnetSpriteRenderer->OwnMaterial().SetFloat(Distortion, -DistortionAmount);
    _sequence = Sequence(this);
    _sequence.Append(
        MaterialTo(_magnetSpriteRenderer.Get(), Distortion, DistortionAmount, ShineDuration).SetEase(Ease::InOutSine));
    _sequence.OnComplete([this] { _magnetSpriteRenderer->SetEnabled(false); });
}

void MagnetItemIdleEffect::Kill() {
    const ServiceScope* const scope = ScopeManager::GamePlayScope();
    if (!scope) return ::Destroy(Object());  // the level is closing, and its magnet goes back to the application's pool
    Object()->SetParent(scope->ScopeObject());
    _magnetSpriteRenderer->SetEnabled(false);
    _sequence.Kill();
}
