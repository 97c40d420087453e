/*
 * Taps buttons and places several times at the pace of a finger and compares where the game ends
 * up with what a single tap does. A test opens a scene or dialog, lets it come to rest, taps,
 * waits for the effects to end and then takes a snapshot of the scene, dialog and stocks. Later
 * taps go to the same place even if something else has come up there, which is the situation under
 * test.
 */
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/LevelMoveService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "device/AudioService.h"
#include "device/ShopService.h"
#include "game/Buttons.h"
#include "game/WholeGame.h"
#include "level/extra_moves/EgoDialog.h"
#include "level/extra_moves/EgoService.h"
#include "parties/PartyListSteps.h"

namespace {

/// Players tap two or three times where they mean once. That must do what one tap does.
class SeveralTaps : public PartyListSteps<WholeGame> {
protected:
    /// What a tap can cost, and where it leads.
    struct Outcome {
        bool isAtHome = false;
        std::string dialog;
        int coins = 0, lives = 0, hammers = 0, movesDone = 0;
        // Compares all fields, so a new one counts at once. GoogleTest finds PrintTo by itself for
        // its failure messages, but there a new field must be added by hand.
        bool operator==(const Outcome&) const = default;
        friend void PrintTo(const Outcome& outcome, std::ostream* stream) {
            *stream << (outcome.isAtHome ? "home, " : "level, ") << outcome.dialog << ", coins " << outcome.coins
                    << ", lives " << outcome.lives << ", hammers " << outcome.hammers << ", moves "
                    << outcome.movesDone;
        }
    };

    // The gap runs from the start of one tap to the start of the next. The time of the tap itself
    // is taken off, so a gap must not be shorter than TapSeconds.
    void TapQuickly(const char* button, int taps, float gap) {
        const auto buttons = PressableButtons();
        const auto pressed = std::ranges::find_if(
            buttons, [&](const ButtonBase* each) { return PathOf(each->Object()).ends_with(button); });
        // Leaves only this method; the calling test goes on.
        ASSERT_NE(pressed, buttons.end()) << button;
        // Found once, before the first tap. The taps that follow don't look for the button again,
        // so they hit whatever lies there by then.
        const Vec2 place = MiddleOf(**pressed);
        for (int tap = 0; tap < taps; ++tap) {
            engine->Tap(place);
            engine->StepSeconds(gap - TestEngine::TapSeconds);
        }
    }

    // The move counter is read only in a level; at home it is 0, so two visits at home compare
    // equal whatever was played before.
    Outcome Look() const {
        const InventoryService& inventory = InventoryService::Instance();
        return {.isAtHome = IsAtHome(),
                .dialog = TopDialog() ? TopDialog()->Name() : "no dialog",
                .coins = inventory.Coins(),
                .lives = LifeService::Instance().CurrentLifeAmount(),
                .hammers = inventory.GetItemAmount(InventoryType::Hammer),
                .movesDone = IsInLevel() ? LevelMoveService::Instance().MovesDone : 0};
    }
    static void UseAllLives() {
        // The condition does the work: it takes a life on each turn until none is left.
        while (LifeService::Instance().TryUseLife()) {
        }
    }
};

}  // namespace

/// The offer comes up while the player still taps the board, with its price under the finger.
TEST_F(SeveralTaps, OnTheBoardBuyNoMoreMoves) {
    Vec2 price;
    for (const float gap : {0.0f, 0.2f, 0.7f}) {  // the first time only shows where the price is
        SCOPED_TRACE(gap);
        // The first level after the free offers, so that the extra moves cost coins.
        OpenLevel(EgoService::LastFreeEgoLevel + 1);
        InventoryService::Instance().SetCoins(5000);
        RunOutOfMoves();
        // Taps through the end of the last move until the offer opens. This loop and the next are
        // skipped when the gap is 0, as the price has no known place yet.
        while (gap > 0 && !TopDialog()) {
            engine->Tap(price);
            engine->StepSeconds(gap - TestEngine::TapSeconds);
        }
        const EgoDialog* const offer = WaitForDialog<EgoDialog>();
        // Goes on tapping for just under a second after the offer has opened: at a gap of 0.2 that
        // is five taps, at 0.7 two.
        for (float seconds = 0; gap > 0 && seconds < 0.9f; seconds += gap) {
            engine->Tap(price);
            engine->StepSeconds(gap - TestEngine::TapSeconds);
        }
        engine->StepSeconds(2);
        // The same object must still be on top, so the offer was neither accepted nor closed and
        // opened anew.
        ASSERT_EQ(TopDialog(), offer);
        EXPECT_EQ(InventoryService::Instance().Coins(), 5000);
        price = MiddleOf(*offer->BuyButton);
    }
}

