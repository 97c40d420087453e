/*
 * Takes the player's steps from the home scene: starting levels, buying star tasks, opening
 * parties, and using the team page, the shop and the inbox. A step taps its way to something and
 * then calls Settle, which reacts to the screen until home is at rest; a level started by
 * VisitLevel is played out within that call. So the loops here watch _wins, _lossesWanted and
 * _wantsToPayForMoves, which the answers to the level's dialogs change. Lives from the inbox and
 * goods from the shop go into _ledger before Settle, which checks the inventory against it.
 */
#include "app/ui/touch/ActionButton.h"
#include "data/inbox/InboxDao.h"
#include "data/rewards/DailyBonusService.h"
#include "data/user/UserService.h"
#include "device/SalesData.h"
#include "engine/input/InputField.h"
#include "engine/util/Format.h"
#include "episodes/tasks/StarTaskService.h"
#include "game/Buttons.h"
#include "home/MainSceneUI.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/daily_bonus/DailyBonusEntry.h"
#include "home/inbox/InboxDialog.h"
#include "home/pages/Pages.h"
#include "home/pages/SocialPage.h"
#include "home/parties/list/NewPartyCard.h"
#include "home/parties/list/PartyDialog.h"
#include "home/parties/list/PlayablePartyEntry.h"
#include "home/shop/PurchaseCompletedDialog.h"
#include "home/teams/dialogs/TeamInfoDialog.h"
#include "home/teams/page/TeamSearchEntryView.h"
#include "journey/JourneyPlayer.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/PartyService.h"
#include "server/InProcessServer.h"
#include "server/features/TeamRules.h"

// Bounds WinNextLevel and PayForMoves: twenty visits are made, and the next check fails the run. A
// success in the twentieth visit still counts, as the loop's condition is tested first.
static constexpr int MostVisitsOfLevel = 20;
static constexpr int GenerousReserve = 15'000;  // coins

// ---- main levels ----

void JourneyPlayer::PlayUpTo(int levelNo) {
    while (CurrentLevel() < levelNo) {
        WinNextLevel();
        BuyStarTasks();
    }
}

void JourneyPlayer::WinNextLevel() {
    // Counts wins instead of comparing level numbers, because a league round raises _wins but may
    // leave the current level as it was.
    const int winsBefore = _wins;
    for (int visits = 0; _wins == winsBefore; ++visits) {
        if (visits == MostVisitsOfLevel) _phone.Fail(Format("Level {0} can't be won.", CurrentLevel()));
        VisitLevel();
    }
}

void JourneyPlayer::VisitLevel() {
    if (IsGenerous && _ledger.Amount(InventoryType::Coin) < GenerousReserve) BuyInShop();
    GetLives();
    _phone.Tap("PlayButton/Button");
    Settle();
}

void JourneyPlayer::PayForMoves() {
    // Makes ChooseMove pick poor moves in main levels until AnswerOfferOfMoves has paid a price
    // above zero and clears the flag. Free moves leave it set.
    _wantsToPayForMoves = true;
    for (int visits = 0; _wantsToPayForMoves; ++visits) {
        if (visits == MostVisitsOfLevel) _phone.Fail("No moves were bought.");
        VisitLevel();
    }
}

void JourneyPlayer::LoseAttempts(int count) {
    // AnswerRetry counts this down. With a count of 2 the first loss may retry and leaves 1; the
    // second sees that 1, goes home and leaves 0, which ends the loop.
    for (_lossesWanted = count; _lossesWanted > 0;) VisitLevel();
}

void JourneyPlayer::GetLives() {
    if (!_ledger.Has(InventoryType::Life)) TakeInboxLives();
    if (_ledger.Has(InventoryType::Life)) return;
    Meet("waits for lives");
    PutAwayFor(100 * StandIn::Minute);
}

void JourneyPlayer::TakeInboxLives() {
    // Asked again before each life: with 3 lives and 4 messages, two are taken and the loop stops
    // at 5. Unlimited lives make it false at once.
    const auto wantsLife = [this] {
        return InboxDao::Instance().GetCount() > 0 && _ledger.Amount(InventoryType::Life) < 5 &&
               !_ledger.IsUnlimited(InventoryType::Life);
    };
    if (!wantsLife()) return;
    _phone.Tap("LifePanel");
    _phone.Tap("FreeLivesButton");
    while (wantsLife()) {
        _phone.Wait(1);
        _phone.Tap("GetButton");
        _ledger.Earn(InventoryType::Life, 1);
        Meet("takes a life from the inbox");
    }
    Settle();
}

// ---- star tasks ----

void JourneyPlayer::BuyStarTasks() {
    const auto findAffordable = [this]() -> const StarActionData* {
        for (const StarActionData* const task : StarTaskService::Instance().GetActiveTasks())
            if (task->StarAmount <= _ledger.Amount(InventoryType::TaskStar)) return task;
        return nullptr;
    };
    while (const StarActionData* const task = findAffordable()) {
        const int starsBefore = StarTaskService::Instance().GetCurrentStarAmount();
        const auto isPaid = [&] { return StarTaskService::Instance().GetCurrentStarAmount() != starsBefore; };
        // The first tap shows the task's title, and the second buys it.
        for (int taps = 0; !_phone.TryWaitFor(isPaid, 0.5f); ++taps) {
            // Half a second passes before each tap, so four taps are made, and this fails half a
            // second after the fourth if nothing was paid.
            if (taps == 4) _phone.Fail(Format("The task \"{0}\" can't be bought.", task->Text));
            _phone.Tap(Format("Task{0}/Button", task->ActionId));
        }
        Settle();
    }
}

