#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;
class JapaneseSunShaderController;
class LevelQuitWarning;
class NumberLabel;
class Text;

/// Sells more moves when a level has run out of them. Declining first shows what else would be lost, then fails the
/// level.
class EgoDialog final : public DialogBase {
public:
    static void Describe(Description<EgoDialog>& d);

    Ref<SceneObject> DialogContainer;  // slides through the screen
    Ref<SceneObject> CoinBarContainer;
    Ref<SceneObject> EgoContentContainer;  // the offer; makes room for the warning
    Ref<SceneObject> ExtraMovesContainer;
    Ref<Text> InfoText, CurrentCoinsText, EgoCostText;
    Ref<NumberLabel> ExtraMovesText;
    Ref<ActionButton> BuyButton;
    std::vector<Ref<SceneObject>> Contents;  // by step of the offer; their names are the states of the template
    Ref<::JapaneseSunShaderController> JapaneseSunShaderController;
    std::vector<float> SunPositions, SunPositionsFor3x4;  // x of the rays' middle by step, as a share of their width
    Ref<::LevelQuitWarning> LevelQuitWarning;
    Ref<SceneObject> FreeEgoContainer;
    Ref<SceneObject> PriceContainer;  // hidden while the offer is free

    /// The callback runs once, when the dialog has closed, and tells whether moves were bought.
    void Initialize(std::function<void(bool)> onDialogClosed);

    UserFlowState FlowState() const override { return UserFlowState::EgoDialog; }
    void Show(ShowOptions options = {}) override;
    void PlayShowAnimation() override;
    void PlayCloseAnimation(bool changeUserFlowState) override;
    void OnCloseAnimationCompleted(bool changeUserFlowState) override;
    /// Refuses the offer.
    void OnCloseButtonPressed() override;
    void OnDestroy() override;

private:
    void InitializeWarningObjects();
    void InitializeContent();
    void PlaceSun(float x);
    void UpdateCurrentCoinsText();
    float GetContentHidePositionX() const;

    void Buy();
    void OnShopClosed(bool isBought);
    void EgoBought();
    void PlayWarningSequence();
    void TryPlayCharacterQuitAnimation(float waitTime, std::function<void()> onComplete);
    /// Returns false if the other outcome was already chosen.
    bool Decide(bool isBought);

    std::function<void(bool)> _onDialogClosed;
    std::optional<bool> _isBought;  // the player's choice, made once
    Sequence _warningSequence;
    bool _showWarning = false;
    bool _isOver = false;  // the dialog closes and reports `_isBought`
    Ref<SceneObject> _lastShownContent;
};
