#include "episodes/task_ui/NextSetCharacterController.h"

#include "app/camera/CameraService.h"
#include "app/text/TextUtils.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "app/ui/touch/ActionButton.h"
#include "episodes/HomeAccess.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"

REGISTER_COMPONENT(NextSetCharacterController);

static constexpr float CharacterViewPositionX = -1.608f, CharacterSizeX = 6.09f, CharacterSizeY = 5.08f;
static constexpr float BubbleHeight = 5.75f;  // above the character's middle
static constexpr float SlideDuration = 0.5f;
static constexpr const char* TitleTextFormat = "{0} Scene Completed";
/// `</font>` closes the material, and with it the colour inside.
static constexpr const char* TextColoringFormat =
    R"(<material="AguBlack_Blue_Outline_DarkBlue_Underlay_03"><color=#56BDFE>{0}</color></font>)";

static float HiddenX() { return -(CharacterSizeX + CameraService::Instance().ScreenWidth) / 2; }

void NextSetCharacterController::Describe(Description<NextSetCharacterController>& d) {
    FIELDS(_continueButton, _speechBubbleContainer, _characterContainer, _speechBubbleText, _titleText,
           _teleTypeTextAnimations);
}

void NextSetCharacterController::Initialize(int setIndex, const std::string& infoText,
                                            std::function<void()> onMovedToNextSet) {
    _onMovedToNextSet = std::move(onMovedToNextSet);
    UpdateTexts(setIndex, infoText);
    RepositionContainers();
    _continueButton->AssignAction([this] { OnContinue(); });
    _continueButton->AssignLockCheck([this] { return _playSequence.IsActive() || Home::UILock().IsLocked(); });
}

void NextSetCharacterController::UpdateTexts(int setIndex, const std::string& infoText) {
    const std::string ordinal = TextUtils::ConvertToOrdinalNumberFormat(setIndex + 1);
    for (size_t i = 0; i < _titleText.size(); ++i)
        _titleText[i]->SetText(Format(TitleTextFormat, i == 0 ? Format(TextColoringFormat, ordinal) : ordinal));
    _speechBubbleText->SetText(infoText);
}

void NextSetCharacterController::RepositionContainers() {
    const float y = Home::GetProgressPanel().GetSafePoint() + CharacterSizeY / 2;
    _characterContainer->SetY(y);
    _speechBubbleContainer->SetPosition(Vec3(0, y + BubbleHeight, 0));
}

void NextSetCharacterController::PlayInSequence(float delay) {
    _speechBubbleContainer->SetLocalScale(0.0f);
    _characterContainer->SetX(HiddenX());
    _playSequence.Kill();
    _playSequence = Sequence(this);
    _playSequence.AppendInterval(delay);
    _playSequence.AppendCallback([this] {
        for (const auto& text : _teleTypeTextAnimations) StartRoutine(text->Animate());
    });
    _playSequence.Append(ScaleTo(_speechBubbleContainer, 1.0f, SlideDuration).SetEase(Ease::OutBack));
    _playSequence.Join(MoveWorldXTo(_characterContainer, CharacterViewPositionX, SlideDuration).SetEase(Ease::OutBack));
}

void NextSetCharacterController::OnContinue() {
    _playSequence = Sequence(this);
    _playSequence.Append(ScaleTo(_speechBubbleContainer, 0.0f, SlideDuration).SetEase(Ease::InBack));
    _playSequence.Join(MoveWorldXTo(_characterContainer, HiddenX(), SlideDuration).SetEase(Ease::InBack));
    for (const auto& text : _teleTypeTextAnimations)
        _playSequence.Join(ScaleTo(text, 0.0f, SlideDuration).SetEase(Ease::InBack));
    _playSequence.InsertCallback(0.25f, [] { Home::GetPanels().PlayHideEpisodeProgressPanelAnimation(false); });
    _playSequence.OnComplete([this] { MoveToNextSet(); });
}

void NextSetCharacterController::MoveToNextSet() {
    EpisodeService::Instance().FadeToSet([onMoved = std::move(_onMovedToNextSet)] {
        if (onMoved) onMoved();
        Home::GetPanels().PlayShowUIAnimation(false);
        Home::GetPanels().PlayShowBottomPanelAnimation();
    });
    Destroy(Object());
}