// ---- parties and events ----

static bool IsOpen(const PartyBase& party, PartyType type) {
    return party.Type == type && party.IsPartyActive() && party.IsAvailable();
}

void JourneyPlayer::PlayParty(PartyType type) {
    _partyWanted = type;
    // Losses in main levels would otherwise make AnswerOfferOfMoves pay for moves in the party.
    _losses = 0;
    _phone.Tap("PartyButton");
    Settle();
    // Losses in the party would otherwise make PlayBoard spend boosters in the next main level.
    _losses = 0;
}

void JourneyPlayer::PickPartyRow() {
    const PartyDialog& list = *Phone::Shown<PartyDialog>();
    if (list.LoadingTransform->IsActive()) return;
    const auto rows = list.Object()->GetComponentsBelow<PlayablePartyEntry>();
    const auto wanted = std::ranges::find_if(rows, [&](const auto* row) { return IsOpen(*row->Party, *_partyWanted); });
    if (wanted == rows.end()) return _partyWanted.reset();

    const Ref<PlayablePartyEntry> row = *wanted;
    ScrollTo(*row);
    if (_phone.TryTap(row->PlayButton.Get())) return _partyWanted.reset();
    // The play button didn't take the tap, so a card on the row is tapped instead, and
    // _partyWanted stays set for another call.
    if (row->NewPartyCard) _phone.TryTap(row->NewPartyCard->Object()->GetComponentBelow<ActionButton>());
}

void JourneyPlayer::ScrollTo(const Component& row) {
    // The drag brings the row towards height 2. A row at -5 is 7 away, which is cut to 4, a drag
    // from -2 to 2, and the rest needs another call. Rows between 1 and 5 are left alone, as their
    // distance lies between 1 and -3.
    constexpr float LongestDrag = 4, WantedTop = 2;
    const float distance = std::clamp(WantedTop - row.Object()->Position().y, -LongestDrag, LongestDrag);
    if (distance > 1 || distance < -3) _phone.Drag({{0, -distance / 2}, {0, distance / 2}});
}

void JourneyPlayer::VisitEvent(const std::string& display) {
    if (_phone.TryTap(display + "/ScaleFixer/Button")) Settle();
}

// ---- the daily bonus ----

void JourneyPlayer::TakeDailyBonus() {
    if (!DailyBonusService::Instance().IsDailyBonusAvailable()) return;
    _phone.Tap("DailyBonus/Content/Button");
    Settle();
}

void JourneyPlayer::ScratchCard() {
    const Vec2 centre = Phone::Shown<DailyBonusDialog>()->DailyBonusEntries[4]->Object()->Position().XY();
    std::vector<Vec2> zigzag{{-0.7f, 0.6f}, {0.7f, 0.6f}, {-0.7f, 0}, {0.7f, -0.3f}, {-0.7f, -0.7f}};
    for (Vec2& point : zigzag) point = point + centre;
    _phone.Drag(zigzag);
    _phone.TryWaitFor([] { return !Phone::Shown<DailyBonusDialog>(); }, 3);
}

// ---- the other pages ----

void JourneyPlayer::TurnToPage(const std::string& button) {
    _phone.Tap(button);
    _phone.Wait(1);
}

void JourneyPlayer::JoinTeam() {
    TurnToPage("SocialButton");
    const auto pickTeam = [this] {
        for (const auto* const row : SocialPage::Find()->Object()->GetComponentsBelow<TeamSearchEntryView>())
            if (_phone.TryTap(row->JoinButton.Get())) return true;
        return false;
    };
    _phone.WaitFor("a team to join", pickTeam);
    const auto join = [this] {
        const TeamInfoDialog* const team = Phone::Shown<TeamInfoDialog>();
        return team && _phone.TryTap(team->JoinButton.Get());
    };
    _phone.WaitFor("the team's join button", join);
    _phone.Wait(1);
    Settle();
    if (UserService::Instance().TeamId() <= 0) _phone.Fail("The player is in no team after joining one.");
    Meet("joins a team");
}

void JourneyPlayer::GreetTeamAndAskForLives() {
    TurnToPage("SocialButton");
    _phone.Tap("ChatButton");
    _phone.Type("Hello everybody!");
    _phone.Tap("AskButton");
    _phone.Wait(1);
    Settle();
}

void JourneyPlayer::BuyInShop() {
    TurnToPage("ShopButton");
    const ButtonBase* best = nullptr;
    ClaimList contents;
    const auto coinsIn = [](const ClaimList& items) {
        const auto coins = std::ranges::find(items, InventoryType::Coin, &InventoryTypeAmountPair::InventoryType);
        return coins == items.end() ? 0 : coins->Amount;
    };
    for (const ButtonBase* const button : PressableButtons()) {
        if (button->Object()->Name() != "BuyButton") continue;
        const ClaimList items =
            SalesData::GetClaimList(SalesData::ProductIdPrefix + button->Object()->Parent()->Name());
        // Takes strictly more coins than the best so far, which starts at none: of two offers with
        // 500 the first is kept, and one without coins is never picked.
        if (coinsIn(items) > coinsIn(contents)) std::tie(best, contents) = std::pair(button, items);
    }
    if (!_phone.TryTap(best)) _phone.Fail("The shop offers nothing.");
    _phone.WaitFor("the purchase to complete", Phone::Shown<PurchaseCompletedDialog>);
    for (const auto& [item, amount] : contents) _ledger.Earn(item, amount);
    Meet("buys in the shop");
    Settle();
}
