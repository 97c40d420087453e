/*
 * Runs an episode of four sets in which map tasks and the closing film bring items in through the
 * same method, Reveal. A map action, numbered from 1, becomes an item index, numbered from 0; the
 * film passes the same indexes in story order and cuts between sets. SetCurrentState rebuilds the
 * look of finished tasks without replaying them, so a lasting side effect in Reveal needs its
 * counterpart there. The coil particles of the first set run apart from the tasks.
 */
#include "engine/particles/ParticleSystem.h"
#include "episodes/framework/EpisodeOld.h"

/// "Mr. Raduzirez": a masked panda rescues Bunny from the mad Dr. Orvo.
class Episode02 final : public EpisodeOld {
public:
    static void Describe(Description<Episode02>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_teslaGlowParticles, _teslaSparkParticles, _set04FanAnimator);
    }

    void Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason) override {
        EpisodeOld::Initialize(episodeNo, pageWidth, reason);
        // An object that is inactive at this point gets its particles from OnEnable, once it is
        // shown.
        if (Object()->IsActiveInHierarchy()) StartRoutine(PlaySet01Particles());
    }

    /// A film on the movies page hides the episode, which stops its particles.
    void OnEnable() override {
        // While EpisodeNo is 0 nothing starts here, and the first start is left to Initialize.
        if (EpisodeNo != 0) StartRoutine(PlaySet01Particles());
    }

private:
    // The order is that of the tasks: task 10 shows item 9, Defender, and task 12 shows item 11,
    // Flier. Moving an item changes the numbers that SetCurrentState has to test.
    enum ItemIndex {
        Doctor,
        Jar,
        Penguins,
        Stranger,  // laboratory
        Booth,
        Clothes,
        Hero,  // street
        Hostage,
        Gunner,
        Defender,
        Hiders,  // roof
        Flier,
        Passenger,
        Director,  // clouds
    };

    void ClearSets() override { HideItems(Doctor, Director); }

    void SetCurrentState(DoneTasks done) override {
        ShowDoneItems(done);
        // The defender's arrival is what starts the gunner fighting, so the test is for task 10
        // and not for the gunner's own task 9.
        if (done.Has(10)) AnimatorOf(Gunner).Play("Fight");
        // The fan stands still until the flier has appeared; Reveal enables it when his appearance
        // completes.
        if (!done.Has(12)) _set04FanAnimator->SetEnabled(false);
    }

    Routine PlayMapAction(int actionId) override { return Reveal(ItemIndex(actionId - 1)); }

    Routine Reveal(ItemIndex index) {
        switch (index) {
            case Penguins:
            case Clothes:
            case Hiders: return PlayDistributedItemNewAppearance(index, {.interval = 0.35f});
            case Stranger: return PlayNewAppearance(index, {.multiplier = 0.8f});
            case Booth: return PlayNewAppearance(index, {.multiplier = 0.6f});
            case Defender: return PlayNewAppearance(index, {.onBefore = [this] { StartFight(); }});
            case Flier:
                return PlayNewAppearance(index, {.onComplete = [this] { _set04FanAnimator->SetEnabled(true); }});
            case Passenger:
            case Director:
                return PlayNewAppearance(index, {.onBefore = [this, index] { PlayInStep(index, "Action", Flier); }});
            default: return PlayNewAppearance(index);
        }
    }

    Routine PlayFinalShow(float delay) override {
        co_await BeginShow(delay);
        co_await Cue(Reveal(Doctor));
        co_await Cue(Reveal(Jar));
        co_await Cue(Reveal(Penguins), 1.12f);
        co_await Cue(Reveal(Stranger), LastCueInterval);

        co_await CutToSet(2);
        co_await Cue(Reveal(Booth), 0.5f);
        co_await Cue(Reveal(Clothes), 1.12f);
        co_await Cue(Reveal(Hero), LastCueInterval);

        co_await CutToSet(3);
        co_await Cue(Reveal(Hostage));
        co_await Cue(Reveal(Gunner));
        co_await Cue(Reveal(Defender));
        co_await Cue(Reveal(Hiders), 1.82f);

        co_await CutToSet(4);
        co_await Cue(Reveal(Flier));
        co_await Cue(Reveal(Passenger));
        co_await Cue(Reveal(Director), 0.96f);
    }

    void StartFight() {
        // Enters the state at the point the defender's animation has reached: at a normalizedTime
        // of 0.4 the gunner also starts from 0.4, not from the beginning.
        AnimatorOf(Gunner).CrossFade("Fight", 0.01f, 0, AnimatorOf(Defender).Current().normalizedTime);
    }

    /// Each coil has two glows; the second starts later, so that they flicker against each other.
    Routine PlaySet01Particles() {
        for (const Ref<ParticleSystem>& sparks : _teslaSparkParticles) sparks->Play();
        // The glows are paired as 0 with 1 and 2 with 3. The list must hold at least four, since
        // at() throws on a missing index.
        _teslaGlowParticles.at(0)->Play();
        _teslaGlowParticles.at(2)->Play();
        co_await Seconds(0.2f);
        _teslaGlowParticles.at(1)->Play();
        _teslaGlowParticles.at(3)->Play();
    }

    std::vector<Ref<ParticleSystem>> _teslaGlowParticles;
    std::vector<Ref<ParticleSystem>> _teslaSparkParticles;
    Ref<Animator> _set04FanAnimator;
};

REGISTER_COMPONENT(Episode02);
