#pragma once

#include "app/dialog/DialogBase.h"

class AchievementTrophyView;

/// The full-screen overview of the nine achievements.
class AchievementInfoDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/Achievement/AchievementInfoDialog";
    static void Describe(Description<AchievementInfoDialog>& d);

    std::vector<Ref<AchievementTrophyView>> TrophyViews;
    Ref<ActionButton> InfoButton;
    Ref<Text> AllTimeText;
    Ref<SceneObject> HeaderPanel;  // the page's top edge; its background hangs from it
    Ref<SceneObject> TrophyContainer;
    Ref<SpriteRenderer> Artwork;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::AchievementInfoDialog; }
    void PlayShowAnimation() override {}

private:
    void RepositionAndResizeContainers();
};
