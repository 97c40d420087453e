#include "episodes/framework/EpisodeOld.h"

/// "Be a Star": a shabby fox is made over, and wins a talent show with his magic act.
class Episode10 final : public EpisodeOld {
public:
    static void Describe(Description<Episode10>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_set2PowderParticle);
    }

private:
    static constexpr float PanelParticleSize = 1.2f;
    static constexpr int PanelTask = 1, PowderTask = 7, TailcoatTask = 8, MagicTask = 13, LastTask = 17;

    void ClearSets() override {
        HideItems(0, LastTask - 1);
        _set2PowderParticle->SetActive(false);
    }

    void SetCurrentState(DoneTasks done) override {
        ShowDoneItems(done);
        if (done.Has(PowderTask)) _set2PowderParticle->SetActive(true);
    }

    Routine PlayMapAction(int actionId) override {
        if (actionId == TailcoatTask) _set2PowderParticle->SetActive(true);
        FadeInOptions options;
        if (actionId == MagicTask) options.inactive = Inactive::Include;
        return Reveal(actionId, std::move(options));
    }

    Routine Reveal(int actionId, FadeInOptions options = {}) {
        options.enablesAnimator = true;
        return PlayDefaultAppearance(actionId - 1, std::move(options));
    }

    Routine RevealInShow(int actionId) {
        FadeInOptions options;
        if (actionId == PanelTask) options.effect.particleScale = PanelParticleSize;
        if (actionId == PowderTask) options.onCompleteFade = [this] { _set2PowderParticle->SetActive(false); };
        return Reveal(actionId, std::move(options));
    }

    Routine PlayFinalShow(float delay) override {
        static constexpr int lastTaskOfSet[] = {4, 9, 14, LastTask};
        co_await BeginShow(delay);
        int task = 1;
        for (int setNo = 1; setNo <= 4; ++setNo) {
            if (setNo > 1) co_await CutToSet(setNo);
            const int last = lastTaskOfSet[setNo - 1];
            for (; task <= last; ++task) co_await Cue(RevealInShow(task), task == last ? LastCueInterval : CueInterval);
        }
    }

    Ref<SceneObject> _set2PowderParticle;
};

REGISTER_COMPONENT(Episode10);
