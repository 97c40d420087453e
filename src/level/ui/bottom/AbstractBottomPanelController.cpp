#include "level/ui/bottom/AbstractBottomPanelController.h"

#include "app/camera/CameraService.h"
#include "app/platform/Constants.h"
#include "app/ui/Sorting.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/loading/LevelDataService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "data/inventory/InventoryService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "items/effects/ShakeAnimation.h"
#include "level/ui/PanelSorting.h"
#include "level/ui/bottom/InGameBoosterButton.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "level/ui/bottom/SettingsMenuController.h"

static constexpr float HideOffset = 3, MoveDuration = 0.5f;

static constexpr struct {
    InventoryType boosterType;
    int levelNo;
} BoosterLevels[] = {{InventoryType::Hammer, BoosterService::HammerLevel},
                     {InventoryType::AnvilAndGlove, BoosterService::AnvilAndGloveLevel},
                     {InventoryType::Dice, BoosterService::DiceLevel}};

void AbstractBottomPanelController::Describe(Description<AbstractBottomPanelController>& d) {
    FIELDS(PlaneProgressContainer, SettingsMenu, PlaneProgressBarController, ShakeAnimation, BoosterContainer,
           HammerButton, AnvilAndGloveButton, DiceButton, HammerText, AnvilAndGloveText, DiceText, HighlightParticle,
           BackgroundSpriteRenderers);
}

void AbstractBottomPanelController::Initialize() {
    AssignButtonActions();
    AnchorToBottom();
    UpdateBoosterText();
    Listen(InventoryService::OnInGameBoostersChanged, [this] { UpdateBoosterText(); });
    SettingsMenu->Initialize();
}

// ---- place ----

/// Returns the distance from the safe area's edge to the panel's edge.
static float OffsetFromBottom(AspectRatio ratio) {
    if (Constants::IsAndroid) return 0.42f;
    switch (ratio) {
        case AspectRatio::Ratio3x4: return 0.645f;
        case AspectRatio::Ratio9x16: return 0.4f;
        case AspectRatio::Ratio9x21: return 0.2f;
        default: return 0.5f;
    }
}

void AbstractBottomPanelController::AnchorToBottom() {
    const CameraService& camera = CameraService::Instance();
    const float scale = camera.GetCameraScale();
    Object()->SetLocalPosition(Vec3(0, camera.GetBottomPosition(true) + OffsetFromBottom(camera.Ratio), 0));
    Object()->SetLocalScale(scale);
    for (const Ref<SpriteRenderer>& background : BackgroundSpriteRenderers) {
        // Tiles meet in the middle, so that both ends of the screen look alike.
        const float step = background->GetDrawMode() == DrawMode::Tiled ? background->GetSprite()->Size().x * 2 : 0.1f;
        background->SetSize({std::ceil((camera.ScreenWidth / scale + 0.2f) / step) * step, background->Size().y});
    }
}

void AbstractBottomPanelController::PlayPanelHideAnimation() {
    _moveTweener.Kill();
    _moveTweener = MoveYTo(Object(), Object()->LocalPosition().y - HideOffset, MoveDuration).SetEase(Ease::OutSine);
}

void AbstractBottomPanelController::PlayPanelShowAnimation(float delay) {
    _moveTweener.Kill(KillMode::Complete);
    const float y = Object()->Position().y;
    Object()->SetY(y - HideOffset);
    _moveTweener = MoveWorldYTo(Object(), y, MoveDuration).SetEase(Ease::OutBack).SetDelay(delay);
}

// ---- parts ----

void AbstractBottomPanelController::AdjustPanels() {
    if (PlaneMachineGeneratorService::Instance().Enabled) return;
    _hasPlaneProgress = false;
    ShowPlaneProgressPanel(false);
    MoveBoosterPanelToCenter();
}

void AbstractBottomPanelController::ShowBoosterAndPlaneProgressPanels(bool show) {
    ShowPlaneProgressPanel(show);
    ShowBoosterPanel(show);
}
void AbstractBottomPanelController::HideFloor() {
    for (const Ref<SpriteRenderer>& floor : BackgroundSpriteRenderers) floor->Object()->SetActive(false);
}
void AbstractBottomPanelController::ShowSettingsButton(bool show) { SettingsMenu->Object()->SetActive(show); }

