#include "app/ReadLog.h"
#include "app/scene/SceneManager.h"
#include "board/loading/LevelDataService.h"
#include "device/AudioService.h"
#include "device/audio/AudioDataManager.h"
#include "engine/platform/Files.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "game/WholeGame.h"

namespace {

class Sound : public WholeGame {
protected:
    static AudioService& Audio() { return AudioService::Instance(); }
    static std::string Song() { return Audio().PlayingSong() ? std::string(Audio().PlayingSong()->Name()) : "none"; }

    /// From now on, `takes` gets the last character of the name of every clip that this tag plays.
    void Watch(AudioTag watched) {
        takes.clear();
        _watch = Audio().OnPlayed.Subscribe([this, watched](AudioTag tag, const AudioClip& clip) {
            if (tag == watched) takes += clip.Name().back();
        });
    }
    /// Runs some frames and returns what was heard in them.
    std::vector<float> Listen(int frames) {
        const size_t start = engine->Heard().size();
        engine->Step(frames);
        return {engine->Heard().begin() + long(start), engine->Heard().end()};
    }
    bool IsSilent() {
        return std::ranges::all_of(Listen(5), [](float sample) { return sample == 0; });
    }

    std::string takes;

private:
    Subscription _watch;
};

}  // namespace

TEST_F(Sound, RepeatsOfATagAreThrottledByTheirMode) {
    OpenHome();
    struct Case {
        AudioPlayMode mode;
        float amount;
        size_t plays;  // of two requests in each of 12 frames
    };
    const Case cases[] = {
        {AudioPlayMode::Multiple, 0, 24}, {AudioPlayMode::Frame, 0, 12}, {AudioPlayMode::Frame, 3, 3},
        {AudioPlayMode::Time, 0.04f, 4},  {AudioPlayMode::Single, 0, 2},  // the click lasts 7 frames
    };
    for (const auto& [mode, amount, plays] : cases) {
        Watch(AudioTag::UI_Click);
        for (int frame = 0; frame < 12; ++frame, engine->Step())
            for (int request = 0; request < 2; ++request) Audio().Play(AudioTag::UI_Click, mode, amount);
        EXPECT_EQ(takes.size(), plays) << int(mode) << " " << amount;
        engine->Step(10);
    }
}

TEST_F(Sound, TakesInTurnAdvanceOnlyWhenTheySound) {
    OpenHome();
    Watch(AudioTag::Item_Stone);
    for (int frame = 0; frame < 5; ++frame, engine->Step())
        for (int request = 0; request < 2; ++request) Audio().Play(AudioTag::Item_Stone);
    EXPECT_EQ(takes.size(), 5u);
    EXPECT_NE(std::string("1231231").find(takes), std::string::npos) << takes;
}

TEST_F(Sound, ARisingSeriesClimbsEvenWhenThrottledAndStartsOverAfterAPause) {
    OpenHome();
    Watch(AudioTag::Main_Reward_Button_Hit);
    for (const float wait : {2.f, 1.9f, 0.f, 0.1f, 0.1f, 0.1f, 2.1f}) {
        engine->StepSeconds(wait);
        Audio().Play(AudioTag::Main_Reward_Button_Hit);
    }
    EXPECT_EQ(takes, "124551");
}

TEST_F(Sound, WeightedTakesFollowTheirWeights) {
    OpenHome();
    AudioResource& missile = *AudioDataManager::GetAudioClipFromTag(AudioTag::Item_PlaneMissile_Explode);
    for (int i = 0; i < 1000; ++i) takes += missile.GetAudioClip()->Name().back();
    EXPECT_NEAR(std::ranges::count(takes, '1'), 600, 60);
    EXPECT_NEAR(std::ranges::count(takes, '3'), 200, 50);
}

TEST_F(Sound, TheSongAndTheLoadedClipsFollowTheScene) {
    const auto hasLevelClip = [] {
        return bool(AudioDataManager::GetAudioClipFromTag(AudioTag::Directors_Favor_State_Up)->GetAudioClip());
    };
    OpenHome(7);
    for (const char* levelSong : {"gameplay_1", "gameplay_2", "gameplay_1"}) {
        EXPECT_EQ(Song(), "mainscreen_1");
        EXPECT_FALSE(hasLevelClip());
        Tap("PlayButton/Button");
        engine->StepSeconds(1);
        if (TopDialog()) Tap("PlayButton");
        ASSERT_TRUE(WaitForLevel());
        engine->StepSeconds(3);
        EXPECT_EQ(Song(), levelSong);
        EXPECT_TRUE(hasLevelClip());
        SceneManager::Instance().OpenMainScene();
        ASSERT_TRUE(WaitForHome());
        engine->StepSeconds(1);
    }
}

