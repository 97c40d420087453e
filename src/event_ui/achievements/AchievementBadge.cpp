/*
 * Dresses a badge in the picture and colours of one achievement type and lets its users control
 * its particles and drawing order.
 */
#include "event_ui/achievements/AchievementBadge.h"

#include "engine/particles/ParticleSystem.h"
#include "engine/util/Format.h"
#include "events/achievements/AchievementService.h"

REGISTER_COMPONENT(AchievementBadge);

void AchievementBadge::Describe(Description<AchievementBadge>& d) {
    FIELDS(BadgeIcon, BadgeBackground, BadgeTint, Particles);
}

std::string AchievementBadge::GetPercentageText(float percentage) {
    // Expects a percent figure, not a fraction: 5 means 5%.
    return Format("Only <color=#FDC705FF>{0}%</color> of players got this", percentage);
}

void AchievementBadge::Initialize(AchievementType type) {
    const AchievementTrophyObject& data = *AchievementService::Instance().GetAchievementProcessor(type).Data;
    BadgeIcon->SetSprite(data.Sprite);
    BadgeBackground->SetColor(data.BackgroundColor);
    BadgeTint->SetColor(data.BadgeTintColor);
}

void AchievementBadge::PlayParticles(bool shouldPlay) {
    // Stopping also removes the particles that are already in the air.
    shouldPlay ? Particles->Play() : Particles->Stop(StopMode::StopAndClear);
}

void AchievementBadge::IncreaseSortingOffset(int offset) {
    // The shift is relative and adds up, so a caller undoes it with the same negative offset.
    // Inactive parts are included to keep the order within the badge intact.
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->ShiftOrder(offset);
}
