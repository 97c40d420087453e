#include "level/win/TapToSkip.h"

#include "app/camera/CameraService.h"
#include "app/input/InputService.h"
#include "app/ui/touch/ActionButton.h"
#include "board/loading/LevelDataService.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "protocol/level/LevelData.pb.h"

REGISTER_COMPONENT(TapToSkip);

static constexpr int LastLevelWithText = 100;
static constexpr float SecondsToReadText = 0.5f;
static constexpr int LowestGrid = 6, HighestGrid = 12;

void TapToSkip::Describe(Description<TapToSkip>& d) { FIELDS(TapToSkipButton, TapToSkipCollider, Text); }

void TapToSkip::Initialize(std::function<void()> tapToSkipAction) {
    const CameraService& camera = CameraService::Instance();
    TapToSkipCollider->SetSize({camera.ScreenWidth + 5, camera.ScreenHeight + 5});
    TapToSkipButton->AssignAction(std::move(tapToSkipAction));
    TapToSkipCollider->SetEnabled(false);
    DelayedCall(
        SecondsToReadText,
        [this] {
            TapToSkipCollider->SetEnabled(true);
            InputService::Instance().LastPress.reset();  // whoever still taps wants to skip
        },
        this);
}

void TapToSkip::OnStart() {
    PlaceText();
    Text->Object()->SetLocalScale(0.8f);
    _textTweener = ScaleTo(Text->Object(), 0.9f, 0.8f).SetEase(Ease::OutSine).SetLoops(Forever, Loop::Yoyo);
}

/// Places the text between the board and the bottom panel, whose gap varies.
void TapToSkip::PlaceText() {
    const LevelDataService& levels = LevelDataService::Instance();
    if (levels.LevelType != LevelType::Main || levels.LevelNo > LastLevelWithText) return Text->SetEnabled(false);

    struct Offsets {
        float for9x16, for3x4, forOthers;
    };
    static constexpr Offsets offsets[] = {{1.75f, 1.75f, 0},     {1.5f, 1.5f, 0},  {1.3f, 0.5f, 0},
                                          {1.03f, 0.5f, 0.25f},  {0.87f, 0.4f, 0}, {0.1f, 0.2f, -0.25f},
                                          {-0.05f, -0.1f, -0.5f}};
    const int height = levels.SelectedLevelData()->height();
    if (height < LowestGrid || height > HighestGrid) return;
    const Offsets& offset = offsets[height - LowestGrid];
    const AspectRatio ratio = CameraService::Instance().Ratio;
    const float y = ratio == AspectRatio::Ratio9x16  ? offset.for9x16
                    : ratio == AspectRatio::Ratio3x4 ? offset.for3x4
                                                     : offset.forOthers;
    Text->Object()->SetLocalY(Text->Object()->LocalPosition().y + y);
    if (height == 10 && ratio == AspectRatio::Ratio9x16) Text->SetFontSize(5);
}
