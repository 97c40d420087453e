#include "app/ReadLog.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/boosters/BoosterService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/LevelMoveService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelDataService.h"
#include "data/database/DatabaseService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/ShopService.h"
#include "engine/audio/Audio.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"
#include "events/EventType.h"
#include "game/Buttons.h"
#include "game/WholeGame.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/prompts/GameQuitDialog.h"
#include "items/ItemBase.h"
#include "items/planes/PlaneMissileSubItem.h"
#include "level/GamePlayArea.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/LevelWonDialog.h"
#include "level/dialogs/NoPossibleMovesDialog.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/dialogs/quit/LevelQuitDialog.h"
#include "level/dialogs/quit/LevelQuitWarning.h"
#include "level/dialogs/quit/LevelQuitWarningSpeechBubble.h"
#include "level/extra_moves/EgoDialog.h"
#include "level/extra_moves/EgoService.h"
#include "level/strategies/LevelStrategyService.h"
#include "level/strategies/MainLevelStrategy.h"
#include "level/ui/bottom/GamePlayPrelevelBoosterButton.h"
#include "level/ui/bottom/GamePlayPrelevelBoosterPanelController.h"
#include "level/ui/top/CoinDisplay.h"
#include "protocol/level/ItemData.pb.h"

namespace {

class LevelEnd : public WholeGame {
protected:
    static int Coins() { return InventoryService::Instance().Coins(); }
    static void SetCoins(int coins) { InventoryService::Instance().SetCoins(coins); }
    static void UseLivesUpTo(int left) {
        while (LifeService::Instance().CurrentLifeAmount() > left) LifeService::Instance().TryUseLife();
    }

    static SpriteRenderer& Backdrop() {
        return *ScopeManager::ApplicationScope()->ScopeObject()->Find("ModalBackdrop")->GetComponent<SpriteRenderer>();
    }

    /// Uses a player whose free offer is already spent.
    EgoDialog* WaitForPaidOffer(int coins) {
        InventoryService::Instance().SetCurrentLevel(EgoService::LastFreeEgoLevel + 1);
        SetCoins(coins);
        RunOutOfMoves();
        EgoDialog* const offer = WaitForDialog<EgoDialog>();
        engine->StepSeconds(1.1f);
        return offer;
    }
};

/// A level in which the player has live-event progress to lose.
struct LevelAtStake final : MainLevelStrategy {
    bool OnLevelQuitWarning(LevelQuitWarning& quitWarning) override {
        return quitWarning.ShowEventWarnings({.events = {EventType::DirectorsFavor}});
    }
};

/// Sells whatever it is opened for, or nothing.
struct FakeShop final : ShopService {
    void TriggerShopDialog(ShopTrigger trigger, std::function<void(bool)> onClose) override {
        opened.push_back(trigger);
        if (purchase) purchase();
        onClose(purchase != nullptr);
    }
    std::vector<ShopTrigger> opened;
    std::function<void()> purchase;

    static FakeShop& Open() {
        auto shop = std::make_shared<FakeShop>();
        ScopeManager::ApplicationScope()->RegisterService<ShopService>(shop);
        return *shop;
    }
};

}  // namespace

// ---- won ----

