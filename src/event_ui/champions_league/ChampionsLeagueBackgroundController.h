#pragma once

#include "engine/assets/Template.h"
#include "engine/render/Sorting.h"

class AchievementBadge;
class AchievementClaimText;
class AchievementDisplay;
class ActionButton;
class Animator;
class ParticleSystem;
enum class AchievementType;

/// The premiere night behind the home scene while the player is in a league. The join dialog shows it through a window,
/// and earned achievements are presented on it.
class ChampionsLeagueBackgroundController final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/ChampionsLeague/ChampionsLeagueDynamicBackground";
    static void Describe(Description<ChampionsLeagueBackgroundController>& d);

    Ref<SortingGroup> RelativeContainer;  // the scenery, scaled to cover the screen
    Ref<::Animator> Animator;
    Ref<ParticleSystem> GlowParticle;    // shown before joining
    Ref<ActionButton> BackgroundButton;  // covers the screen during a claim
    Template<AchievementClaimText> ClaimTextTemplate;
    Ref<::AchievementBadge> AchievementBadge;
    Ref<::AchievementDisplay> AchievementDisplay;

    void Initialize();

    // ---- joining: these leave the achievement button alone ----
    void SetSorting(int layerId, int sortingOffset);
    void SetMaskInteraction(MaskInteraction interaction);
    void SetToJoinStartState();
    void PlayJoinAnimation();

    /// Presents the achievement, waits for a tap, and throws its badge into the button.
    static Routine PlayClaimAnimation(Ref<ChampionsLeagueBackgroundController> self, AchievementType type);

private:
    void PlayClaimStartAnimation(AchievementType type);
    void OnClaimTapped();

    Ref<AchievementClaimText> _claimText;
    bool _isAchievementWaitingForClaim = false;
};
