#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/text/FadingAndFloatingText.h"
#include "app/ui/touch/ActionButton.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "engine/text/Text.h"
#include "game/Buttons.h"
#include "game/WholeGame.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/WaitingCharacterAnimationService.h"
#include "home/inbox/InboxDialog.h"
#include "home/pages/EpisodesPage.h"
#include "home/pages/Pages.h"
#include "home/panels/BottomPanelButton.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/LifePanel.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"
#include "home/parties/PartyFlowTasks.h"
#include "home/parties/list/PartyDialog.h"
#include "home/prompts/GameQuitDialog.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "home/rewards/StarAndCoinCollectFlowTask.h"
#include "level/dialogs/OutOfLivesDialog.h"

namespace {

class Home : public WholeGame {
protected:
    void SetUp() override { OpenHome(); }
    void ReopenHome() {
        SceneManager::Instance().OpenMainScene();
        ASSERT_TRUE(WaitForHome());
    }
    static ::Panels& Panels() { return *MainSceneUI::Instance().Panels; }
    static ::Pages& Pages() { return *MainSceneUI::Instance().Pages; }
};

TEST_F(Home, PagesTurnByTheBar) {
    MainSceneBottomPanel& bar = *Panels().BottomPanel;
    Tap(*bar.GetButton(Pages::ShopPageIndex));
    EXPECT_EQ(Pages().CurrentPageIndex, Pages::ShopPageIndex);
    EXPECT_FALSE(Pages().IsEpisodePageActive());
    engine->StepSeconds(1);
    EXPECT_NEAR(Pages().Object()->LocalPosition().x, -2 * Pages::Pitch(), 0.001f);

    MainSceneStateService::Instance().PageLock.Increase();
    Tap(*bar.GetButton(Pages::SocialPageIndex));
    EXPECT_EQ(Pages().CurrentPageIndex, Pages::ShopPageIndex);
    Tap(*bar.GetButton(Pages::EpisodePageIndex));  // the way back stays open
    EXPECT_EQ(Pages().CurrentPageIndex, Pages::EpisodePageIndex);
    EXPECT_FALSE(Pages().IsEpisodePageActive());
    engine->StepSeconds(0.85f);
    EXPECT_TRUE(Pages().IsEpisodePageActive());
    MainSceneStateService::Instance().PageLock.Decrease();
}

/// Buttons and lists of the episode page stay where they are while another page is drawn over them.
TEST_F(Home, APageTakesEveryTouchOnIt) {
    for (const ScreenSize size : {ScreenSize{1080, 1920}, {1080, 2340}, {1536, 2048}, {720, 1600}}) {
        screen = size;
        OpenHome(5);
        const Vec2 corner = Vec2(CameraService::Instance().ScreenWidth, CameraService::Instance().ScreenHeight) * 0.5f;
        for (const int page :
             {Pages::MoviesPageIndex, Pages::LeaderboardPageIndex, Pages::SocialPageIndex, Pages::ShopPageIndex}) {
            SCOPED_TRACE(Format("page {0} on {1} x {2}", page, size.width, size.height));
            MainSceneUI::Instance().ChangePage(page, false);
            engine->Step(2);
            for (float x = -corner.x; x <= corner.x; x += 0.4f) {
                for (float y = -corner.y; y <= corner.y; y += 0.4f) {
                    const InteractableObject* const hit = SceneInput()->GetHitObject({x, y}, ~0u);
                    ASSERT_TRUE(hit) << x << ", " << y;
                    ASSERT_TRUE(hit->Object()->IsBelow(Pages().Object()) ||
                                hit->Object()->IsBelow(Panels().BottomPanel->Object()))
                        << PathOf(hit->Object()) << " at " << x << ", " << y;
                }
            }
        }
    }
}

/// Rows of lists lie below the bar, and the wide button of the current page stands out from it.
TEST_F(Home, TheBarTakesEveryTouchOnIt) {
    const float top = Panels().BottomPanel->GetSafePoint(), right = CameraService::Instance().ScreenWidth / 2;
    for (int page = Pages::MoviesPageIndex; page <= Pages::ShopPageIndex; ++page) {
        MainSceneUI::Instance().ChangePage(page, false);
        engine->Step(2);
        const float middle = Panels().BottomPanel->Highlight->Object()->Position().x;
        for (float x = -right; x <= right; x += 0.04f)
            for (float y = top - 1.8f; y < top + (std::abs(x - middle) < 1.4f ? 0.2f : 0); y += 0.2f) {
                const InteractableObject* const hit = SceneInput()->GetHitObject({x, y}, ~0u);
                ASSERT_TRUE(hit && hit->Object()->IsBelow(Panels().BottomPanel->Object()))
                    << page << ": " << x << ", " << y;
            }
    }
}

TEST_F(Home, NothingReactsOnAPageThatThePlayerTurnsAwayFrom) {
    OpenHome(8);
    const auto listFreeButtons = [] {
        std::set<std::string> free;
        for (const SceneObject* const part : {Panels().Object(), Pages().EpisodesPage->Object()})
            for (const ButtonBase* const button : part->GetComponentsBelow<ButtonBase>())
                if (!button->Object()->IsBelow(Panels().BottomPanel->Object()) && !button->CheckInputIsLocked())
                    free.insert(button->Object()->Name());
        return free;
    };
    const std::set<std::string> before = listFreeButtons();
    EXPECT_GE(before.size(), 6u);
    Tap("MoviesButton");  // its page still has to slide over them
    EXPECT_EQ(listFreeButtons(), std::set<std::string>());
    Tap("EpisodesButton");
    EXPECT_EQ(listFreeButtons(), before);
}

TEST_F(Home, PagesFollowADragAlongTheBar) {
    const float y = Panels().BottomPanel->Object()->Position().y;
    int changes = 0;
    const auto onChange = Pages().OnPageChangeStart.Subscribe([&] { ++changes; });  // the store replays its entries
    const auto drag = [&](float from, float to, int frames, float frameSeconds = 1 / 60.0f) {
        engine->Touch({from, y}, TouchPhase::Began);
        engine->StepUneven(frameSeconds);
        for (int i = 1; i <= frames; ++i) {
            engine->Touch({from + (to - from) * float(i) / float(frames), y}, TouchPhase::Moved);
            engine->StepUneven(frameSeconds);
        }
        engine->Touch({to, y}, TouchPhase::Ended);
        engine->StepUneven(frameSeconds);
        const BottomPanelButton& button = *Panels().BottomPanel->GetButton(Pages().CurrentPageIndex);
        EXPECT_TRUE(button.ActiveButtonSpriteTransform->IsActive() || button.PassiveButtonContainer->IsActive());
        engine->StepSeconds(1);
    };
    struct Case {
        float from, to;
        int frames, page;
        float frameSeconds = 1 / 60.0f;
    };
    for (const auto& [from, to, frames, page, frameSeconds] :
         {Case{2, -1, 4, 1},
          {2, -1, 4, 2},
          {2, -2, 4, 2},
          {-2, 1, 4, 1},
          {0, -0.8f, 40, 1},
          {-3, 3.5f, 80, 0},
          // The speed of the finger counts, not that of the phone.
          {2, -1, 9, 0},
          {2, -1, 3, 0, 0.05f},
          {2, -1, 1, 1, 0.05f},
          {-2, 1, 1, 0, 0.05f},
          {1, -0.6f, 1, 1, 0.05f},
          {-0.6f, 1, 0, 0, 0.05f},  // no frame sees it move before it ends
          // A slow drag ends at the page that fills more of the screen, at the strip's end too.
          {2, -1.9f, 40, 0},
          {2.4f, -2.4f, 40, 1},
          {2.4f, -2.4f, 40, 2},
          {-2, 1.9f, 40, 2}}) {
        const int before = Pages().CurrentPageIndex;
        drag(from, to, frames, frameSeconds);
        EXPECT_EQ(Pages().CurrentPageIndex, page) << from << " to " << to;
        EXPECT_EQ(std::exchange(changes, 0), page == before ? 0 : 1);
        EXPECT_NEAR(Pages().Object()->LocalPosition().x, -float(page) * Pages::Pitch(), 0.001f);
    }

    // The waiting character covers the screen.
    WaitingCharacterAnimationService::Instance().Show(true, 0);
    drag(-2, 1, 4);
    EXPECT_EQ(Pages().CurrentPageIndex, 2);
}

TEST_F(Home, ADragTakesTheMovingPagesOver) {
    const float y = Panels().BottomPanel->Object()->Position().y;
    const auto touch = [&](float x, TouchPhase phase) {
        engine->Touch({x, y}, phase);
        engine->Step();
        return Pages().Object()->LocalPosition().x;
    };
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
    engine->Step(5);
    const float caught = touch(0, TouchPhase::Began);
    const float before = touch(1, TouchPhase::Moved);
    EXPECT_NEAR(before, caught + 1, 0.2f);  // where the finger found them
    EXPECT_NEAR(touch(2, TouchPhase::Moved), before + 1.25f, 0.01f);

    // The page can't be left while it plays a sequence.
    MainSceneStateService::Instance().PageLock.Increase();
    touch(3, TouchPhase::Ended);
    engine->StepSeconds(1);
    EXPECT_EQ(Pages().CurrentPageIndex, Pages::SocialPageIndex);
    EXPECT_NEAR(Pages().Object()->LocalPosition().x, -Pages::Pitch(), 0.001f);
}

TEST_F(Home, CountersShowWhatHasLanded) {
    const TopPanel& top = *Panels().TopPanel;
    auto& inventory = InventoryService::Instance();
    const auto coins = [&] { return top.CoinPanel->CoinAmountText->GetText(); };
    const std::string before = coins();
    inventory.AddItemAmount(InventoryType::Coin, 103, {.sync = false});
    inventory.AddItemAmount(InventoryType::TaskStar, 1, {.sync = false});
    std::make_shared<StarAndCoinCollectFlowTask>(103)->Register();
    engine->StepSeconds(0.1f);
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(top.StarPanel->StarAmountText->GetText(), "0");
    EXPECT_TRUE(MainSceneStateService::Instance().PageLock.IsLocked());
    engine->StepSeconds(1.55f);
    EXPECT_EQ(top.StarPanel->StarAmountText->GetText(), "1");
    EXPECT_NE(coins(), before);
    engine->StepSeconds(1.5f);
    EXPECT_EQ(coins(), std::to_string(inventory.Coins()));
    EXPECT_FALSE(MainSceneStateService::Instance().PageLock.IsLocked());

    int sum = 0;
    for (int k = 0; k < 7; ++k) sum += CoinRewardAnimationUtil::ShareOfCoin(k, 7, 5);
    EXPECT_EQ(sum, 5);
}

TEST_F(Home, CoinsFollowThePlayer) {
    const auto coins = [] { return Panels().TopPanel->CoinPanel->CoinAmountText->GetText(); };
    UserService::SetUser(4711, "first login");
    InventoryService::Instance().SetCoins(77);
    EXPECT_EQ(coins(), "77");
    UserService::SetUser(0, "");
    EXPECT_EQ(coins(), "2000");
}

TEST_F(Home, RewardsAimAtTheCountersPictures) {
    screen = {1536, 2048};
    OpenHome();
    const TopPanel& top = *Panels().TopPanel;
    EXPECT_LT(Distance(top.CoinPanel->GetRestPosition(CoinPanel::IconPlace),
                       top.CoinPanel->Object()->Find("Coin")->Position()),
              0.05f);
    EXPECT_LT(Distance(top.LifePanel->GetRestPosition(LifePanel::IconPlace),
                       top.LifePanel->Object()->Find("Heart")->Position()),
              0.05f);
}

TEST_F(Home, ThePlayButtonNeverJumpsWhenRewardsLandInQuickSuccession) {
    MainScenePlayButton& button = *Panels().PlayButton;
    const auto width = [&] { return button.PlayButtonTransform->LocalScale().x; };
    const float restWidth = width();
    for (int frame = 0; frame < 60; ++frame) {
        if (frame < 18 && frame % 3 == 0) button.PlayHitAnimations();  // the boosters of a bundle
        const float before = width();
        engine->StepSeconds(1 / 60.0f);
        ASSERT_NEAR(width(), before, 0.03f) << "frame " << frame;
    }
    EXPECT_FLOAT_EQ(width(), restWidth);
}

TEST_F(Home, TheLargeButtonsKeepTheirSizeAfterAPress) {
    screen = {1536, 2048};
    OpenHome();
    for (const ActionButton* const button :
         {Panels().PlayButton->Button.Get(), Panels().PartyButton->PartyButton.Get()}) {
        engine->Touch(MiddleOf(*button), TouchPhase::Began);
        engine->Step();
        EXPECT_LT(button->Object()->LocalScale().x, MainSceneLevelButton::ButtonScale());
        engine->Touch({}, TouchPhase::Ended);
        engine->Step();
        EXPECT_FLOAT_EQ(button->Object()->LocalScale().x, MainSceneLevelButton::ButtonScale());
    }
}

TEST_F(Home, MessagesStayOnTheScreen) {
    const CameraService& camera = CameraService::Instance();
    Tap(*Panels().PartyButton);
    engine->StepSeconds(0.5f);
    const FadingAndFloatingText& message = *Panels().FloatingText;
    EXPECT_EQ(message.Text->GetText(), "Reach Level 15!");
    EXPECT_GT(message.Object()->Position().x, 1);  // above its button
    EXPECT_LT(message.Object()->Position().x + message.Text->PreferredWidth() / 2,
              camera.ScreenWidth / 2 - 0.2f);  // with its outline
}

TEST_F(Home, ALockedPartyButtonRattles) {
    std::vector<AudioTag> sounds;
    const Subscription onPlayed =
        AudioService::Instance().OnPlayed.Subscribe([&](AudioTag tag, const AudioClip&) { sounds.push_back(tag); });
    Tap(*Panels().PartyButton);
    engine->StepSeconds(0.5f);
    EXPECT_EQ(std::ranges::count(sounds, AudioTag::Main_Unlock_Shake), 1);
}

TEST_F(Home, TheNextLevelDoesNotResizeTheStudio) {
    constexpr int HighLevel = 39;
    const CameraService& camera = CameraService::Instance();
    const float height = camera.ScreenHeight;
    InventoryService::Instance().AddItemAmount(
        InventoryType::Level, HighLevel - InventoryService::Instance().CurrentLevel(), {.sync = false});
    ReopenHome();  // selects it
    ASSERT_GT(camera.CalculateOrthographicSize(LevelDataService::Instance().SelectedLevelData().get()) * 2, height);
    ReopenHome();
    EXPECT_EQ(camera.ScreenHeight, height);
}

TEST_F(Home, LeavingInMidFlightClearsDelayedRewards) {
    auto& lives = LifeService::Instance();
    lives.AddUnlimitedLives(600);
    lives.AddIncomingUnlimitedLives(600);
    EXPECT_NE(lives.VisualState(), LifeState::Unlimited);
    std::make_shared<StarAndCoinCollectFlowTask>(50)->Register();
    engine->StepSeconds(1);
    ReopenHome();
    EXPECT_EQ(lives.VisualState(), LifeState::Unlimited);
    EXPECT_EQ(Panels().TopPanel->CoinPanel->CoinAmountText->GetText(),
              std::to_string(InventoryService::Instance().Coins()));
    engine->StepSeconds(1);
    EXPECT_FALSE(SceneManager::Instance().ActiveScene->GetInputManager()->CheckInputIsLocked());
}

TEST_F(Home, PlayingTakesOneLifeHoweverOftenOneTaps) {
    const MainScenePlayButton& button = *Panels().PlayButton;
    EXPECT_EQ(button.PlayButtonText->GetText(), "Level 1");
    Tap(*button.Button);
    MainScenePlayButtonService::Instance().TryPlayCurrentLevel();
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), LifeService::MaxLifeAmount - 1);
}