TEST_F(LevelEnd, ANewPlayerGoesFromLevelOneToTwoAndHome) {
    OpenLevel(1);
    UserPropertiesDao::Instance().SetLastPlayedExclusiveLevel(2);  // without the rescue level between them
    for (const int levelNo : {1, 2}) {
        SCOPED_TRACE(levelNo);
        ASSERT_EQ(LevelDataService::Instance().LevelNo, levelNo);
        const int coins = Coins(), stars = UserPropertiesDao::Instance().StarAmount();
        int rockets = 0;
        const auto counting = LevelActionService::Instance().OnItemReplaced.Subscribe(
            [&](ItemBase&, int type) { rockets += type == ItemType::RocketItem; });
        WinByPlaying();
        engine->StepSeconds(0.1f);
        const int moves = LevelMoveService::Instance().MovesLeft(), reward = LevelScoreService::Instance().CoinReward;
        EXPECT_GE(moves, 3);
        EXPECT_GE(reward, LevelScoreService::BaseCoinReward() + moves);
        EXPECT_EQ(Coins(), coins + reward);  // granted before the animations
        EXPECT_EQ(UserPropertiesDao::Instance().StarAmount(), stars + 1);
        EXPECT_EQ(InventoryService::Instance().CurrentLevel(), levelNo + 1);

        const auto* const dialog = WaitForDialog<LevelWonDialog>(60);
        ASSERT_TRUE(dialog);
        EXPECT_EQ(rockets, moves);
        EXPECT_EQ(GamePlaySceneUI::Instance().TopPanelController->GetCoinDisplay()->GetCurrentAmountText(),
                  std::to_string(reward));
        EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), 0);
        engine->StepSeconds(1.5f);
        engine->Tap({3, -5});
        EXPECT_EQ(Shown<LevelWonDialog>(), dialog);  // still celebrating
        engine->StepSeconds(1.7f);
        EXPECT_EQ(dialog->CoinRewardText->GetComponent<Text>()->GetText(), std::to_string(reward));
        engine->Tap({3, -5});
        engine->Tap({3, -5});
        ASSERT_TRUE(levelNo == 1 ? WaitForLevel() : WaitForHome());
        EXPECT_FALSE(TopDialog());
        if (levelNo == 2) engine->PressBack();  // a dialog, while the screen still clears
        engine->StepSeconds(3);
        if (levelNo == 1) ExpectFreeLocks();
    }
    EXPECT_TRUE(Shown<GameQuitDialog>());
    TapBackdrop();
    EXPECT_FALSE(TopDialog());
    EXPECT_EQ(ReadLog("canceling previous scene change"), std::vector<std::string>());
    ExpectNoErrors();
}

TEST_F(LevelEnd, AWinAndABoardWithoutMovesGiveTheLifeBack) {
    for (const bool isWon : {true, false}) {
        SCOPED_TRACE(isWon ? "won" : "without moves");
        OpenHome(20);
        Tap("PlayButton/Button");
        ASSERT_TRUE(WaitForLevel());
        EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 4);
        isWon ? Win() : LeaveNoPossibleMove();
        EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
    }
}

TEST_F(LevelEnd, AWinThatCannotBeStoredGivesNothingButEnds) {
    OpenLevel(7);
    const int coins = Coins(), stars = UserPropertiesDao::Instance().StarAmount(),
              lives = LifeService::Instance().CurrentLifeAmount();
    ScopeManager::UserDataScope()->GetService<DatabaseService>()->ExecuteUpdate(Format(
        "CREATE TRIGGER refuse BEFORE UPDATE ON inventory WHEN NEW.id={0} BEGIN SELECT RAISE(ABORT, 'refused'); END",
        InventoryType::Level));
    Win();
    EXPECT_TRUE(WaitForDialog<LevelWonDialog>(60));
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 7);
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(UserPropertiesDao::Instance().StarAmount(), stars);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), lives);
}

TEST_F(LevelEnd, TheDimOfAWonLevelFadesOverTheHomeScene) {
    OpenLevel(7);
    Win();
    ASSERT_TRUE(engine->StepUntil([this] {
        engine->Tap({3, -5});
        return Shown<LevelWonDialog>() != nullptr;
    }));
    Tap("ContinueButton");
    ASSERT_TRUE(engine->StepUntil(
        [] { return SceneManager::Instance().ActiveSceneEnum == SceneManager::SceneEnum::MainScene; }));
    const SpriteRenderer* const backdrop = &Backdrop();
    EXPECT_GT(backdrop->Alpha(), 0.6f);
    EXPECT_TRUE(backdrop->Object()->IsActive());
    engine->StepSeconds(0.4f);
    EXPECT_GT(backdrop->Alpha(), 0.1f);
    engine->StepSeconds(0.6f);
    EXPECT_FALSE(backdrop->Object()->IsActive());
}

