#pragma once

#include "app/scopes/ServiceScope.h"

class MainScenePlayButton;

/// What the play button says and does, and how a level is entered from the home scene.
class MainScenePlayButtonService final : public ApplicationScoped<MainScenePlayButtonService> {
public:
    /// Places the button of the home scene that has just opened.
    void Initialize(MainScenePlayButton* playButton);
    void UpdateButtonState();

    /// These spend a life and open the level. They return true if there was no life and the out-of-lives dialog opened
    /// instead.
    bool TryPlayCurrentLevel();
    bool TryPlayChampionsLeagueLevel();
    /// For play buttons in dialogs of events: the closing action runs when no level is being opened.
    void EventInfoDialogPlayButtonBehavior(const std::function<void()>& closingAction);

    std::string GetMarathonMultiplierTimerPath() const;
    void PlayHighlightParticle();
    void StopHighlightParticle();

private:
    void SetState(const std::string& viewSuffix, const std::string& text, std::function<void()> action);
    void DefaultBehavior();
    void ChampionsLeagueBehavior();
    static bool TryUseLife(std::function<void()> onSuccess);
    static void PlayLevel(int levelNo);

    Ref<MainScenePlayButton> _playButton;
};
