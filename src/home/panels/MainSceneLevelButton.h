#pragma once

#include "engine/core/SceneObject.h"
#include "home/pages/IHomePageAnimated.h"

class ActionButton;
class ParticleController;
class ParticleSystem;
class Text;

/// Base of the two large buttons of the episode page.
class MainSceneLevelButton : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<MainSceneLevelButton>&) {}
    static float ButtonScale();
    Vec2 GetBoundingBox() const override { return {3.85f, 1.75f}; }

protected:
    /// Returns its position right of the centre; the play button's is mirrored.
    static Vec3 PlaceOnSide(float side);
};

/// Starts the next level.
class MainScenePlayButton final : public MainSceneLevelButton {
public:
    static void Describe(Description<MainScenePlayButton>& d);

    Ref<Text> PlayButtonText;
    Ref<SceneObject> PlayButtonTransform, PlayButtonTextTransform, ViewContainer;
    Ref<ActionButton> Button;
    Ref<ParticleSystem> PlayButtonHitParticle;
    Ref<ParticleController> HighlightParticle;

    void AssignPlayButtonAction(std::function<void()> action);
    void AssignLockCheck(std::function<bool()> buttonDefaultLockCheck);
    /// Exchanges the frame: "UI/MainSceneLevelButton/MainScenePlayButtonViewHard".
    void UpdateOuterFrame(const std::string& viewPath);
    /// `material` should suit the frame, e.g. "ButtonRedText".
    void UpdateText(const std::string& text, const std::string& material);
    void PlayHighlightParticle();
    void StopHighlightParticle();
    void SetPlayButtonSortingLayer(int layerId);
    /// Plays when a reward flies into the button.
    void PlayHitAnimations();

    Vec3 GetTargetPosition() const override { return PlaceOnSide(-1); }
    SceneObject* GetTransform() const override { return PlayButtonTransform.Get(); }
    void OnDestroy() override { _playButtonHitSequence.Kill(); }

private:
    Sequence _playButtonHitSequence;
    Ref<SceneObject> _view;
};

/// Opens the list of parties.
class MainScenePartyButton final : public MainSceneLevelButton {
public:
    static void Describe(Description<MainScenePartyButton>& d);
    Ref<ActionButton> PartyButton;
    Vec3 GetTargetPosition() const override { return PlaceOnSide(1); }
    SceneObject* GetTransform() const override { return Object(); }
};
