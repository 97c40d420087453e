/*
 * Checks when the phone pulses and how strongly, for direct requests, for a timed sequence and for
 * events in the game. A recording phone is installed once the scene is ready, so its list starts
 * with the action under test. Stepping the engine then moves the game time with which the pulses
 * are compared.
 */
#include "analytics/SentEvents.h"
#include "device/AudioService.h"
#include "device/WithHaptics.h"
#include "game/WholeGame.h"
#include "level/dialogs/LevelWonDialog.h"

using Haptics = WholeGame;

TEST_F(Haptics, EachIntensityPulsesOnceAFrame) {
    OpenHome();
    const WithHaptics& phone = WithHaptics::Install();
    // The second Medium falls into the same frame as the first and is dropped, so three requests
    // give two pulses. After a step Medium works again and makes the third.
    for (const auto type : {HapticFeedbackType::Medium, HapticFeedbackType::Light, HapticFeedbackType::Medium})
        HapticFeedbackService::Instance().PlayHapticFeedback(type);
    EXPECT_EQ(phone.Pulses.size(), 2u);
    engine->Step();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    EXPECT_EQ(phone.Pulses.size(), 3u);
}

TEST_F(Haptics, ASequenceRepeatsItsLastWaitAndObeysTheSwitch) {
    OpenHome();
    WithHaptics& phone = WithHaptics::Install();
    HapticFeedbackService& haptics = HapticFeedbackService::Instance();
    const double start = Time::Game();
    haptics.PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceLogExplode);
    engine->StepSeconds(1);
    // Seconds from the start of the sequence. The gaps are 0.12 three times and then 0.08 three
    // times, and the tolerance is a little more than one frame of 1/60 second.
    const double times[] = {0.12, 0.24, 0.36, 0.44, 0.52, 0.6};
    ASSERT_EQ(phone.Pulses.size(), std::size(times));
    for (size_t i = 0; i < std::size(times); ++i) {
        EXPECT_NEAR(phone.Pulses[i].time - start, times[i], 0.018);
        EXPECT_EQ(phone.Pulses[i].type, int(i < 4 ? HapticFeedbackType::Light : HapticFeedbackType::Medium));
    }

    phone.Pulses.clear();
    haptics.PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceLogExplode);
    // By 0.3 seconds the pulses at 0.12 and 0.24 have come. Switching haptics off must stop the
    // running sequence, so the one due at 0.36 and those after it stay away.
    engine->StepSeconds(0.3f);
    haptics.SetEnabled(false);
    engine->StepSeconds(1);
    EXPECT_EQ(phone.Pulses.size(), 2u);
}

TEST_F(Haptics, TheStarAndTheCoinsOfAWonLevelLandWithAPulse) {
    OpenLevel(20);
    WithHaptics& phone = WithHaptics::Install();
    Win();
    const auto* const dialog = WaitForDialog<LevelWonDialog>();
    ASSERT_TRUE(dialog);
    // Forgets the pulses made while the level was being won; those of the dialog are the ones to
    // be measured.
    phone.Pulses.clear();
    engine->StepSeconds(3.5f);
    ASSERT_EQ(phone.Pulses.size(), 2u);
    EXPECT_EQ(phone.Pulses[0].type, int(HapticFeedbackType::Medium));
    EXPECT_EQ(phone.Pulses[1].type, int(HapticFeedbackType::Light));
    EXPECT_NEAR(phone.Pulses[1].time - phone.Pulses[0].time, 1.97, 0.02);
}

TEST_F(Haptics, AButtonPulsesClicksAndTellsTheAnalyticsItsName) {
    OpenLevel(7);
    Tap("Settings/Button");
    // Installed after the tap on the settings button, so that just the quit button's pulse is
    // counted.
    const WithHaptics& phone = WithHaptics::Install();
    int clicks = 0;
    // The comparison adds 1 for a click and 0 for other sounds. The subscription is kept in a
    // variable so that it lasts through the tap.
    const Subscription listening = AudioService::Instance().OnPlayed.Subscribe(
        [&](AudioTag tag, const AudioClip&) { clicks += tag == AudioTag::UI_Click; });
    Tap("Quit/Button");
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(SentSummaries("UserFlow").back(), "UserFlow 7 0 GamePlayScene LevelQuitDialog QuitButton");
    ASSERT_EQ(phone.Pulses.size(), 1u);
    EXPECT_EQ(phone.Pulses[0].type, int(HapticFeedbackType::Selection));
}
