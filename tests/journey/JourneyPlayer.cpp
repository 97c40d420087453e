#include "journey/JourneyPlayer.h"

#include "app/dialog/DialogService.h"
#include "app/flow/FlowTaskService.h"
#include "app/input/InputManager.h"
#include "app/levels/LevelType.h"
#include "app/ui/touch/ActionButton.h"
#include "backend/channel/TessarBackendService.h"
#include "board/StateService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "engine/core/World.h"
#include "engine/input/InputField.h"
#include "engine/text/Text.h"
#include "episodes/tasks/StarTaskService.h"
#include "event_ui/champions_league/ChampionsLeagueJoinDialog.h"
#include "event_ui/duck_race/dialogs/DuckRaceJoinDialog.h"
#include "event_ui/lightning_duel/LightningDuelInfoDialog.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestQuestEntry.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "game/Buttons.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/pages/Pages.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"
#include "home/parties/list/PartyDialog.h"
#include "home/profile/AvatarSelectDialog.h"
#include "home/profile/AvatarView.h"
#include "level/dialogs/AbstractLevelWonDialog.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/ModeRetryDialog.h"
#include "level/dialogs/NoPossibleMovesDialog.h"
#include "level/extra_moves/EgoDialog.h"
#include "level/rescue/dialogs/RescueLevelInfoDialog.h"
#include "server/InProcessServer.h"
#include "tutorials/HomeInvitation.h"
#include "tutorials/LevelInvitation.h"
#include "tutorials/framework/TutorialBase.h"

namespace {

constexpr float GlanceSeconds = 0.2f;    // between two looks at a screen that asks for nothing
constexpr float ReadingSeconds = 0.5f;   // before it answers a dialog
constexpr float PatienceSeconds = 2.5f;  // before it taps a dialog that shows no button
constexpr double LongestDialog = 90, LongestWayHome = 1800;
constexpr int MostTriesOfSideLevel = 3;
constexpr int CoinsKeptFromDuels = 1500;
/// No button of the home scene lies there.
constexpr Vec2 EmptyPlace{0, -3};

bool IsMainLevel() { return LevelDataService::Instance().LevelType == LevelType::Main; }

}  // namespace

JourneyPlayer::JourneyPlayer(Phone& phone, uint32_t seed)
    : _phone(phone),
      _moves(seed),
      _digs(seed),
      _onLaunch(phone.OnLaunch.Subscribe([this] { _ledger.ListenToReports(); })),
      _onFrameEnded(phone.OnFrameEnded.Subscribe([this] { Watch(); })) {
    _phone.Launch();
    _ledger.Open();
    Settle();
}

int JourneyPlayer::CurrentLevel() { return InventoryService::Instance().CurrentLevel(); }

void JourneyPlayer::ComeBackAfter(int64_t seconds) {
    _wasAtHome = false;
    _phone.Launch(seconds);
    Settle();
}

void JourneyPlayer::PutAwayFor(int64_t seconds) {
    _phone.Suspend(seconds);
    Settle();
}

void JourneyPlayer::Meet(const std::string& what) {
    _met.insert(what);
    _phone.Note(what);
}

/// Books what follows from more than one button: the life that a main level takes and gives back, and the stars of a
/// task.
void JourneyPlayer::Watch() {
    _ledger.Update();
    const bool isAtHome = Phone::IsAtHome();
    if (std::exchange(_wasAtHome, isAtHome) && !isAtHome && IsMainLevel()) _ledger.Spend(InventoryType::Life);

    const bool isWinning = Phone::IsInLevel() && StateService::Instance().LevelWinFlowStarted;
    if (!std::exchange(_wasWinning, isWinning) && isWinning && IsMainLevel()) _ledger.Earn(InventoryType::Life, 1);

    if (!isAtHome) return;
    const StarTaskList& offered = StarTaskService::Instance().GetActiveTasks();
    for (const StarActionData* const task : std::exchange(_offeredTasks, offered)) {
        if (std::ranges::count(offered, task) > 0) continue;
        _ledger.Spend(InventoryType::TaskStar, task->StarAmount);
        Meet(task->Type == StarActionType::RevealAndNextMovie ? "finishes a film" : "buys a task");
    }
}

// ---- the way home ----

