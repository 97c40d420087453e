#include "level/ui/bottom/InGameBoosterButton.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/ui/Sorting.h"
#include "engine/render/Sorting.h"
#include "level/ui/bottom/BoosterIcon.h"
#include "tutorials/GameTutorialService.h"

REGISTER_COMPONENT(InGameBoosterButton);

static constexpr size_t AmountBadge = 2;

void InGameBoosterButton::Describe(Description<InGameBoosterButton>& d) {
    d.Base<ActionButton>();
    FIELDS(ActiveContainer, LockIndicator, FreeIndicator, HighlightIndicator, Renderers);
}

void InGameBoosterButton::SetState(BoosterState state) {
    if (std::exchange(_tutorialMode, false)) SetSortingLayerId(SortingLayerUtils::UiLayerId);
    _state = state;
    UpdateButton();
}

void InGameBoosterButton::UpdateButton() {
    ActiveContainer->SetActive(_state != BoosterState::Locked);
    MakeRoomForRibbon(*ActiveContainer, _state == BoosterState::FreeUse);
    LockIndicator->SetActive(_state == BoosterState::Locked);
    FreeIndicator->SetActive(_state == BoosterState::FreeUse);
    HighlightIndicator->SetActive(_highlight);
    Renderers[AmountBadge]->Object()->SetActive(_state == BoosterState::Default && !_highlight);
    Enabled = _state != BoosterState::Locked;
}

void InGameBoosterButton::HighlightButton(bool highlight) {
    _highlight = highlight;
    UpdateButton();
    if (highlight && !_tutorialMode) SetSortingLayerId(SortingLayerUtils::UiLayerId);
}

void InGameBoosterButton::EnableTutorialMode() {
    _tutorialMode = true;
    SetSortingLayerId(SortingLayerUtils::TutorialLayerId);
}

void InGameBoosterButton::SetSortingLayerId(int layerId) {
    for (const Ref<RendererBase>& renderer : Renderers) renderer->SetLayerId(layerId);
}

void InGameBoosterButton::Invoke(Vec2 touchPosition) {
    const bool wasTutorialMode = _tutorialMode;
    ActionButton::Invoke(touchPosition);
    if (!wasTutorialMode) return;
    ModalBackdropService::Instance().Lock(false);
    HighlightButton(true);
    SetSortingLayerId(SortingLayerUtils::TutorialLayerId);
    Enabled = false;
    GameTutorialService::Instance().EndCurrentTutorial();
}
