/*
 * Plays an attempt at a level in small steps and answers the dialogs at its end. A PlayBoard call
 * may note a new attempt, pass time during a win or a fall, or make at most one move: a booster, a
 * hammer or a tap on the cell from ChooseMove. The answer methods tap a button and enter in
 * _ledger what was gained or paid. They also keep _wins, _losses, _lossesWanted and
 * _wantsToPayForMoves, which decide how later moves are chosen and when the steps at home are
 * done.
 */
#include <fstream>
#include <sstream>

#include "app/levels/LevelType.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "compose_parties/PartyLevels.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"
#include "game/Buttons.h"
#include "items/ItemBase.h"
#include "journey/JourneyPlayer.h"
#include "level/GamePlayArea.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/ChampionsLeagueLevelWonDialog.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/LevelWonDialog.h"
#include "level/extra_moves/EgoDialog.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/ui/bottom/AbstractBottomPanelController.h"
#include "level/ui/bottom/GamePlayPrelevelBoosterButton.h"
#include "level/ui/bottom/GamePlayPrelevelBoosterPanelController.h"
#include "level/ui/bottom/InGameBoosterButton.h"

namespace {

// The order must follow the enum's values, and a new kind needs a name here. The names become part
// of what Met returns, such as "wins a rescue level".
constexpr const char* KindNames[] = {"main", "puzzle", "coin", "reflex", "labyrinth", "rescue"};  // by `LevelType`
constexpr int FirstLevelWithAllBoosters = 15;
constexpr int CelebrationsPerWatchedOne = 4;

int Kind() { return LevelDataService::Instance().LevelType; }

bool IsBoardAtRest() {
    const StateService& state = StateService::Instance();
    return !state.IsAnyLockActive() && !state.FallExist;
}

/// Only an easy win is in the way of a player who wants to lose, so any small group will do.
std::optional<GridPoint> FindSmallestGroup() {
    std::optional<GridPoint> smallest;
    size_t leastItems = SIZE_MAX;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        if (!cell->CurrentItem() || cell->CurrentItem()->ItemType != ItemType::CubeItem) continue;
        const auto group = MatchService::Instance().GetMatchGroup(*cell);
        if (!group || group->MatchItems.size() >= leastItems) continue;
        leastItems = group->MatchItems.size();
        smallest = cell->Coordinate;
    }
    return smallest;
}

/// Reads the next tap of the solution that stands in the puzzle's source file.
std::optional<GridPoint> FindPuzzleMove() {
    // The moves already made choose the tap: with "# solution 2,3 4,1" and one move done, the
    // result is (4, 1). Without such a line, or when its taps are used up, there is no move and
    // PlayBoard taps nothing.
    std::ifstream file(PartyLevels::FileOf("Puzzle", LevelDataService::Instance().LevelNo));
    const std::string prefix = "# solution ";
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(prefix)) continue;
        std::istringstream taps(line.substr(prefix.size()));
        GridPoint cell;
        char comma = 0;
        for (int move = 0; taps >> cell.x >> comma >> cell.y; ++move)
            if (move == LevelMoveService::Instance().MovesDone) return cell;
    }
    return {};
}

int CountSpecialItems() {
    return int(std::ranges::count_if(Level::Instance().Grid->ExistingCells, [](const Cell* cell) {
        return cell->LogicalItem() && ItemTypeExtensions::IsSpecialItem(cell->LogicalItem()->ItemType);
    }));
}

}  // namespace

// ---- the board ----

void JourneyPlayer::BeginAttempt() {
    _attempt = ScopeManager::LevelSessionScope()->ScopeObject();
    _isBoosterPlaced = _isHammerUsed = false;
    Meet(Format("plays a {0} level", KindNames[Kind()]));
    _phone.Note(Format("its number is {0}", LevelDataService::Instance().LevelNo));
    _phone.Wait(1);
}