void JourneyPlayer::Settle() {
    const double deadline = Time::Real() + LongestWayHome;
    for (int quietGlances = 0; quietGlances < 2;) {
        if (Time::Real() > deadline) _phone.Fail("The home scene does not come to rest.");
        if (IsHomeAtRest()) {
            ++quietGlances;
            _phone.Wait(GlanceSeconds);
        } else {
            quietGlances = 0;
            React();
        }
    }
    if (!IsHomeAtRest()) return Settle();
    Audit();
    _phone.Server().Requests().clear();
}

/// No lock may be held, so a lock that is never released keeps the player from settling.
bool JourneyPlayer::IsHomeAtRest() {
    if (!Phone::IsAtHome() || Phone::TopDialog() || !TessarBackendService::Instance().IsIdle()) return false;
    const MainSceneStateService& home = MainSceneStateService::Instance();
    const LockCounter* const locks[] = {
        &SceneInput()->UILock,      &home.LogicLock,       &home.PageLock,
        &home.EpisodeActionLock,    &home.EpisodePageLock, &home.EpisodeUnlockWithRewardAnimationLock,
        &home.FlowTaskConsumeLock()};
    if (std::ranges::any_of(locks, &LockCounter::Count)) return false;
    const FlowTaskSearch due{.active = true, .running = true};
    return FlowTaskService::Instance().EnumerateTasks(FlowTaskLaneType::MainScene, due).empty() &&
           Phone::CanPress(MainSceneUI::Instance().Panels->PlayButton->Button.Get());
}

void JourneyPlayer::Audit() {
    // A life arrives with the game's next tick, and a counter follows the last flying coin.
    if (!_phone.TryWaitFor([this] { return _ledger.FindDifferences().empty(); }, 2))
        _phone.Fail("The inventory is not what was earned less what was spent:" + _ledger.FindDifferences());
    const TopPanel& counters = *MainSceneUI::Instance().Panels->TopPanel;
    const auto shows = [this](const Text& counter, InventoryType item) {
        return counter.GetText() == std::to_string(_ledger.Amount(item));
    };
    _phone.WaitFor("the counters to show what is owned", [&] {
        return shows(*counters.CoinPanel->CoinAmountText, InventoryType::Coin) &&
               shows(*counters.StarPanel->StarAmountText, InventoryType::TaskStar);
    });
}

void JourneyPlayer::React() {
    if (!Phone::IsAtHome() && !Phone::IsInLevel()) return _phone.Wait();
    if (DialogBase* const dialog = Phone::TopDialog()) return Answer(*dialog);
    _lastDialog = nullptr;
    Phone::IsInLevel() ? PlayBoard() : ReactToHomeShow();
}

/// Gifts, chests and the end of a film play over the home scene without a dialog.
void JourneyPlayer::ReactToHomeShow() {
    _phone.Wait(GlanceSeconds);
    if (!Phone::IsAtHome() || Phone::TopDialog()) return;
    for (const char* const name :
         {"Left/Turn/Claim", "TapToClaim", "NextSetButton", "CurtainTouch", "BackgroundButton"})
        if (_phone.TryTap(name)) return;
    if (!MainSceneUI::Instance().Pages->IsEpisodePageActive()) return void(_phone.TryTap("EpisodesButton"));
    if (!dynamic_cast<ButtonBase*>(SceneInput()->GetHitObject(EmptyPlace, ~0u))) _phone.TapAt(EmptyPlace);
}

// ---- dialogs ----

