/*
 * Checks the audio mixer by writing small sound files into a folder of its own, playing them
 * through sources and comparing the mixed samples with the shape they were made from. Hear() pulls
 * frames out of the mixer as a device would, while engine.Step() moves the audio clock with nobody
 * listening. Clip() also loads the samples, so that playback can be checked from the first frame
 * on. At 48000 frames a second, one engine step is 800 frames.
 */
#include "SoundFiles.h"

#include <filesystem>

#include "engine/audio/AudioDecoder.h"
#include "engine/audio/AudioMixer.h"
#include "engine/test/TestEngine.h"

namespace {

class Audio : public testing::Test {
protected:
    // Runs before the members are destroyed, so the engine still exists while its data folder is
    // removed.
    ~Audio() override { std::filesystem::remove_all(_folder); }

    // Climbs from 0 to just under 0.25 and starts again each 1000 frames, so a heard value tells
    // which frame is playing, up to whole thousands.
    static float Ramp(int frame) { return float(frame % 1000) / 4000; }

    Asset<AudioClip> Clip(const char* name, int frames, const SoundFiles::Shape& shape) {
        SoundFiles::WriteWav(_folder + "/Audio/" + name + ".wav", AudioMixer::Rate, frames, shape);
        auto clip = Load<AudioClip>(std::string("Audio/") + name);
        clip->LoadSamples();
        return clip;
    }
    AudioSource* Source(const Asset<AudioClip>& clip) {
        auto* const source = CreateObject("Source")->AddComponent<AudioSource>();
        source->SetClip(clip);
        return source;
    }
    /// Mixes the next frames and returns the left channel.
    std::vector<float> Hear(int frames) {
        std::vector<float> heard;
        // Mixes in blocks of up to 512 frames, so 1000 become 512 and 488. The 1 is a placeholder:
        // the body sets `block` before it is first subtracted.
        for (int left = frames, block = 1; left > 0; left -= block) {
            block = std::min(left, 512);
            std::vector<float> stereo(size_t(block) * 2);
            AudioMixer::Mix(stereo.data(), block);
            for (int i = 0; i < block; ++i) heard.push_back(stereo[size_t(i) * 2]);
        }
        return heard;
    }

    // Must stand before `engine`, whose settings read it. The process id keeps test processes that
    // run side by side out of each other's files.
    const std::string _folder = testing::TempDir() + "audio-" + std::to_string(getpid());
    TestEngine engine{{.dataFolder = _folder}};
};

// The largest jump between neighbouring samples, used as the measure of a click. Fewer than two
// samples give 0.
float LargestStep(const std::vector<float>& heard) {
    float largest = 0;
    for (size_t i = 1; i < heard.size(); ++i) largest = std::max(largest, std::abs(heard[i] - heard[i - 1]));
    return largest;
}

}  // namespace

TEST_F(Audio, BarsFollowEachOtherWithoutGapOrOverlap) {
    const auto level = [](int) { return 0.25f; };
    // Lengths that are no multiple of the block size put the joints inside blocks. With the same
    // constant level in both clips, a gap shows as 0 and an overlap as some other level.
    const auto first = Clip("first", 24007, level), second = Clip("second", 9001, level);
    AudioSource* const sources[] = {Source(first), Source(second)};
    engine.Step();
    // Rounded to a whole frame, so that the expected silence is exactly 1234 frames long.
    const int64_t begin = std::llround(AudioClock::Now() * AudioMixer::Rate) + 1234;
    double next = double(begin) / AudioMixer::Rate;
    for (AudioSource* source : sources) {
        source->PlayAt(next);
        next += source->Clip()->Length();
    }
    // Books the source a second time while its first start is still ahead; both have to be kept.
    sources[0]->PlayAt(next);  // this source has not played before
    const std::vector<float> heard = Hear(1234 + 24007 + 9001 + 24007 + 100);
    for (int i = 0; i < int(heard.size()); ++i) {
        const bool isInside = i >= 1234 && i < 1234 + 24007 + 9001 + 24007;
        ASSERT_EQ(heard[size_t(i)], isInside ? 0.25f : 0) << i;
    }
}

