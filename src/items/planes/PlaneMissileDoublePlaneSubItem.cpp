/*
 * Fades a missile in while the base class flies it. Initialize makes the sprite transparent, each
 * frame sets its alpha from the time flown, and OnRecycle restores full alpha and the zero time
 * from which the next fade starts.
 */
#include "items/planes/PlaneMissileDoublePlaneSubItem.h"

#include "engine/core/Time.h"

REGISTER_COMPONENT(PlaneMissileDoublePlaneSubItem);

void PlaneMissileDoublePlaneSubItem::Describe(Description<PlaneMissileDoublePlaneSubItem>& d) {
    d.Base<PlaneMissileSubItem>();
    FIELD(_missileSprite);
}

void PlaneMissileDoublePlaneSubItem::Initialize(Vec3 startPosition, int missileCreationOrder) {
    PlaneMissileSubItem::Initialize(startPosition, missileCreationOrder);
    _missileSprite->SetAlpha(0);
}

bool PlaneMissileDoublePlaneSubItem::UpdatePosition() {
    _totalTime += Time::Delta();
    _missileSprite->SetAlpha(std::min(_totalTime / FadeTime, 1.0f));
    return PlaneMissileSubItem::UpdatePosition();
}

void PlaneMissileDoublePlaneSubItem::OnRecycle() {
    PlaneMissileSubItem::OnRecycle();
    _missileSprite->SetAlpha(1);
    _totalTime = 0;
}
