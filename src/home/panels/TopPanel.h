#pragma once

#include "engine/core/SceneObject.h"
#include "home/pages/IHomePageAnimated.h"

class CoinPanel;
class LifePanel;
class SettingsPanel;
class StarPanel;

/// The bar at the top of the home scene.
class TopPanel final : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<TopPanel>& d);

    Ref<::LifePanel> LifePanel;
    Ref<::CoinPanel> CoinPanel;
    Ref<::StarPanel> StarPanel;
    Ref<::SettingsPanel> SettingsPanel;

    void Initialize();
    /// World y of the bar's upper edge; others line up with it.
    float GetTopPosition() const;
    /// Above a dialog and back, see `TopPanelItem`.
    void ChangeTopPanelSorting(bool bringForward, int sortingOrder);

    Vec3 GetTargetPosition() const override { return {0, GetTopPosition(), 0}; }
    Vec2 GetBoundingBox() const override;
    SceneObject* GetTransform() const override { return Object(); }
};
