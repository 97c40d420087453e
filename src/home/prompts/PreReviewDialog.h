#pragma once

#include "home/prompts/PromptDialog.h"

class InputField;
class Text;

/// Asks for a rating. Yes leads to the store's review; no, and the close button, lead to the feedback form.
class PreReviewDialog : public PromptDialog {
public:
    static constexpr const char* TemplatePath = "UI/MainScene/Dialog/PreReviewDialog";
    static void Describe(Description<PreReviewDialog>& d);

    Ref<ActionButton> ConfirmButton;
    Ref<ActionButton> DenyButton;  // the feedback form has none
    Ref<Text> InfoText;

    virtual void Initialize();
    void OnCloseButtonPressed() override;
    UserFlowState FlowState() const override { return UserFlowState::PreRateUsDialog; }

protected:
    virtual void OnConfirmButtonClick();
};

/// Lets a player who declined to rate the game write why. The text goes to analytics.
class PreReviewFeedbackDialog final : public PreReviewDialog {
public:
    static constexpr const char* TemplatePath = "UI/MainScene/Dialog/PreReviewDialogFeedbackVariant";
    static void Describe(Description<PreReviewFeedbackDialog>& d);

    Ref<InputField> FeedbackText;
    Ref<ActionButton> FeedbackButton;  // lies over the field and opens the keyboard

    void Initialize() override;
    void OnCloseButtonPressed() override { DefaultCloseButtonAction(); }
    UserFlowState FlowState() const override { return UserFlowState::PreRateUsFeedbackDialog; }

private:
    void OnConfirmButtonClick() override;
};
