#include "app/resources/AchievementTrophyObject.h"

REGISTER_DATA_ASSET(AchievementTrophyObject);

void AchievementTrophyObject::Describe(Description<AchievementTrophyObject>& d) {
    FIELDS(Type, UnclaimedExplanation, ClaimedExplanation, CatchPhrase, Sprite, Targets, HasSteps, BackgroundColor,
           BadgeTintColor);
}
