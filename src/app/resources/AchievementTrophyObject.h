#pragma once

#include "engine/assets/Asset.h"
#include "engine/render/Sprite.h"

/// Texts, picture and targets of one achievement.
class AchievementTrophyObject final : public DataAsset {
public:
    static void Describe(Description<AchievementTrophyObject>& d);

    int Type = 0;  // 1 to 9
    std::string UnclaimedExplanation, ClaimedExplanation, CatchPhrase;
    Asset<::Sprite> Sprite;
    std::vector<int> Targets;
    bool HasSteps = false;
    Color BackgroundColor, BadgeTintColor;
};