void AbstractBottomPanelController::SetSortingLayerId(int layerId) {
    for (const Ref<SpriteRenderer>& background : BackgroundSpriteRenderers) background->SetLayerId(layerId);
    for (InGameBoosterButton* const button : Buttons()) button->SetSortingLayerId(layerId);
    SettingsMenu->CloseSettingsMenu(true);  // closed later, it would put its button above the dim again
    SettingsMenu->SetSortingLayerId(layerId);
    PlaneProgressBarController->SetSortingLayerId(layerId);
}

// ---- boosters ----

std::vector<InGameBoosterButton*> AbstractBottomPanelController::Buttons() const {
    return {HammerButton.Get(), AnvilAndGloveButton.Get(), DiceButton.Get()};
}

InGameBoosterButton* AbstractBottomPanelController::Button(InventoryType boosterType) const {
    switch (boosterType) {
        case InventoryType::Hammer: return HammerButton.Get();
        case InventoryType::AnvilAndGlove: return AnvilAndGloveButton.Get();
        case InventoryType::Dice: return DiceButton.Get();
        default: return nullptr;
    }
}

void AbstractBottomPanelController::AssignButtonActions() {
    for (const auto& [boosterType, levelNo] : BoosterLevels) {
        InGameBoosterButton* const button = Button(boosterType);
        button->AssignAction([boosterType, button] {
            BoosterService& boosters = BoosterService::Instance();
            const bool wasSelected = boosters.IsBoosterSelected();
            boosters.SelectBooster(boosterType, true);
            if (boosters.IsBoosterSelected() != wasSelected) button->ChangeMeaning();  // the next tap undoes it
        });
        button->AssignLockCheck([] {
            const StateService* const state = StateService::Find();
            return ButtonBase::DefaultCheckInputIsLocked() || !state || state->InputLock.IsLocked();
        });
    }
}

std::string AbstractBottomPanelController::GetAmountText(InventoryType boosterType) {
    const int amount = InventoryService::Instance().GetItemAmount(boosterType);
    return amount < 1 ? ZeroBoosterText : std::to_string(amount);
}
void AbstractBottomPanelController::UpdateBoosterText() {
    HammerText->SetText(GetAmountText(InventoryType::Hammer));
    AnvilAndGloveText->SetText(GetAmountText(InventoryType::AnvilAndGlove));
    DiceText->SetText(GetAmountText(InventoryType::Dice));
}

void AbstractBottomPanelController::InitializeBoosterButtonStates() {
    const int current = LevelDataService::Instance().LevelNo;
    for (const auto& [boosterType, levelNo] : BoosterLevels) {
        if (current < levelNo)
            Button(boosterType)->SetState(BoosterState::Locked);
        else if (current == levelNo)
            BoosterService::Instance().SetBoosterFreeForSession(boosterType);
    }
}

void AbstractBottomPanelController::SetBoosterToFree(InventoryType boosterType, bool free) {
    if (InGameBoosterButton* const button = Button(boosterType))
        button->SetState(free ? BoosterState::FreeUse : BoosterState::Default);
}

Vec3 AbstractBottomPanelController::GetBoosterButtonPosition(InventoryType boosterType) const {
    const InGameBoosterButton* const button = Button(boosterType);
    return button ? button->Object()->Position() : Vec3();
}

void AbstractBottomPanelController::HighlightBooster(InventoryType boosterType) {
    InGameBoosterButton* const highlighted = Button(boosterType);
    if (highlighted) {
        for (InGameBoosterButton* const button : Buttons()) button->HighlightButton(button == highlighted);
        HighlightParticle->Object()->SetLocalPosition(highlighted->Object()->LocalPosition());
    }
    HighlightParticle->Play();
}

void AbstractBottomPanelController::StopBoosterHighlight() {
    for (InGameBoosterButton* const button : Buttons()) button->HighlightButton(false);
    HighlightParticle->Stop(StopMode::StopAndClear);
}

void AbstractBottomPanelController::HighlightBoosterButtonForTutorial(InventoryType boosterType) {
    if (InGameBoosterButton* const button = Button(boosterType)) button->EnableTutorialMode();
    HighlightBooster(boosterType);
    SetHighlightParticleSortingLayer(SortingLayerUtils::TutorialLayerId);
}

void AbstractBottomPanelController::EndBoosterTutorialMode(InventoryType boosterType) {
    SetBoosterToFree(boosterType, true);  // any new state ends the button's tutorial mode
    SetHighlightParticleSortingLayer(SortingLayerUtils::UiLayerId);
}

void AbstractBottomPanelController::SetHighlightParticleSortingLayer(int layerId) {
    PanelSorting::SetLayer(*HighlightParticle->Object(), layerId, Inactive::Skip);
}
