#include "level/ui/bottom/GamePlayPrelevelBoosterButton.h"

#include "app/time/TimeService.h"
#include "app/ui/touch/ActionButton.h"
#include "board/StateService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "data/inventory/InventoryService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Text.h"
#include "level/ui/bottom/BoosterIcon.h"

REGISTER_COMPONENT(GamePlayPrelevelBoosterButton);

void GamePlayPrelevelBoosterButton::Describe(Description<GamePlayPrelevelBoosterButton>& d) {
    FIELDS(ActionButton, IconContainer, AmountIcon, BuyIcon, InfoRibbon, AmountText, InfoRibbonText, Animator,
           AppearParticle);
}

void GamePlayPrelevelBoosterButton::Initialize(InventoryType inventoryType, std::function<void()> onClick) {
    _inventoryType = inventoryType;
    for (RendererBase* const renderer : Object()->GetComponentsBelow<RendererBase>(Inactive::Include))
        _renderers.emplace_back(renderer);
    ActionButton->AssignAction(std::move(onClick));
    ActionButton->AssignLockCheck([this] {
        const StateService* const state = StateService::Find();
        return IsCountingDown() || !state || state->InputLock.IsLocked() || state->LogicLock.IsLocked();
    });
    UpdateAmountText();
}

void GamePlayPrelevelBoosterButton::EnableButton(bool enable) { ActionButton->SetActive(enable); }

void GamePlayPrelevelBoosterButton::SetSortingOrderOffset(int offset) {
    for (const Ref<RendererBase>& renderer : _renderers) renderer->ShiftOrder(offset);
}
void GamePlayPrelevelBoosterButton::SetSortingLayerId(int layerId) {
    for (const Ref<RendererBase>& renderer : _renderers) renderer->SetLayerId(layerId);
}

// ---- what it shows ----

void GamePlayPrelevelBoosterButton::UpdateAmountText() {
    const int amount = InventoryService::Instance().GetItemAmount(_inventoryType);
    AmountText->SetText(std::to_string(amount));
    AmountIcon->SetActive(amount > 0);
    BuyIcon->SetActive(amount < 1);
    InfoRibbon->SetActive(false);
    MakeRoomForRibbon(*IconContainer, false);
}

void GamePlayPrelevelBoosterButton::ShowRibbon(const std::string& text) {
    InfoRibbonText->SetText(text);
    AmountIcon->SetActive(false);
    BuyIcon->SetActive(false);
    InfoRibbon->SetActive(true);
    MakeRoomForRibbon(*IconContainer, true);
}

void GamePlayPrelevelBoosterButton::UpdateUnlimitedAmountText() {
    const auto owned = InventoryService::Instance().GetItemData(_inventoryType);
    if (owned && owned->IsUnlimited()) return ShowRibbon(owned->ToString());
    UpdateAmountText();
    _secondPassed.End();
}

void GamePlayPrelevelBoosterButton::CheckUnlimitedStatus() {
    _secondPassed = TimeService::Instance().OnSecondPass.Subscribe(WhileAlive([this] { UpdateUnlimitedAmountText(); }));
    UpdateUnlimitedAmountText();
}

void GamePlayPrelevelBoosterButton::DeregisterFromTimer(bool playDisappearSequence) {
    if (!IsCountingDown()) return;
    _secondPassed.End();
    if (!playDisappearSequence) return;
    // Return to the rest pose however the animation ends.
    const auto rest = WhileAlive([this] { Animator->Play("Idle"); });
    ScopeManager::LevelSessionScope()->CreateTask(PlayRibbonDisappearSequence(this), true, rest, rest);
}

Routine GamePlayPrelevelBoosterButton::PlayRibbonDisappearSequence(Ref<GamePlayPrelevelBoosterButton> self) {
    self->Animator->Play("RibbonDisappear");
    co_await Seconds(0.2f);
    if (self) self->AppearParticle->Play();
    co_await Seconds(2.0f / 15);
    if (self) self->UpdateAmountText();
}

// ---- tutorial ----

void GamePlayPrelevelBoosterButton::SetButtonFree() {
    ShowRibbon("Free");
    SpecialItemBoosterService::Instance().AddFreePrelevelBoosterType(_inventoryType);
}
void GamePlayPrelevelBoosterButton::SetButtonDefault() {
    UpdateUnlimitedAmountText();
    if (SpecialItemBoosterService* const boosters = SpecialItemBoosterService::Find())
        boosters->RemoveFreePrelevelBoosterType(_inventoryType);
}
