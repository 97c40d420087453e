/*
 * Implements episodes whose sets share one strip: showing a set means sliding the episode
 * sideways. A reveal activates the item, hides its sprites, starts the effect on a separate object
 * and fades the sprites back in when the burst is due. `PlayDefaultAppearance` does all of this,
 * while `PlayRevealEffect` and `FadeIn` offer parts of it to derived scripts. `BeginShow` and
 * `CutToSet` frame the final show.
 */
#include "episodes/framework/EpisodeOld.h"

#include "engine/particles/ParticleSystem.h"
#include "episodes/framework/EpisodeAnimationFader.h"
#include "episodes/framework/EpisodeData.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/framework/RevealAccent.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "home/MainSceneUI.h"
#include "home/pages/EpisodesPage.h"
#include "home/pages/Pages.h"

static constexpr float PauseAfterFadeStart = 0.5f, PauseBeforeShow = 0.14f, PauseAfterCut = 0.48f;

void EpisodeOld::ShowSet(int setNo) {
    // Stays 0 if no task belongs to the set; if several do, the last one decides.
    float mapPosition = 0;
    for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(EpisodeNo))
        if (task.SetNo == setNo) mapPosition = task.MapPosition;
    const EpisodesPage& page = *MainSceneUI::Instance().Pages->EpisodesPage;
    // Map positions count from the start of the whole strip, so the episode's own start is
    // subtracted first.
    Object()->SetLocalX(page.ToEpisodeCoordinateSystem(mapPosition - EpisodeData::GetEpisodeCoordinate(EpisodeNo)));
}

// ---- fading in ----

/// Switches off the particles of an item that is not visible yet, and returns them.
static std::vector<Ref<ParticleSystem>> HoldBackParticles(const std::vector<SceneObject*>& parts) {
    std::vector<Ref<ParticleSystem>> held;
    for (const SceneObject* const part : parts)
        for (ParticleSystem* const particles : part->GetComponentsBelow<ParticleSystem>())
            if (particles->IsEnabled() && particles->IsPlaying()) {
                // Fading works on sprites alone, so running particles would give the item away
                // before its reveal. Those that are disabled or not playing are left out and won't
                // be started later.
                particles->SetEnabled(false);
                held.push_back(particles);
            }
    return held;
}

Routine EpisodeOld::PlayDefaultAppearance(int index, FadeInOptions options) {
    SetItem& item = Item(index);
    item.SetActive(true);
    SetAllActive(options.extras, true);
    // Runs before the sprites are gathered, so the fade takes in whatever this callback changes
    // about them.
    if (options.onBeforeFade) options.onBeforeFade();

    std::vector<SceneObject*> parts = item.GetParts();
    std::vector<SpriteRenderer*> renderers = item.GetRenderers(options.inactive);
    for (const Ref<SceneObject>& extra : options.extras) {
        parts.push_back(extra.Get());
        std::ranges::copy(extra->GetComponentsBelow<SpriteRenderer>(options.inactive), std::back_inserter(renderers));
    }
    // Hides the sprites from here on. No `co_await` comes between activating the item and this
    // line, so it isn't seen early.
    const EpisodeAnimationFader fader(renderers);
    const std::vector<Ref<ParticleSystem>> heldParticles = HoldBackParticles(parts);

    const float delay = PlayRevealEffect(index, options.effect);
    if (!options.fadesAtOnce) co_await Seconds(delay);
    for (const Ref<ParticleSystem>& particles : heldParticles) {
        particles->SetEnabled(true);
        particles->Play(false);
    }
    if (options.onStartFade) options.onStartFade();
    for (const SceneObject* const part : parts) RevealAccent::PlayAllBelow(*part);
    // The fade is not awaited: the routine goes on to its closing pause while the sprites fade in.
    Sequence fade = fader.StartFading(options.fadeDuration, this);
    if (options.enablesAnimator && item.Animator) fade.OnComplete([&item] { item.Animator->SetEnabled(true); });
    if (options.onCompleteFade) fade.OnComplete(options.onCompleteFade);
    Track(fade);

    // Makes up for the wait skipped above, so both orders take `delay` plus 0.5 s.
    if (options.fadesAtOnce) co_await Seconds(delay);
    co_await Seconds(PauseAfterFadeStart);
}

float EpisodeOld::PlayRevealEffect(int index, const AppearanceOptions& options) {
    // On an object of its own, the effect is not hidden, faded or squashed with the item.
    constexpr float lifetime = 7;
    SceneObject* const anchor = CreateObject("RevealEffect", Object());
    anchor->SetPosition(Item(index).GetEffectParent()->Position());
    // `AppearanceAnimation` runs for 6.25 s at most, so it can finish before its anchor goes.
    Destroy(anchor, lifetime);
    return EpisodeService::Instance().PlayAppearanceAnimation(anchor, options, IsFinalShow());
}

Sequence EpisodeOld::FadeIn(int index, float duration) {
    SetItem& item = Item(index);
    item.SetActive(true);
    // A temporary fader is enough, since the tweens already carry their target alphas.
    const Sequence fade = EpisodeAnimationFader(item.GetRenderers()).StartFading(duration, this);
    for (const SceneObject* const part : item.GetParts()) RevealAccent::PlayAllBelow(*part);
    Track(fade);
    return fade;
}

// ---- the final show ----

Wait EpisodeOld::BeginShow(float delay) {
    // Clearing and moving happen at once; what the caller awaits is the delay plus 0.14 s.
    ClearSets();
    ShowSet(1);
    return Seconds(delay + PauseBeforeShow);
}

Routine EpisodeOld::CutToSet(int setNo) {
    co_await Seconds(ShowSetWithFade(setNo));
    // The black takes 0.25 s of this pause to clear, which leaves 0.23 s of open view before the
    // next item. The whole cut lasts 0.25 + 0.48 = 0.73 s.
    co_await Seconds(PauseAfterCut);
}