/// A tap anywhere leaves the won dialog, also one where the level button comes up.
TEST_F(LevelEnd, TheLevelButtonAnswersTheNextTapButNotTheRestOfQuickOnes) {
    OpenHome(7);
    const Vec2 play = MainSceneUI::Instance().Panels->PlayButtonPosition().XY();
    struct Case {
        Vec2 tap;  // on the dialog
        float pause;
        bool isAnswered;
    };
    for (const auto& [tap, pause, isAnswered] :
         {Case{{0, 3}, 0.25f, true}, {play, 0.25f, false}, {play, 0.7f, false}, {play, 1.2f, true}}) {
        SCOPED_TRACE(testing::Message() << "at " << tap.y << ", then " << pause << " s later");
        OpenLevel(7);
        Win();
        const auto skip = [this] {
            if (!TopDialog()) TapBackdrop();
            return Shown<LevelWonDialog>() != nullptr;
        };
        ASSERT_TRUE(engine->StepUntil(skip));
        engine->StepSeconds(4);
        engine->Tap(tap);
        ASSERT_TRUE(WaitForHome());
        engine->StepSeconds(pause);
        engine->Tap(play);
        engine->StepSeconds(2);
        EXPECT_EQ(IsInLevel(), isAnswered);
    }
}

TEST_F(LevelEnd, ADialogThatOpensWhileTheDimFadesGetsItsOwn) {
    OpenLevel(7);
    WinAndLeave();
    engine->PressBack();
    engine->StepSeconds(0.2f);
    const SpriteRenderer* const backdrop = &Backdrop();
    EXPECT_NEAR(backdrop->Alpha(), ModalBackdropService::DefaultAlpha, 0.001f);
    engine->StepSeconds(1);
    TapBackdrop();
    EXPECT_FALSE(TopDialog());
    engine->StepSeconds(0.2f);
    EXPECT_FALSE(backdrop->Object()->IsActive());
}

TEST_F(LevelEnd, ATapSkipsTheWinAnimations) {
    const auto movesLeft = [] { return LevelMoveService::Instance().MovesLeft(); };
    const auto currentScore = [] { return LevelScoreService::Instance().CurrentScore; };
    const struct {
        const char* name;
        float dim;  // the screen has this much already, and must not flash
        std::function<void()> wait;
    } moments[] = {
        {"the emblem", 0.3f, [&] { engine->StepSeconds(0.3f); }},
        {"rays in flight", 0, [&] { engine->StepUntil([&] { return movesLeft() == 10; }); }},
        {"special items going off", 0,
         [&] {
             engine->StepUntil([&] { return movesLeft() == 0; });
             engine->StepUntil([&, before = currentScore()] { return currentScore() > before; });
         }},
    };
    for (const auto& [name, dim, wait] : moments) {
        SCOPED_TRACE(name);
        OpenLevel(7);
        WinByPlaying();
        engine->StepUntil(
            [] { return StateService::Instance().LogicLock.IsLocked() && !ReadLog("Level won!").empty(); });
        engine->StepSeconds(1.2f);
        engine->Tap({3, -5});  // meant for the board: the offer to skip has only just appeared
        wait();
        EXPECT_FALSE(Shown<LevelWonDialog>());
        const int before = currentScore(), moves = movesLeft();
        engine->Tap({3, -5});
        engine->Tap({3, -5});
        ASSERT_TRUE(Shown<LevelWonDialog>());
        if (dim > 0) EXPECT_GT(Backdrop().Alpha(), dim);
        // A move that flies off while the finger is down earns less than one that is skipped.
        const int skipped = movesLeft(), thrown = moves - skipped;
        EXPECT_GE(currentScore(), before + skipped * ItemScoreConstants::RemainingMove +
                                      thrown * ItemScoreConstants::RemainingMoveWithRocket);
        const int atTheEnd = currentScore();
        engine->StepSeconds(6);
        EXPECT_EQ(currentScore(), atTheEnd);
        EXPECT_EQ(ReadLog("Showing dialog: LevelWonDialog").size(), 1u);
        ExpectNoErrors();
    }
}

// ---- out of moves ----

