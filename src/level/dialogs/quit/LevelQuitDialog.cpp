#include "level/dialogs/quit/LevelQuitDialog.h"

#include "analytics/LevelStatistics.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "data/inventory/LifeService.h"
#include "engine/text/Text.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/quit/LevelQuitWarning.h"
#include "level/dialogs/quit/LevelQuitWarningCharacter.h"
#include "level/strategies/LevelStrategyService.h"

REGISTER_COMPONENT(LevelQuitDialog);

void LevelQuitDialog::Describe(Description<LevelQuitDialog>& d) {
    d.Base<AbstractLevelQuitDialog>();
    FIELDS(LoseLifeText, UnlimitedLivesGameObject, LimitedLivesGameObject, DefaultInfoContainer, LevelQuitWarning);
}

void LevelQuitDialog::Initialize() {
    AbstractLevelQuitDialog::Initialize();
    AssignButtonActions();
    const bool hasWarning = LevelQuitWarning->Initialize(::LevelQuitWarning::Location::LevelQuitDialog);
    LevelQuitWarning->Object()->SetActive(hasWarning);
    DefaultInfoContainer->SetActive(!hasWarning);
    if (hasWarning) return LevelQuitWarning->OnShown();

    const bool isUnlimited = LifeService::Instance().State() == LifeState::Unlimited;
    LoseLifeText->SetText(isUnlimited ? "Do you really want\nto quit?" : "You will lose a life!");
    UnlimitedLivesGameObject->SetActive(isUnlimited);
    LimitedLivesGameObject->SetActive(!isUnlimited);
}

void LevelQuitDialog::AssignButtonActions() {
    for (ActionButton* const button : {QuitButton.Get(), CloseButton.Get()})
        button->AssignLockCheck([] { return StateService::Instance().InputLock.IsLocked(); });
    QuitButton->AssignAction(UserFlowAction::QuitButton, [this] { Quit(); });
}

void LevelQuitDialog::Quit() {
    LogManager::LogInfo(LogTag::Level, "Quited from level.");
    LevelStatistics::Instance().SendLevelEnd(LevelEndReason::FailQuit);
    Level::Instance().GameManager->StopGamePlay();  // the level is over: falling items must not win or lose it again
    IgnoreTouches();
    const auto input = StateService::Instance().InputLock.HoldShared();
    TryPlayCharacterQuitAnimation(0.7f, [self = Ref<LevelQuitDialog>(this), input] {
        input->Release();
        if (self) self->ShowRetryDialog();
    });
}

void LevelQuitDialog::ShowRetryDialog() {
    Close({.animate = false, .changeUserFlowState = false});
    LevelRetryDialog::Open(LevelStrategyService::Instance().GetLevelRetryDialogPath());
}

void LevelQuitDialog::TryPlayCharacterQuitAnimation(float waitTime, std::function<void()> onComplete) {
    if (LevelQuitWarningCharacter* const character = LevelQuitWarning->CurrentCharacter())
        character->OnQuitClick(waitTime, std::move(onComplete));
    else
        onComplete();
}
