/*
 * Runs the rating prompt and the feedback form that follows a refusal. Both classes share the
 * confirm button and its virtual handler, but each binds its own buttons: in the first, confirming
 * opens the native review, while in the second it sends the typed text.
 */
#include "home/prompts/PreReviewDialog.h"

#include "analytics/TessarAnalytics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/text/RegexUtil.h"
#include "app/ui/touch/ActionButton.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/native/NativeCallService.h"
#include "engine/input/InputField.h"
#include "home/prompts/ReviewUtils.h"

REGISTER_COMPONENT(PreReviewDialog);
REGISTER_COMPONENT(PreReviewFeedbackDialog);

void PreReviewDialog::Describe(Description<PreReviewDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ConfirmButton, InfoText);
    // The feedback form inherits this description through `Base`, so a required button would be
    // demanded of its template too.
    FIELD(DenyButton).Optional();
}

void PreReviewDialog::Initialize() {
    ConfirmButton->AssignAction([this] { OnConfirmButtonClick(); });
    // Refusing takes the same path as closing, so both lead to the form and report 0.
    DenyButton->AssignAction([this] { OnCloseButtonPressed(); });
    InfoText->SetText("Are you enjoying the game?\nPlease <color=#8A2000>rate us!</color>");
}

void PreReviewDialog::OnConfirmButtonClick() {
    UserFlowStatisticsService::Instance().ExceptionalPreRateUsAllow();
    NativeCallService::Instance().ShowNativeReviewPopup();
    // From now on `ReviewUtils::ShouldShowRateUsDialog` returns false at every level. A refusal
    // doesn't set the key, so the prompt can return.
    UserPropertiesDao::Instance().SetKey(ReviewUtils::AcceptedKey, "1");
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    TessarAnalytics::SendRateUsPopupData(1);
    Close();
}

void PreReviewDialog::OnCloseButtonPressed() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::PreRateUsDenyButton;
    ReviewUtils::ShowFeedbackDialog();
    TessarAnalytics::SendRateUsPopupData(0);
    Close();
}

void PreReviewFeedbackDialog::Describe(Description<PreReviewFeedbackDialog>& d) {
    d.Base<PreReviewDialog>();
    FIELDS(FeedbackText, FeedbackButton);
}

void PreReviewFeedbackDialog::Initialize() {
    // The base version isn't called, since it would use the deny button.
    ConfirmButton->AssignAction(UserFlowAction::PreRateUsFeedbackSendButton, [this] { OnConfirmButtonClick(); });
    FeedbackButton->AssignAction([this] { FeedbackText->Activate(); });
}

void PreReviewFeedbackDialog::OnConfirmButtonClick() {
    // Tags are trimmed from the typed text before it is sent.
    TessarAnalytics::SendReviewFeedbackData(RegexUtil::TrimTags(FeedbackText->GetText()));
    Close();
}
