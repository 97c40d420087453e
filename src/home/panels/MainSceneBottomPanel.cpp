/*
 * Lays out the page bar and keeps it in step with the pages. Initialize measures the screen,
 * prepares separators and buttons, and then places everything for the episode page. PlacesFor
 * computes the layout for a page, and ChangePage applies it at once or as a slide. A drag runs
 * through StartScroll, Scroll and EndScroll; the last picks a page and hands the change to
 * MainSceneUI, which calls ChangePage here.
 */
#include "home/panels/MainSceneBottomPanel.h"

#include "app/camera/CameraService.h"
#include "engine/core/Time.h"
#include "engine/render/SpriteRenderer.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/panels/BottomPanelButton.h"
#include "home/panels/BottomPanelSeparator.h"
#include "home/teams/page/SocialPageButtonIndicatorController.h"

REGISTER_COMPONENT(MainSceneBottomPanel);

static constexpr float ActiveButtonAreaWidth = 3.12f;
static constexpr float WideScreenButtonScale = 1.1f;
static constexpr float FrameRate = 60;  // speeds are in units per frame at this rate
static constexpr float ThrowForceMultiplier = 0.6f, LeastThrowForce = 0.2f;
static constexpr float BoxHeight = 3.075f;

void MainSceneBottomPanel::Describe(Description<MainSceneBottomPanel>& d) {
    FIELDS(Background, Highlight, MoviesButton, LeaderboardButton, EpisodeButton, SocialButton, SettingsButton,
           Separators);
}

BottomPanelButton* MainSceneBottomPanel::GetButton(int index) const {
    switch (index) {
        case Pages::MoviesPageIndex: return MoviesButton.Get();
        case Pages::LeaderboardPageIndex: return LeaderboardButton.Get();
        case Pages::EpisodePageIndex: return EpisodeButton.Get();
        case Pages::SocialPageIndex: return SocialButton.Get();
        case Pages::ShopPageIndex: return SettingsButton.Get();
        // The loops over the pages use the result unchecked, so a page added to their range needs
        // a case here.
        default: return nullptr;
    }
}

void MainSceneBottomPanel::InitializePanelElements() {
    const CameraService& camera = CameraService::Instance();
    _panelWidth = camera.ScreenWidth;
    _halfPanelWidth = _panelWidth / 2;
    _bottomBarPosition = {0, camera.GetBottomPosition(false) + Background->Size().y / 2, 0};
    Object()->SetLocalPosition(_bottomBarPosition);
    Background->SetSize({_panelWidth, Background->Size().y});
    // The four narrow buttons share what the wide one leaves: a panel 10 wide gives (10 - 3.12) /
    // 4 = 1.72.
    _inactiveButtonAreaWidth = (_panelWidth - ActiveButtonAreaWidth) / 4;
    // The highlight moves against the finger. On a panel 10 wide the ratio is -0.172, so a drag of
    // -10 moves it by 1.72, one narrow area.
    _highlightPageRatio = (_panelWidth - ActiveButtonAreaWidth) / (-4 * _panelWidth);
    for (const auto& separator : Separators)
        separator->Initialize(ActiveButtonAreaWidth, _inactiveButtonAreaWidth, _halfPanelWidth);
}

void MainSceneBottomPanel::Initialize() {
    InitializePanelElements();
    const AspectRatio ratio = CameraService::Instance().Ratio;
    for (int page = Pages::MoviesPageIndex; page <= Pages::ShopPageIndex; ++page) {
        GetButton(page)->Initialize(page, _inactiveButtonAreaWidth);
        if (ratio == AspectRatio::RatioLow || ratio == AspectRatio::Ratio3x4)
            GetButton(page)->Object()->SetLocalScale(WideScreenButtonScale);
    }
    // Has to follow the setup above: PlacesFor reads the separators' positions, and EnableButton
    // uses badge positions that the button's Initialize may change.
    ChangePage(Pages::EpisodePageIndex, false);
    SocialPageButtonIndicatorController::Instance().Initialize(SocialButton.Get());
}

