/*
 * Splits one episode into three separate set components, each with its own items, reset, restored
 * state and part of the film. Within a set, PlayMapAction takes an index that starts from 0, and
 * GetSetShowTask feeds it the same indexes in order, so map and film share the reveals. Finished
 * tasks are counted through the whole episode instead, so the second and third sets pass their
 * first task number to ShowDoneItems. Side effects of a reveal are repeated in SetCurrentState for
 * tasks that are already done.
 */
#include "episodes/framework/EpisodeSet.h"

/// "Wild Wild West", the street: Bull and Crow hold up a carriage.
class Episode04Set01 final : public EpisodeSet {
public:
    static void Describe(Description<Episode04Set01>& d) {
        d.Base<EpisodeSet>();
        FIELDS(_bullGunParticles);
    }

    void Clear() override {
        // The base class resets what the sets have in common; the gun particles are extra objects
        // that this set must switch off itself.
        EpisodeSet::Clear();
        SetBullGunParticlesActive(false);
    }

    void SetCurrentState(DoneTasks done) override {
        ShowDoneItems(done);
        // Task 5 is Bull, index 4, as this set's tasks begin at 1.
        if (done.Has(5)) SetBullGunParticlesActive(true);
    }

    Routine GetSetShowTask(bool) override {
        co_await Cue(PlayMapAction(Carriage), 0.5f);
        // Cues Traveller, Passenger and Crow. Bull is left out because his cue has a longer wait
        // of its own.
        for (int index = Traveller; index < Bull; ++index) co_await Cue(PlayMapAction(index));
        co_await Cue(PlayMapAction(Bull), 0.96f);
    }

private:
    enum ItemIndex { Carriage, Traveller, Passenger, Crow, Bull };

    Routine PlayMapAction(int index) override {
        switch (index) {
            case Carriage: return PlayNewAppearance(index, {.multiplier = 0.6f});
            // The guns fire only when he has fully appeared, or the particles would show beside a
            // half-visible figure.
            case Bull: return PlayNewAppearance(index, {.onComplete = [this] { SetBullGunParticlesActive(true); }});
            default: return PlayNewAppearance(index);
        }
    }

    void SetBullGunParticlesActive(bool value) { SetAllActive(_bullGunParticles, value); }

    std::vector<Ref<SceneObject>> _bullGunParticles;
};

/// The saloon: Sheriff Orvo finds the robbers.
class Episode04Set02 final : public EpisodeSet {
public:
    static void Describe(Description<Episode04Set02>& d) {
        d.Base<EpisodeSet>();
        FIELDS(_backgroundDoors, _animationDoors);
    }

    void Clear() override {
        EpisodeSet::Clear();
        // The two sets of doors stand in for each other: exactly one is active, here the still
        // ones of the background.
        _backgroundDoors->SetActive(true);
        _animationDoors->SetActive(false);
    }

    void SetCurrentState(DoneTasks done) override {
        // Item 0 of this set belongs to task 6, so Sheriff, index 5, is task 11, the number tested
        // below.
        ShowDoneItems(done, 6);
        if (done.Has(11)) OnOrvoActive();
    }

    Routine GetSetShowTask(bool) override {
        co_await Cue(PlayMapAction(Furniture), 1.12f);
        for (int index = Pianist; index < Sheriff; ++index) co_await Cue(PlayMapAction(index));
        co_await Cue(PlayMapAction(Sheriff), 1.3f);
    }

private:
    enum ItemIndex { Furniture, Pianist, Crow, Poster, Bull, Sheriff };

    Routine PlayMapAction(int index) override {
        switch (index) {
            case Furniture: return PlayDistributedItemNewAppearance(index, {.multiplier = 0.7f, .interval = 0.35f});
            case Poster: return PlayNewAppearance(index, {.multiplier = 0.5f});
            // The doors change when the appearance completes, and not as it begins.
            case Sheriff: return PlayNewAppearance(index, {.onComplete = [this] { OnOrvoActive(); }});
            default: return PlayNewAppearance(index);
        }
    }

    void OnOrvoActive() {
        _backgroundDoors->SetActive(false);
        _animationDoors->SetActive(true);
    }

    Ref<SceneObject> _backgroundDoors;
    Ref<SceneObject> _animationDoors;
};

/// The jail yard: the robbers share one ball and chain.
class Episode04Set03 final : public EpisodeSet {
public:
    static void Describe(Description<Episode04Set03>& d) { d.Base<EpisodeSet>(); }

    void SetCurrentState(DoneTasks done) override {
        // Item 0 is task 12 here, which makes Bull, index 3, task 15.
        ShowDoneItems(done, 12);
        if (done.Has(15)) OnBullActivated();
    }

    Routine GetSetShowTask(bool) override {
        for (int index = Strongbox; index < Bull; ++index) co_await Cue(PlayMapAction(index));
        co_await Cue(PlayMapAction(Bull), 1.3f);
    }

private:
    enum ItemIndex { Strongbox, Sheriff, Crow, Bull };

    Routine PlayMapAction(int index) override {
        if (index == Bull) return PlayNewAppearance(index, {.onBefore = [this] { OnBullActivated(); }});
        return PlayNewAppearance(index);
    }

    // Bull is put in step with Crow, who is already on stage, since the two are chained together.
    // It runs before the reveal, and again when a finished state is restored.
    void OnBullActivated() { PlayInStep(Bull, "Action", Crow); }
};

REGISTER_COMPONENT(Episode04Set01);
REGISTER_COMPONENT(Episode04Set02);
REGISTER_COMPONENT(Episode04Set03);
