/*
 * Decides what the play button of the home scene shows and what a tap on it does, and takes a life
 * before a level opens. UpdateButtonState prefers a rescue level, then a league round, then the
 * main level, and hands look, text and tap action to the button through SetState. A tap asks for
 * the league and the level again, since both may have changed after the text was written. Main
 * levels and league rounds both go through TryUseLife, which spends the life and prepares the
 * boosters, and then PlayLevel, which gives the life back if the level can't be opened.
 */
#include "home/panels/MainScenePlayButtonService.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "device/HapticFeedbackService.h"
#include "engine/util/Format.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/panels/Panels.h"
#include "home/prompts/UpdateDialogs.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/rescue/RescueApplicationService.h"
#include "level/strategies/DefaultLevelStrategy.h"

static constexpr const char* RescueLevelPlayButtonText = "<size=107%>RESCUE!</size>";
static constexpr const char* HardLevelText = "<size=60%>\nHard Level</size>";
static constexpr const char* SuperHardLevelText = "<size=60%>\nSuper Hard</size>";
static constexpr float MessageHeight = 1.5f;

// Has to run before the button can show anything, as the other methods reach it through
// _playButton. UpdateButtonState comes last because it writes to the button stored here.
void MainScenePlayButtonService::Initialize(MainScenePlayButton* playButton) {
    _playButton = playButton;
    SceneObject& button = *playButton->PlayButtonTransform;
    button.SetPosition(playButton->GetTargetPosition());
    playButton->Button->SetRestingScale(button.LocalScale() * MainSceneLevelButton::ButtonScale());
    UpdateButtonState();
}

// The suffix picks both the view and the text style: "Hard" gives MainScenePlayButtonViewHard with
// ButtonPurpleText, and an empty suffix gives the plain view with ButtonText. _playButton is used
// unchecked, so the caller must have made sure that it is set.
void MainScenePlayButtonService::SetState(const std::string& viewSuffix, const std::string& text,
                                          std::function<void()> action) {
    _playButton->UpdateOuterFrame("UI/MainSceneLevelButton/MainScenePlayButtonView" + viewSuffix);
    _playButton->UpdateText(text, viewSuffix == "SuperHard" ? "ButtonRedText"
                                  : viewSuffix == "Hard"    ? "ButtonPurpleText"
                                                            : "ButtonText");
    _playButton->AssignPlayButtonAction(std::move(action));
    // The party button and the buttons of the top bar use the same check, so they lock together
    // with this one.
    _playButton->AssignLockCheck(Panels::ButtonDefaultLockCheck);
}

void MainScenePlayButtonService::UpdateButtonState() {
    // Before Initialize there is no button to write to, so an early call does nothing.
    if (!_playButton) return;
    // A rescue level outranks even a running league. Its tap only opens the info dialog, so no
    // life is spent here, and the selected level stays as it was.
    if (RescueApplicationService::Instance().ShouldPlayRescueLevel()) {
        return SetState("", RescueLevelPlayButtonText, [] {
            HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
            RescueApplicationService::Instance().ShowInfoDialog(UserFlowAction::RescueLevelPlayButton);
        });
    }
    ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
    const int currentLevel = InventoryService::Instance().CurrentLevel();
    LevelDataService& levels = LevelDataService::Instance();
    // A league that still waits for its claim keeps the button too, so a tap can't start a main
    // level in the meantime.
    if (league.IsPlayingOrWaitingForClaimChampionsLeague()) {
        levels.SetSelectedLevel(league.CurrentLevel(), LevelType::Main);
        return SetState("", Format("Round {0}", league.CurrentStage()), [this] { ChampionsLeagueBehavior(); });
    }
    // The level must be selected first, because the switch below reads LevelDifficulty from the
    // same service.
    levels.SetSelectedLevel(currentLevel, LevelType::Main);
    const std::string level = "Level " + std::to_string(currentLevel);
    const auto action = [this] { DefaultBehavior(); };
    // If level 57 is hard, the button reads "Level 57" with a smaller "Hard Level" on the line
    // below, in the purple style.
    switch (levels.LevelDifficulty) {
        case LevelDifficulty::SuperHard: return SetState("SuperHard", level + SuperHardLevelText, action);
        case LevelDifficulty::Hard: return SetState("Hard", level + HardLevelText, action);
        default: return SetState("", level, action);
    }
}

// ---- taps ----

void MainScenePlayButtonService::DefaultBehavior() {
    UserFlowStatisticsService& flow = UserFlowStatisticsService::Instance();
    // The play action is recorded only when there is a level to try. Past the last level a tap
    // leads to the update dialog, the league's offer or a message, in that order.
    if (!LevelDataService::IsReachedLastLevel()) {
        flow.CurrentAction = UserFlowAction::PlayButton;
        TryPlayCurrentLevel();
        return;
    }
    if (LevelDataService::AreMoreLevelsAvailable()) {
        OpenDialog<UpdateAvailableDialog>();
        return;
    }
    // True means that the offer has answered the tap, so the message below is left out.
    if (ChampionsLeagueEventService::Instance().TryRepeatOffer()) return;
    flow.ExceptionalPlayLevelBefore();
    Panels& panels = *MainSceneUI::Instance().Panels;
    panels.ShowFloatingMessageAtPosition("More levels\ncoming soon!",
                                         panels.PlayButtonPosition() + Vec3(0, MessageHeight, 0));
}

