/*
 * Stages four sets of three items each, so an item's set follows from its index. Map and film both
 * use Reveal, which fills in the fade options for each item and hangs props, particles and
 * animator changes on the start or end of the fade. Several of these depend on IsFinalShow,
 * because the film replays the story over props that finished tasks have already changed.
 * SetCurrentState sets up the same props directly for a restored episode.
 */
#include "engine/particles/ParticleSystem.h"
#include "episodes/framework/EpisodeAnimationFader.h"
#include "episodes/framework/EpisodeOld.h"

/// "Runaway Lovers": Wombat courts the princess and carries her off under the king's nose.
class Episode07 final : public EpisodeOld {
public:
    static void Describe(Description<Episode07>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_set1WombatRingParticle, _set4WombatRingParticle, _set4WombatRingShineSpriteRenderers);
        FIELDS(_set3WombatLeftArm, _set3WombatRightArm, _set1LionShadows);
    }

private:
    // The suitor and the princess of set 1 share one animator.
    enum ItemIndex { Suitor, Princess, King, Balcony, Climber = 6, Clinger = 8, Horse, Rider, Groom };

    static constexpr StateId Set1IdleGroupAnimation = "Set1IdleGroupAnimation";
    static constexpr StateId Set1GroupAnimation = "Set1GroupAnimation";
    static constexpr int SetCount = 4, ItemsPerSet = 3;

    void ClearSets() override {
        // Puts the shared animator of the first set back to the start of its idle state, so that a
        // replay does not carry on in the courting animation.
        AnimatorOf(Suitor).PlayAt(Set1IdleGroupAnimation, 0);
        HideItems(Suitor, Groom);
        SetAllActive(_set1LionShadows, false);
    }

    void SetCurrentState(DoneTasks done) override {
        const auto isShown = [&](ItemIndex index) { return done.Has(index + 1); };
        ShowDoneItems(done);
        // The suitor brings the ring, so its particles play only if he is there. With the princess
        // alone, the shared animation runs without them.
        if (isShown(Suitor)) {
            AnimatorOf(Suitor).PlayAt(Set1GroupAnimation, 0);
            _set1WombatRingParticle->Play();
        } else if (isShown(Princess)) {
            AnimatorOf(Princess).PlayAt(Set1GroupAnimation, 0);
        }
        if (isShown(King)) SetAllActive(_set1LionShadows, true);
        if (isShown(Clinger)) ShowClimbingArms(false);
        // The horse stands still as long as it has no rider; once both are done its animator is
        // left running.
        if (isShown(Horse) && !isShown(Rider)) AnimatorOf(Horse).SetEnabled(false);
        if (isShown(Groom)) _set4WombatRingParticle->Play();
    }

    Routine PlayMapAction(int actionId) override { return Reveal(actionId - 1); }

    Routine Reveal(int index) {
        FadeInOptions options;
        // The horse is the exception because it must stay motionless after its fade, until the
        // rider comes.
        options.enablesAnimator = index != Horse;
        switch (index) {
            case Suitor:
                // Holds him still as the fade begins; OfferRing starts the group animation when it
                // completes.
                options.onBeforeFade = [this] { AnimatorOf(Suitor).SetEnabled(false); };
                options.onCompleteFade = [this] { OfferRing(); };
                break;
            case Princess:
                // In the film the ring is offered once, by the suitor. On the map the princess's
                // arrival offers it again.
                if (!IsFinalShow()) options.onCompleteFade = [this] { OfferRing(); };
                break;
            case King:
                if (!IsFinalShow()) options.inactive = Inactive::Include;
                options.onCompleteFade = [this] { SetAllActive(_set1LionShadows, true); };
                break;
            case Balcony: options.inactive = Inactive::Include; break;
            case Climber:
                // The clinger's reveal switches these arms off, and that may have happened before
                // the film starts. They are put back here, or the climber would appear without
                // them.
                if (IsFinalShow()) options.onBeforeFade = [this] { ShowClimbingArms(true); };
                break;
            // From here on the princess's own item supplies his arms, so the old pair goes once
            // hers is fully visible.
            case Clinger: options.onCompleteFade = [this] { ShowClimbingArms(false); }; break;
            case Horse:
                options.onBeforeFade = [this] { AnimatorOf(Horse).SetEnabled(false); };
                options.fadesAtOnce = IsFinalShow();
                break;
            case Groom:
                // The shine is kept out of the fade and shown afterwards, together with the ring's
                // particles.
                options.onBeforeFade = [this] { ShowRingShine(false); };
                options.onCompleteFade = [this] {
                    _set4WombatRingParticle->Play();
                    ShowRingShine(true);
                };
                break;
            default: break;
        }
        return PlayDefaultAppearance(index, std::move(options));
    }

    void OfferRing() {
        _set1WombatRingParticle->Play();
        const auto isOnStage = [this](ItemIndex index) { return Item(index).Object()->IsActiveInHierarchy(); };
        // Starts the group animation only while one of the two is missing. Suitor first: the
        // princess is absent, so it starts from 0. When she follows, both are on stage and it runs
        // on without a jump.
        if (!isOnStage(Suitor) || !isOnStage(Princess)) AnimatorOf(Suitor).PlayAt(Set1GroupAnimation, 0);
    }

    /// The princess brings a second pair of arms for him, one of which holds her.
    void ShowClimbingArms(bool show) { SetAllActive({_set3WombatLeftArm, _set3WombatRightArm}, show); }

    /// Switches the objects, since the fade would enable the renderers again.
    void ShowRingShine(bool show) {
        for (const Ref<SpriteRenderer>& shine : _set4WombatRingShineSpriteRenderers) shine->Object()->SetActive(show);
    }

    Routine PlayFinalShow(float delay) override {
        co_await BeginShow(delay);
        for (int setNo = 1; setNo <= SetCount; ++setNo) {
            if (setNo > 1) co_await CutToSet(setNo);
            // Set 3 gives (3 - 1) * 3 = 6, so it cues 6, 7 and 8, from Climber to Clinger. A set
            // with another number of items would break this sum.
            const int first = (setNo - 1) * ItemsPerSet;
            co_await Cue(Reveal(first));
            co_await Cue(Reveal(first + 1));
            co_await Cue(Reveal(first + 2), LastCueInterval);
        }
    }

    Ref<ParticleSystem> _set1WombatRingParticle, _set4WombatRingParticle;
    std::vector<Ref<SpriteRenderer>> _set4WombatRingShineSpriteRenderers;
    Ref<SceneObject> _set3WombatLeftArm, _set3WombatRightArm;
    std::vector<Ref<SceneObject>> _set1LionShadows;
};

REGISTER_COMPONENT(Episode07);