TEST_F(LevelEnd, MoreMovesAreBoughtOnce) {
    OpenLevel(7);
    EgoDialog* const offer = WaitForPaidOffer(5000);
    const ActionButton &buy = *offer->BuyButton, &close = *offer->CloseButton;
    const Vec2 closePlace = close.Object()->Position().XY();
    Tap(buy);
    Tap(buy);
    engine->Tap(closePlace);
    engine->StepSeconds(2);
    EXPECT_FALSE(TopDialog());
    EXPECT_EQ(Coins(), 5000 - 900);
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), 5);
    ExpectFreeLocks();

    RunOutOfMoves();
    EgoDialog* const second = WaitForDialog<EgoDialog>();
    EXPECT_EQ(second->EgoCostText->GetText(), "1200");
    EXPECT_TRUE(second->Contents[1]->IsActive() && !second->Contents[0]->IsActive());
}

TEST_F(LevelEnd, ARefusedOfferLosesTheLevelOnce) {
    OpenLevel(7);
    LevelStrategyService::Instance().SetCurrentStrategy(std::make_shared<LevelAtStake>());
    EgoDialog* const offer = WaitForPaidOffer(5000);
    const ActionButton &buy = *offer->BuyButton, &close = *offer->CloseButton;
    EXPECT_FALSE(offer->LevelQuitWarning->Object()->IsActive());
    Tap(close);
    engine->StepSeconds(1.1f);
    EXPECT_TRUE(offer->LevelQuitWarning->Object()->IsActive() && !offer->EgoContentContainer->IsActive());
    // This time the refusal is final. The character takes half a second to react.
    for (const ActionButton* const button : {&close, &buy, &close, &buy}) Tap(*button);
    ASSERT_TRUE(WaitForDialog<LevelRetryDialog>());
    engine->StepSeconds(3);
    EXPECT_EQ(Coins(), 5000);
    EXPECT_EQ(ReadLog("Level lost!").size(), 1u);
    EXPECT_FALSE(DialogService::Instance().PreviousDialog());
}

TEST_F(LevelEnd, TheShopCompletesAPurchaseWithoutEnoughCoins) {
    OpenLevel(7);
    FakeShop& shop = FakeShop::Open();
    const EgoDialog* const offer = WaitForPaidOffer(899);
    Tap(*offer->BuyButton);
    engine->StepSeconds(1);
    EXPECT_EQ(Shown<EgoDialog>(), offer);  // left without a purchase
    shop.purchase = [] { SetCoins(1000), EgoService::Instance().TryBuyEgo(); };
    Tap(*offer->BuyButton);
    EXPECT_EQ(shop.opened, (std::vector{ShopTrigger::EGO, ShopTrigger::EGO}));
    engine->StepSeconds(0.5f);
    EXPECT_FALSE(TopDialog());
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), 5);
    ExpectFreeLocks();
}

// ---- lives ----

TEST_F(LevelEnd, ARetryTakesALifeOrSellsSome) {
    OpenLevel(7);
    UseLivesUpTo(1);
    LevelStrategyService::Instance().LoseLevel();
    engine->StepSeconds(0.5f);
    Tap(*Shown<LevelRetryDialog>()->RetryButton);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 0);
    engine->StepSeconds(1);
    EXPECT_FALSE(TopDialog());
    ExpectFreeLocks();

    LevelStrategyService::Instance().LoseLevel();
    engine->StepSeconds(0.5f);
    SetCoins(1000);
    LevelRetryDialog* const retry = Shown<LevelRetryDialog>();
    EXPECT_EQ(retry->LifeCountText->GetText(), "0");
    Tap(*retry->RetryButton);
    engine->StepSeconds(0.5f);
    OutOfLivesDialog* const dialog = Shown<OutOfLivesDialog>();
    ASSERT_TRUE(dialog);
    const std::string time = dialog->NextLifeTimeText->GetText();
    engine->StepSeconds(1.1f);
    EXPECT_NE(dialog->NextLifeTimeText->GetText(), time);
    const Vec2 refill = dialog->RefillButton->Object()->Position().XY();
    engine->Touch(refill, TouchPhase::Began);
    engine->Step();
    engine->Touch(refill, TouchPhase::Ended);
    engine->StepUneven(1);  // the countdown ticks in the frame in which the dialog goes
    ExpectNoErrors();
    EXPECT_EQ(Coins(), 100);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), LifeService::MaxLifeAmount);
    EXPECT_EQ(Shown<LevelRetryDialog>(), retry);
    EXPECT_EQ(retry->LifeCountText->GetText(), "5");

    SetCoins(1000);
    EXPECT_FALSE(OutOfLivesDialog::TryPurchaseRefill("Refill"));  // nothing is missing
    EXPECT_EQ(Coins(), 1000);
}

