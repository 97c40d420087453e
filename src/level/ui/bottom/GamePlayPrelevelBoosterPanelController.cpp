#include "level/ui/bottom/GamePlayPrelevelBoosterPanelController.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "app/ui/effects/VignetteEffectBase.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "items/ItemType.h"
#include "level/GamePlayArea.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/ui/PanelSorting.h"
#include "level/ui/bottom/GamePlayPrelevelBoosterButton.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/GameTutorialService.h"

REGISTER_COMPONENT(GamePlayPrelevelBoosterPanelController);

static constexpr float PanelOffset = 5;  // how far below its place it hides
// Tall screens put the panel against their lower edge, and have room above it.
static constexpr float TallScreenLift = 0.7f, TallScreenHeadroom = 0.15f;
static constexpr float VignetteOpacity = 210.0f / 255;
static constexpr int VignetteOrder = 5;
static constexpr int TutorialOrderOffset = 100;

void GamePlayPrelevelBoosterPanelController::Describe(Description<GamePlayPrelevelBoosterPanelController>& d) {
    FIELDS(BackgroundTransform, BackgroundClickListener, BackgroundClickRenderer, RocketButton, BombButton, PlaneButton,
           ActionText);
}

std::vector<GamePlayPrelevelBoosterButton*> GamePlayPrelevelBoosterPanelController::Buttons() const {
    return {RocketButton.Get(), BombButton.Get(), PlaneButton.Get()};
}

// ---- setup ----

void GamePlayPrelevelBoosterPanelController::Initialize() {
    Anchor();
    InitializeButtons();
    InitializeVignetteEffect();
    InitializeBackgroundClickListener();
    AdjustTextPosition();
}

static int BoardHeight() {
    const auto& level = LevelDataService::Instance().SelectedLevelData();
    return level ? level->height() : 0;
}

/// Returns the distance from the safe area's edge to the panel's edge. Tall boards leave less room.
static float OffsetFromBottom(AspectRatio ratio) {
    if (Constants::IsAndroid) return 0.47f;
    switch (ratio) {
        case AspectRatio::Ratio3x4: return 0.431f;
        case AspectRatio::Ratio9x16: return BoardHeight() > 10 ? 0.112f : BoardHeight() == 10 ? 0 : 0.298f;
        case AspectRatio::Ratio9x21: return 0.09f;
        default: return 0.5f;
    }
}

void GamePlayPrelevelBoosterPanelController::Anchor() {
    const CameraService& camera = CameraService::Instance();
    if (camera.Ratio == AspectRatio::Ratio9x21) {
        const auto lift = [](SceneObject& part, float distance) { part.SetLocalY(part.LocalPosition().y + distance); };
        for (GamePlayPrelevelBoosterButton* const button : Buttons()) lift(*button->Object(), TallScreenLift);
        for (int i = 0; i < BackgroundTransform->ChildCount(); ++i) {
            SceneObject& part = *BackgroundTransform->Child(i);
            lift(part, &part == ActionText->Object() ? TallScreenLift : TallScreenLift + TallScreenHeadroom);
        }
    }
    _buttonLocalPositionY = PlaneButton->Object()->LocalPosition().y;
    Object()->SetLocalPosition(Vec3(0, camera.GetBottomPosition(true) + OffsetFromBottom(camera.Ratio), 0));
    Object()->SetLocalScale(camera.GetCameraScale());
}

void GamePlayPrelevelBoosterPanelController::InitializeButtons() {
    RocketButton->Initialize(InventoryType::Rocket, [this] { TryPopulatePrelevelBooster(InventoryType::Rocket); });
    BombButton->Initialize(InventoryType::Bomb, [this] { TryPopulatePrelevelBooster(InventoryType::Bomb); });
    PlaneButton->Initialize(InventoryType::Plane, [this] { TryPopulatePrelevelBooster(InventoryType::Plane); });
}

void GamePlayPrelevelBoosterPanelController::InitializeVignetteEffect() {
    _vignetteEffect =
        Instantiate(ResourcesService::Instance().GetTemplate<VignetteEffectBase>("UI/VignetteEffectWithShader"),
                    GamePlaySceneUI::Scope()->ScopeObject());
    if (!_vignetteEffect) return;
    _vignetteEffect->Initialize({SortingLayerUtils::BackgroundLayerId, VignetteOrder}, VignetteOpacity, false);
    _vignetteEffect->EnableTouchBlock(false);
}

void GamePlayPrelevelBoosterPanelController::InitializeBackgroundClickListener() {
    const CameraService& camera = CameraService::Instance();
    EnableBackgroundClickListener(false);
    BackgroundClickListener->AssignAction([this] { HidePanel(); });
    BackgroundClickListener->Object()->SetPosition(Vec3());
    BackgroundClickListener->Object()->SetLocalScale({camera.ScreenWidth + 5, camera.ScreenHeight + 5});
}