TEST_F(Audio, LoopsHaveNoSeam) {
    AudioSource* const source = Source(Clip("loop", 3000, Ramp));
    source->SetLoop(true);
    source->Play();
    // Two passes of 3000 and 1000 frames of the third. As 3000 is a multiple of the ramp's 1000,
    // Ramp(i) holds across the seams.
    std::vector<float> heard = Hear(7000);
    for (int i = 0; i < 7000; ++i) ASSERT_NEAR(heard[size_t(i)], Ramp(i), 1e-4) << i;
    source->SetLoop(false);  // the pass that has begun is the last
    heard = Hear(3000);
    // The third pass ends with frame 8999. 7000 frames were heard before, so that is index 1999
    // here.
    EXPECT_NEAR(heard[1999], Ramp(8999), 1e-4);
    EXPECT_EQ(heard[2000], 0);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Audio, ChangesMakeNoClick) {
    const auto level = [](int) { return 0.5f; };
    AudioSource* const source = Source(Clip("level", 48000, level));
    // The changes build on each other in this order: "unmute" needs the mute before it, and
    // "restart" the stop.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"volume", [&] { source->SetVolume(0.1f); }}, {"mute", [&] { source->SetMute(true); }},
        {"unmute", [&] { source->SetMute(false); }},  {"stop", [&] { source->Stop(); }},
        {"restart", [&] { source->Play(); }},         {"disable", [&] { source->SetEnabled(false); }},
    };
    source->Play();
    Hear(10);
    for (auto& [what, change] : changes) {
        SCOPED_TRACE(what);
        const float before = Hear(1)[0];
        change();
        std::vector<float> heard = Hear(1000);
        // Puts the last sample before the change in front, or a jump right at the change would go
        // unnoticed.
        heard.insert(heard.begin(), before);
        // Going from 0.5 to silence in steps below 0.003 takes at least 167 frames, well within
        // the 1000 heard. A restart is let off, as it may begin at the clip's full level.
        if (what != std::string_view("restart")) EXPECT_LT(LargestStep(heard), 0.003f);
    }
    EXPECT_EQ(Hear(1)[0], 0);
}

TEST_F(Audio, OneShotsOverlapWithoutBeingClipped) {
    const auto clip = Clip("shot", 48000, [](int i) { return 0.5f * std::sin(float(i) * 0.05f); });
    AudioSource* const source = Source(clip);
    source->SetMute(true);  // leaves one-shots alone
    // Eight copies at half volume of a sine of 0.5 would add up to 2, far above full scale.
    for (int i = 0; i < 8; ++i) source->PlayOneShot(clip, 0.5f);
    Hear(100);
    const std::vector<float> heard = Hear(10000);
    const auto [low, high] = std::minmax_element(heard.begin(), heard.end());
    EXPECT_GT(*high, 0.8f);
    EXPECT_LT(*high, 1.001f);
    EXPECT_GT(*low, -1.001f);
    // A sine of height 1 moves by at most 0.05 a frame here, so 0.06 leaves room for the wave
    // itself but hardly for a jump.
    EXPECT_LT(LargestStep(heard), 0.06f);
    EXPECT_FALSE(source->IsPlaying());
    // The clip is 48000 frames long and about a fifth of it has played, so the silence below can
    // only come from Stop(), which ends one-shots too.
    source->Stop();
    Hear(500);
    EXPECT_EQ(Hear(1)[0], 0);
}

