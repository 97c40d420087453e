/*
 * Shows the duel's clock on the home screen and opens the dialog that fits its state. Each second
 * it asks the service to update the state, and it redraws the time only if the state stayed the
 * same. A tap needs a connection and leads to the info dialog or, once the duel waits for its
 * claim, to a result check whose reply may come much later.
 */
#include "event_ui/lightning_duel/LightningDuelEventDisplay.h"

#include "app/UserFlow.h"
#include "app/dialog/DialogService.h"
#include "app/platform/NetworkUtils.h"
#include "app/time/TimeUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(LightningDuelEventDisplay);

using State = LightningDuelEventServiceState;

static constexpr const char* ResultText = "Result";
static constexpr double CollectDuration = 1;

static LightningDuelEventService& Duel() { return LightningDuelEventService::Instance(); }

void LightningDuelEventDisplay::Describe(Description<LightningDuelEventDisplay>& d) {
    d.Base<EventDisplayBase>();
    FIELDS(DisplayButton, ProgressText, Animator);
}

bool LightningDuelEventDisplay::ShouldBeShown() { return Duel().GetState() != State::NotAvailable; }

bool LightningDuelEventDisplay::CheckRewardStatus() const { return Duel().IsRewardClaimable(); }

void LightningDuelEventDisplay::Initialize() {
    DisplayButton->AssignAction(UserFlowAction::LightningDuelEventDisplayButton, [this] { OnClick(); });
    DisplayButton->AssignLockCheck(Panels::ButtonDefaultLockCheck);
    Listen(TimeService::Instance().OnSecondPass, [this] { OnSecondPass(); });
}

/// When the state changes, the panel updates or removes the display.
void LightningDuelEventDisplay::OnSecondPass() {
    // Read before UpdateState, which may move the state on.
    const State before = Duel().GetState();
    // The waiting state is left out because it has no clock to redraw, and UpdateView would try to
    // send the analytics and show the result dialog every second.
    if (Duel().UpdateState() == before && before != State::WaitingForClaim) UpdateView();
}

void LightningDuelEventDisplay::UpdateView() {
    UpdateBackgroundAndTimerView();
    Text& timer = *CurrentEventDisplayBackgroundView->RemainingTimeText;
    if (Duel().GetState() == State::WaitingForClaim) {
        timer.SetText(CheckRewardStatus() ? ClaimText : ResultText);
        return Duel().TrySendResultAnalyticsAndShowResultDialog();
    }
    // During a duel the time left comes from the opponent service; otherwise it is the event's
    // own.
    const int64_t seconds =
        Duel().IsInPlayingState() ? LightningDuelOpponentService::Instance().RemainingTime() : Duel().RemainingTime();
    // A time that has just run out can be negative and is shown as zero.
    timer.SetText(TimeUtils::ToShortTimeFormat(std::max<int64_t>(seconds, 0)));
}

void LightningDuelEventDisplay::OnClick() {
    const auto showNoConnection = [] {
        // This may also run as the failure reply of CheckResult, when the home scene may be gone.
        if (const MainSceneUI* const home = MainSceneUI::Find()) home->Panels->ShowNoConnectionMessage();
    };
    if (!NetworkUtils::IsThereConnection()) return showNoConnection();
    if (Duel().GetState() == State::WaitingForClaim)
        Duel().CheckResult(WhileAlive([this] { ShowResult(); }), showNoConnection);
    else
        Duel().ShowInfoDialog();
}

/// By now the player may have opened something else.
void LightningDuelEventDisplay::ShowResult() {
    // Drops the result silently if buttons are locked or a dialog is open; the player can tap the
    // display again.
    if (!DisplayButton->CheckInputIsLocked() && !DialogService::Instance().IsAnyActiveDialog())
        Duel().ShowResultDialog();
}

Routine LightningDuelEventDisplay::PlayProgressSequence(int progress) {
    ProgressText->SetText(Format("+{0}", progress));
    Animator->PlayAt("Collect", 0);
    // Waits a fixed second, without asking the animator, so the Collect clip and this constant
    // have to match.
    co_await Seconds(CollectDuration);
}
