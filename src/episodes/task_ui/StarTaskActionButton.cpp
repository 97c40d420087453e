#include "episodes/task_ui/StarTaskActionButton.h"

#include "app/UserFlow.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "engine/input/Input.h"
#include "episodes/HomeAccess.h"
#include "episodes/dialogs/NotEnoughStarDialog.h"
#include "episodes/task_ui/MapClaim.h"
#include "episodes/task_ui/StarTaskAnimation.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneUI.h"
#include "home/OuterClickListener.h"
#include "home/pages/Pages.h"
#include "level/ui/PanelSorting.h"

REGISTER_COMPONENT(StarTaskActionButton);

static constexpr float ToggleOpenMaxDuration = 0.45f, ToggleCloseMaxDuration = 0.35f, ToggledOnSize = 3.25f;
static constexpr float ButtonDefaultSizeX = 1.45f, ButtonInfoActivatedSizeX = 4.1f, ButtonInfoActivatedOffsetX = 1.32f;
static constexpr float StateChangeDuration = 0.5f, NextButtonDelay = 2.65f;
static constexpr Sorting SelectedSorting{SortingLayerUtils::UiLayerId, 900},
    HiddenSorting{SortingLayerUtils::BackgroundLayerId, 100}, TutorialSorting{SortingLayerUtils::TutorialLayerId, 1};

static float GetDefaultScale() { return CameraService::Instance().Ratio == AspectRatio::Ratio9x16 ? 1.2f : 1; }
static void PlaySound(AudioTag tag) { AudioService::Instance().Play(tag); }

void StarTaskActionButton::Describe(Description<StarTaskActionButton>& d) {
    FIELDS(ActionButton, _buttonCollider, _enabledContainer, _disabledContainer, _taskInfoContainer, _taskInfoMask,
           _taskInfoRelativeContainer, _activeStarCountText, _disabledStarCountText, _taskInfoText, _taskInfoBackground,
           _buttonAnimator);
}

void StarTaskActionButton::Initialize(const StarActionData& task, int setIndex, bool updateState) {
    _starActionData = &task;
    _setIndex = setIndex;
    _activeStarCountText->SetText(std::to_string(task.StarAmount));
    _disabledStarCountText->SetText(std::to_string(task.StarAmount));
    _taskInfoText->SetText(task.Text);
    ActionButton->AssignAction(UserFlowAction::TaskSceneButton, [this] { OnButtonClick(); });
    ActionButton->AssignLockCheck([this] { return IsInputLocked(); });
    SetSorting(DefaultSorting());
    _enabledContainer->SetActive(false);
    _disabledContainer->SetActive(false);
    _taskInfoContainer->SetActive(false);
    if (updateState) UpdateState(0);
    Object()->SetLocalScale(GetDefaultScale());
}

// ---- state ----

void StarTaskActionButton::UpdateState(float stateChangeDelay) {
    if (_state == State::PlayingClaimSequence) return;
    const bool isAffordable = StarTaskService::Instance().GetCurrentStarAmount() >= _starActionData->StarAmount;
    const State state = _starActionData->State() != StarActionState::Available ? State::NotAvailable
                        : isAffordable                                         ? State::Available
                                                                               : State::RequireMoreStars;
    if (std::exchange(_state, state) == state) return ApplyLook();

    ActionButton->Enabled = false;  // what shrinks away no longer shows what a tap would do
    _buttonSequence.Kill();
    _buttonSequence = Sequence(this);
    _buttonSequence.AppendInterval(std::max(0.0f, stateChangeDelay));
    _buttonSequence.Append(ScaleTo(this, 0.0f, StateChangeDuration).SetEase(Ease::InBack));
    _buttonSequence.AppendCallback([this] {
        ApplyLook();
        const bool isStartUp = SceneManager::Instance().PreviousSceneEnum == SceneManager::SceneEnum::Splash;
        if (_state != State::NotAvailable && !isStartUp) PlaySound(AudioTag::Star_Task_Button_Appear);
    });
    _buttonSequence.Append(ScaleTo(this, GetDefaultScale(), StateChangeDuration).SetEase(Ease::OutBack));
}