TEST_F(Audio, CopiesOfASoundDontPileUp) {
    const auto shot = Clip("shot", 9000, [](int) { return 0.1f; });
    AudioSource* const source = Source(shot);
    // Returns the level at frame 500, then stops and plays out 1000 frames so that one measurement
    // doesn't reach into the next.
    const auto loudness = [&](int copies) {
        for (int i = 0; i < copies; ++i) source->PlayOneShot(shot, 1);
        const float heard = Hear(500).back();
        source->Stop();
        Hear(1000);
        return heard;
    };
    const float one = loudness(1);
    EXPECT_GT(loudness(2), one * 1.5f);
    // Simply added, nine copies would be nine times as loud.
    EXPECT_LT(loudness(9), one * 5.5f);
    EXPECT_NEAR(loudness(1), one, 1e-4);  // once the others are over

    // Two waves that run side by side, a fraction of their length apart.
    const auto wave = [](int i) { return 0.2f * std::sin(float(i) * 2 * Pi / 3000); };
    const auto loop = Clip("wave", 3000, wave);
    for (AudioSource* copy : {Source(loop), Source(loop)}) {
        copy->SetLoop(true);
        copy->Play();
    }
    // Leaves out the first pass. The next 3000 frames are one whole period and so hold the peak,
    // which would be 0.4 if the two were simply added.
    Hear(3000);
    const std::vector<float> heard = Hear(3000);
    EXPECT_LT(*std::ranges::max_element(heard), 0.3f);
    EXPECT_LT(LargestStep(heard), 0.002f);
}

TEST_F(Audio, LongOggFilesAreDecodedWhileTheyPlay) {
    constexpr int rate = 8000, frames = 9 * rate;  // differs from the mixer's rate
    // 100 Hz fits 900 whole periods into the 9 seconds, so the tone runs on smoothly over the
    // loop's seam and one formula covers the 10 seconds heard below.
    const auto tone = [](double seconds) { return float(0.5 * std::sin(seconds * 2 * Pi * 100)); };
    SoundFiles::WriteOgg(_folder + "/Audio/music.ogg", rate, frames, [&](int i) { return tone(double(i) / rate); });
    const auto clip = Load<AudioClip>("Audio/music");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Length(), 9);
    clip->LoadSamples();
    AudioSource* const source = Source(clip);
    source->SetLoop(true);
    source->Play();
    const std::vector<float> heard = Hear(AudioMixer::Rate * 10);
    for (size_t i = 0; i < heard.size(); ++i) ASSERT_NEAR(heard[i], tone(double(i) / AudioMixer::Rate), 0.05) << i;
}

TEST_F(Audio, WavFilesOfAllUsualKinds) {
    struct Case {
        int format, bits;
        std::string samples;
    };  // 0.5, then -0.5
    // The lengths are given because a string made from a plain literal would end at its first zero
    // byte.
    const Case cases[] = {
        {1, 8, "\xC0\x40"},
        {1, 24, std::string("\0\0\x40\0\0\xC0", 6)},
        {1, 32, std::string("\0\0\0\x40\0\0\0\xC0", 8)},
        {3, 32, std::string("\0\0\0\x3F\0\0\0\xBF", 8)},
    };
    for (int i = 0; auto& [format, bits, samples] : cases) {
        const std::string name = "Audio/kind" + std::to_string(i++);
        SoundFiles::WriteWav(_folder + "/" + name + ".wav", AudioMixer::Rate, format, bits, samples);
        const auto clip = Load<AudioClip>(name);
        ASSERT_TRUE(clip) << format << " " << bits;
        clip->LoadSamples();
        Source(clip)->Play();
        const std::vector<float> heard = Hear(3);
        EXPECT_NEAR(heard[0], 0.5, 1e-4);
        EXPECT_NEAR(heard[1], -0.5, 1e-4);
        EXPECT_EQ(heard[2], 0);
    }
}