TEST_F(Home, WithoutLivesPlayOffersSomeAndGoesOn) {
    auto& lives = LifeService::Instance();
    while (lives.CurrentLifeAmount() > 0) lives.TryUseLife();
    Tap(*Panels().PlayButton->Button);
    auto* const dialog = DialogService::Instance().GetOpenedTopDialog<OutOfLivesDialog>();
    ASSERT_TRUE(dialog);
    lives.AddLives(2);
    dialog->Close({.animate = false});
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(lives.CurrentLifeAmount(), 1);
}

TEST_F(Home, ARefillIsNotSoldOnceLivesAreUnlimited) {
    auto& lives = LifeService::Instance();
    while (lives.CurrentLifeAmount() > 0) lives.TryUseLife();
    const int coins = InventoryService::Instance().Coins();
    Tap(*Panels().PlayButton->Button);
    lives.AddUnlimitedLives(600);
    engine->StepSeconds(1.1f);
    Tap("RefillButton");
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(InventoryService::Instance().Coins(), coins);
}

TEST_F(Home, FreeLivesLeadToTheInboxEvenIfALifeHasArrivedMeanwhile) {
    auto& lives = LifeService::Instance();
    while (lives.CurrentLifeAmount() > 0) lives.TryUseLife();
    Tap(*Panels().PlayButton->Button);
    lives.AddLife();
    Tap("FreeLivesButton");
    engine->StepSeconds(1);
    EXPECT_TRUE(Shown<InboxDialog>());
    EXPECT_TRUE(IsAtHome());
    EXPECT_EQ(lives.CurrentLifeAmount(), 1);
}

