#pragma once

#include <set>

#include "app/util/Direction.h"
#include "journey/Ledger.h"
#include "journey/Phone.h"
#include "play_levels/PartyPlayers.h"
#include "play_levels/SimplePlayer.h"

class AbstractLevelWonDialog;
class EgoDialog;
class LevelRetryDialog;
class LightningDuelInfoDialog;
class TeamQuestInfoDialog;
enum class PartyType;
struct StarActionData;

/// Plays the whole game by touch, and reads its services only to see what is on the screen. Every step ends in a home
/// scene at rest, where the locks must be free and the inventory must agree with the ledger. On the way the player
/// follows any tutorial, joins any event and claims any reward that comes up.
class JourneyPlayer {
public:
    /// Starts the game, and plays until it shows the home scene.
    explicit JourneyPlayer(Phone& phone, uint32_t seed = 1);

    /// Buys extra moves whenever it can pay for them, and coins when it can't.
    bool IsGenerous = false;

    // ---- steps ----
    /// Closes the game and opens it that much later.
    void ComeBackAfter(int64_t seconds);
    /// The same, but the game stays open in the background.
    void PutAwayFor(int64_t seconds);
    /// Wins levels until it has reached that one. In between it spends its stars.
    void PlayUpTo(int levelNo);
    /// Tries what the play button offers until it has won.
    void WinNextLevel();
    /// Makes poor moves until it has lost that many attempts, and goes home after the last.
    void LoseAttempts(int count);
    /// Makes poor moves until it has run out of them and paid for more.
    void PayForMoves();
    void BuyStarTasks();
    /// Does nothing if no such party is open.
    void PlayParty(PartyType type);
    /// Does nothing if there is no bonus.
    void TakeDailyBonus();
    void JoinTeam();
    void GreetTeamAndAskForLives();
    /// Takes lives from the inbox until the lives are full or the inbox is empty.
    void TakeInboxLives();
    /// Opens the event's dialog from its display, such as "TeamQuestEventDisplay", if that is shown.
    void VisitEvent(const std::string& display);
    /// Buys the offer with the most coins among those at the top of the shop.
    void BuyInShop();

    // ---- what it has seen ----
    static int CurrentLevel();
    const Ledger& Accounts() const { return _ledger; }
    /// The names of the dialogs and tutorials that it has met, and of its deeds, such as "bought moves".
    const std::multiset<std::string>& Met() const { return _met; }

private:
    // ---- any screen: JourneyPlayer.cpp ----
    void Watch();
    /// Reacts to the screen until the home scene is at rest, then checks it.
    void Settle();
    void React();
    static bool IsHomeAtRest();
    void Audit();
    void Meet(const std::string& what);
    void Answer(DialogBase& dialog);
    void AnswerPlainly(const DialogBase& dialog);
    void AnswerDuel(const LightningDuelInfoDialog& dialog);
    void AnswerQuest(const TeamQuestInfoDialog& dialog);
    void FollowTutorial();
    void ReactToHomeShow();

    // ---- at home: JourneyPlayerAtHome.cpp ----
    void TurnToPage(const std::string& button);
    void ScrollTo(const Component& row);
    void PickPartyRow();
    void ScratchCard();
    void VisitLevel();
    void GetLives();

    // ---- in a level: JourneyPlayerInLevel.cpp ----
    void BeginAttempt();
    void PlayBoard();
    std::optional<GridPoint> ChooseMove();
    void TapCell(GridPoint cell);
    bool TryPlaceBooster();
    bool TryUseHammer();
    void AnswerOfferOfMoves(const EgoDialog& dialog);
    void AnswerRetry(const LevelRetryDialog& dialog);
    void AnswerWin(const AbstractLevelWonDialog& dialog);

    Phone& _phone;
    Ledger _ledger;
    std::multiset<std::string> _met;
    SimplePlayer _moves;
    LabyrinthPlayer _digs;

    Ref<DialogBase> _lastDialog;
    double _lastDialogSince = 0;
    bool _wasAtHome = false, _wasWinning = false;
    std::vector<const StarActionData*> _offeredTasks;
    int _wins = 0;    // of main levels and league rounds
    int _losses = 0;  // in a row, of any kind of level
    int _lossesWanted = 0;
    bool _wantsToPayForMoves = false;
    std::optional<PartyType> _partyWanted;  // while it is on its way to one

    // Of the current attempt.
    Ref<SceneObject> _attempt;
    bool _isBoosterPlaced = false, _isHammerUsed = false;

    Subscription _onLaunch, _onFrameEnded;
};