TEST_F(Sound, TheHomeSongDoesNotReturnWhileALevelLoadsAfterAClaim) {
    OpenHome(7);
    GiveLifeAnimation::GiveAndPlay(GiveLifeAnimation::Kind::DuckRace);
    engine->StepSeconds(3);
    engine->Tap({0, 0});
    ASSERT_TRUE(engine->StepUntil([] { return !GiveLifeAnimation::IsPlaying(); }));
    LevelDataService::Instance().SetSelectedLevel(7, LevelType::Main);
    SceneManager::Instance().OpenGameplaySceneWithSplashScreen();
    ASSERT_TRUE(engine->StepUntil([] { return !ScopeManager::IsScopeActive(ServiceScopeEnum::MainSceneScope); }));
    EXPECT_EQ(Song(), "none");
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(Song(), "gameplay_1");
    ExpectNoErrors();
}

TEST_F(Sound, ARetryKeepsTheSongThatTheStingersStopped) {
    OpenLevel(7);
    Lose();
    engine->StepSeconds(1);
    EXPECT_EQ(Song(), "none");
    Tap("RetryButton");
    engine->StepSeconds(2);
    EXPECT_EQ(Song(), "gameplay_1");
    ExpectNoErrors();
}

TEST_F(Sound, TheSongStartsOverWhenTheLastStingerLockIsReleased) {
    listening = true;
    OpenHome();
    Audio().IncreaseStingerStop(0.2f);
    Audio().IncreaseStingerStop(0.2f);
    engine->StepSeconds(1);
    Audio().DecreaseStingerStop();
    EXPECT_TRUE(IsSilent());
    Audio().DecreaseStingerStop();
    const std::vector<float> beginning = Listen(30);
    EXPECT_GT(std::ranges::max(beginning), 0.02f);

    Audio().SetMusicEnabled(false);
    engine->StepSeconds(0.5f);
    EXPECT_TRUE(IsSilent());
    Audio().SetMusicEnabled(true);
    EXPECT_TRUE(Listen(30) == beginning);
}

TEST_F(Sound, QuieterEffectsEndWithTheScope) {
    listening = true;
    OpenHome();
    Audio().SetMusicEnabled(false);
    engine->StepSeconds(1);
    const auto peak = [this] {
        Audio().Play(AudioTag::UI_LevelFailed);
        return std::ranges::max(Listen(60));
    };
    const float full = peak();
    Audio().SetEffectsVolume(0.5f);
    engine->StepSeconds(3);
    EXPECT_NEAR(peak(), full / 2, 0.01f);
    Audio().OnSoundScopeChange();
    EXPECT_NEAR(peak(), full, 0.01f);
}

TEST_F(Sound, LoopsOfOtherObjectsFollowTheSwitchAndEndWithTheScope) {
    listening = true;
    OpenHome();
    Audio().SetMusicEnabled(false);
    engine->StepSeconds(1);
    SceneObject* const owner = CreateObject("Owner");
    SceneObject* const careless = CreateObject("Careless");
    AudioSource* const loop = Audio().CreateAndPlayExternal(owner, AudioTag::Item_Log_Loop, true);
    Audio().CreateAndPlayExternal(careless, AudioTag::Item_Log_Loop, true);
    Destroy(careless);
    engine->StepSeconds(2);
    EXPECT_FALSE(IsSilent());

    Audio().SetSfxEnabled(false);
    engine->Step();
    EXPECT_TRUE(IsSilent());
    EXPECT_FALSE(Audio().CreateAndPlayExternal(owner, AudioTag::Item_Log_Loop, true)->IsPlaying());
    Audio().RemoveExternal(loop);
    Audio().SetSfxEnabled(true);
    Audio().PlayExternal(loop);
    EXPECT_FALSE(IsSilent()) << "a source that was removed while muted stays muted";

    Audio().Play(AudioTag::UI_LevelFailed);
    Audio().OnSoundScopeChange();
    engine->Step();
    EXPECT_TRUE(IsSilent());
}

TEST_F(Sound, TagsWithoutAClipAreLoggedAndStaySilent) {
    OpenHome();
    Audio().Play(AudioTag::None);
    Audio().Play(AudioTag::Directors_Favor_State_Up);
    const std::vector<std::string> expected{
        "Warning | Audio: Audio tag not found: None",
        "Warning | Audio: Clip of audio resource not found: Tag:Directors_Favor_State_Up"};
    EXPECT_EQ(ReadLog("Warning | Audio"), expected);
}

TEST(AudioCatalogue, TheCheckFindsMissingAndUnusedClips) {
    const TestEngine engine;
    EXPECT_EQ(AudioCatalogue().FindProblems(), std::vector<std::string>());

    const std::string folder = Files::PersistentFolder();
    Files::Write(folder + "/Audio/Sfx/stray.ogg", "");
    Files::SetFolders(folder, folder);
    const std::vector<std::string> problems = AudioCatalogue().FindProblems();
    EXPECT_EQ(problems.front(), "Audio/Music/mainscreen_1: missing, but Music_MainScreen plays it");
    EXPECT_EQ(problems.back(), "Audio/Sfx/stray: no tag plays this clip");
}
