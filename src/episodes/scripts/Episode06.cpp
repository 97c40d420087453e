/*
 * Reveals items in three sets while a few shared animators move the story on. On the map,
 * PlayMapAction launches Reveal, changes the animator state while the reveal is running, and then
 * waits for its end. The film calls Reveal directly, with its own scale and fade settings for the
 * dinosaur's body. SetCurrentState picks the latest state that the finished tasks have reached.
 */
#include "engine/particles/ParticleSystem.h"
#include "episodes/framework/EpisodeOld.h"

/// "Three Hungry Men": three cavemen find an egg, and then its mother, who turns out to be a machine.
class Episode06 final : public EpisodeOld {
public:
    static void Describe(Description<Episode06>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_set1FireParticleParent, _set3LightParticle);
    }

private:
    // Only items that need special handling or bound a loop are named; 1 to 6, 9 and 12 exist as
    // well. The sets are 0 to 7, 8 to 14, and 15 to 16.
    enum ItemIndex { Fire = 0, Mural = 7, Egg, Panda = 10, Orvo, Lion = 13, Dino, DinoBody, Operator };

    static constexpr StateId PandaIdle = "PandaIdle", GroupAction = "GroupAction";
    static constexpr StateId DinoIdle = "DinoIdle", DinoAction = "DinoAction";
    static constexpr float CrossFadeShare = 0.25f, DinoBodyFadeDuration = 0.15f;

    void ClearSets() override {
        HideItems(Fire, Operator);
        // The light is not one of the items, so hiding those does not stop it.
        _set3LightParticle->Stop(StopMode::StopAndClear);
    }

    void SetCurrentState(DoneTasks done) override {
        // Turns an item index into its task number: Lion, 13, is done when task 14 is.
        const auto isShown = [&](ItemIndex index) { return done.Has(index + 1); };
        ShowDoneItems(done);
        if (isShown(Fire)) _set1FireParticleParent->SetActive(true);

        // The later state is tested first. With both tasks done the group action must win, since
        // the idle state belongs to the time before the lion arrives.
        if (isShown(Lion))
            AnimatorOf(Panda).Play(GroupAction);
        else if (isShown(Panda))
            AnimatorOf(Panda).Play(PandaIdle);

        if (isShown(Operator)) {
            // The operator wakes the machine: its action replaces the idle state, and the light
            // comes on with it.
            AnimatorOf(Dino).Play(DinoAction);
            _set3LightParticle->Play();
        } else if (isShown(Dino)) {
            AnimatorOf(Dino).Play(DinoIdle);
        }
    }

    Routine PlayMapAction(int actionId) override {
        const int index = actionId - 1;
        // Launched, not awaited, so that the animator changes below happen during the reveal.
        // Waiting here would hold them back until it is over.
        const Wait end = Launch(Reveal(index));
        switch (index) {
            case Panda:
            case Orvo: AnimatorOf(Panda).Play(PandaIdle); break;
            // A cross-fade, because the panda is already on stage in his idle state and a jump
            // would show.
            case Lion: AnimatorOf(Panda).CrossFade(GroupAction, CrossFadeShare); break;
            case Dino: AnimatorOf(Dino).Play(DinoIdle); break;
            case Operator:
                AnimatorOf(Dino).CrossFade(DinoAction, CrossFadeShare);
                _set3LightParticle->Play();
                break;
            default: break;
        }
        co_await end;
    }

    Routine Reveal(int index) {
        FadeInOptions options;
        // The fire's parent is switched on as the fade starts, so that the flames come up along
        // with their item.
        if (index == Fire) options.onStartFade = [this] { _set1FireParticleParent->SetActive(true); };
        if (index == Operator) options.effect.flareScale = 1.5f;
        if (index == DinoBody) {
            // The body gets a smaller burst in the film, 1.5 against 2 on the map, and there it
            // also fades at once.
            options.effect.particleScale = IsFinalShow() ? 1.5f : 2;
            options.fadeDuration = DinoBodyFadeDuration;
            options.fadesAtOnce = IsFinalShow();
        }
        return PlayDefaultAppearance(index, std::move(options));
    }

    /// The film repeats the reveals, but neither the changes of animator state nor the light.
    Routine PlayFinalShow(float delay) override {
        co_await BeginShow(delay);
        for (int index = Fire; index < Mural; ++index) co_await Cue(Reveal(index));
        co_await Cue(Reveal(Mural), LastCueInterval);

        co_await CutToSet(2);
        // Runs from Egg, 8, to Lion, 13, and so includes the unnamed items 9 and 12.
        for (int index = Egg; index < Dino; ++index) co_await Cue(Reveal(index));
        co_await Cue(Reveal(Dino), LastCueInterval);

        co_await CutToSet(3);
        co_await Cue(Reveal(DinoBody));
        co_await Cue(Reveal(Operator), LastCueInterval);
    }

    Ref<SceneObject> _set1FireParticleParent;
    Ref<ParticleSystem> _set3LightParticle;
};

REGISTER_COMPONENT(Episode06);
