/*
 * Gives level code one type through which to address the bottom panel and its parts. The methods
 * have empty bodies or return a default value, and none is virtual, so a subclass cannot change
 * what a call through this type does.
 */
#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

// Forward declarations are enough to hold the Refs; code calling through them needs the full
// headers.
class PlaneProgressBarController;
class SettingsMenuController;
class ShakeAnimation;

/// The strip at the bottom of a level: boosters, plane progress, settings.
class AbstractBottomPanelController : public Component {
public:
    static void Describe(Description<AbstractBottomPanelController>& d) { NOT_BUILT_YET("bottom panels of the levels"); }
    void Initialize() {}
    void AdjustPanels() {}
    void UpdateBoosterText() {}
    void InitializeBoosterButtonStates() {}
    void SetBoosterToFree(int boosterType, bool free) {}
    void ShowBoosterPanel(bool show) {}
    void ShowPlaneProgressPanel(bool show) {}
    void PlayPanelHideAnimation() {}
    void PlayPanelShowAnimation(float delay) {}
    Vec3 GetBoosterButtonPosition(int boosterType) const { return {}; }
    void HighlightBooster(int boosterType) {}
    void StopBoosterHighlight() {}
    void SetSortingLayerId(int layerId) {}
    void SetHighlightParticleSortingLayer(int layerId) {}
    Ref<::SettingsMenuController> SettingsMenu;
    // The member shares its type's name, hence the leading ::.
    Ref<::PlaneProgressBarController> PlaneProgressBarController;
    Ref<::ShakeAnimation> ShakeAnimation;
};
