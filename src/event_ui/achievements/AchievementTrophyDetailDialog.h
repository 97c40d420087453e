#pragma once

#include "app/dialog/DialogBase.h"

class AchievementBadge;
class ProgressBar;
enum class AchievementType;

/// Explains one achievement over the overview. It borrows the overview's badge, which flies to the middle and back.
class AchievementTrophyDetailDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/Achievement/AchievementTrophyDetailDialog";
    static constexpr float BackdropAlpha = 0.96f;
    static void Describe(Description<AchievementTrophyDetailDialog>& d);

    Ref<Text> AchievementName, DetailText, PercentageText;
    Ref<ProgressBar> Progress;
    Ref<SceneObject> TargetPosition, ProgressAndTextContainer;
    /// How far the name is lowered when there is no percentage under it.
    float NameDropWithoutPercentage = 0;

    void Initialize(AchievementType type, AchievementBadge& badge);
    UserFlowState FlowState() const override { return UserFlowState::AchievementDetailDialog; }
    void OnCloseButtonPressed() override;
    void OnDestroy() override;

private:
    void Fly(Vec3 target, float badgeScale, float nameScale, float duration);

    Ref<AchievementBadge> _badge;
    Vec3 _startPosition;
    Sequence _flight;
    bool _ending = false;
};
