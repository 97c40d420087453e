#pragma once

#include "engine/render/Material.h"
#include "events/achievements/AchievementType.h"

class AchievementBadge;
class ActionButton;

/// One achievement in the overview. It is grey unless it was earned in the current league.
class AchievementTrophyView final : public Component {
public:
    static void Describe(Description<AchievementTrophyView>& d);

    AchievementType Type = AchievementType::UltimateChampion;
    Ref<AchievementBadge> Badge;
    Ref<SceneObject> CountFlag;
    Ref<Text> CountText, TrophyText;
    Ref<ActionButton> Button;
    Asset<Material> GrayscaleMaterial, GreyCountMaterial;

    void Initialize();
};
