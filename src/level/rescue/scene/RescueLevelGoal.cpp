/*
 * Plays what happens when an item reaches its slot in the rescue scene: a totem appears in its
 * place, and a key destroys its grate. Both play a sound and particles. The particles are placed
 * in the grid's container and not below the slot, so they can play on after the slot is gone.
 */
#include "level/rescue/scene/RescueLevelGoal.h"

#include "app/pool/Pooling.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(RescueLevelTotemGoal);
REGISTER_COMPONENT(RescueLevelGiantKeyGoal);

void RescueLevelGoal::Describe(Description<RescueLevelGoal>& d) {
    FIELDS(TargetTransform, SpriteRenderer, CollectParticle);
    FIELD(LeftLightSpriteRenderer).Optional();
    FIELD(RightLightSpriteRenderer).Optional();
    FIELD(TutorialSprites).Optional();
}

void RescueLevelGoal::SetSortingOffset(int offset) {
    // The lights are optional, hence the null check. The shift is relative, so the renderers of
    // one slot keep their order among themselves.
    for (const auto& renderer : {SpriteRenderer, LeftLightSpriteRenderer, RightLightSpriteRenderer})
        if (renderer) renderer->ShiftOrder(offset);
}

void RescueLevelGoal::SetTutorialSpriteSortingLayerId(int layerId) {
    for (const auto& renderer : TutorialSprites) renderer->SetLayerId(layerId);
}

void RescueLevelGoal::PlayParticle(const Template<ParticleController>& source, Vec3 position) {
    ParticleController* const particle = PoolingExtensions::Spawn(source, Level::Instance().Grid->Container.Get());
    // Without a particle only the effect is lost; the slot still changes as usual.
    if (!particle) return;
    particle->Object()->SetPosition(position);
    particle->Play();
}

// ---- totems ----

void RescueLevelTotemGoal::OnCollectedItemHit() {
    AudioService::Instance().Play(AudioTag::Rescue_Level_2_Totem_Hit);
    PlayParticle(CollectParticle, TargetTransform->Position());
    TargetTransform->SetActive(true);
}

// ---- locks ----

void RescueLevelGiantKeyGoal::Describe(Description<RescueLevelGiantKeyGoal>& d) {
    d.Base<RescueLevelGoal>();
    FIELDS(LockParticle, SurfaceSprites);
}

// The positions are read before the object is destroyed. After that, nothing may rely on the
// object of this slot, though the scene's `Goals` still has an entry for it.
void RescueLevelGiantKeyGoal::OnCollectedItemHit() {
    AudioService::Instance().Play(AudioTag::Rescue_Level_1_Key_Hit);
    PlayParticle(LockParticle, TargetTransform->Position());
    PlayParticle(CollectParticle, Object()->Position());
    Destroy(Object());
}

void RescueLevelGiantKeyGoal::PrepareForTheSurface() {
    for (const auto& renderer : SurfaceSprites) renderer->Object()->SetActive(false);
}
