#pragma once

#include "engine/core/SceneObject.h"

class LightningDuelAvatar;
class LightningDuelBar;

/// The duel's standing, in the top left corner of the level-won dialog.
class LightningDuelLevelWinDisplay final : public Component {
public:
    static void Describe(Description<LightningDuelLevelWinDisplay>& d);

    Ref<LightningDuelAvatar> PlayerAvatar, OpponentAvatar;
    Ref<LightningDuelBar> DuelBar;
    Ref<::Animator> Animator;

    /// It lives as long as the level session.
    static void Create();

private:
    void UpdateView();
    /// Called by the clips.
    void PlayLightningDuelBarShineAnimation(int index);
};