void GamePlayPrelevelBoosterPanelController::AdjustTextPosition() {
    if (CameraService::Instance().Ratio != AspectRatio::Ratio9x16 || BoardHeight() <= 9) return;
    ActionText->Object()->SetLocalY(BoardHeight() == 10 ? 0.38f : 0.3f);
    ActionText->SetFontSize(4);
}

// ---- open and closed ----

void GamePlayPrelevelBoosterPanelController::OnLevelStart() {
    _sequence.Kill();
    const int levelNo = LevelDataService::Instance().LevelNo;
    _isPrelevelBoosterTutorialLevel = GameTutorialService::IsPrelevelBoosterTutorialLevel(levelNo);
    const bool hasOtherLesson = GameTutorialService::IsInGameBoosterTutorialLevel(levelNo);
    const bool hasRoom = SpecialItemBoosterService::Instance().AreThereAvailableCellsForPopulate();
    Object()->SetActive(hasRoom && !hasOtherLesson);
    if (hasOtherLesson) return;
    if (!hasRoom) return SpecialItemBoosterService::Instance().PopulateLevelStartBoosters();

    ShowPanel();
    for (GamePlayPrelevelBoosterButton* const button : Buttons()) button->CheckUnlimitedStatus();
    if (const auto& bottomPanel = GamePlaySceneUI::Instance().BottomPanelController) {
        bottomPanel->ShowBoosterAndPlaneProgressPanels(false);
        bottomPanel->ShowSettingsButton(false);
    }
    _beforeValidMove = Level::Instance().Grid->GamePlayArea->OnBeforeValidMove.Subscribe([this] { HidePanel(); });
    _populationCompleted = SpecialItemBoosterService::Instance().OnBoosterPopulationCompleted.Subscribe(
        [this] { OnPrelevelBoosterPopulated(); });
}

void GamePlayPrelevelBoosterPanelController::ShowPanel() {
    _isActive = true;
    PlayPanelShowAnimation();
}

void GamePlayPrelevelBoosterPanelController::HidePanel() {
    if (!std::exchange(_isActive, false)) return;
    _beforeValidMove.End();
    _populationCompleted.End();
    EnableBackgroundClickListener(false);
    PlayPanelHideAnimation();
    if (const auto& bottomPanel = GamePlaySceneUI::Instance().BottomPanelController) {
        bottomPanel->ShowBoosterAndPlaneProgressPanels(true);
        bottomPanel->ShowSettingsButton(true);
        bottomPanel->PlayPanelShowAnimation(0.1f);
    }
}

void GamePlayPrelevelBoosterPanelController::SetTransformPositions(bool shown) {
    const float offset = shown ? 0 : PanelOffset;
    for (GamePlayPrelevelBoosterButton* const button : Buttons())
        button->Object()->SetLocalPosition(
            Vec3(button->Object()->LocalPosition().x, _buttonLocalPositionY - offset, 0));
    BackgroundTransform->SetLocalPosition(Vec3(0, -offset, 0));
}

void GamePlayPrelevelBoosterPanelController::PlayPanelShowAnimation() {
    if (_isPrelevelBoosterTutorialLevel && _vignetteEffect) _vignetteEffect->PlayFadeIn();
    Object()->SetActive(true);
    SetTransformPositions(false);

    _sequence.Kill();
    _sequence = Sequence(this);
    const auto rise = [this](SceneObject* part, float start, float overshoot, float upDuration, float backDuration,
                             Ease backEase) {
        _sequence.Insert(start, MoveBy(part, {0, PanelOffset + overshoot}, upDuration).SetEase(Ease::InOutSine));
        _sequence.Insert(start + upDuration, MoveBy(part, {0, -overshoot}, backDuration).SetEase(backEase));
    };
    constexpr float Third = 1.0f / 3;
    rise(BackgroundTransform.Get(), 0, 0.1f, 0.5f, Third / 2, Ease::InOutSine);
    rise(RocketButton->Object(), 0, 0.4f, Third, Third, Ease::OutBack);
    rise(PlaneButton->Object(), Third / 2, 0.4f, Third, Third, Ease::OutBack);
    rise(BombButton->Object(), Third, 0.4f, Third, Third, Ease::OutBack);
    _sequence.InsertCallback(1.0f / 12, [] { AudioService::Instance().Play(AudioTag::UI_Shop_Open); });

    // A retry starts without the panels' slide: a tap before the chosen boosters lie on the board would close the panel
    // and lose them.
    EnableBackgroundClickListener(false);
    if (SpecialItemBoosterService::Instance().AreLevelStartBoostersDue())
        _inputHold = StateService::Instance().InputLock.Hold();
    _sequence.InsertCallback(7.0f / 12, [this] {
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        _inputHold.Release();
        PopulateLevelStartBoosters();
    });
    _sequence.OnComplete([this] {
        if (!_tutorialMode) EnableBackgroundClickListener(true);
        SetTransformPositions(true);
    });
}