void JourneyPlayer::Answer(DialogBase& dialog) {
    const auto* const tutorial = dynamic_cast<TutorialDialog*>(&dialog);
    if (_lastDialog.Get() != &dialog) {
        _lastDialog = &dialog;
        _lastDialogSince = Time::Real();
        Meet(tutorial && tutorial->Tutorial ? tutorial->Tutorial->GetTutorialName() : dialog.Name());
        return _phone.Wait(ReadingSeconds);
    }
    if (Time::Real() > _lastDialogSince + LongestDialog) _phone.Fail("There is no way out of " + dialog.Name() + ".");

    if (tutorial)
        FollowTutorial();
    else if (Keyboard::IsVisible())
        _phone.Type("Robin");
    else if (const auto* const won = Phone::Shown<AbstractLevelWonDialog>())
        AnswerWin(*won);
    else if (const auto* const offer = Phone::Shown<EgoDialog>())
        AnswerOfferOfMoves(*offer);
    else if (const auto* const retry = Phone::Shown<LevelRetryDialog>())
        AnswerRetry(*retry);
    else if (const auto* const sideRetry = Phone::Shown<ModeRetryDialog>())
        _losses +=
            _phone.TryTap((_losses + 1 < MostTriesOfSideLevel ? sideRetry->RetryButton : dialog.CloseButton).Get());
    else if (const auto* const stuck = Phone::Shown<NoPossibleMovesDialog>())
        _phone.TryTap(stuck->RestartButton.Get());
    else if (Phone::Shown<RescueLevelInfoDialog>())
        _phone.TryTap("Body/PlayButton");
    else if (Phone::Shown<PartyDialog>() && _partyWanted)
        PickPartyRow();
    else if (Phone::Shown<DailyBonusDialog>())
        ScratchCard();
    else if (const auto* const race = Phone::Shown<DuckRaceJoinDialog>())
        _phone.TryTap(race->PlayButton.Get());
    else if (const auto* const duel = Phone::Shown<LightningDuelInfoDialog>())
        AnswerDuel(*duel);
    else if (const auto* const quest = Phone::Shown<TeamQuestInfoDialog>())
        AnswerQuest(*quest);
    else if (const auto* const league = Phone::Shown<ChampionsLeagueJoinDialog>())
        _phone.TryTap(league->JoinButton.Get());
    else if (Phone::Shown<AvatarSelectDialog>()) {
        _phone.TryTap(dialog.Object()->GetComponentBelow<AvatarView>()->AvatarButton.Get());
        _phone.TryTap("ContinueButton");
    } else
        AnswerPlainly(dialog);
    _phone.Wait(GlanceSeconds);
}

/// Takes what the dialog gives, or else closes it.
void JourneyPlayer::AnswerPlainly(const DialogBase& dialog) {
    for (const char* const name : {"TapToClaim", "ClaimButton", "ContinueButton", "AllowButton"})
        if (_phone.TryTap(name)) return;
    if (_phone.TryTap(dialog.CloseButton.Get())) return;
    if (Time::Real() > _lastDialogSince + PatienceSeconds) _phone.TapAt(EmptyPlace);
}

void JourneyPlayer::AnswerDuel(const LightningDuelInfoDialog& dialog) {
    const bool canAfford = _ledger.Amount(InventoryType::Coin) > CoinsKeptFromDuels || !_met.contains("joins a duel");
    if (dialog.GetState() != LightningDuelInfoDialog::State::Join || !canAfford)
        _phone.TryTap(dialog.CloseButton.Get());
    else if (_phone.TryTap(dialog.ActionButton.Get()))
        Meet("joins a duel");
}

/// Opens the chests that are ready, and takes a quest if it holds none.
void JourneyPlayer::AnswerQuest(const TeamQuestInfoDialog& dialog) {
    if (!dialog.RelativeContainer->IsActive()) return _phone.TapAt({});          // a chest has come to the middle
    const bool canOpen = TeamQuestEventService::Instance().IsUserContributor();  // the mates may have reached a chest
    if (dialog.AnimationLock.IsLocked() || (canOpen && _phone.TryTap("OpenButton")) || _phone.TryTap("GoBackButton"))
        return;
    if (_phone.TryTap("JoinButton")) {
        Meet("takes a quest");
        return _phone.Wait(1);
    }
    for (const TeamQuestQuestEntry* const card : dialog.Object()->GetComponentsBelow<TeamQuestQuestEntry>()) {
        const bool isFree = card->GetStatus() == TeamQuestQuestEntry::Status::Join;
        if (isFree && _phone.TryTap(card->QuestDetailButton.Get())) return _phone.Wait(1);
    }
    if (!_phone.TryTap("CloseCard")) _phone.TryTap(dialog.CloseButton.Get());
}

/// A tutorial leaves open only what it wants to be tapped.
void JourneyPlayer::FollowTutorial() {
    const std::optional<Vec2> place =
        Phone::IsInLevel() ? LevelTutorials::FindInvitation() : HomeTutorials::FindInvitation();
    if (place) _phone.TapAt(*place);
}
