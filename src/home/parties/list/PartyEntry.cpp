/*
 * Sets up the rows of the party dialog and runs the countdown of the upcoming ones. The base
 * scales the row, hangs its content below the row's origin and limits its buttons to the scroll
 * area. An upcoming row then fills in its texts, and with each time update it either shows the
 * time left or asks the dialog to put an active row in its place.
 */
#include "home/parties/list/PartyEntry.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "app/ui/scroll/MaskedList.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "home/parties/list/PartyDialog.h"
#include "home/parties/list/PartyInfoBubble.h"
#include "home/parties/list/PartyLooks.h"

REGISTER_COMPONENT(PartyUpcomingHeaderEntry);
REGISTER_COMPONENT(UpcomingPartyEntry);

void PartyEntry::Describe(Description<PartyEntry>& d) {
    FIELD(Container);
    FIELD(InfoButton).Optional();
    FIELD(RemainingTimeText).Optional();
}

float PartyEntry::CalculateScale() {
    const AspectRatio ratio = CameraService::Instance().Ratio;
    return ratio == AspectRatio::RatioLow || ratio == AspectRatio::Ratio3x4 ? 0.75f : 1;
}

void PartyEntry::Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) {
    Party = std::move(party);
    _dialog = &dialog;
    _scale = CalculateScale();
    Container->SetLocalScale(_scale);
    // The row's origin is its top edge, as the dialog's stacking expects, so the content's centre
    // lies half a height below.
    Container->SetLocalPosition(Vec3(0, -Height() / 2, 0));
    MaskedList::ClipButtons(*Object(), *dialog.VerticalScrollableArea);
}

void PartyEntry::AssignInfoButton(PartyType type, UserFlowAction action) {
    InfoButton->AssignAction([this, type, action] {
        UserFlowStatisticsService::Instance().ExceptionalFlowInfoPopup(action);
        constexpr float ButtonRadius = 0.55f;
        // Worked out at the tap, because scrolling moves the button. On a narrow scale of 0.75 its
        // top is 0.4125 above its centre.
        const float buttonTop = InfoButton->Object()->Position().y + ButtonRadius * CalculateScale();
        _dialog->GetInfoBubble(type).ShowAbove(Object()->Position().x, buttonTop);
    });
}

void UpcomingPartyEntry::Describe(Description<UpcomingPartyEntry>& d) {
    d.Base<PartyEntry>();
    FIELD(TitleText);
}

void UpcomingPartyEntry::Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) {
    PartyEntry::Initialize(std::move(party), dialog);
    // The row for an indefinite wait has no party. It borrows the puzzle's name and info, and
    // shows no countdown.
    const PartyType type = Party ? Party->Type : PartyType::Puzzle;
    TitleText->SetText(PartyTypeExtension::ToPartyName(type));
    AssignInfoButton(type, PartyLooks::Of(type).upcomingInfoAction);
    if (Party) ShowTimeToStart();
}

void UpcomingPartyEntry::ShowTimeToStart() {
    RemainingTimeText->SetText(
        TimeUtils::ToShortTimeFormat(Party->StartTime - TimeService::Instance().CurrentTimeInSeconds()));
}

void UpcomingPartyEntry::UpdateRemainingTimeText() {
    if (!Party) return;
    if (TimeService::Instance().CurrentTimeInSeconds() > Party->StartTime)
        _dialog->ReplaceByActiveEntry(*this);
    else
        ShowTimeToStart();
}
