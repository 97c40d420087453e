#include "level/ui/top/AbstractTopPanelController.h"

#include "app/camera/CameraService.h"
#include "app/platform/Constants.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "items/effects/ShakeAnimation.h"
#include "level/ui/PanelSorting.h"
#include "level/ui/top/CoinDisplay.h"
#include "level/ui/top/GoalDisplay.h"
#include "protocol/level/GoalData.pb.h"

static constexpr float GoalDisplayOffsetX = 1.2f, GoalDisplayOffsetY = 0.9f;
static constexpr Vec2 GoalDisplayMiddle(0.04f, -0.03f);  // centre of an icon together with its overhanging number
static constexpr float OrvoScale = 0.86f, OrvoOffsetY = 0.031f;
static constexpr float HideDuration = 0.6f;

void AbstractTopPanelController::Describe(Description<AbstractTopPanelController>& d) {
    FIELDS(GoalDisplayContainer, GoalPanelContainer, MoveText, ShakeAnimation);
    FIELD(OrvoBeaver).Optional();
    FIELD(OrvoCircles).Optional();
}

void AbstractTopPanelController::Initialize() {
    AnchorToTop();
    InitializeCharacterAnimation();
    InitializeMoveDisplay();
}

/// Returns the distance from the safe area's edge to the panel's edge.
static float OffsetFromTop(const CameraService& camera) {
    constexpr float AndroidOffset = 0.534f, AndroidSafeOffset = 0.401f;
    if (Constants::IsAndroid) return camera.IsTopSafeAreaExist() ? AndroidSafeOffset : AndroidOffset;
    switch (camera.Ratio) {
        case AspectRatio::Ratio3x4: return 0.645f;
        case AspectRatio::Ratio9x16: return 0.500445f;
        case AspectRatio::Ratio9x21:  // the small offset counts on a notch to keep the panel from the edge
            return camera.IsTopSafeAreaExist() ? 0.031f : AndroidOffset;
        default: return 0.5f;
    }
}

void AbstractTopPanelController::AnchorToTop() {
    const CameraService& camera = CameraService::Instance();
    const float scale = camera.GetCameraScale();
    const float y = camera.GetTopPosition(true) - (OffsetFromTop(camera) + scale * PanelSize * 0.5f);
    Object()->SetLocalScale(scale);
    Object()->SetPosition(Vec3(0, y, 0));
    _fillPoint = y - PanelSize * 0.5f;
}

void AbstractTopPanelController::InitializeCharacterAnimation() {
    if (!OrvoBeaver)
        OrvoBeaver =
            Instantiate(ResourcesService::Instance().GetTemplate<SceneObject>("Characters/OrvoBeaverPrefab"), Object());
    OrvoBeaver->SetLocalScale(OrvoScale);
    OrvoBeaver->SetLocalPosition(Vec3(0, OrvoOffsetY, 0));
}

Vec3 AbstractTopPanelController::MoveTextPosition() const { return MoveText->Object()->Position(); }
void AbstractTopPanelController::SetMoveText(int moves) { MoveText->SetText(std::to_string(moves)); }

// ---- goals and coins ----

GoalDisplay* AbstractTopPanelController::InitializeGoalDisplay(const Data::Level::GoalData& goalData) {
    Ref<GoalDisplay>& display = _goalDisplayDictionary[goalData.goaltype()];
    if (!display) {
        display = CreateGoalDisplay();
        ArrangeGoalDisplays();
    }
    if (display) display->Initialize(goalData);
    return display.Get();
}

GoalDisplay* AbstractTopPanelController::CreateGoalDisplay() {
    if (!_goalDisplayGrid) _goalDisplayGrid = CreateObject("GoalDisplayGrid", GoalDisplayContainer.Get());
    return Instantiate(ResourcesService::Instance().GetTemplate<GoalDisplay>(GetGoalDisplayPath()),
                       _goalDisplayGrid.Get());
}

/// Rows of two, an odd last one in the middle of its row. The slate has room for two rows: fewer goals are larger, more
/// are smaller.
void AbstractTopPanelController::ArrangeGoalDisplays() {
    const int count = _goalDisplayGrid->ChildCount(), rows = (count + 1) / 2;
    for (int i = 0; i < count; ++i) {
        const float column = i == count - 1 && count % 2 == 1 ? 0 : float(i % 2) - 0.5f;
        _goalDisplayGrid->Child(i)->SetLocalPosition(
            Vec3(column * GoalDisplayOffsetX, (0.5f - float(i / 2)) * GoalDisplayOffsetY, 0));
    }
    const float scale = count == 1 ? 1.5f : rows == 1 ? 1.06f : 1.94f / float(rows);
    const Vec2 middle = GoalDisplayMiddle + Vec2(0, GoalDisplayOffsetY * float(2 - rows) / 2);
    _goalDisplayGrid->SetLocalScale(scale);
    _goalDisplayGrid->SetLocalPosition(-middle * scale);
}

void AbstractTopPanelController::ClearGoalDisplays() {
    for (const auto& [goalType, display] : _goalDisplayDictionary)
        if (display) Destroy(display->Object());
    _goalDisplayDictionary.clear();
}

void AbstractTopPanelController::InitializeCoinDisplay() {
    _coinDisplay = Instantiate(ResourcesService::Instance().GetTemplate<CoinDisplay>(GetCoinDisplayPath()),
                               GoalDisplayContainer.Get());
    _showingCoinDisplay = true;
}

// ---- hiding and sorting ----

void AbstractTopPanelController::PlayPanelHideAnimation() {
    MoveTweener.Kill();
    MoveTweener = MoveWorldYTo(Object(), Object()->Position().y + HideOffset(), HideDuration).SetEase(Ease::InBack);
}

void AbstractTopPanelController::ShowPanel(bool show) {
    SetSortingLayerId(show ? SortingLayerUtils::UiLayerId : SortingLayerUtils::DefaultLayerId);
}

void AbstractTopPanelController::SetSortingLayerId(int layerId) {
    PanelSorting::SetLayer(*Object(), layerId, Inactive::Include);
}
void AbstractTopPanelController::SetGoalContainerSortingLayerId(int layerId) {
    PanelSorting::SetLayer(*GoalPanelContainer, layerId, Inactive::Skip);
}
void AbstractTopPanelController::SetMoveContainerSortingLayerId(int layerId) {
    PanelSorting::SetLayer(*MoveText->Object()->Parent(), layerId, Inactive::Skip);
}

void AbstractTopPanelController::SetOrvoSorting(int layerId, int orderOffset) {
    PanelSorting::Lift(*OrvoBeaver, layerId, orderOffset);
    for (const Ref<SpriteRenderer>& circle : OrvoCircles) {
        circle->SetLayerId(layerId);
        circle->ShiftOrder(orderOffset);
    }
}