TEST_F(SeveralTaps, DoWhatOneTapDoes) {
    struct Case {
        const char* what;
        // Brings the game to the point where the button can be pressed. It runs before each series
        // of taps, so it must work from any state that the series before has left. An assertion in
        // it ends only the lambda.
        std::function<void()> prepare;
        const char* button;
    };
    const Case cases[] = {
        {"the cross that leaves a level, where an event's button lies at home",
         [&] {
             OpenLevel(60);
             WaitForBackend();
             Lose();
         },
         "CloseButton"},
        {"'Quit', where the next dialog starts the level again",
         [&] {
             OpenLevel(7);
             engine->PressBack();
         },
         "QuitButton"},
        {"'Try Again' without lives, where the next dialog sells them",
         [&] {
             OpenLevel(7);
             UseAllLives();
             Lose();
         },
         "RetryButton"},
        {"'More Offers', where a price comes up",
         [&] {
             OpenLevel(30);
             ShopService::Instance().TriggerShopDialog(ShopTrigger::DicePurchase, {});
         },
         "MoreOffersButton"},
        {"'Buy', which leaves the hammer in the player's hand",
         [&] {
             OpenLevel(20);
             ASSERT_TRUE(PlayMove());
             engine->StepSeconds(2);
             InventoryService::Instance().SetItemAmount(InventoryType::Hammer, 0, {.sync = false});
             BoosterService::Instance().SelectBooster(InventoryType::Hammer, true);
         },
         "BuyButton"},
    };
    // Has to come before the first case opens the game, since a server is attached at launch. All
    // cases share it.
    StartServer().Calendar().ListOnly({StandIn::EventKind::TeamQuest});
    for (const auto& [what, prepare, button] : cases) {
        SCOPED_TRACE(what);
        std::optional<Outcome> expected;
        // Number of taps and seconds between them. The single tap must stay first, because its
        // outcome is the measure for the others. {3, 0.4f} taps at 0, 0.4 and 0.8 seconds.
        for (const auto& [taps, gap] : {std::pair(1, 0.1f), {3, 0.15f}, {3, 0.4f}, {2, 0.6f}, {3, 0.8f}}) {
            prepare();
            // Set anew for each series, so that what an earlier one bought doesn't show in the
            // comparison.
            InventoryService::Instance().SetCoins(5000);
            engine->StepSeconds(1.5f);
            TapQuickly(button, taps, gap);
            engine->StepSeconds(3);
            // Filled by the single tap only, which is then compared with itself.
            if (!expected) expected = Look();
            EXPECT_EQ(Look(), *expected) << taps << " taps, " << gap << " s apart";
        }
    }
}

TEST_F(SeveralTaps, OnASwitchTurnItOnce) {
    const auto isOn = [] { return AudioService::Instance().MusicEnabled(); };
    for (const bool isAtHome : {true, false}) {
        SCOPED_TRACE(isAtHome ? "home" : "level");
        isAtHome ? OpenHome(7) : OpenLevel(7);
        Tap(isAtHome ? "SettingsPanel" : "Settings/Button");
        engine->StepSeconds(1);
        TapQuickly("Music/Button", 3, 0.3f);
        EXPECT_FALSE(isOn());
        // TapQuickly has already waited out the gap after its last tap, so the next one starts 0.9
        // seconds after that. By then a tap must count again.
        engine->StepSeconds(0.6f);
        TapQuickly("Music/Button", 1, 0.1f);
        EXPECT_TRUE(isOn());
    }
}

TEST_F(SeveralTaps, OnNeighbouringSwitchesTurnBoth) {
    OpenLevel(7);
    Tap("Settings/Button");
    engine->StepSeconds(1);
    const auto placeOf = [](std::string_view name) {
        for (const ButtonBase* const button : PressableButtons())
            if (PathOf(button->Object()).ends_with(name)) return MiddleOf(*button);
        return Vec2();
    };
    const Vec2 music = placeOf("Music/Button"), sound = placeOf("Sound/Button");
    // Each tap lies a fifth of the way towards the other switch. With the switches 100 apart, they
    // hit at 20 and 80: closer together than the middles, yet on different buttons, so both must
    // count.
    engine->Tap(music + (sound - music) * 0.2f);
    engine->StepSeconds(0.3f);
    engine->Tap(sound + (music - sound) * 0.2f);
    EXPECT_FALSE(AudioService::Instance().MusicEnabled());
    EXPECT_FALSE(AudioService::Instance().SfxEnabled());
}

/// Whoever closes a menu by a tap beside it may have meant what lies there, and taps that next.
TEST_F(SeveralTaps, BesideAMenuSoonReachWhatItCovered) {
    struct Case {
        const char* what;
        std::function<void()> prepare;
        const char* opener;
        std::function<void()> tap;
    };
    // Searches all buttons, not just the pressable ones, because the menu still covers the target
    // at the first tap. For the same reason it uses the Tap that doesn't wait for a free button.
    const auto tapButton = [this](std::string_view name) {
        for (const ButtonBase* const button : AllButtons())
            if (PathOf(button->Object()).ends_with(name)) return Tap(*button);
        FAIL() << name;
    };
    const Case cases[] = {
        {"the settings at home", [&] { OpenHome(7); }, "SettingsPanel", [&] { tapButton("/PlayButton/Button"); }},
        {"the settings of a level", [&] { OpenLevel(7); }, "Settings/Button", [&] { ASSERT_TRUE(PlayMove()); }},
        {"what a party is about",
         [&] {
             // The case runs once for each gap; this drops the server of the run before.
             server.reset();
             OpenWithParties({StandIn::EventKind::PuzzleParty});
             OpenList();
             Reveal();
         },
         "Contents/InfoButton", [&] { tapButton("/Contents/PlayButton"); }},
    };
    // Must be set before a case opens the game, as the size is read at launch.
    screen = {1080, 2400};  // on which the settings leave the level button free
    for (const auto& [what, prepare, opener, tap] : cases)
        for (const auto& [gap, isAnswered] : {std::pair(0.3f, false), {0.6f, true}}) {
            SCOPED_TRACE(testing::Message() << what << ", " << gap << " s apart");
            prepare();
            engine->StepSeconds(1.5f);
            // Taken before the menu opens. If the taps do no more than close the menu, the later
            // snapshot equals this one.
            const Outcome before = Look();
            Tap(opener);
            engine->StepSeconds(1);
            // Hits the place while the menu is open. The second tap, at the same target, is
            // ignored after 0.3 seconds and answered after 0.6.
            tap();
            engine->StepSeconds(gap - TestEngine::TapSeconds);
            tap();
            engine->StepSeconds(3);
            EXPECT_EQ(Look() != before, isAnswered);
        }
}