TEST_F(Audio, WithoutADeviceTheFramesMoveTheClock) {
    AudioSource* const source = Source(Clip("short", 24000, Ramp));  // half a second
    source->Play();
    // Half a second is 30 frames: the source still plays after 29 and ends with the next.
    engine.Step(29);
    EXPECT_TRUE(source->IsPlaying());
    engine.Step();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_DOUBLE_EQ(AudioClock::Now(), 0.5);
    engine.Pause(true);
    // Paused steps leave the clock alone: 0.5 + 2 = 2.5 afterwards.
    engine.Step(10);
    engine.Pause(false);
    engine.StepUneven(2);  // a long frame
    EXPECT_DOUBLE_EQ(AudioClock::Now(), 2.5);

    source->PlayAt(AudioClock::Now() + 1);
    // The start lies 1 s ahead, so after 1.25 s a quarter of a second of the half has played.
    engine.StepSeconds(1.25f);
    EXPECT_TRUE(source->IsPlaying());
    source->Object()->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_TRUE(engine.Log().empty());
    // Three calls that can't make a sound: playing on an inactive object, playing without a clip,
    // and a one-shot of nothing.
    source->Play();
    source->Object()->SetActive(true);
    source->SetClip(nullptr);
    source->Play();
    source->PlayOneShot(nullptr);
    EXPECT_EQ(engine.Log().size(), 3u);  // a warning each
}

TEST_F(Audio, ADeviceThatReturnsFindsSoundsWhereTheClockIs) {
    AudioSource* const source = Source(Clip("long", 24000, Ramp));
    source->Play();
    Hear(100);
    engine.Step();  // 800 frames without a device
    // 100 frames were mixed and 800 passed unheard, so the sound goes on at frame 900 and its last
    // frame, 23999, comes at index 23099.
    const std::vector<float> heard = Hear(24000);
    EXPECT_NEAR(heard[0], Ramp(900), 1e-4);
    EXPECT_NEAR(heard[24000 - 900 - 1], Ramp(23999), 1e-4);
}

TEST_F(Audio, BrokenFilesAreReportedOnce) {
    std::string ogg;
    SoundFiles::WriteOgg(_folder + "/Audio/whole.ogg", 48000, 9000, Ramp);
    ogg = *Files::Read(_folder + "/Audio/whole.ogg");
    const std::pair<const char*, std::string> files[] = {
        {"text.ogg", "no sound"},
        {"empty.wav", ""},
        {"riff.wav", "RIFF\xFF\xFF\xFF\xFFWAVEfmt "},
        {"cut.ogg", ogg.substr(0, 40)},
    };
    for (auto& [name, content] : files) {
        Files::Write(_folder + "/Audio/" + name, content);
        // Cuts off the four characters of the extension, as assets are loaded without it.
        const std::string path = "Audio/" + std::string(name, std::strlen(name) - 4);
        // The first Load fails, so the second is really called; the log must still grow by just
        // one line per file.
        EXPECT_FALSE(Load<AudioClip>(path) || Load<AudioClip>(path)) << name;
    }
    EXPECT_EQ(engine.Log().size(), std::size(files));
    // A file that doesn't exist gives an empty clip and no error in the log.
    EXPECT_FALSE(Load<AudioClip>("Audio/missing"));
    EXPECT_EQ(engine.Log().size(), std::size(files));

    // Damage further on: it plays, silent where nothing can be read.
    std::fill(ogg.end() - 500, ogg.end(), 'x');
    Files::Write(_folder + "/Audio/damaged.ogg", ogg);
    const auto clip = Load<AudioClip>("Audio/damaged");
    clip->LoadSamples();
    Source(clip)->Play();
    Hear(9000);
}

TEST_F(Audio, AClipThatIsStillBeingDecodedStartsLateButWhole) {
    // Shifted by one frame so that no sample is 0, which lets the loop below take the first sound
    // heard for the start of the clip.
    SoundFiles::WriteWav(_folder + "/Audio/late.wav", AudioMixer::Rate, 900, [](int frame) { return Ramp(frame + 1); });
    AudioDecoder::Start();
    Source(Load<AudioClip>("Audio/late"))->Play();
    // Begins with one silent sample because the loop looks at back() before it has heard anything.
    std::vector<float> heard{0};
    for (const Stopwatch watch; heard.back() == 0 && watch.Seconds() < 20;) heard = Hear(100);
    // The sound begins with the first frame of a block of 100, so 800 more frames reach the last
    // of its 900.
    EXPECT_NEAR(heard.front(), Ramp(1), 1e-4);
    EXPECT_NEAR(Hear(800).back(), Ramp(900), 1e-4);
}
