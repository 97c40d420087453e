#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/touch/ButtonBase.h"
#include "event_ui/duck_race/DuckRaceDialogHelper.h"
#include "event_ui/duck_race/dialogs/DuckRaceJoinDialog.h"
#include "events/DuelGame.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "game/Buttons.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/PartyListSteps.h"
#include "parties/PartyService.h"

using StandIn::EventKind;

namespace {

/// Players tap the same place several times when nothing seems to happen.
class QuickTaps : public PartyListSteps<WithDuel<WholeGame>> {
protected:
    struct Taps {
        int count;
        float gap;  // seconds from one to the next
    };
    static constexpr Taps Series[] = {{2, 0.3f}, {2, 0.5f}, {3, 0.4f}, {3, 0.5f}};

    /// All taps but the first land `higher` above the button's middle.
    void TapRepeatedly(std::string_view name, const Taps& taps, float higher = 0) {
        Vec2 place;
        for (const ButtonBase* const button : AllButtons())
            if (PathOf(button->Object()).ends_with("/" + std::string(name))) place = MiddleOf(*button);
        Tap(name);
        for (int i = 1; i < taps.count; ++i) {
            engine->StepSeconds(taps.gap - TestEngine::TapSeconds);
            engine->Tap(place + Vec2(0, higher));
        }
    }
};

}  // namespace

TEST_F(QuickTaps, OnThePartyButtonStartNoParty) {
    OpenWithParties({EventKind::PuzzleParty, EventKind::CoinParty});
    for (auto* const kind : PartyService::PlayablePartyServiceList())
        for (const auto& party : kind->Parties()) kind->SetEventAsSeen(party->Id);
    for (const Taps& taps : Series) {
        SCOPED_TRACE(testing::Message() << taps.count << " taps, " << taps.gap << " s apart");
        TapRepeatedly("PartyButton", taps);
        engine->StepSeconds(1);
        ASSERT_TRUE(IsAtHome() && Shown<PartyDialog>());
        Tap("CloseButton");
        engine->StepSeconds(1);
    }

    // Whoever wants to leave at once needs only one tap.
    Tap("PartyButton");
    engine->StepSeconds(0.6f);
    engine->Tap(MiddleOf(*Shown<PartyDialog>()->CloseButton));
    engine->StepSeconds(1);
    EXPECT_FALSE(TopDialog());

    // A swipe is welcome before taps are.
    Tap("PartyButton");
    engine->StepSeconds(0.35f);
    const SceneObject& list = *Shown<PartyDialog>()->ScrollContent->Object();
    const float before = list.Position().y;
    for (int i = 0; i <= 6; ++i) {
        engine->Touch({0, float(i) * 0.3f}, i == 0 ? TouchPhase::Began : TouchPhase::Moved);
        engine->Step();
    }
    EXPECT_GT(list.Position().y, before + 0.3f);
}

TEST_F(QuickTaps, OnAFinishedDuelDontJoinWhatIsOfferedNext) {
    for (const int lead : {-1, 1})
        for (const Taps& taps : Series) {
            SCOPED_TRACE(testing::Message() << taps.count << " taps, " << taps.gap << " s apart, lead " << lead);
            server.reset();
            Announce();
            Join();
            server->Calendar().ListOnly({EventKind::LightningDuel, EventKind::DuckRace});
            Restart();
            ASSERT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
            Tap("CloseButton");
            FinishWithLead(lead);
            if (lead > 0) DuckRaceDialogHelper::ShowJoinDialogAutomatically();  // once the result is closed
            engine->StepSeconds(1);
            const int coins = Coins();
            TapRepeatedly("ClaimButton", taps, 0.4f);  // where both offers have their buttons
            engine->StepSeconds(4);
            if (lead > 0) EXPECT_TRUE(Shown<DuckRaceJoinDialog>());
            EXPECT_EQ(Coins(), coins + (lead > 0 ? LightningDuelEventService::WinReward : 0));
            EXPECT_FALSE(DuckRaceEventService::Instance().CurrentTry());
        }
}
