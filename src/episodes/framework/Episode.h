#pragma once

#include "episodes/framework/BaseEpisode.h"

class EpisodeSet;

/// An episode whose sets lie on top of each other, each with a script of its own. One of them is active at a time.
/// Only the fourth film is built like this; derive a new one from `EpisodeOld`.
class Episode final : public BaseEpisode {
public:
    static void Describe(Description<Episode>& d);

    std::vector<Ref<EpisodeSet>> Sets;

    void Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason) override;
    void ShowSet(int setNo) override;

private:
    void ClearSets() override;
    void SetCurrentState(DoneTasks done) override;
    Routine PlayMapAction(int actionId) override;
    Routine PlayFinalShow(float delay) override;
};
