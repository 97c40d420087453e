#include "level/dialogs/OutOfLivesDialog.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "device/ShopService.h"
#include "engine/text/Text.h"
#include "home/inbox/InboxDialog.h"
#include "home/teams/SocialService.h"
#include "level/dialogs/FreeLivesDialogs.h"

REGISTER_COMPONENT(OutOfLivesDialog);

void OutOfLivesDialog::Describe(Description<OutOfLivesDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(LifeAmountText, NextLifeTimeText, FreeLivesButton, RefillButton, InboxAmountParent, InboxAmountText,
           TitleText, PositionInLevel);
}

void OutOfLivesDialog::Initialize(ShownFromType shownFrom, std::function<bool()> onBeforeClose) {
    _shownFrom = shownFrom;
    _onBeforeClose = std::move(onBeforeClose);
    const bool isInLevel = shownFrom == ShownFromType::LevelRetry;
    if (isInLevel) RelativeContainer->SetLocalPosition(PositionInLevel);
    TitleText->SetText(isInLevel ? "Out of Lives!" : "More Lives!");
    // Only a fault at this point: later, a clock that is set back can revive unlimited lives that had run out.
    if (LifeService::Instance().State() == LifeState::Unlimited && Object()->IsActive())
        LogManager::LogError(LogTag::Life, "Out of lives dialog triggered while unlimited lives is active!");
    UpdateInboxAmountText();
    Listen(InboxService::Instance().OnCountChanged, [this] { UpdateInboxAmountText(); });
    UpdateRemainingTime();
    Listen(LifeService::Instance().OnRemainingTimeChanged, [this] { UpdateRemainingTime(); });
    FreeLivesButton->AssignAction(UserFlowAction::FreeLivesButton, [this] { OnFreeLivesClicked(); });
    RefillButton->AssignAction(UserFlowAction::RefillButton, [this] { Refill(); });
}

void OutOfLivesDialog::UpdateInboxAmountText() {
    const int count = InboxService::Instance().GetCount();
    InboxAmountParent->SetActive(count > 0);
    InboxAmountText->SetText(std::to_string(count));
}

void OutOfLivesDialog::UpdateRemainingTime() {
    const LifeService& lives = LifeService::Instance();
    if (std::exchange(_lastLifeAmount, lives.CurrentLifeAmount()) != lives.CurrentLifeAmount())
        LifeAmountText->SetText(std::to_string(lives.CurrentLifeAmount()));
    NextLifeTimeText->SetText(lives.RemainingTimeText());
}

// ---- where it was opened from ----

UserFlowState OutOfLivesDialog::FlowState() const {
    switch (_shownFrom) {
        case ShownFromType::LifePanel: return UserFlowState::OutOfLivesDialog_LifePanel;
        case ShownFromType::Prelevel: return UserFlowState::OutOfLivesDialog_Prelevel;
        case ShownFromType::LevelRetry: return UserFlowState::OutOfLivesDialog_LevelRetry;
    }
    return UserFlowState::OutOfLivesDialog;
}

::ShopTrigger OutOfLivesDialog::ShopTrigger() const {
    switch (_shownFrom) {
        case ShownFromType::Prelevel: return ::ShopTrigger::RefillPrelevel;
        case ShownFromType::LevelRetry: return ::ShopTrigger::RefillLevelRetry;
        default: return ::ShopTrigger::RefillLifePanel;
    }
}

// ---- lives for coins ----

bool OutOfLivesDialog::AreLivesNeeded() {
    const LifeService& lives = LifeService::Instance();
    return lives.CurrentLifeAmount() < LifeService::MaxLifeAmount && lives.State() != LifeState::Unlimited;
}

bool OutOfLivesDialog::TryPurchaseRefill(const std::string& triggerReason) {
    if (!AreLivesNeeded()) return false;
    LifeService& lives = LifeService::Instance();
    const int missing = LifeService::MaxLifeAmount - lives.CurrentLifeAmount();
    InventoryService& inventory = InventoryService::Instance();
    return inventory.ChangeTogether([&] {
        return InventoryChangedData::ChangeAndReport(
                   triggerReason, InventoryType::Coin, -RefillCost,
                   [&] { return inventory.TrySpendItemAmount(InventoryType::Coin, RefillCost); }) &&
               InventoryChangedData::ChangeAndReport(triggerReason, InventoryType::Life, missing, [&] {
                   lives.AddLives(missing);
                   return true;
               });
    });
}

void OutOfLivesDialog::Refill() {
    if (!AreLivesNeeded()) return Close({.animate = false});  // nothing to sell
    if (TryPurchaseRefill(InventoryChangedData::GetRefillTriggerReason(ShopTrigger()))) return OnRefilled();
    ShopService::Instance().TriggerShopDialog(ShopTrigger(), WhileAlive([this](bool isRefilled) {
                                                  if (isRefilled) OnRefilled();
                                              }));
}

void OutOfLivesDialog::OnRefilled() {
    AudioService::Instance().Play(AudioTag::UI_LifeRefill, AudioPlayMode::Frame);
    Close({.animate = false});
}

// ---- other ways out ----

void OutOfLivesDialog::OnFreeLivesClicked() {
    ShowFreeLivesDialog();
    DialogBase::Close({});  // without `_onBeforeClose`, which may start a level
}

void OutOfLivesDialog::ShowFreeLivesDialog() const {
    const bool isAtHome = ScopeManager::IsScopeActive(ServiceScopeEnum::MainSceneScope);
    if (!isAtHome || InboxService::Instance().GetCount() > 0 ||
        !SocialService::Instance().DoesSocialFeaturesAvailable())
        OpenDialog<InboxDialog>(_shownFrom);
    else if (UserService::Instance().TeamId() != 0)
        OpenDialog<FreeLivesAskLivesDialog>();
    else
        OpenDialog<FreeLivesJoinTeamDialog>();
}

void OutOfLivesDialog::OnCloseButtonPressed() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::QuitButton;
    Close({.animate = false});
}

void OutOfLivesDialog::Close(CloseOptions options) {
    if (_onBeforeClose && _onBeforeClose()) return;
    DialogBase::Close(options);
}
