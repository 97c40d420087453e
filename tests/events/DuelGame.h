/*
 * Walks a whole-game fixture through a lightning duel, from the offer at home to the result
 * dialog. Announce has to come first, since it starts the server, lists the event and waits for
 * the info dialog. Join and StartLevel then press ActionButton, and FinishWithLead settles a duel
 * already joined. The steps share the base fixture's engine and server and the game's singletons,
 * so a step relies on what earlier ones left.
 */
#pragma once

#include "app/dialog/DialogService.h"
#include "board/Level.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "data/inventory/InventoryService.h"
#include "data/user/UserService.h"
#include "event_ui/lightning_duel/LightningDuelInfoDialog.h"
#include "event_ui/lightning_duel/LightningDuelResultDialog.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "events/lightning_duel/LightningDuelProgressService.h"
#include "game/WholeGame.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "protocol/level/LevelData.pb.h"
#include "server/InProcessServer.h"
#include "tutorials/MainTutorialService.h"

/// Adds the steps of a lightning duel to a whole-game fixture.
template <class Game> class WithDuel : public Game {
protected:
    using DuelState = LightningDuelEventServiceState;
    using InfoDialog = LightningDuelInfoDialog;
    static constexpr const char* Display = "LightningDuelEventDisplay/ScaleFixer/Button";

    static LightningDuelEventService& Duel() { return LightningDuelEventService::Instance(); }
    static LightningDuelOpponentService& Opponent() { return LightningDuelOpponentService::Instance(); }
    static int Coins() { return InventoryService::Instance().Coins(); }

    /// Returns with the offer on screen, for a player with a profile and 700 coins.
    void Announce(bool withTutorial = false, int64_t secondsIntoTheEvent = 60) {
        this->tutorials = withTutorial;
        if (!this->server) this->StartServer();
        this->OpenHome(54);
        this->WaitForBackend();
        UserService::Instance().ChangeNickname("Ann");
        UserService::Instance().ChangeAvatar(3);
        InventoryService::Instance().SetCoins(700);
        if (!withTutorial) MainTutorialService::SetLightningDuelTutorialShown();
        // The calendar is changed before the restart, so that the game starts anew with the duel
        // as its one event, that many seconds in.
        this->server->Calendar().ListOnly({StandIn::EventKind::LightningDuel});
        this->Restart(secondsIntoTheEvent);
        ASSERT_TRUE(this->engine->StepUntil([] { return DialogService::Instance().GetOpenedTopDialog<InfoDialog>(); }));
    }
    void WaitFor(InfoDialog::State state) {
        // A null from Shown counts as not there yet. A failed ASSERT leaves only this helper, so
        // the calling test runs on.
        ASSERT_TRUE(this->engine->StepUntil([state] {
            const auto* const dialog = Game::template Shown<InfoDialog>();
            return dialog && dialog->GetState() == state;
        }));
    }
    void Join() {
        this->Tap("ActionButton");
        WaitFor(InfoDialog::State::Playing);
    }
    void StartLevel() {
        this->Tap("ActionButton");
        ASSERT_TRUE(this->WaitForLevel());
    }
    /// Puts a magnet in the place of a cube and taps it.
    void UseMagnet() {
        this->engine->StepSeconds(4);  // the face-off and the booster panel
        const auto& cells = Level::Instance().Grid->ExistingCells;
        // The result is dereferenced at once, so the board must hold at least one cube by now.
        Cell& cell = **std::ranges::find_if(cells, [](const Cell* candidate) {
            return candidate->LogicalItem() && candidate->LogicalItem()->ItemType == ItemType::CubeItem;
        });
        Data::Level::ItemData record;
        record.set_itemtype(ItemType::MagnetItem);
        // The color has to be read before Remove, because the magnet takes over the match type of
        // the cube that leaves the cell.
        record.set_color(int(cell.LogicalItem()->MatchType));
        cell.LogicalItem()->Remove();
        ItemBuilder::Instance().CreateItemInCell(cell, record);
        this->engine->Step(2);
        this->Tap(*cell.LogicalItem());
    }
    /// Gives the player a score that is `lead` above the opponent's final one, and lets the hour pass at home.
    LightningDuelResultDialog* FinishWithLead(int lead) {
        const auto meta = LightningDuelMetaDao::Instance().GetLatestJoinedEntry();
        // The opponent's score is taken at 3600 seconds, the same hour that passes below. If it is
        // 40 by then, a lead of 5 stores 45, 0 makes a tie and -1 leaves the player one short.
        meta->Progress = Opponent().CurrentOpponent()->GetProgressAfter(3600) + lead;
        LightningDuelMetaDao::Instance().UpdateEntity(meta);
        this->Restart();
        this->WaitForBackend();
        this->PassTime(3600);
        return this->template WaitForDialog<LightningDuelResultDialog>();
    }
};
