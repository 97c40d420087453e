#pragma once

#include "engine/core/SceneObject.h"
#include "home/pages/HomePageAnimator.h"

class Animator;
class EpisodeProgressPanel;
class EventDisplayPanel;
class FadingAndFloatingText;
class InfoIndicator;
class MainSceneBottomPanel;
class MainScenePartyButton;
class MainScenePlayButton;
class MarathonProgressPanel;
class MarathonScoreMultiplierTimer;
class OuterClickListener;
class TopPanel;

/// What lies over the pages of the home scene.
class Panels final : public Component {
public:
    static void Describe(Description<Panels>& d);

    Ref<::TopPanel> TopPanel;
    Ref<MainSceneBottomPanel> BottomPanel;
    Ref<EventDisplayPanel> EventDisplayPanelLeft, EventDisplayPanelRight;
    Ref<::MarathonProgressPanel> MarathonProgressPanel;
    Ref<::EpisodeProgressPanel> EpisodeProgressPanel;
    Ref<MainScenePlayButton> PlayButton;
    Ref<MainScenePartyButton> PartyButton;
    Ref<InfoIndicator> PartyInfoIndicator;
    Ref<Animator> PartyButtonAnimator;
    Ref<SceneObject> PartyButtonLockContainer, PartyButtonTextTransform;
    Ref<::OuterClickListener> OuterClickListener;
    Ref<FadingAndFloatingText> FloatingText;

    void Initialize();
    Vec3 PlayButtonPosition() const;
    /// The lock check for the buttons on the episode page. They are locked as soon as the player turns to another page,
    /// which still has to slide over them.
    static bool ButtonDefaultLockCheck();

    // These restore the party button's defaults after a tutorial has redirected its tap.
    void AssignPartyButtonDefaultAction();
    void AssignPartyButtonAction(std::function<void()> onTouch);
    void AssignPartyButtonLockCheck(std::function<bool()> lockCheck);
    void SetPartyButtonSortingLayer(int layerId);
    void SetEpisodeProgressPanelSortingLayer(int layerId);
    void TogglePartyNotificationIndicator(bool value);
    void SetPartyButton(bool isLocked);
    void PartyButtonDefaultAction(bool triggerTutorial);
    void ShowPartyDialog(bool triggerTutorial);

    /// Keeps the message on screen. A new message replaces the one still showing.
    void ShowFloatingMessageAtPosition(const std::string& message, Vec3 position);
    void ShowNoConnectionMessage(float y = -3.2f);
    void TryShowMarathonScoreMultiplierTimer(bool appearInstant);

    // Sliding the panels out and in, see `HomePageAnimator`.
    void HideUI() { _homePageAnimator->HideUI(); }
    void PlayHideUIAnimation() { _homePageAnimator->PlayHideUIAnimation(); }
    void PlayShowUIAnimation(bool appendDelay) { _homePageAnimator->PlayShowUIAnimation(appendDelay); }
    void HideBottomPanel() { _homePageAnimator->HideBottomPanel(); }
    void PlayHideBottomPanelAnimation() { _homePageAnimator->PlayHideBottomPanelAnimation(); }
    void PlayShowBottomPanelAnimation() { _homePageAnimator->PlayShowBottomPanelAnimation(); }
    void PlayShowEpisodeProgressPanelAnimation();
    void PlayHideEpisodeProgressPanelAnimation(bool showUI);
    /// A character announces the next film set, over the progress of the episode alone.
    void PlayNextSetCharacterFlow(int setIndex, const std::string& infoText, std::function<void()> onMovedToNextSet);

    void OnDestroy() override;

private:
    void AssignButtonActions();
    std::unique_ptr<HomePageAnimator> _homePageAnimator;
    Ref<MarathonScoreMultiplierTimer> _marathonScoreMultiplierTimer;
};
