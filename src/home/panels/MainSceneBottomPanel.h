#pragma once

#include "engine/core/SceneObject.h"
#include "home/pages/IHomePageAnimated.h"

class BottomPanelButton;
class BottomPanelSeparator;
class SpriteRenderer;

/// The bar with a button for each page. Dragging along it moves the pages.
class MainSceneBottomPanel final : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<MainSceneBottomPanel>& d);

    Ref<SpriteRenderer> Background, Highlight;
    Ref<BottomPanelButton> MoviesButton, LeaderboardButton, EpisodeButton, SocialButton;
    Ref<BottomPanelButton> SettingsButton;  // the store's
    std::vector<Ref<BottomPanelSeparator>> Separators;

    void Initialize();
    /// Called by `MainSceneUI::ChangePage`.
    void ChangePage(int currentPageIndex, bool animated);

    // Dragging: the difference is the finger's movement since the last call.
    void StartScroll();
    void Scroll(float differenceX);
    /// A fast drag moves to the next page; any other snaps to the nearest.
    void EndScroll(float differenceX);

    BottomPanelButton* GetButton(int index) const;
    /// World y of the upper edge.
    float GetSafePoint() const;

    Vec3 GetTargetPosition() const override { return _bottomBarPosition; }
    Vec2 GetBoundingBox() const override;
    SceneObject* GetTransform() const override { return Object(); }
    void OnDestroy() override { _slideSequence.Kill(); }

private:
    void InitializePanelElements();
    std::vector<std::pair<SceneObject*, float>> PlacesFor(int currentPageIndex) const;

    float _dragSpeed = 0;  // in the last frame
    Sequence _slideSequence;
    float _panelWidth = 0, _halfPanelWidth = 0;
    float _highlightPageRatio = 0;
    float _inactiveButtonAreaWidth = 0;
    Vec3 _bottomBarPosition;
};