TEST_F(LevelEnd, AClockSetBackWhileOutOfLivesIsNoError) {
    OpenLevel(7);
    LifeService::Instance().AddUnlimitedLives(60);
    PassTime(120);
    UseLivesUpTo(0);
    Lose();
    Tap("RetryButton");
    ASSERT_TRUE(WaitForDialog<OutOfLivesDialog>());
    PassTime(-3600);
    engine->StepSeconds(2);
    ExpectNoErrors();
}

// ---- quitting ----

TEST_F(LevelEnd, AConfirmedQuitEndsTheLevelOnce) {
    OpenLevel(7);
    for (const bool quits : {false, true}) {
        if (quits) LevelStrategyService::Instance().SetCurrentStrategy(std::make_shared<LevelAtStake>());
        engine->PressBack();
        engine->StepSeconds(0.5f);
        const auto* const dialog = Shown<LevelQuitDialog>();
        ASSERT_TRUE(dialog);
        if (!quits) EXPECT_EQ(dialog->LoseLifeText->GetText(), "You will lose a life!");
        Tap(quits ? *dialog->QuitButton : *dialog->CloseButton);
        if (quits) TapBackdrop();  // too late, although the character still reacts
        engine->StepSeconds(1);
        if (!quits) ExpectFreeLocks();
    }
    ASSERT_TRUE(Shown<LevelRetryDialog>());
    LeaveGoals(0);
    engine->StepSeconds(1);
    EXPECT_FALSE(StateService::Instance().LevelWinFlowStarted);
    Tap(*Shown<LevelRetryDialog>()->RetryButton);
    engine->StepSeconds(1);
    ExpectFreeLocks();
}

TEST_F(LevelEnd, AConfirmedQuitSilencesThePlanes) {
    OpenLevel(33);
    Cell& cell = *Level::Instance().Grid->Item(4, 4);
    cell.LogicalItem()->Remove();
    Data::Level::ItemData plane;
    plane.set_itemtype(ItemType::PlaneMachineItem);
    engine->Tap(ItemBuilder::Instance().CreateItemInCell(cell, plane)->Object()->Position().XY());
    const auto missile = [] { return Level::Instance().Grid->Container->GetComponentBelow<PlaneMissileSubItem>(); };
    ASSERT_TRUE(engine->StepUntil([&] { return missile() != nullptr; }, 5));
    ASSERT_TRUE(missile()->GetComponent<AudioSource>()->IsPlaying());
    engine->PressBack();
    engine->StepSeconds(0.5f);
    ASSERT_TRUE(Shown<LevelQuitDialog>());
    Tap(*Shown<LevelQuitDialog>()->QuitButton);
    engine->StepSeconds(1);
    ASSERT_TRUE(Shown<LevelRetryDialog>() && missile());
    const AudioSource* const sound = missile()->GetComponent<AudioSource>();
    EXPECT_FALSE(sound && sound->IsPlaying());
}

TEST_F(LevelEnd, OnlyATapOutsideItsFrameClosesTheQuitDialog) {
    OpenLevel(7);
    engine->PressBack();
    engine->StepSeconds(0.5f);
    const auto* const dialog = Shown<LevelQuitDialog>();
    ASSERT_TRUE(dialog);
    const float bottom = dialog->Object()->Find("Body/Frame")->GetComponent<SpriteRenderer>()->Bounds().min.y;
    for (const float above : {0.1f, -0.3f}) {
        engine->Tap({0, bottom + above});
        engine->StepSeconds(0.5f);
        EXPECT_EQ(TopDialog() != nullptr, above > 0);
    }
}