void MainScenePlayButtonService::ChampionsLeagueBehavior() {
    ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
    // The league is asked again because it may have ended since the button got its text. While it
    // runs, the round is played; once it is neither running nor waiting for its claim, the tap
    // does nothing.
    if (league.IsPlayingChampionsLeague()) {
        UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::PlayButton;
        TryPlayChampionsLeagueLevel();
    } else if (!league.IsPlayingOrWaitingForClaimChampionsLeague()) {
        return;
    } else if (NetworkUtils::IsThereConnection()) {
        league.TryShowCurrentEventResult();  // an earlier request may have failed, and no round can be played before
    } else {
        MainSceneUI::Instance().Panels->ShowNoConnectionMessage();
    }
}

void MainScenePlayButtonService::EventInfoDialogPlayButtonBehavior(const std::function<void()>& closingAction) {
    // A running league goes before the main level. With no league and no level left there is
    // nothing to open, so the dialog simply closes. It stays when TryUseLife returns false, as it
    // does when a level opens or a scene change is already under way.
    const bool isClosing = ChampionsLeagueEventService::Instance().IsPlayingChampionsLeague()
                               ? TryPlayChampionsLeagueLevel()
                           : LevelDataService::IsReachedLastLevel() ? true
                                                                    : TryPlayCurrentLevel();
    if (isClosing && closingAction) closingAction();
}

// ---- entering a level ----

bool MainScenePlayButtonService::TryPlayCurrentLevel() {
    // The level number is read when the life has been spent, not at the tap, so a wait in the
    // out-of-lives dialog can't leave an old number behind.
    return TryUseLife([] { PlayLevel(InventoryService::Instance().CurrentLevel()); });
}
bool MainScenePlayButtonService::TryPlayChampionsLeagueLevel() {
    return TryUseLife([] { PlayLevel(ChampionsLeagueEventService::Instance().CurrentLevel()); });
}

// Tries at once and, if that fails, hands the same attempt to the out-of-lives dialog. On the
// first try isRound has only just been read, so a missing life is what makes it fail.
bool MainScenePlayButtonService::TryUseLife(std::function<void()> onSuccess) {
    if (SceneManager::Instance().SceneChangeInProgress()) return false;  // a second tap takes no second life
    ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
    // The attempt keeps its own copy of onSuccess, since the dialog may run it after this method
    // has returned.
    const auto tryPlay = [&league, isRound = league.IsPlayingChampionsLeague(), onSuccess = std::move(onSuccess)] {
        // A league that has ended behind the out-of-lives dialog would turn its round into a main level.
        if (league.IsPlayingChampionsLeague() != isRound) return false;
        // The life comes first: boosters are prepared and the level is opened only once it is paid
        // for.
        if (!LifeService::Instance().TryUseLife()) return false;
        PrelevelBoosterService::Instance().CreateSelectedBoostersInfo();
        onSuccess();
        return true;
    };
    if (tryPlay()) return false;
    OpenDialog<OutOfLivesDialog>(OutOfLivesDialog::ShownFromType::Prelevel, tryPlay);
    return true;
}

// Expects that the life has already been spent. Exceptions end here, so to TryUseLife a failed
// start still counts as played, and no out-of-lives dialog opens.
void MainScenePlayButtonService::PlayLevel(int levelNo) {
    try {
        // A level that can't be selected becomes an exception, so it takes the same way out as a
        // failed scene change: the life is returned and the error logged.
        if (!LevelDataService::Instance().SetSelectedLevel(levelNo, LevelType::Main))
            throw std::runtime_error("no file of level " + std::to_string(levelNo));
        SceneManager::Instance().OpenGameplayScene();
    } catch (const std::exception& exception) {
        LifeService& lives = LifeService::Instance();
        if (lives.State() != LifeState::Unlimited) lives.AddLife();  // otherwise no life was taken
        LogManager::LogError(LogTag::Level,
                             Format("Exception occured while trying to start level! Exception: {0}", exception.what()));
    }
}

// ---- marathon ----

std::string MainScenePlayButtonService::GetMarathonMultiplierTimerPath() const {
    const std::string path = "UI/Marathon/MarathonScoreMultiplierTimer";
    // Rounds have the plain button view whatever their difficulty, and the timer hangs on that
    // button, so they take the plain path as well.
    return ChampionsLeagueEventService::Instance().IsPlayingChampionsLeague()
               ? path
               : DefaultLevelStrategy::ByDifficulty(path);
}

void MainScenePlayButtonService::PlayHighlightParticle() {
    if (_playButton) _playButton->PlayHighlightParticle();
}
void MainScenePlayButtonService::StopHighlightParticle() {
    if (_playButton) _playButton->StopHighlightParticle();
}
