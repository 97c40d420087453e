#include "home/MainSceneCurtain.h"

#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "episodes/framework/EpisodeData.h"

REGISTER_COMPONENT(MainSceneCurtain);

static constexpr int CurtainLayer = 0, BoardLayer = 1;
static constexpr StateId OpenTrigger = "open", CloseTrigger = "close";
static constexpr float ShortScreenDrop = 1.46f, TextFadeInDuration = 0.35f, TextFadeOutDuration = 0.12f;
static constexpr float ValanceTop = 10.8f;

void MainSceneCurtain::Describe(Description<MainSceneCurtain>& d) {
    FIELDS(_relativeContainer, _boardContainer, _animator, _movieNameTexts, _movieNoText, _touchText, _touchListener);
}

void MainSceneCurtain::Initialize() {
    if (CameraService::Instance().Ratio == AspectRatio::Ratio9x16)
        _relativeContainer->SetY(_relativeContainer->Position().y - ShortScreenDrop);
    // On the tallest screens, the whole curtain grows until it hangs from the upper edge again.
    _relativeContainer->SetLocalScale(std::max(1.0f, CameraService::Instance().GetTopPosition(false) / ValanceTop));
    _relativeContainer->SetActive(false);
    _boardContainer->SetActive(false);
    _touchListener->AssignLockCheck([] { return false; });
    _touchListener->Object()->SetActive(false);
}

void MainSceneCurtain::SetMovieData(int episodeId) {
    std::string title = EpisodeData::GetEpisodeTitle(episodeId);
    for (char& letter : title) letter = char(std::toupper(static_cast<unsigned char>(letter)));
    for (const Ref<Text>& text : _movieNameTexts) text->SetText(title);
    _movieNoText->SetText(Format("Movie {0}", episodeId));
}

Wait MainSceneCurtain::UntilPlayed(int layer, float share) const {
    return Until([animator = _animator, layer, share] { return animator->Current(layer).normalizedTime >= share; });
}

Routine MainSceneCurtain::PlayCloseRoutine(bool withBoard) {
    _hasBoard = withBoard;
    _boardContainer->SetActive(false);
    _relativeContainer->SetActive(true);
    _animator->ResetTrigger(OpenTrigger);
    _animator->SetTrigger(CloseTrigger);
    co_await NextFrame();  // the animator reports the new state only after its next evaluation
    co_await UntilPlayed(CurtainLayer, withBoard ? 0.35f : 0.9f);
    if (!withBoard) co_return;
    _boardContainer->SetActive(true);
    _animator->Play("Drop", BoardLayer);
    co_await NextFrame();
    co_await UntilPlayed(BoardLayer, 0.95f);
}

Routine MainSceneCurtain::PlayOpenRoutine(bool withBoard) {
    _animator->SetTrigger(OpenTrigger);
    if (withBoard) _animator->Play("Hide", BoardLayer);
    co_await NextFrame();
    co_await UntilPlayed(CurtainLayer, withBoard ? 0.9f : 0.5f);
    _relativeContainer->SetActive(false);
    _boardContainer->SetActive(false);
}

Routine MainSceneCurtain::WaitForUserInput() {
    _touchListener->AssignAction([] {});
    _touchListener->Object()->SetActive(true);
    PlayTextFadeIn();
    co_await Seconds(TextFadeInDuration);
    Signal touched;
    _touchListener->AssignAction([touched]() mutable { touched.Set(); });
    co_await touched;
    PlayTextFadeOut();
    _touchListener->Object()->SetActive(false);
}

void MainSceneCurtain::PlayTextFadeIn() {
    _textFadeTween.Kill();
    _textScaleTween.Kill();
    _touchText->SetEnabled(true);
    _touchText->SetColor({1, 1, 1, 0});
    _touchText->Object()->SetLocalScale(1.0f);
    _textFadeTween = FadeTo(_touchText, 1, TextFadeInDuration);
    _textScaleTween = ScaleTo(_touchText, 1.1f, 0.8f).SetEase(Ease::OutSine).SetLoops(Forever, Loop::Yoyo);
}

void MainSceneCurtain::PlayTextFadeOut() {
    _textScaleTween.Kill();
    _textFadeTween.Kill();
    _textFadeTween =
        FadeTo(_touchText, 0, TextFadeOutDuration).OnKill(WhileAlive([this] { _touchText->SetEnabled(false); }));
}
