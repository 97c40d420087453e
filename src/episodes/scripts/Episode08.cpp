/*
 * Replaces the ready-made appearance with a sequence of its own: Reveal plays the effect, Appear
 * shows the item with its sound, light or animator state, and a pause ends the step. Map and film
 * share this path, but PlayMapAction adds the change of the dance when the cat arrives, while the
 * film starts the fox in the duet straight away. Some items share an animator, so a state played
 * through one of them moves the other too. ClearSets and SetCurrentState handle the lights and
 * animators beside the items.
 */
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/framework/EpisodeAnimationFader.h"
#include "episodes/framework/EpisodeOld.h"

/// "A Beautiful Day": Fox and Cat drive into the sunset and dance above the town.
class Episode08 final : public EpisodeOld {
public:
    static void Describe(Description<Episode08>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_set1CurtainParticle, _set2SkyParticle, _set2Light, _set2NightLight1, _set2NightLight2, _palmTrees);
    }

private:
    // The curtain and the view share one animator, and so do the fox and the cat on the terrace. That of the speed
    // lines also moves the car.
    enum ItemIndex { Car, Curtain, Driver, Passenger, View, Speed, Town, ParkedCar, Lamps, Jukebox, Fox, Cat, Sky };

    static constexpr StateId IdleAnimation = "IdleAnimation", CarAnimation = "CarAnimation";
    static constexpr StateId CurtainAnimation = "CurtainAnimation";
    static constexpr StateId SkyAnimation = "SkyAnimation", AppearAnimation = "AppearAnimation";
    static constexpr StateId Group2SoloAnimation = "Group2SoloAnimation", Group2DuoAnimation = "Group2DuoAnimation";
    static constexpr float CrossFadeShare = 0.25f, SpotlightFadeDuration = 0.1f, NightLightFadeDuration = 0.2f;
    static constexpr float PauseAfterReveal = 0.5f, SkySoundDelay = 0.1f;

    // The curtain and the view share a position, as do the items without a case of their own.
    static Vec2 FlarePosition(int index) {
        switch (index) {
            case Car: return {0, -4.2f};
            case Curtain:
            case View: return {0, -2.47f};
            case Driver: return {0, -5.36f};
            case Passenger: return {0, -4.47f};
            case Fox: return {-0.19f, -5.52f};
            case Cat: return {0.13f, -6.8f};
            case Sky: return {0, 0};
            default: return {0, -6};
        }
    }

    void ClearSets() override {
        HideItems(Car, Sky);
        // This animator also moves the car, so hiding the speed lines is not enough to reset it.
        AnimatorOf(Speed).Play(IdleAnimation);
        SetAllActive(_palmTrees, false);
        for (const auto& light : {_set2Light, _set2NightLight1, _set2NightLight2}) light->SetEnabled(false);
    }

    void SetCurrentState(DoneTasks done) override {
        const auto isShown = [&](ItemIndex index) { return done.Has(index + 1); };
        ShowDoneItems(done);
        if (isShown(Curtain)) SetAllActive(_palmTrees, true);
        // One animator state serves both, so either of the two is reason enough to start it.
        if (isShown(Driver) || isShown(Passenger)) AnimatorOf(Driver).PlayAt(IdleAnimation, 0);
        if (isShown(View)) {
            AnimatorOf(Curtain).Play(CurtainAnimation);
            _set1CurtainParticle->Play();
        }
        if (isShown(Speed)) AnimatorOf(Speed).PlayAt(CarAnimation, 0);
        if (isShown(Fox) || isShown(Cat)) {
            _set2Light->SetEnabled(true);
            // The shared animator can hold one state only: the duet if the cat is there, otherwise
            // the fox's solo.
            AnimatorOf(Fox).PlayAt(isShown(Cat) ? Group2DuoAnimation : Group2SoloAnimation, 0);
        }
        if (isShown(Sky)) {
            // A restored sky goes straight to its lasting state, whereas LightSky plays the
            // appearance.
            AnimatorOf(Sky).Play(SkyAnimation);
            _set2NightLight1->SetEnabled(true);
            _set2NightLight2->SetEnabled(true);
            _set2SkyParticle->Play();
        }
    }

    Routine PlayMapAction(int actionId) override {
        const int index = actionId - 1;
        const Wait end = Launch(Reveal(index));
        // The fox moves over to the duet while the effect is still playing, before Appear brings
        // the cat in. The call reaches him because they share the animator.
        if (index == Cat) AnimatorOf(Cat).CrossFade(Group2DuoAnimation, CrossFadeShare);
        co_await end;
    }

    Routine Reveal(int index) {
        // The effect starts at once and returns the time to wait before the item should show.
        const float delay = PlayRevealEffect(index, {.flarePosition = FlarePosition(index)});
        // The film must not open on an empty stage, so there the car shows first and the delay
        // follows. Either way the step lasts the delay plus the pause.
        const bool opensFilm = index == Car && IsFinalShow();
        if (!opensFilm) co_await Seconds(delay);
        Appear(index);
        if (opensFilm) co_await Seconds(delay);

        if (index == Sky) {
            co_await Seconds(SkySoundDelay);
            PlaySound(AudioTag::Episode_01_Decor);
            // The sound uses up 0.1 of the pause and 0.4 remains, so the sky takes as long as any
            // other item.
            co_await Seconds(PauseAfterReveal - SkySoundDelay);
        } else {
            co_await Seconds(PauseAfterReveal);
        }
    }

    void Appear(int index) {
        switch (index) {
            case Curtain:
                PlaySound(AudioTag::Episode_01_Projector);
                FadeIn(index);
                break;
            case Driver:
                AnimatorOf(Driver).PlayAt(IdleAnimation, 0);
                FadeIn(index);
                break;
            case View:
                SetAllActive(_palmTrees, true);
                AnimatorOf(View).Play(CurtainAnimation);
                _set1CurtainParticle->Play();
                FadeIn(index);
                break;
            case Speed:
                AnimatorOf(Speed).PlayAt(CarAnimation, 0);
                // The speed lines are shown without a fade, with their animation set to its start.
                Item(Speed).SetActive(true);
                break;
            // The spotlight's tween is inserted at 0, so the light comes up from the moment the
            // fox begins to fade in, over 0.1 seconds.
            case Fox: FadeIn(index).Insert(0, Kindle(*_set2Light, SpotlightFadeDuration)); break;
            case Sky: LightSky(); break;
            default: FadeIn(index);
        }
    }

    void LightSky() {
        Item(Sky).SetActive(true);
        AnimatorOf(Sky).Play(AppearAnimation);
        _set2SkyParticle->Play();
        Sequence fade(this);
        // Both lights are inserted at 0 and therefore brighten together, not one after the other.
        fade.Insert(0, Kindle(*_set2NightLight1, NightLightFadeDuration));
        fade.Insert(0, Kindle(*_set2NightLight2, NightLightFadeDuration));
        Track(fade);
    }

    /// Switches a light on unseen, and returns the tween that brings it up.
    static Tween Kindle(SpriteRenderer& light, float duration) {
        // Alpha is set to 0 before the renderer is enabled. An earlier run leaves it at 1, and the
        // light would flash at full strength before fading in.
        light.SetColor({1, 1, 1, 0});
        light.SetEnabled(true);
        return FadeTo(&light, 1, duration);
    }

    static void PlaySound(AudioTag sound) { AudioService::Instance().Play(sound, AudioPlayMode::Frame); }

    /// The film leaves the first set before the car picks up speed.
    Routine PlayFinalShow(float delay) override {
        co_await BeginShow(delay);
        // Cues Car to Passenger; View closes the set, and Speed, index 5, is left out of the film.
        for (int index = Car; index < View; ++index) co_await Cue(Reveal(index));
        co_await Cue(Reveal(View), LastCueInterval);

        co_await CutToSet(2);
        for (int index = Town; index < Fox; ++index) co_await Cue(Reveal(index));
        // The wait is kept so that the animator can be set before it is awaited. The fox thus
        // appears already dancing the duet, and the cat's reveal needs no change of state.
        const Wait foxCue = Cue(Reveal(Fox));
        AnimatorOf(Fox).PlayAt(Group2DuoAnimation, 0);
        co_await foxCue;
        co_await Cue(Reveal(Cat));
        co_await Cue(Reveal(Sky), LastCueInterval);
    }

    Ref<ParticleSystem> _set1CurtainParticle, _set2SkyParticle;
    Ref<SpriteRenderer> _set2Light, _set2NightLight1, _set2NightLight2;
    std::vector<Ref<SceneObject>> _palmTrees;
};

REGISTER_COMPONENT(Episode08);