void StarTaskActionButton::ApplyLook() {
    const bool isShown = _state != State::NotAvailable;
    ActionButton->Enabled = isShown;
    Object()->SetActive(isShown);
    _enabledContainer->SetActive(_state == State::Available);
    _disabledContainer->SetActive(_state == State::RequireMoreStars);
    if (_state == State::RequireMoreStars) _taskInfoContainer->SetActive(false);
}

void StarTaskActionButton::SetNotAvailable() {
    _buttonSequence.Kill();
    _state = State::NotAvailable;
    ApplyLook();
}

// ---- sorting ----

Sorting StarTaskActionButton::DefaultSorting() const {
    return {SortingLayerUtils::UiLayerId, _starActionData->ActionId * 10 + 100};
}

void StarTaskActionButton::SetSorting(Sorting sorting) {
    if (_tutorialMode) return;
    PanelSorting::Lift(*Object(), sorting.LayerId, sorting.Order - _sorting.Order);
    _sorting = sorting;
}

void StarTaskActionButton::SetVisibility(bool visible) { SetSorting(visible ? DefaultSorting() : HiddenSorting); }

::ActionButton* StarTaskActionButton::EnableTutorialMode(bool enable) {
    _tutorialMode = false;
    SetSorting(enable ? TutorialSorting : DefaultSorting());
    _tutorialMode = enable;
    return ActionButton.Get();
}

// ---- taps ----

/// The next task can be bought while the stars and the reveal of the previous one are still playing.
bool StarTaskActionButton::IsInputLocked() const {
    if (_tutorialMode) return false;  // flow tasks hold the lock until the tutorial has ended
    if (_sorting == HiddenSorting) return true;
    // The player is turning to another page. An open title would take away the page bar, and with it the way back.
    if (MainSceneUI::Instance().Pages->CurrentPageIndex != Pages::EpisodePageIndex) return true;
    if (_state == State::Available && StarTaskButtonService::Instance().ActiveTaskCounter.IsLocked()) return false;
    return MainSceneStateService::Instance().EpisodeActionLock.IsLocked();
}

void StarTaskActionButton::OnButtonClick() {
    if (_state == State::RequireMoreStars) {
        OpenDialog<NotEnoughStarDialog>(false);
    } else if (_state != State::Available) {
        LogManager::LogError(LogTag::Episode, Format("Unexpected button state on click! State: {0}", int(_state)));
    } else if (StarTaskService::Instance().GetCurrentStarAmount() < _starActionData->StarAmount) {
        LogManager::LogError(LogTag::DidaRuvu, "There are not enough stars for this task!");
    } else if (_openInfo.IsHeld()) {
        Claim();
    } else {
        OpenInfoText();
        _buttonAnimator->Play("Click");
    }
}

void StarTaskActionButton::Claim() {
    if (!StarTaskService::Instance().ClaimTask(_starActionData->ActionId, "map")) return OnOuterClick();
    CloseInfoText();
    _state = State::PlayingClaimSequence;
    ActionButton->Enabled = false;
    MapClaim::Play(*_starActionData, *this);
    StarTaskButtonService::Instance().UpdateButtons(_setIndex, NextButtonDelay, 0);
}

void StarTaskActionButton::OnOuterClick() {
    CloseInfoText();
    // A claim that is still playing needs the bar, and hides it itself.
    if (!MapClaim::IsSilent(*_starActionData) && !StarTaskButtonService::Instance().StarSequenceCounter.IsLocked())
        Home::GetPanels().PlayHideEpisodeProgressPanelAnimation(true);
    _buttonAnimator->Play("ClickOutside");
}

// ---- the info bar ----

/// Towards the middle of the screen. The first task's bar avoids Orvo, if there is room on the other side.
float StarTaskActionButton::ChooseInfoDirection() const {
    const float x = Object()->Position().x, inwards = x > 0 ? -1 : 1;
    const bool isFirstTask = _starActionData->EpisodeId == 1 && _starActionData->ActionId == 1;
    const float reach = std::abs(x) + ToggledOnSize * Object()->Parent()->Scale().x * GetDefaultScale();
    return isFirstTask && reach < CameraService::Instance().ScreenWidth / 2 ? -inwards : inwards;
}

