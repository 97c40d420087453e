/*
 * Turns what the player does in the interface into analytics events by putting the arguments of a
 * call into the text and number fields of an `AnalyticsEvent`. The events go through `SendPlain`,
 * which attaches the base JSON fields, except for the review comment: it needs a payload of its
 * own and is also written to the engine log. Nothing is kept between calls.
 */
#include "analytics/events/ProfileEvents.h"

#include "analytics/ab_tests/AbTestResult.h"
#include "analytics/events/EventBasics.h"
#include "analytics/payloads/JsonBaseData.h"
#include "engine/core/Log.h"
#include "engine/util/Numbers.h"

static void SendPlain(AnalyticsEvent event) { TessarAnalytics::Send(std::move(event), JsonBaseData::Fields()); }

void TessarAnalytics::UserFlowData(const std::string& oldState, const std::string& action,
                                   const std::string& newState) {
    // The order differs from the parameters: the two states sit side by side in `st1` and `st2`,
    // and the action comes last in `st3`.
    SendPlain({.n = "UserFlow", .v = 0, .st1 = oldState, .st2 = newState, .st3 = action});
}

void TessarAnalytics::HelpshiftTicketSendData() { SendPlain({.n = "TicketSend"}); }

void TessarAnalytics::ConsentPopupData(const std::string& clickId) { SendPlain({.n = "ConsentPopup", .st1 = clickId}); }

void TessarAnalytics::ATTStatusData(const std::string& status, const std::string& triggerReason) {
    SendPlain({.n = "ATTStatus", .st1 = status, .st2 = triggerReason});
}

void TessarAnalytics::ForcedUpdatePopupData(const std::string& forcedUpdateVersion) {
    SendPlain({.n = "ForcedUpdatePopup", .st1 = forcedUpdateVersion});
}

void TessarAnalytics::SendAbTestEnterData(const AbTestResult& abTest, bool clientDecided) {
    // The test must hold a variant by now; there is no fallback for a test without one.
    const AbTestResult::Variant& variant = abTest.variant.value();
    int variantId = -1;
    // The id is text in the test but a number in the event, so "3" is sent as 3. The -1 gives the
    // variable a defined value before parsing.
    ParseNumber(variant.variant_id, variantId);
    SendPlain({.n = clientDecided ? "ABTestEnterClientDecided" : "ABTestEnter",
               .v = variantId,
               .st1 = abTest.abtest_id,
               .st2 = abTest.abtest_name,
               .st3 = variant.variant_name});
}

void TessarAnalytics::SendNicknameCreatedData(const std::string& nickname, const std::string& triggerReason) {
    SendPlain({.n = "NicknameCreated", .st1 = nickname, .st2 = triggerReason});
}

void TessarAnalytics::SendAvatarSelectedData(int avatarId, const std::string& triggerReason) {
    // The id travels as text, so avatar 7 arrives as "7" in `st1`.
    SendPlain({.n = "AvatarChoose", .st1 = std::to_string(avatarId), .st2 = triggerReason});
}

void TessarAnalytics::SendNotificationPopupData(int userResponse) {
    SendPlain({.n = "NotificationPopup", .st1 = std::to_string(userResponse)});
}

void TessarAnalytics::SendRateUsPopupData(int userResponse) {
    SendPlain({.n = "RateUsPopup", .st1 = std::to_string(userResponse)});
}

void TessarAnalytics::SendReviewFeedbackData(const std::string& userFeedback) {
    Json payload = With(JsonBaseData::Fields(), {{"rate_us_comment", userFeedback}});
    // Sending comes before the removal below, so the event keeps the device id and just the logged
    // text lacks it.
    Send({.n = "RateUsComment"}, payload);
    payload.Remove("device_id");  // it logs the player in
    EngineLog::Info(payload.Dump());
}