TEST_F(LevelEnd, OrvoLeavesTheTopPanelWhileTheQuitDialogShowsHim) {
    OpenLevel(7);
    const SceneObject& orvo = *GamePlaySceneUI::Instance().TopPanelController->OrvoBeaver;
    const auto& face = *orvo.Find("Figure/Neck/Head/Face")->GetComponent<SpriteRenderer>();
    engine->PressBack();
    engine->StepSeconds(0.5f);
    EXPECT_EQ(face.Alpha(), 0);
    Tap("BackButton");
    engine->StepSeconds(0.5f);
    EXPECT_EQ(face.Alpha(), 1);
}

TEST_F(LevelEnd, ALevelWonMeanwhileCannotBeGivenUp) {
    OpenLevel(7);
    engine->PressBack();
    engine->StepSeconds(0.5f);
    ASSERT_TRUE(Shown<LevelQuitDialog>());
    LeaveGoals(0);
    engine->StepSeconds(0.5f);
    EXPECT_TRUE(StateService::Instance().LevelWinFlowStarted);
    EXPECT_FALSE(TopDialog());
}

TEST_F(LevelEnd, QuittingWarnsOfWhatEventsLose) {
    using Stake = LevelQuitWarning::AtStake;
    using enum EventType;
    OpenLevel(7);
    struct Case {
        Stake stake;
        std::vector<std::string> icons;
        const char* text;
    };
    const Case cases[] = {
        {{.events = {DirectorsFavor}}, {"DirectorsFavor"}, "Director's Favor!"},
        {{.events = {DirectorsFavor, DuckRace, Marathon, TrophyTournament}},
         {"DirectorsFavor", "Trophy", "DuckRace"},
         "achievements!"},
        {{.events = {DirectorsFavor, Marathon, LightningDuel}},
         {"DirectorsFavor", "Marathon", "LightningDuel"},
         "achievements!"},
        {{.events = {DuckRace, Marathon}}, {"DuckRace", "Marathon"}, "behind in the race!"},
        {{.events = {DuckRace, Marathon, TrophyTournament, LightningDuel}},
         {"DuckRace", "Trophy", "Marathon"},
         "behind in the race!"},
        {{.events = {Marathon, LightningDuel}}, {"LightningDuel", "Marathon"}, "all the cubes"},
        {{.events = {Marathon, TrophyTournament, LightningDuel}},
         {"Trophy", "LightningDuel", "Marathon"},
         "all the cubes"},
        {{.events = {Marathon}, .isMarathonStepReached = true}, {}, "enough cubes!"},
        {{.events = {TrophyTournament}}, {"Trophy"}, "behind in the race!"},
        {{}, {}, nullptr},
    };
    for (const auto& [stake, icons, text] : cases) {
        SCOPED_TRACE(text ? text : "nothing");
        auto* const dialog = DialogService::Instance().CreateDialog<LevelQuitDialog>("UI/LevelQuitDialog");
        LevelQuitWarning& warning = *dialog->LevelQuitWarning;
        EXPECT_EQ(warning.ShowEventWarnings(stake), text != nullptr);
        EXPECT_EQ(warning.CurrentCharacter() != nullptr, text != nullptr);
        std::vector<std::string> shown;
        for (const auto& view : warning.SpeechBubble->ActiveViews()) shown.push_back(view->Name());
        EXPECT_EQ(shown, icons);
        if (text) EXPECT_NE(warning.SpeechBubble->WarningText->GetText().find(text), std::string::npos);
        if (icons.size() == 3) EXPECT_EQ(warning.SpeechBubble->ActiveViews()[2]->LocalPosition().x, 1.25f);
        DialogService::Instance().CloseAllDialogs({.animate = false});
    }
}

// ---- boosters, and a board without moves ----

