/*
 * Checks the sound that the game really produces, using the engine's recording of its output. Cues
 * notes how long the recording was when a tag was first played, and Peak measures the loudness
 * from there, so a sound has to be both started and audible. The upper limit on the peak of the
 * whole recording guards against clipping.
 */
#include "board/TestLevel.h"
#include "device/AudioService.h"
#include "engine/platform/Files.h"
#include "game/WholeGame.h"

namespace {

// The values recorded in one frame. The timing check below divides by it and compares the result
// with 60 frames a second.
constexpr size_t FrameValues = 2 * 800;

// The largest absolute value among `count` values from `from` on. The range is cut at the end of
// the recording, and if it starts there or later the result is 0.
float Peak(const std::vector<float>& heard, size_t from, size_t count) {
    float peak = 0;
    for (size_t i = from; i < std::min(from + count, heard.size()); ++i) peak = std::max(peak, std::abs(heard[i]));
    return peak;
}

/// Notes where in the recording each tag was first played.
class Cues {
public:
    // `emplace` keeps the first position when a tag is played again. The callback holds `this` and
    // the engine by reference, so a Cues must stay where it is and must not outlive the engine.
    explicit Cues(const TestEngine& engine)
        : _onPlayed(AudioService::Instance().OnPlayed.Subscribe(
              [this, &engine](AudioTag tag, const AudioClip&) { First.emplace(tag, engine.Heard().size()); })) {}

    // Declared before the subscription, so it exists before the first callback can come and is
    // destroyed after the subscription has ended.
    std::map<AudioTag, size_t> First;

private:
    Subscription _onPlayed;
};

using LevelSound = WholeGame;

}  // namespace

TEST(BoardSound, ItemsSoundAtTheirMomentAndNothingClips) {
    struct Case {
        const char* board;
        AudioTag tag;
        float seconds;  // after the tap, or after the items of a combination have merged
    };
    // The bomb is due 0.1 * 60 = 6 frames after the tap, the pair of magnets 2.39 * 60 = 143.4
    // frames after merging. The check allows about one frame either way.
    const Case cases[] = {
        {"gb/rr", AudioTag::Item_Cube_Explode, 0},
        {"g/R", AudioTag::Item_Rocket_Explode, 0},
        {"g/B", AudioTag::Item_Bomb_Explode1, 0.1f},
        {"rgbyr/gbyrg/byrgb/yrgby/MMbyr", AudioTag::Item_MagnetMagnet_Explode, 2.39f},
    };
    for (const auto& [board, tag, seconds] : cases) {
        SCOPED_TRACE(board);
        TestLevel level(board, {.listening = true});
        // A reference to the growing recording, so its size serves as the current time.
        const std::vector<float>& heard = level.Engine().Heard();
        Cues cues(level.Engine());
        level.Tap(0, 0);
        const size_t tap = heard.size();
        level.RunUntilSettled();
        // Ten more frames, so that a sound begun just before the board settled is in the recording
        // too.
        level.Step(10);

        ASSERT_TRUE(cues.First.contains(tag));
        const auto merged = cues.First.find(AudioTag::Item_MagnetMagnet_Activation);
        // Without a merging sound the time counts from the tap.
        const size_t start = merged == cues.First.end() ? tap : merged->second;
        EXPECT_NEAR((double(cues.First[tag]) - double(start)) / FrameValues, seconds * 60, 1.01);
        EXPECT_GT(Peak(heard, cues.First[tag], FrameValues), 0.02f);
        EXPECT_LT(Peak(heard, 0, heard.size()), 0.86f);
    }
}

// To listen to it, name a file for the recording: RECORDING=/tmp/level.wav ./test --quick 'LevelSound*'
TEST_F(LevelSound, APlayedLevelIsHeardFromTheFirstTapToTheWin) {
    listening = true;
    OpenLevel(3);
    Cues cues(*engine);
    WinByPlaying();
    engine->StepUntil([] { return TopDialog() != nullptr; }, 60);
    // The win goes on after the dialog appears, and the landing of the coins has to be in the
    // recording.
    engine->StepSeconds(4);

    const std::vector<float>& heard = engine->Heard();
    for (const AudioTag tag :
         {AudioTag::Item_Cube_Explode, AudioTag::Gameplay_UI_GoalTick, AudioTag::Gameplay_UI_LevelWin_LogoOut,
          AudioTag::Gameplay_UI_LevelWin_Welldone_Main, AudioTag::Gameplay_UI_LevelWin_Coin_Land}) {
        ASSERT_TRUE(cues.First.contains(tag)) << EnumName(tag);
        EXPECT_GT(Peak(heard, cues.First[tag], FrameValues), 0.005f) << EnumName(tag);
    }
    EXPECT_EQ(AudioService::Instance().PlayingSong(), nullptr);
    EXPECT_LT(Peak(heard, 0, heard.size()), 0.86f);
    const char* const recording = std::getenv("RECORDING");
    EXPECT_TRUE(engine->SaveHeard(recording ? recording : Files::PersistentFolder() + "/recording.wav"));
}
