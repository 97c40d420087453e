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

    /// `onBeforeClose` is asked whenever it is about to close: true keeps it open.
    void Initialize(ShownFromType shownFrom, std::function<bool()> onBeforeClose = {});
    /// Pays for all missing lives. False, and nothing has changed, when coins are missing or no life is.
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
    std::string RefillReason() const;
    ::ShopTrigger ShopTrigger() const;

    ShownFromType _shownFrom = ShownFromType::LifePanel;
    std::function<bool()> _onBeforeClose;
    int _lastLifeAmount = -1;  // as written
};
