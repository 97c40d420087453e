#include "event_ui/champions_league/ChampionsLeagueInfoDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"
#include "backend/channel/TessarBackendService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

REGISTER_COMPONENT(ChampionsLeagueInfoDialog);

static ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }

void ChampionsLeagueInfoDialog::Describe(Description<ChampionsLeagueInfoDialog>& d) {
    d.Base<ChampionsLeagueScrollableDialog>();
    FIELDS(RoundButton, RoundText, LoadingAnimation);
}

void ChampionsLeagueInfoDialog::Initialize() {
    RoundText->SetText(Format("Round {0}", League().CurrentStage()));
    RoundButton->AssignAction(UserFlowAction::PlayButton, [] {
        if (League().IsPlayingChampionsLeague()) MainScenePlayButtonService::Instance().TryPlayChampionsLeagueLevel();
    });
    ChampionsLeagueScrollableDialog::Initialize();
    Listen(TimeService::Instance().OnSecondPass, [this] { CloseIfEnded(); });
    LoadingAnimation->StartLoadingAnimation();
    TessarBackendService::Instance().Send(std::make_shared<GetChampionsLeagueInfoCommand>(
        League().CurrentGroupId(), true,
        WhileAlive([this](int status, const InfoMeta* info) { OnInfoReceived(status, info); })));
}

void ChampionsLeagueInfoDialog::OnInfoReceived(int status, const InfoMeta* info) {
    LoadingAnimation->EndLoadingAnimation();
    if (!League().IsReplySuccessful(status))
        return CloseWithError(
            Format("Champions League info dialog received reply with unsuccessful status ({0})! Dialog will be closed.",
                   status));
    if (!info) return CloseWithError("Info meta data is not set! Can not show Champions League info dialog.");
    if (info->participants().empty())
        return CloseWithError("Participants list is not available! Can not show Champions League info dialog.");
    UpdateInfoMeta(*info);
}

void ChampionsLeagueInfoDialog::CloseIfEnded() {
    if (League().RemainingTime() >= 1) return;
    Close();
    League().UpdateState();
    League().TryShowCurrentEventResult();
}