void JourneyPlayer::PlayBoard() {
    // The session's scope object identifies the attempt. When it differs from the remembered one,
    // this call just resets what belongs to an attempt, and the first move is left to a later
    // call.
    if (_attempt.Get() != ScopeManager::LevelSessionScope()->ScopeObject()) return BeginAttempt();
    if (StateService::Instance().LevelWinFlowStarted) {
        // AnswerWin raises _wins after the celebration, so here it still counts the earlier wins:
        // at 0 and 4 the celebration is watched, and at 1, 2 and 3 it is tapped.
        if (_wins % CelebrationsPerWatchedOne != 0) _phone.TapAt({});
        return _phone.Wait(0.3f);
    }
    if (!IsBoardAtRest()) return _phone.Wait();
    _phone.Wait(0.1f);  // the end of a move may set off something else
    // During that wait the level may have been left, a dialog may have opened or the board may
    // have started to move, so all is checked again.
    if (!Phone::IsInLevel() || Phone::TopDialog() || !IsBoardAtRest()) return;

    const bool wantsHelp = Kind() == LevelType::Main && _losses > 0 && _lossesWanted == 0;
    // The hammer gets its turn when no booster was tried. True from either means that this turn is
    // used up, so the tap waits for another call, when the board is at rest again.
    if (wantsHelp && CurrentLevel() >= FirstLevelWithAllBoosters && (TryPlaceBooster() || TryUseHammer())) return;
    if (const std::optional<GridPoint> move = ChooseMove()) TapCell(*move);
}

std::optional<GridPoint> JourneyPlayer::ChooseMove() {
    if (Kind() == LevelType::Reflex) return ChooseReflexMove(LevelReflexPartyService::Instance().TargetMatchType);
    if (Kind() == LevelType::Labyrinth) return _digs.ChooseMove();
    if (Kind() == LevelType::Puzzle) return FindPuzzleMove();
    // Poor play is limited to main levels, so rescue and coin levels are still played to win. If
    // no cube has a group, the usual choice below steps in.
    if (Kind() == LevelType::Main && (_lossesWanted > 0 || _wantsToPayForMoves))
        if (const std::optional<GridPoint> poorMove = FindSmallestGroup()) return poorMove;
    return _moves.ChooseMove(*Level::Instance().Grid);
}

void JourneyPlayer::TapCell(GridPoint cell) {
    const Grid& board = *Level::Instance().Grid;
    const Vec2 place = board.Container->LocalToWorld(cell.ToVec2());
    // A duel's opponents are introduced over the board, and a tutorial may open.
    const auto isFree = [&] { return Phone::TopDialog() || IsTouchedAt(place, *board.GamePlayArea); };
    _phone.WaitFor("the board to take touches", isFree);
    // If a dialog came up instead, the tap is dropped, as it would hit the dialog.
    if (!Phone::TopDialog()) _phone.TapAt(place);
}

// ---- boosters ----

bool JourneyPlayer::TryPlaceBooster() {
    const auto& panel = GamePlaySceneUI::Instance().PrelevelBoosterPanelController;
    // Allows one try per attempt, and uses it up even if no booster below suits. A level without
    // the panel leaves the try unused. True doesn't promise a placed booster: an offer that can't
    // be pressed within two seconds also returns it.
    if (!panel || std::exchange(_isBoosterPlaced, true)) return false;
    const std::pair<InventoryType, Ref<GamePlayPrelevelBoosterButton>> offers[] = {
        {InventoryType::Plane, panel->PlaneButton},
        {InventoryType::Bomb, panel->BombButton},
        {InventoryType::Rocket, panel->RocketButton}};
    for (const auto& [booster, offer] : offers) {
        if (_ledger.Amount(booster) == 0 || _ledger.IsUnlimited(booster)) continue;
        const auto isOffered = [&] { return Phone::CanPress(offer->ActionButton.Get()); };
        if (!_phone.TryWaitFor(isOffered, 2)) return true;
        // Counted before the tap, because the landing is recognised by a higher count.
        const int before = CountSpecialItems();
        _phone.TryTap(offer->ActionButton.Get());
        _phone.WaitFor("the booster to land", [&] { return CountSpecialItems() > before; });
        _ledger.Spend(booster);
        Meet("places a booster");
        return true;
    }
    return false;
}

