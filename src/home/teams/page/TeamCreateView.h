#pragma once

#include "home/pages/InnerView.h"

class ActionButton;

/// The form on which the player founds a team.
class TeamCreateView final : public InnerView {
public:
    static void Describe(Description<TeamCreateView>& d);

    Ref<ActionButton> CreateTeamButton;
    Ref<Text> TeamCreateAmount;
    Ref<class TeamMetaDataContainer> TeamMetaDataContainer;
    Ref<SceneObject> TopBarContainer;
    Ref<SpriteRenderer> TopBarBackground;

    void Initialize() override;

private:
    void ShowInternal(bool show) override;
    void UpdateBarTransforms();
    void TryCreateTeam();
};