TEST_F(Home, ATaskDoesNotOpenItsDialogOverOneThatTheBackKeyHasOpenedMeanwhile) {
    OpenHome(20);
    std::make_shared<ShowPartyDialogFlowTask>()->Register();
    engine->StepSeconds(0.3f);
    engine->PressBack();
    engine->StepSeconds(2);
    ASSERT_TRUE(Shown<GameQuitDialog>());
    Tap("CloseButton");
    EXPECT_TRUE(WaitForDialog<PartyDialog>());
}

TEST_F(Home, InterruptedSlidesReleaseTheirLocks) {
    const InputManager& input = *SceneManager::Instance().ActiveScene->GetInputManager();
    Panels().PlayShowUIAnimation(false);
    engine->Step(5);
    Panels().PlayHideUIAnimation();
    engine->Step(5);
    EXPECT_FALSE(input.CheckInputIsLocked());
    Panels().PlayShowUIAnimation(false);
    engine->Step(5);
    Panels().PlayShowUIAnimation(true);
    EXPECT_TRUE(input.CheckInputIsLocked());
    engine->StepSeconds(1);
    EXPECT_FALSE(input.CheckInputIsLocked());

    Panels().PlayShowEpisodeProgressPanelAnimation();
    engine->Step(5);
    Panels().PlayHideEpisodeProgressPanelAnimation(true);
    EXPECT_TRUE(Panels::ButtonDefaultLockCheck());
    engine->StepSeconds(1);
    EXPECT_FALSE(Panels::ButtonDefaultLockCheck());
    EXPECT_EQ(Panels().BottomPanel->Object()->Position(), Panels().BottomPanel->GetTargetPosition());
}

}  // namespace
