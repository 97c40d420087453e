#include "app/dialog/DialogService.h"
#include "app/ui/text/FadingAndFloatingText.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/LifeService.h"
#include "game/WholeGame.h"
#include "home/MainSceneUI.h"
#include "home/inbox/InboxDialog.h"
#include "home/inbox/InboxEntry.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/LifePanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"

using Inbox = WholeGame;

TEST_F(Inbox, HandsOutLivesUntilTheyAreFull) {
    OpenHome(30);
    const Text& counter = *MainSceneUI::Instance().Panels->TopPanel->CoinPanel->CoinAmountText;
    const std::pair sorting(counter.LayerId(), counter.Order());
    InboxService::Instance().AddInboxLife(3, InboxSourceType::TeamHelp, "Ann");
    for (int i = 0; i < 2; ++i) LifeService::Instance().TryUseLife();
    engine->StepSeconds(1);
    OpenDialog<OutOfLivesDialog>(InboxDialog::ShownFromType::LifePanel);
    Tap("FreeLivesButton");
    const InboxDialog* const inbox = WaitForDialog<InboxDialog>();
    ASSERT_TRUE(inbox);

    engine->StepSeconds(0.5f);
    for (int i = 0; i < 3; ++i) Tap(*inbox->Object()->GetComponentBelow<InboxEntry>()->GetButton);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
    EXPECT_EQ(InboxService::Instance().GetCount(), 1);
    EXPECT_EQ(inbox->FloatingText->Text->GetText(), "Your lives are full");

    // Lifted for the hearts, the bar shines above the dialog.
    const LifePanel& lives = *MainSceneUI::Instance().Panels->TopPanel->LifePanel;
    EXPECT_NE(lives.NextLifeTimeText->GetText(), "Full") << "the last heart still flies";
    Tap(*lives.InboxButton);
    EXPECT_EQ(TopDialog(), inbox);

    TapBackdrop();  // while the hearts still fly
    engine->StepSeconds(1);
    EXPECT_EQ(std::pair(counter.LayerId(), counter.Order()), sorting);
    EXPECT_EQ(lives.NextLifeTimeText->GetText(), "Full");
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(Inbox, KeepsItsLivesWhileUnlimitedOnesRun) {
    OpenHome(30);
    InboxService::Instance().AddInboxLife(1, InboxSourceType::Chest, "");
    LifeService::Instance().TryUseLife();
    LifeService::Instance().AddUnlimitedLives(60);
    engine->StepSeconds(1);
    OpenDialog<InboxDialog>(InboxDialog::ShownFromType::LifePanel);
    Tap("GetButton");
    EXPECT_EQ(InboxService::Instance().GetCount(), 1);
}

TEST_F(Inbox, OffersALifeThatArrivesWhileItIsOpen) {
    OpenHome(30);
    LifeService::Instance().TryUseLife();
    engine->StepSeconds(1);
    const auto* const below = OpenDialog<OutOfLivesDialog>(InboxDialog::ShownFromType::LifePanel);
    const auto* const inbox = OpenDialog<InboxDialog>(InboxDialog::ShownFromType::LifePanel);
    engine->StepSeconds(0.5f);
    EXPECT_TRUE(inbox->EmptyText->IsActive());
    InboxService::Instance().AddInboxLife(1, InboxSourceType::TeamHelp, "Ann");
    InboxService::Instance().UpdateInboxCount();
    EXPECT_FALSE(inbox->EmptyText->IsActive());
    EXPECT_EQ(below->InboxAmountText->GetText(), "1");
    Tap("GetButton");
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
}

TEST_F(Inbox, GivesALifeInALevelToo) {
    OpenLevel(30);
    InboxService::Instance().AddInboxLife(1, InboxSourceType::Chest, "");
    LifeService::Instance().TryUseLife();
    engine->StepSeconds(1);
    const int lives = LifeService::Instance().CurrentLifeAmount();
    const InboxDialog* const inbox = OpenDialog<InboxDialog>(InboxDialog::ShownFromType::LevelRetry);
    Tap("GetButton");
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), lives + 1);
    EXPECT_TRUE(inbox->EmptyText->IsActive());
    ExpectNoErrors();
}
