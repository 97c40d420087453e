#pragma once

#include "episodes/framework/AppearanceAnimation.h"
#include "episodes/framework/BaseEpisode.h"

struct FadeInOptions {
    AppearanceOptions effect;
    float fadeDuration = 0.1f;
    Inactive inactive = Inactive::Skip;    // whether the sprites of inactive children fade too
    std::vector<Ref<SceneObject>> extras;  // activated and faded with the item
    bool fadesAtOnce = false;              // doesn't wait for the burst, but lasts just as long
    bool enablesAnimator = false;          // when the fade is complete
    std::function<void()> onBeforeFade;    // the item is active, and its sprites are about to be hidden
    std::function<void()> onStartFade;
    std::function<void()> onCompleteFade;
};

/// Base of the scripts whose sets lie side by side on a strip, with one list of items for the whole episode. Despite
/// its name, it is the one to derive a new episode from: all but one of the ten do.
class EpisodeOld : public BaseEpisode {
public:
    static void Describe(Description<EpisodeOld>& d) { d.Base<BaseEpisode>(); }

    /// Moves the strip so that the set is in the middle of the page.
    void ShowSet(int setNo) override;

protected:
    /// Activates the item unseen, fades it in under the reveal effect, and ends half a second after the fade began:
    /// after 1.25 s, or 0.7 s in the final show.
    Routine PlayDefaultAppearance(int index, FadeInOptions options = {});

    // The steps of that routine, for scripts that need them in another order.
    /// Starts the effect, in its short form during the final show, and returns the seconds until the item is due. It
    /// shows even if the item is still hidden.
    float PlayRevealEffect(int index, const AppearanceOptions& options = {});
    /// Activates the item and fades it in at once, with its accents. More tweens may be put into the sequence.
    Sequence FadeIn(int index, float duration = 0.1f);

    // The frame of the final show. Between these two, each item gets a `Cue`.
    /// Clears all sets and shows the first.
    Wait BeginShow(float delay);
    Routine CutToSet(int setNo);
};