void GamePlayPrelevelBoosterPanelController::PlayPanelHideAnimation() {
    _inputHold.Release();
    if (_isPrelevelBoosterTutorialLevel && _vignetteEffect) _vignetteEffect->PlayFadeOut(false);
    AudioService::Instance().Play(AudioTag::UI_Shop_Close);
    _sequence.Kill();
    _sequence = Sequence(this);
    const auto sink = [this](SceneObject* part) {
        _sequence.Insert(0, MoveBy(part, {0, -PanelOffset}, 0.5f).SetEase(Ease::InOutSine));
    };
    sink(BackgroundTransform.Get());
    for (GamePlayPrelevelBoosterButton* const button : Buttons()) sink(button->Object());
    _sequence.OnComplete([this] {
        Object()->SetActive(false);
        SetTransformPositions(false);
    });
}

// ---- boosters ----

void GamePlayPrelevelBoosterPanelController::PopulateLevelStartBoosters() {
    if (GameTutorialService::Instance().IsThereAnyPrelevelBoosterBlockingTutorial() ||
        LightningDuelEventService::Instance().IsInPlayingState())
        return LogManager::LogInfo(LogTag::Level, "Prelevel boosters will be populated after tutorial is over");
    SpecialItemBoosterService::Instance().PopulateLevelStartBoosters();
}

void GamePlayPrelevelBoosterPanelController::TryPopulatePrelevelBooster(InventoryType inventoryType) {
    SpecialItemBoosterService& boosters = SpecialItemBoosterService::Instance();
    if (InventoryService::Instance().GetItemAmount(inventoryType) > 0 ||
        boosters.IsPrelevelBoosterFree(inventoryType)) {
        boosters.PopulateInGamePrelevelBooster(inventoryType);
        UpdateAllBoosterAmounts();
    } else {
        UserFlowStatisticsService::Instance().CurrentAction =
            UserFlowStatisticsService::GetBoosterBuyFlowAction(inventoryType);
        OpenDialog<BuyBoosterDialog>(inventoryType, WhileAlive([this] {
                                         EnableBackgroundClickListener(true);
                                         UpdateAllBoosterAmounts();
                                     }));
    }
    if (_tutorialMode && _onTryPopulate) _onTryPopulate();
}

void GamePlayPrelevelBoosterPanelController::OnPrelevelBoosterPopulated() {
    if (!SpecialItemBoosterService::Instance().AreThereAvailableCellsForPopulate()) HidePanel();
}

void GamePlayPrelevelBoosterPanelController::UpdateAllBoosterAmounts() {
    for (GamePlayPrelevelBoosterButton* const button : Buttons()) button->UpdateAmountText();
}

Vec3 GamePlayPrelevelBoosterPanelController::GetButtonPosition(int itemType) const {
    switch (itemType) {
        case ItemType::RocketItem: return RocketButton->Object()->Position();
        case ItemType::BombItem: return BombButton->Object()->Position();
        case ItemType::PlaneMachineItem: return PlaneButton->Object()->Position();
        default: throw std::invalid_argument("no pre-level booster makes an item of type " + std::to_string(itemType));
    }
}

void GamePlayPrelevelBoosterPanelController::DisableTimersForUnlimitedItems() {
    for (GamePlayPrelevelBoosterButton* const button : Buttons()) button->DeregisterFromTimer(true);
}

// ---- tutorial ----

void GamePlayPrelevelBoosterPanelController::EnableBackgroundClickListener(bool enable) {
    BackgroundClickListener->SetActive(enable);
}
void GamePlayPrelevelBoosterPanelController::EnableButtons(bool enable) {
    for (GamePlayPrelevelBoosterButton* const button : Buttons()) button->EnableButton(enable);
}
void GamePlayPrelevelBoosterPanelController::SetPlaneButtonFreeForTutorial() { PlaneButton->SetButtonFree(); }
void GamePlayPrelevelBoosterPanelController::SetPlaneButtonDefaultForTutorial() { PlaneButton->SetButtonDefault(); }

void GamePlayPrelevelBoosterPanelController::SetTutorialMode(bool enable, std::function<void()> onTryPopulate) {
    const bool changes = std::exchange(_tutorialMode, enable) != enable;
    _onTryPopulate = std::move(onTryPopulate);
    for (GamePlayPrelevelBoosterButton* const button : Buttons()) button->ActionButton->ChangeMeaning();
    PanelSorting::SetLayer(*Object(), enable ? SortingLayerUtils::TutorialLayerId : SortingLayerUtils::UiLayerId,
                           Inactive::Include);
    BackgroundClickRenderer->SetLayerId(enable ? SortingLayerUtils::UiLayerId : SortingLayerUtils::BackgroundLayerId);
    if (changes) PlaneButton->SetSortingOrderOffset(enable ? TutorialOrderOffset : -TutorialOrderOffset);
}