TEST_F(LevelEnd, ABoughtBoosterIsSelectedAtOnce) {
    OpenLevel(7);
    InventoryService& inventory = InventoryService::Instance();
    inventory.SetItemAmount(InventoryType::Hammer, 0, {.sync = false});
    SetCoins(2000);
    BoosterService::Instance().SelectBooster(InventoryType::Hammer, false);
    engine->StepSeconds(0.8f);
    auto* const dialog = Shown<BuyBoosterDialog>();
    ASSERT_TRUE(dialog);
    Tap(*dialog->BuyButton);
    EXPECT_EQ(Coins(), 100);
    EXPECT_EQ(inventory.GetItemAmount(InventoryType::Hammer), 3);
    EXPECT_TRUE(BoosterService::Instance().IsBoosterSelected());
    BoosterService::Instance().DeselectBooster();
    engine->StepSeconds(1);
    ExpectFreeLocks();
}

TEST_F(LevelEnd, QuickTapsOnADialogDoNotReachTheBoard) {
    OpenLevel(20);
    engine->StepSeconds(2);  // the boosters for the start are on offer
    InventoryService& inventory = InventoryService::Instance();
    const auto& offer = GamePlaySceneUI::Instance().PrelevelBoosterPanelController;
    const int moves = LevelMoveService::Instance().MovesLeft();
    const auto tapQuickly = [this](const Component& button, int count, float gap) {
        const Vec2 place = button.Object()->Position().XY();
        for (int i = 0; i < count; ++i) {
            engine->Tap(place);
            engine->StepSeconds(gap - TestEngine::TapSeconds);
        }
        engine->StepSeconds(0.7f);
    };
    for (const auto& [type, taps, gap] : {std::tuple(InventoryType::Rocket, 2, 0.2f),
                                          {InventoryType::Rocket, 3, 0.35f},
                                          {InventoryType::Hammer, 2, 0.2f},
                                          {InventoryType::Hammer, 3, 0.35f}}) {
        BoosterService::Instance().DeselectBooster();
        engine->StepSeconds(0.5f);
        inventory.SetItemAmount(type, 0, {.sync = false});
        SetCoins(2000);
        if (type == InventoryType::Rocket)
            Tap(*offer->RocketButton);
        else
            BoosterService::Instance().SelectBooster(type, true);
        engine->StepSeconds(0.8f);
        tapQuickly(*Shown<BuyBoosterDialog>()->BuyButton, taps, gap);
        EXPECT_EQ(inventory.GetItemAmount(type), 3);
    }
    EXPECT_TRUE(offer->Object()->IsActive());
    BoosterService::Instance().DeselectBooster();
    engine->StepSeconds(0.5f);

    int touches = 0;
    const auto touched = Level::Instance().Grid->GamePlayArea->OnTouchEnded.Subscribe([&](Vec2) { ++touches; });
    for (const auto& [taps, gap] : {std::pair(2, 0.2f), {3, 0.35f}}) {
        engine->PressBack();
        engine->StepSeconds(0.5f);
        tapQuickly(*Shown<LevelQuitDialog>()->CloseButton, taps, gap);
    }
    EXPECT_EQ(touches, 0);
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), moves);
    PlayMove();
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), moves - 1);
}

/// Two thumbs often overlap. The second one must not use up what the first has just bought.
TEST_F(LevelEnd, ASecondFingerOnADialogDoesNotReachTheBoard) {
    OpenLevel(20);
    ASSERT_TRUE(PlayMove());
    engine->StepSeconds(2);
    InventoryService& inventory = InventoryService::Instance();
    inventory.SetItemAmount(InventoryType::Hammer, 0, {.sync = false});
    SetCoins(2000);
    BoosterService::Instance().SelectBooster(InventoryType::Hammer, true);
    engine->StepSeconds(0.8f);
    const Vec2 places[] = {MiddleOf(*Shown<BuyBoosterDialog>()->BuyButton), {2, 2}};
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        for (const int finger : {0, 1}) {
            engine->Touch(places[finger], phase, finger);
            engine->Step(3);
        }
    engine->StepSeconds(0.2f);
    EXPECT_EQ(inventory.GetItemAmount(InventoryType::Hammer), 3);
    engine->Tap(places[1]);
    EXPECT_EQ(inventory.GetItemAmount(InventoryType::Hammer), 2);
}