void StarTaskActionButton::OpenInfoText() {
    _openInfo = StarTaskButtonService::Instance().TaskInfoCounter.Hold();
    _taskInfoContainer->SetActive(true);
    _taskInfoDirection = ChooseInfoDirection();
    // The bar is drawn for the left; its text is mirrored back.
    _taskInfoRelativeContainer->SetLocalScale({-_taskInfoDirection, 1});
    _taskInfoText->Object()->SetLocalScale({-_taskInfoDirection, 1});
    _buttonCollider->SetOffset({_taskInfoDirection * ButtonInfoActivatedOffsetX, 0});
    _buttonCollider->SetSize({ButtonInfoActivatedSizeX, _buttonCollider->Size().y});
    ResizeInfoText(ToggledOnSize, ToggleOpenMaxDuration).SetEase(Ease::OutBack);

    Panels& panels = Home::GetPanels();
    if (!MapClaim::IsSilent(*_starActionData)) panels.PlayShowEpisodeProgressPanelAnimation();
    panels.OuterClickListener->ListenOuterClick(WhileAlive([this] { OnOuterClick(); }), SelectedSorting);
    SetSorting(SelectedSorting);
    PlaySound(AudioTag::Star_Task_Button_Info_Open);
}

void StarTaskActionButton::CloseInfoText() {
    _openInfo.Release();
    Home::GetPanels().OuterClickListener->StopListening();
    _buttonCollider->SetOffset({});
    _buttonCollider->SetSize({ButtonDefaultSizeX, _buttonCollider->Size().y});
    ResizeInfoText(0, ToggleCloseMaxDuration).SetEase(Ease::InBack).OnComplete([this] {
        if (_sorting != HiddenSorting) SetSorting(DefaultSorting());
        _taskInfoContainer->SetActive(false);
    });
    PlaySound(AudioTag::Star_Task_Button_Info_Close);
}

Tween StarTaskActionButton::ResizeInfoText(float width, float longestDuration) {
    constexpr float maskMargin = 0.35f;
    const auto setWidth = [this](float value) {
        _taskInfoBackground->SetSize({value, _taskInfoBackground->Size().y});
        _taskInfoMask->SetLocalScale({std::max(0.0f, value - maskMargin), 1});
        _taskInfoRelativeContainer->SetLocalPosition(Vec3(value / 2 * _taskInfoDirection, 0, 0));
    };
    const float current = _taskInfoBackground->Size().x;
    setWidth(current);
    _taskInfoSequence.Kill();
    _taskInfoSequence =
        TweenValue(current, width, std::abs(width - current) / ToggledOnSize * longestDuration, setWidth, this);
    return _taskInfoSequence;
}

// ---- paying ----

void StarTaskActionButton::PlayStarAnimation(std::function<void()> onComplete) {
    constexpr float flight = StarTaskAnimation::CollectDuration, vanishDelay = 1.7f;
    const float scale = GetDefaultScale();
    _buttonSequence.Kill();
    Object()->SetLocalScale(scale);  // it may have been tapped while it grew
    _buttonSequence = Sequence(this);
    for (int i = 0; i < _starActionData->StarAmount; ++i) {
        const float step = std::max(0.1f, 0.2f - 0.01f * float(i)), time = step * float(i), half = step / 2;
        const bool isLast = i + 1 == _starActionData->StarAmount;
        StarTaskAnimation::Throw(_buttonSequence, time, half, ActionButton->Object(), isLast ? onComplete : nullptr);
        if (isLast) {
            _buttonSequence.InsertCallback(time + flight, [this] { _buttonAnimator->Play("Complete"); });
            _buttonSequence.InsertCallback(time + 0.9f, [] { PlaySound(AudioTag::Star_Task_Button_Hit_Close); });
        } else {
            _buttonSequence.Insert(time + flight, ScaleTo(this, 0.9f * scale, half));
            _buttonSequence.Insert(time + flight + half, ScaleTo(this, scale, half));
        }
    }
    _buttonSequence.AppendInterval(vanishDelay);
    _buttonSequence.OnComplete([this] { Object()->SetActive(false); });
}
