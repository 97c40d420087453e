#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class MarathonEgoProgressBar;
class Text;

/// Up to three icons of live events, and a line about them.
class LevelQuitWarningSpeechBubble final : public Component {
public:
    static constexpr size_t MaxCapacity = 3;
    static void Describe(Description<LevelQuitWarningSpeechBubble>& d);

    Ref<Text> WarningText;
    Ref<SceneObject> DirectorsFavorContainer;
    std::vector<Ref<SceneObject>> DirectorsFavorRewardVisuals;  // by state
    Ref<SceneObject> DuckRaceContainer, MarathonContainer;
    Ref<MarathonEgoProgressBar> MarathonProgressBar;
    Ref<Text> MarathonCollectAmount;
    Ref<SceneObject> TrophyTournamentContainer, TrophyTournamentFiveRewardBadge, TrophyTournamentThreeRewardBadge;
    Ref<SceneObject> LightningDuelContainer;
    Ref<Text> LightningDuelProgressAmount;

    void SetWarningInfoText(const std::string& text);
    void ShowDirectorsFavorIcon(bool isBigText, bool isWarningLocationEgo);
    // These show one icon each; icons beyond the third are left out.
    void ShowTrophyIcon();
    void ShowDuckRaceIcon();
    void ShowMarathonIcon();
    void ShowLightningDuelIcon();
    /// Shown instead of the icons.
    void ShowMarathonProgressBar();
    /// Call after all icons have been shown.
    void RepositionContainers();
    Tween GetAppearTweener();
    const std::vector<Ref<SceneObject>>& ActiveViews() const { return _activeViews; }

private:
    bool TryAdd(SceneObject* view);
    std::vector<Ref<SceneObject>> _activeViews;
};