bool JourneyPlayer::TryUseHammer() {
    const InGameBoosterButton* const hammer = GamePlaySceneUI::Instance().BottomPanelController->HammerButton.Get();
    if (LevelMoveService::Instance().MovesDone < 3 || _ledger.Amount(InventoryType::Hammer) == 0) return false;
    const std::optional<GridPoint> cube = FindSmallestGroup();
    // The order matters: without a cube the one try per attempt is kept, but a tap that the button
    // doesn't take uses it up.
    if (!cube || std::exchange(_isHammerUsed, true) || !_phone.TryTap(hammer)) return false;
    _phone.Wait(0.5f);
    const BoosterService& boosters = BoosterService::Instance();
    if (!boosters.IsBoosterSelected()) return true;
    TapCell(*cube);
    _phone.WaitFor("the hammer to hit", [&] { return !boosters.IsBoosterSelected(); });
    _ledger.Spend(InventoryType::Hammer);
    Meet("uses a hammer");
    return true;
}

// ---- the end of an attempt ----

void JourneyPlayer::AnswerOfferOfMoves(const EgoDialog& dialog) {
    const int price = dialog.PriceContainer->IsActive() ? std::stoi(dialog.EgoCostText->GetText()) : 0;
    // At a price of 900 a player with no losses declines, unless it is generous or wants to pay;
    // after a loss it accepts if the ledger holds 900 coins. While losses are wanted, even free
    // moves are turned down.
    const bool wantsMoves = _lossesWanted == 0 && (price == 0 || IsGenerous || _losses > 0 || _wantsToPayForMoves);
    if (!wantsMoves || price > _ledger.Amount(InventoryType::Coin))
        return void(_phone.TryTap(dialog.CloseButton.Get()));
    if (!_phone.TryTap(dialog.BuyButton.Get())) return;
    _ledger.Spend(InventoryType::Coin, price);
    if (price > 0) _wantsToPayForMoves = false;
    Meet(price > 0 ? "buys moves" : "takes free moves");
    // If the same dialog were answered twice, the price would be entered twice.
    _phone.WaitFor("the offer to close", [] { return !Phone::Shown<EgoDialog>(); });
}

void JourneyPlayer::AnswerRetry(const LevelRetryDialog& dialog) {
    // A generous player loses only for lack of coins, and goes home to buy some.
    const bool retries = !IsGenerous && _lossesWanted != 1 && _ledger.Has(InventoryType::Life);
    if (!_phone.TryTap((retries ? dialog.RetryButton : dialog.CloseButton).Get())) return;
    if (retries) _ledger.Spend(InventoryType::Life);
    ++_losses;
    _lossesWanted = std::max(0, _lossesWanted - 1);
    Meet(retries ? "retries" : "gives up");
    _phone.WaitFor("the retry dialog to close", [] { return !Phone::Shown<LevelRetryDialog>(); });
}

void JourneyPlayer::AnswerWin(const AbstractLevelWonDialog& dialog) {
    const int kind = Kind();
    const bool isRound = Phone::Shown<ChampionsLeagueLevelWonDialog>();

    if (kind == LevelType::Main) {
        const NumberLabel& coins = *dynamic_cast<const LevelWonDialog&>(dialog).CoinRewardText;
        // The label counts up from zero, so reading it too early would enter too few coins, and
        // the ledger would no longer agree with the inventory.
        _phone.WaitFor("the coins of the level", [&] { return coins.Value() > 0; });
        _phone.Wait(0.6f);  // they are counted up
        _ledger.Earn(InventoryType::Coin, coins.Value());
        if (!isRound) _ledger.Earn(InventoryType::TaskStar, 1);
        ++_wins;
    }
    _losses = 0;
    Meet(isRound ? "wins a round" : Format("wins a {0} level", KindNames[kind]));
    _phone.Tap("ContinueButton");
    _phone.WaitFor("the won dialog to close", [] { return !Phone::Shown<AbstractLevelWonDialog>(); });
}
