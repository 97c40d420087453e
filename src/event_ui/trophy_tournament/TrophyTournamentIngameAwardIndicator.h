#pragma once

#include "engine/core/SceneObject.h"

/// Tells the player, at the start of a first or second try, how many trophies a win is worth.
class TrophyTournamentIngameAwardIndicator final : public Component {
public:
    static void Describe(Description<TrophyTournamentIngameAwardIndicator>& d);

    Ref<SceneObject> DisplayContainer;
    Ref<Text> AwardAmountText, AwardExplanationText;
    Ref<::Animator> Animator;
    Ref<SpriteRenderer> AwardAmountBackground;
    // One for each of the two tries.
    std::vector<Asset<Sprite>> AwardAmountBackgroundSprites;
    std::vector<Asset<Material>> TextMaterials;

    /// It lives as long as the level session.
    static void Play(int tryCount);

private:
    void Place();
    void SetText(int tryCount);
    // Called by the clip.
    void PlayAppearAudio();
    void PlayDisappearAudio();
};
