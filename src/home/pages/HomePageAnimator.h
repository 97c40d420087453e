#pragma once

#include <array>

#include "home/pages/IHomePageAnimated.h"

/// Slides the parts around the episode page in and out. Each part has one motion at a time: a new one replaces it where
/// it is, and what the old one had locked is released.
class HomePageAnimator {
public:
    struct Parts {
        IHomePageAnimated *topPanel, *bottomPanel, *eventDisplayPanelLeft, *eventDisplayPanelRight, *playButton,
            *partyButton, *marathonProgressPanel, *episodeProgressPanel;
    };
    explicit HomePageAnimator(const Parts& parts);

    void HideUI();
    void PlayHideUIAnimation();
    void PlayShowUIAnimation(bool appendDelay);
    void PlayShowEpisodeProgressAnimation();
    void PlayHideEpisodeProgressAnimation(bool showUI);
    void HideBottomPanel();
    void PlayHideBottomPanelAnimation();
    void PlayShowBottomPanelAnimation();
    void KillSequences();

private:
    struct Slot {
        IHomePageAnimated* part;
        Sequence sequence;
    };
    static void Play(Slot& slot, float delay, Tween motion, std::function<void()> onKill = {});
    std::array<std::pair<Slot*, Direction>, 6> Interface();

    Slot _topPanel, _bottomPanel, _eventDisplayPanelLeft, _eventDisplayPanelRight, _playButton, _partyButton,
        _marathonProgressPanel, _episodeProgressPanel;
};
