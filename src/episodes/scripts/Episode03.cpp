/*
 * Plays an episode of four sets, with one enum for each set and a single run of item indexes
 * through them all. Map tasks and the film both go through Reveal, which picks the timing and
 * attaches the side effects: the ship's wheel, water, gunfire and the chest's particles. Those
 * effects live in small On... methods, so that SetCurrentState can apply the same result for tasks
 * finished earlier. ClearSets switches the particle objects off, and ActivateAndPlay has to
 * activate them again before playing.
 */
#include "engine/particles/ParticleSystem.h"
#include "episodes/framework/EpisodeOld.h"

/// "Treasure Island": Captain Panda's crew sails past an octopus to a chest of gold.
class Episode03 final : public EpisodeOld {
public:
    static void Describe(Description<Episode03>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_set2DirectionalWheel, _set2BoatWaveParticle, _set2BoatBubbleParticle, _set2PandaWaterParticle,
               _set3OrvoGunParticles, _set4ChestParticle);
    }

private:
    // Each enum continues from the last item of the one before, so the values run from Map = 0 to
    // Hammock = 19. An item added to one set shifts those of the later sets, and with them the
    // task numbers in SetCurrentState.
    enum TavernItem { Map, Captain, Planner, Waitress, Gear };
    enum LagoonItem { Boat = Gear + 1, Paddler, Helmsman, Lookout };
    enum SeaItem { Galleon = Lookout + 1, Gunner, Octopus, Deckhand, Swinger };
    enum CoveItem { Wreck = Swinger + 1, Chest, Leaper, Dreamer, FlagBearer, Hammock };

    void ClearSets() override {
        // Covers the items of all four sets, as Map is the first index and Hammock the last.
        HideItems(Map, Hammock);
        _set2BoatBubbleParticle->Object()->SetActive(false);
        _set2BoatWaveParticle->Object()->SetActive(false);
        _set2PandaWaterParticle->Object()->SetActive(false);
        SetSet3OrvoParticles(false);
        _set4ChestParticle->Object()->SetActive(false);
    }

    void SetCurrentState(DoneTasks done) override {
        ShowDoneItems(done);
        // Task numbers are one above the item index: 6 is Boat (5), 7 is Paddler (6), 8 is
        // Helmsman (7), 11 is Gunner (10) and 16 is Chest (15).
        if (done.Has(6)) OnSet02BoatAppearCompleted();
        if (done.Has(7)) OnSet02PandaAppearCompleted();
        if (done.Has(8)) {
            // Has to follow the test for task 6, which switches the unattended wheel on. With both
            // tasks done, the reverse order would leave that wheel showing.
            _set2DirectionalWheel.at(0)->SetActive(false);
            OnSet02OrvoAppearCompleted();
        }
        if (done.Has(11)) OnSet03OrvoActivated();
        if (done.Has(16)) OnSet04ChestActivated();
    }

    Routine PlayMapAction(int actionId) override { return Reveal(actionId - 1); }

    Routine Reveal(int index) {
        switch (index) {
            case Boat:
                return PlayDistributedItemNewAppearance(
                    index, {.multiplier = 0.5f, .onComplete = [this] { OnSet02BoatAppearCompleted(); }});
            case Paddler: return PlayNewAppearance(index, {.onComplete = [this] { OnSet02PandaAppearCompleted(); }});
            case Helmsman:
                // The wheels are swapped before he appears, so that the unattended one is gone by
                // the time he holds his own. The bubbles wait until he is fully there.
                return PlayNewAppearance(index, {.onBefore = [this] { OnSet02OrvoActivated(); },
                                                 .onComplete = [this] { OnSet02OrvoAppearCompleted(); }});
            case Galleon: return PlayDistributedItemNewAppearance(index, {.multiplier = 0.3f});
            case Gunner: return PlayNewAppearance(index, {.onBefore = [this] { OnSet03OrvoActivated(); }});
            case Octopus: return PlayDistributedItemNewAppearance(index, {.interval = 0.25f});
            case Chest: return PlayNewAppearance(index, {.onBefore = [this] { OnSet04ChestActivated(); }});
            case Hammock: return PlayNewAppearance(index, {.multiplier = 0.75f});
            default: return PlayNewAppearance(index);
        }
    }

    Routine PlayFinalShow(float delay) override {
        co_await BeginShow(delay);
        // The loop stops short of the last item, which is cued separately because it needs the
        // longer or shorter wait that precedes a cut. The loops of the second and fourth sets do
        // the same.
        for (int index = Map; index < Gear; ++index) co_await Cue(Reveal(index));
        co_await Cue(Reveal(Gear), LastCueInterval);

        co_await CutToSet(2);
        // Covers Boat, Paddler and Helmsman, indexes 5 to 7, at 0.45 instead of the default
        // interval.
        for (int index = Boat; index < Lookout; ++index) co_await Cue(Reveal(index), 0.45f);
        co_await Cue(Reveal(Lookout), LastCueInterval);

        co_await CutToSet(3);
        co_await Cue(Reveal(Galleon), 0.45f);
        co_await Cue(Reveal(Gunner));
        co_await Cue(Reveal(Octopus), 1.4f);
        co_await Cue(Reveal(Deckhand));
        co_await Cue(Reveal(Swinger), 1.35f);

        co_await CutToSet(4);
        for (int index = Wreck; index < Hammock; ++index) co_await Cue(Reveal(index));
        co_await Cue(Reveal(Hammock), LastCueInterval);
    }

    void OnSet02BoatAppearCompleted() {
        // The boat arrives with nobody steering, so the first wheel shows until the helmsman's
        // reveal takes it away.
        _set2DirectionalWheel.at(0)->SetActive(true);
        ActivateAndPlay(*_set2BoatWaveParticle);
    }
    void OnSet02PandaAppearCompleted() { ActivateAndPlay(*_set2PandaWaterParticle); }
    void OnSet02OrvoActivated() {
        _set2DirectionalWheel.at(0)->SetActive(false);
        _set2DirectionalWheel.at(1)->SetActive(true);
    }
    void OnSet02OrvoAppearCompleted() { ActivateAndPlay(*_set2BoatBubbleParticle); }
    void OnSet03OrvoActivated() { SetSet3OrvoParticles(true); }
    void OnSet04ChestActivated() { ActivateAndPlay(*_set4ChestParticle); }

    // The guns are only switched on and off as objects; unlike the other effects they get no call
    // to Play from here.
    void SetSet3OrvoParticles(bool value) {
        for (const Ref<ParticleSystem>& gun : _set3OrvoGunParticles) gun->Object()->SetActive(value);
    }

    static void ActivateAndPlay(ParticleSystem& particle) {
        // Activation comes first because ClearSets leaves the object inactive, and a particle
        // system on an inactive object would not be seen.
        particle.Object()->SetActive(true);
        particle.Play();
    }

    std::vector<Ref<SceneObject>> _set2DirectionalWheel;  // unattended, then in Orvo's hands
    Ref<ParticleSystem> _set2BoatWaveParticle;
    Ref<ParticleSystem> _set2BoatBubbleParticle;
    Ref<ParticleSystem> _set2PandaWaterParticle;
    std::vector<Ref<ParticleSystem>> _set3OrvoGunParticles;
    Ref<ParticleSystem> _set4ChestParticle;
};

REGISTER_COMPONENT(Episode03);