/// The third of three quick taps comes when the new board is already there.
TEST_F(LevelEnd, ANewBoardTakesTheNextTapButNotTheRestOfQuickOnes) {
    OpenLevel(20);
    const auto reachesBoard = [this](Vec2 place) {
        bool isReached = false;
        const auto tapped =
            Level::Instance().Grid->GamePlayArea->OnTouchEnded.Subscribe([&](Vec2) { isReached = true; });
        engine->Tap(place);
        return isReached;
    };
    for (const char* const button : {"RetryButton", "RestartButton"})
        for (const bool isQuick : {true, false}) {
            SCOPED_TRACE(testing::Message() << button << (isQuick ? ", quick taps" : ", one tap"));
            if (button == std::string_view("RetryButton"))
                Lose();
            else
                OpenDialog<NoPossibleMovesDialog>();
            engine->StepSeconds(1);
            const auto buttons = PressableButtons();
            const auto pressed = std::ranges::find_if(
                buttons, [&](const ButtonBase* each) { return PathOf(each->Object()).ends_with(button); });
            ASSERT_NE(pressed, buttons.end());
            const Vec2 place = MiddleOf(**pressed), elsewhere(place.x, place.y + (place.y > 0 ? -2.0f : 2.0f));
            Tap(button);
            for (int tap = 2; isQuick && tap <= 3; ++tap) {
                engine->StepSeconds(0.35f - TestEngine::TapSeconds);
                EXPECT_FALSE(reachesBoard(place)) << "tap " << tap;
            }
            engine->StepSeconds(0.2f);  // the dialog's backdrop fades
            EXPECT_TRUE(reachesBoard(elsewhere));
            PlayMove();
            EXPECT_GE(LevelMoveService::Instance().MovesDone, 1);
            engine->StepSeconds(3);
        }
}

TEST_F(LevelEnd, WithoutPossibleMovesTheLevelStartsAnew) {
    OpenLevel(7);
    UseLivesUpTo(0);
    OpenDialog<NoPossibleMovesDialog>();
    Tap("RestartButton");
    engine->StepSeconds(1);
    EXPECT_FALSE(TopDialog());
    ExpectFreeLocks();
}

TEST(CoinReward, CountsTheSpecialItemThatTheLastMoveMakes) {
    TestLevel level("rrrrr");
    level.Tap(0, 0);
    LevelScoreService& score = LevelScoreService::Instance();
    score.CalculateCoinReward();
    const int whileMerging = score.CoinReward;
    level.RunUntilSettled();
    ASSERT_EQ(level.Picture(), "R....");
    score.CalculateCoinReward();
    EXPECT_EQ(whileMerging, score.CoinReward);
}

TEST(NoPossibleMoves, OfferARestartAndGiveTheUsedBoostersBack) {
    TestLevel level("rr", {.shuffles = true});
    const auto owned = [] {
        const InventoryService& inventory = InventoryService::Instance();
        return std::pair(inventory.GetItemAmount(InventoryType::Hammer), inventory.GetItemAmount(InventoryType::Bomb));
    };
    const auto [hammers, bombs] = owned();
    SpecialItemBoosterService::Instance().PopulateInGamePrelevelBooster(InventoryType::Bomb);
    level.RunUntilSettled();
    BoosterService::Instance().InitializeBoosters();
    BoosterService::Instance().SelectBooster(InventoryType::Hammer);
    level.Tap(int(level.Picture().find('B')), 0);  // leaves a single cube
    EXPECT_EQ(owned(), std::pair(hammers - 1, bombs - 1));
    EXPECT_TRUE(level.Engine().StepUntil(
        [] { return dynamic_cast<NoPossibleMovesDialog*>(DialogService::Instance().CurrentDialog()) != nullptr; }, 5));
    EXPECT_EQ(owned(), std::pair(hammers, bombs));
    EXPECT_EQ(StateService::Instance().InputLock.Count(), 0);
}
