/*
 * Launches the missile as usual, then lifts it and its trail to the tutorial layer. The base
 * launch creates the trail through the virtual method below, so the trail is sorted before the
 * missile's own sprite is.
 */
#include "items/planes/PlaneMissileTutorialSubItem.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "app/ui/effects/ParticleController.h"

REGISTER_COMPONENT(PlaneMissileTutorialSubItem);

static constexpr int MissileOrder = 15530, TrailOrder = 15501;

void PlaneMissileTutorialSubItem::Describe(Description<PlaneMissileTutorialSubItem>& d) {
    d.Base<PlaneMissileSubItem>();
    FIELD(_missileSprite);
}

void PlaneMissileTutorialSubItem::Initialize(Vec3 startPosition, int missileCreationOrder) {
    PlaneMissileSubItem::Initialize(startPosition, missileCreationOrder);
    _missileSprite->SetLayerId(SortingLayerUtils::TutorialLayerId);
    // Numbers -1, 0 and 1 give 15529, 15530 and 15531. The trail counts up from 15501, so up to 28
    // renderers stay below each missile.
    _missileSprite->SetOrder(MissileOrder + missileCreationOrder);
}

ParticleController* PlaneMissileTutorialSubItem::InstantiateTrailParticle(SceneObject* parent) {
    // A fresh copy and not a pooled one, so the changed layers don't turn up in other missiles'
    // trails.
    ParticleController* const trail =
        Instantiate(ResourcesService::Instance().GetTemplate<ParticleController>(TrailPath()), parent);
    if (!trail) return nullptr;
    int order = TrailOrder;
    for (Sortable* const renderer : trail->Object()->GetComponentsBelow<Sortable>(Inactive::Include)) {
        renderer->SetLayerId(SortingLayerUtils::TutorialLayerId);
        renderer->SetOrder(order++);
    }
    return trail;
}
