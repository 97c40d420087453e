#include "app/resources/AchievementTrophyObject.h"

REGISTER_DATA_ASSET(AchievementTrophyObject);

void AchievementTrophyObject::Describe(Description<AchievementTrophyObject>& d) {
    d.Field("Type", &AchievementTrophyObject::Type);
    d.Field("UnclaimedExplanation", &AchievementTrophyObject::UnclaimedExplanation);
    d.Field("ClaimedExplanation", &AchievementTrophyObject::ClaimedExplanation);
    d.Field("CatchPhrase", &AchievementTrophyObject::CatchPhrase);
    d.Field("Sprite", &AchievementTrophyObject::Sprite);
    d.Field("Targets", &AchievementTrophyObject::Targets);
    d.Field("HasSteps", &AchievementTrophyObject::HasSteps);
    d.Field("BackgroundColor", &AchievementTrophyObject::BackgroundColor);
    d.Field("BadgeTintColor", &AchievementTrophyObject::BadgeTintColor);
}
