/*
 * Follows the consent notice from its first showing to the stored consent. The first two tests
 * build the game and the engine themselves, because they look at the time before consent is given.
 * They script the phone's answer to `showConsentPopup`, send the player's taps as messages and
 * step the engine to have them handled. The last test checks the stored version and timestamp
 * without a game.
 */
#include "analytics/SentEvents.h"
#include "app/platform/Settings.h"
#include "device/AudioService.h"
#include "device/OnAndroid.h"
#include "device/native/ConsentUtils.h"
#include "engine/platform/Files.h"
#include "game/StudioGame.h"

TEST_F(OnAndroid, NoServiceStartsUntilTheConsentNoticeIsAccepted) {
    // The fixture accepts the notice as soon as it is shown. Without that answer the notice stays
    // open until the test accepts it.
    tools->Answers.erase("showConsentPopup");
    StudioGame game;
    engine = std::make_unique<TestEngine>(TestEngine::Options{.game = &game});
    BeforeFirstFrame();
    Settings::Override("privacy", "https://studio.test/privacy");
    Settings::Override("terms", "https://studio.test/terms");
    const auto pauseAndResume = [&] {
        engine->Pause(true);
        engine->Pause(false);
    };

    engine->StepSeconds(2);
    // A reference, so the later size checks also see calls made after this line.
    const std::vector<BridgeArguments>& shown = tools->Calls["showConsentPopup"];
    const BridgeArguments texts{"Notice",
                                "Tap OK to accept our\nTerms of Service and Privacy Policy",
                                "OK",
                                "Terms of Service",
                                "Privacy Policy",
                                "https://studio.test/privacy",
                                "https://studio.test/terms"};
    // Exactly one showing in two seconds, with these texts and addresses in this order.
    EXPECT_EQ(shown, std::vector(1, texts));
    pauseAndResume();
    // Coming back hides the notice that was open and shows it anew, which makes two showings.
    EXPECT_EQ(tools->Calls["hideCurrentAlert"].size(), 1u);
    EXPECT_EQ(shown.size(), 2u);

    // Privacy is tapped twice and terms once. The unknown page must change neither counter.
    for (const char* page : {"privacy", "terms", "privacy", "other"})
        Send("OnTapConsentPopup", std::string("https://studio.test/") + page);
    engine->Step();
    EXPECT_EQ(Preferences::GetInt("ConsentPrivacyClickCount"), 2);
    EXPECT_EQ(Preferences::GetInt("ConsentTermsClickCount"), 1);
    // Two seconds and a return have passed, but without consent the audio service must not exist
    // and the timestamp must still read 0.
    EXPECT_EQ(AudioService::Find(), nullptr);
    EXPECT_EQ(ConsentUtils::GetConsentTimestamp(), 0);

    // Accepted twice, as by a double tap. The second message must cause no error and no further
    // event.
    Send("OnAcceptConsentPopup");
    Send("OnAcceptConsentPopup");
    engine->Step();
    EXPECT_EQ(ConsentUtils::GetConsentTimestamp(), Time::ReadUtc());
    EXPECT_TRUE(WaitForLevel());
    pauseAndResume();
    EXPECT_EQ(shown.size(), 2u);
    std::string clickIds;
    // Picks the fifth character from the end of each summary. Four events are expected, and the
    // counters kept for them must be gone from the preferences afterwards.
    for (const std::string& summary : SentSummaries("ConsentPopup")) clickIds += summary[summary.size() - 5];
    EXPECT_EQ(clickIds, "0112");
    EXPECT_FALSE(Preferences::Has("ConsentSendEvt") || Preferences::Has("ConsentPrivacyClickCount"));
    ExpectNoErrors();
    engine = nullptr;  // before the game that it runs
}

TEST_F(OnAndroid, TheConsentNoticeThatFailedIsShownOnceByTheReturnToTheGame) {
    tools->Answers["showConsentPopup"] = [](const BridgeArguments&) -> BridgeValue {
        throw std::runtime_error("busy");
    };
    StudioGame game;
    engine = std::make_unique<TestEngine>(TestEngine::Options{.game = &game});
    BeforeFirstFrame();
    engine->StepSeconds(1);
    const std::vector<BridgeArguments>& shown = tools->Calls["showConsentPopup"];
    EXPECT_EQ(shown.size(), 1u);

    // The accepting answer of the fixture was overwritten above, so erasing this one leaves a
    // notice that works but isn't accepted. Four more seconds must not bring a third showing.
    tools->Answers.erase("showConsentPopup");
    engine->Pause(true);
    engine->Pause(false);
    engine->StepSeconds(4);
    EXPECT_EQ(shown.size(), 2u);
    engine = nullptr;  // before the game that it runs
}

TEST(Consent, IsAskedAgainOnlyForANewerPolicy) {
    const TestEngine engine;
    // An empty or unreadable version counts as no consent, like the older "0.0.0", while "0.2"
    // shows that two parts are enough. Where consent is needed, the stored timestamp 17 must read
    // as 0.
    for (const auto& [accepted, isNeeded] :
         {std::pair("", true), {"0.0.0", true}, {"broken", true}, {"0.0.1", false}, {"0.2", false}}) {
        Preferences::SetText("LastConsentPopupShownVersion", accepted);
        Preferences::SetText("ConsentTimestamp", "17");
        EXPECT_EQ(ConsentUtils::NeedConsent(), isNeeded) << accepted;
        EXPECT_EQ(ConsentUtils::GetConsentTimestamp(), isNeeded ? 0 : 17) << accepted;
    }
}