/// Each button lies midway between its borders, the highlight below the wide one.
std::vector<std::pair<SceneObject*, float>> MainSceneBottomPanel::PlacesFor(int currentPageIndex) const {
    std::vector<std::pair<SceneObject*, float>> places{
        {Highlight->Object(), _inactiveButtonAreaWidth * float(currentPageIndex)}};
    float left = -_halfPanelWidth;
    for (int page = Pages::MoviesPageIndex; page <= Pages::ShopPageIndex; ++page) {
        const size_t next = size_t(page - Pages::MoviesPageIndex);
        // The last button has no separator on its right, so the panel's edge is its border.
        const float right =
            next < Separators.size() ? Separators[next]->GetPosition(currentPageIndex) : _halfPanelWidth;
        if (next < Separators.size()) places.emplace_back(Separators[next]->Object(), right);
        // On a panel 10 wide with page index 1, the wide button's borders are 0.15 and 3.29. Their
        // middle is 1.72, the same x as the highlight's.
        places.emplace_back(GetButton(page)->Object(), (left + right) / 2);
        left = right;
    }
    return places;
}

void MainSceneBottomPanel::ChangePage(int currentPageIndex, bool animated) {
    for (int page = Pages::MoviesPageIndex; page <= Pages::ShopPageIndex; ++page)
        GetButton(page)->EnableButton(page == currentPageIndex, animated);
    // An old slide would go on moving the same objects and spoil the positions set below.
    _slideSequence.Kill();
    if (!animated) {
        for (const auto& [object, x] : PlacesFor(currentPageIndex))
            object->SetLocalPosition(Vec3(x, object->LocalPosition().y, 0));
        return;
    }
    _slideSequence = Sequence(this);
    // The parts run linearly from time 0 and the ease is set on the whole sequence, so buttons,
    // separators and highlight follow one curve.
    for (const auto& [object, x] : PlacesFor(currentPageIndex))
        _slideSequence.Insert(0, MoveXTo(object, x, Pages::ChangePageDuration).SetEase(Ease::Linear));
    _slideSequence.SetEase(Ease::OutExpo);
}

// ---- dragging ----

void MainSceneBottomPanel::StartScroll() { _slideSequence.Kill(KillMode::Complete); }

void MainSceneBottomPanel::Scroll(float differenceX) {
    MainSceneUI::Instance().Pages->ScrollPage(differenceX);
    // Scaling by the frame time makes the speed independent of the frame rate: 0.1 units in 1/60 s
    // is 0.1, in 1/30 s it is 0.05.
    _dragSpeed = differenceX / (Time::RealDelta() * FrameRate);
    Highlight->Object()->SetLocalX(Highlight->Object()->LocalPosition().x + _highlightPageRatio * differenceX);
}

void MainSceneBottomPanel::EndScroll(float differenceX) {
    // Scroll overwrites _dragSpeed, so the earlier speed is saved first.
    const float speedBefore = _dragSpeed;
    Scroll(differenceX);
    // In two long frames, a short swipe may only set out in the first and leave in the second: the faster one counts.
    const float faster = std::abs(speedBefore) > std::abs(_dragSpeed) ? speedBefore : _dragSpeed;
    const bool isLongFrame = Time::RealDelta() * FrameRate > 1.5f;
    // Normal frames use the mean: speeds of -0.5 and -0.3 give -0.4, and the force of -0.24 is
    // enough for a throw. Long frames, above 25 ms, take the faster speed.
    const float speed = isLongFrame ? faster : (speedBefore + _dragSpeed) / 2;
    const float force = std::clamp(speed * ThrowForceMultiplier, -1.0f, 1.0f);

    MainSceneUI& ui = MainSceneUI::Instance();
    const int current = ui.Pages->CurrentPageIndex;
    // The pages' container moves left as the index grows, hence the minus: at -1.4 pitches the
    // nearest page is 1.
    int target = int(std::nearbyint(-ui.Pages->Object()->LocalPosition().x / Pages::Pitch()));
    // A throw overrides the nearest page. A finger moving right, with positive force, goes to the
    // previous page.
    if (std::abs(force) > LeastThrowForce) target = force > 0 ? current - 1 : current + 1;
    const bool isLocked =
        MainSceneStateService::Instance().ArePagesLocked();  // a sequence has locked the pages meanwhile
    if (target != current && !isLocked) return ui.ChangePage(target, true);
    // MainSceneUI is bypassed here, so the pages and the bar each have to be sent back.
    ui.Pages->ChangePage(current, true);  // back to where it was
    ChangePage(current, true);
}

float MainSceneBottomPanel::GetSafePoint() const { return _bottomBarPosition.y + Background->Size().y / 2; }
Vec2 MainSceneBottomPanel::GetBoundingBox() const { return {Background->Size().x, BoxHeight}; }
