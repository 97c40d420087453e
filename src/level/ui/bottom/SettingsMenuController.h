#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class SpriteRenderer;

/// The settings button of a level with its small menu: sounds, music, vibration and quit. The menu closes when a dialog
/// opens.
class SettingsMenuController final : public Component {
public:
    static void Describe(Description<SettingsMenuController>& d);

    Ref<SceneObject> SettingsMenu;  // swings in from the right
    Ref<ActionButton> SettingsButton;
    std::vector<Ref<SpriteRenderer>> SettingsButtonSprites;
    Ref<SceneObject> RelativeContainer;  // the column of buttons
    Ref<SceneObject> VibrationButtonContainer;
    Ref<ActionButton> VibrationButton, MusicButton, SfxButton, QuitButton;
    Ref<SpriteRenderer> VibrationButtonDisabledSprite, MusicButtonDisabledSprite, SfxButtonDisabledSprite;

    void Initialize();
    bool IsEnabled() const { return _isEnabled; }
    void Enable() { _isEnabled = true; }
    /// Closes the menu at once and ignores taps, for when the level must not be left.
    void Disable();
    void CloseSettingsMenu(bool instant);
    bool IsOpen() const { return _menuActive; }
    void SetSortingLayerId(int layerId);

    void OnDestroy() override { _menuAnimation.Kill(); }

private:
    void RepositionButtons();
    void AssignButtonActions();
    void SettingsButtonPressed();
    void SfxButtonPressed();
    void MusicButtonPressed();
    void VibrationButtonPressed();
    void QuitButtonPressed();
    void OpenSettingsMenu();
    void GiveWayToDialog();
    void HideMenu();
    void PullFromRight(Sequence& animation, ActionButton& button, float offset);

    bool _isEnabled = true;
    bool _menuActive = false;
    Sequence _menuAnimation;
    Vec3 _rightEscapePoint;  // where the closed menu waits, in the world
};
