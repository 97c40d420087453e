#pragma once

#include "app/dialog/DialogBase.h"

class ActionButton;
class Text;
enum class ShopTrigger;

/// Sells all lives at once, and shows the way to free ones.
class OutOfLivesDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/OutOfLivesDialog";
    static constexpr int RefillCost = 900;
    enum class ShownFromType { LifePanel, Prelevel, LevelRetry };
    static void Describe(Description<OutOfLivesDialog>& d);

    Ref<Text> LifeAmountText, NextLifeTimeText;
    Ref<ActionButton> FreeLivesButton, RefillButton;
    Ref<SceneObject> InboxAmountParent;
    Ref<Text> InboxAmountText, TitleText;
    Vec2 PositionInLevel;  // of the body

    /// `onBeforeClose` is called before every close; returning true keeps the dialog open.
    void Initialize(ShownFromType shownFrom, std::function<bool()> onBeforeClose = {});
    /// False if lives have come from elsewhere while the dialog or its shop was open.
    static bool AreLivesNeeded();
    /// Buys all missing lives. Returns false and changes nothing if the player lacks the coins or needs no lives.
    static bool TryPurchaseRefill(const std::string& triggerReason);

    UserFlowState FlowState() const override;
    void Close(CloseOptions options = {}) override;
    void OnCloseButtonPressed() override;

private:
    void UpdateInboxAmountText();
    void UpdateRemainingTime();
    void OnFreeLivesClicked();
    void ShowFreeLivesDialog() const;
    void Refill();
    void OnRefilled();
    ::ShopTrigger ShopTrigger() const;

    ShownFromType _shownFrom = ShownFromType::LifePanel;
    std::function<bool()> _onBeforeClose;
    int _lastLifeAmount = -1;  // the amount last displayed
};
