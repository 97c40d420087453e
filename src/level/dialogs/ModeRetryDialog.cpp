#include "level/dialogs/ModeRetryDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "device/AudioService.h"
#include "level/strategies/LevelStrategyService.h"

static constexpr float StingerStopFade = 0.2f;

void ModeRetryDialog::Describe(Description<ModeRetryDialog>& d) {
    d.Base<DialogBase>();
    FIELD(RetryButton);
}

void ModeRetryDialog::Open() {
    DialogService::Instance().OpenDialog<ModeRetryDialog>(LevelStrategyService::Instance().GetLevelRetryDialogPath());
}

void ModeRetryDialog::Initialize() {
    AudioService::Instance().IncreaseStingerStop(StingerStopFade);
    RetryButton->AssignAction(UserFlowAction::RetryButton, [this] {
        AudioService::Instance().DecreaseStingerStop();
        Retry();
    });
    ScopeManager::GamePlayScope()->CreateTask([]() -> Routine {
        co_await Seconds(0.15f);
        AudioService::Instance().Play(AudioTag::UI_LevelFailed, AudioPlayMode::Frame);
    });
}

void ModeRetryDialog::Retry() { Level::Instance().Retry(); }

void ModeRetryDialog::OnCloseButtonPressed() {
    SetInteractionsActive(false);  // the level stays open for a few frames
    ScopeManager::GamePlayScope()->CreateTask([]() -> Routine {
        co_await Seconds(0.05f);
        AudioService::Instance().DecreaseStingerStop();
    });
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    SceneManager::Instance().OpenMainScene();
}
