#include "level/dialogs/OutOfLivesDialog.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "analytics/TessarAnalytics.h"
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
#include "engine/util/Format.h"
#include "home/inbox/InboxDialog.h"
#include "home/teams/SocialService.h"
#include "level/dialogs/FreeLivesDialogs.h"

REGISTER_COMPONENT(OutOfLivesDialog);

static constexpr float PositionY = 0.75f;
static constexpr float PositionYInLevel = -0.8f;

void OutOfLivesDialog::Describe(Description<OutOfLivesDialog>& d) {
    using O = OutOfLivesDialog;
    d.Base<DialogBase>();
    d.Field("LifeAmountText", &O::LifeAmountText);
    d.Field("NextLifeTimeText", &O::NextLifeTimeText);
    d.Field("FreeLivesButton", &O::FreeLivesButton);
    d.Field("RefillButton", &O::RefillButton);
    d.Field("QuitButton", &O::QuitButton);
    d.Field("InboxAmountParent", &O::InboxAmountParent);
    d.Field("InboxAmountText", &O::InboxAmountText);
    d.Field("TitleText", &O::TitleText);
}

void OutOfLivesDialog::Initialize(ShownFromType shownFrom, std::function<bool()> onBeforeClose) {
    _shownFrom = shownFrom;
    _onBeforeClose = std::move(onBeforeClose);
    const bool isInLevel = shownFrom == ShownFromType::LevelRetry;
    RelativeContainer->SetLocalPosition(Vec3(0, isInLevel ? PositionYInLevel : PositionY, 0));
    TitleText->SetText(isInLevel ? "Out of Lives!" : "More Lives!");
    UpdateInboxAmountText();
    UpdateRemainingTime();
    _remainingTimeChanged = LifeService::Instance().OnRemainingTimeChanged.Subscribe([this] {
        if (IsAlive()) UpdateRemainingTime();  // a second may pass in the frame in which it closes
    });
    AssignButtonActions();
}

void OutOfLivesDialog::UpdateInboxAmountText() {
    const int count = InboxService::Instance().GetCount();
    InboxAmountParent->SetActive(count > 0);
    InboxAmountText->SetText(std::to_string(count));
}

void OutOfLivesDialog::UpdateRemainingTime() {
    const LifeService& lives = LifeService::Instance();
    if (lives.State() == LifeState::Unlimited && Object()->IsActive())
        LogManager::LogError(LogTag::Life, "Out of lives dialog triggered while unlimited lives is active!");
    if (std::exchange(_lastLifeAmount, lives.CurrentLifeAmount()) != lives.CurrentLifeAmount())
        LifeAmountText->SetText(std::to_string(lives.CurrentLifeAmount()));
    NextLifeTimeText->SetText(lives.RemainingTimeText());
}

void OutOfLivesDialog::AssignButtonActions() {
    FreeLivesButton->AssignAction([this] { OnFreeLivesClicked(); });
    RefillButton->AssignAction([this] { Refill(); });
    QuitButton->AssignAction([this] { OnQuitButtonClicked(); });
    OnModalBackdropClickAction = [this] { OnQuitButtonClicked(); };
}

// ---- where it stands ----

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

std::string OutOfLivesDialog::RefillReason() const {
    switch (_shownFrom) {
        case ShownFromType::LifePanel: return "RefillLifePanel";
        case ShownFromType::Prelevel: return "RefillPrevel";  // reports know it by this name
        case ShownFromType::LevelRetry: return "RefillLevelRetry";
    }
    return "Refill";
}

void OutOfLivesDialog::UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider) {
    CoverFrame(touchBlockCollider, 9.5f, -0.1f);
}

// ---- lives for coins ----

bool OutOfLivesDialog::TryPurchaseRefill(const std::string& triggerReason) {
    LifeService& lives = LifeService::Instance();
    const int missing = LifeService::MaxLifeAmount - lives.CurrentLifeAmount();
    if (missing <= 0) return false;  // the last one has come while the player was thinking
    InventoryService& inventory = InventoryService::Instance();
    return inventory.ChangeTogether([&] {
        InventoryChangedData::CacheCurrentInventory();
        if (!inventory.TrySpendItemAmount(InventoryType::Coin, RefillCost, false)) return false;
        TessarAnalytics::InventoryChangedData(triggerReason, LevelStatistics::GetInventoryItemName(InventoryType::Coin),
                                              Format("-{0}", RefillCost));
        InventoryChangedData::CacheCurrentInventory();
        lives.AddLives(missing);
        TessarAnalytics::InventoryChangedData(triggerReason, LevelStatistics::GetInventoryItemName(InventoryType::Life),
                                              std::to_string(missing));
        return true;
    });
}

void OutOfLivesDialog::Refill() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::RefillButton;
    if (LifeService::Instance().CurrentLifeAmount() >= LifeService::MaxLifeAmount)
        return Close(false, true);  // nothing to sell
    if (TryPurchaseRefill(RefillReason())) return OnRefilled();
    ShopService::Instance().TriggerShopDialog(ShopTrigger(), [self = Ref<OutOfLivesDialog>(this)](bool isRefilled) {
        if (isRefilled && self) self->OnRefilled();
    });
}

void OutOfLivesDialog::OnRefilled() {
    AudioService::Instance().Play(AudioTag::UI_LifeRefill, AudioPlayMode::Frame);
    Close(false, true);
}

// ---- other ways out ----

void OutOfLivesDialog::OnFreeLivesClicked() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::FreeLivesButton;
    ShowFreeLivesDialog();
    Close(true, true);
}

void OutOfLivesDialog::ShowFreeLivesDialog() const {
    DialogService& dialogs = DialogService::Instance();
    const bool isAtHome = ScopeManager::IsScopeActive(ServiceScopeEnum::MainSceneScope);
    if (!isAtHome || InboxService::Instance().GetCount() > 0 ||
        !SocialService::Instance().DoesSocialFeaturesAvailable())
        InboxDialog::Open(_shownFrom);
    else if (UserService::Instance().TeamId() != 0)
        dialogs.OpenDialog<FreeLivesAskLivesDialog>("UI/Pages/SocialPage/FreeLivesAskLivesDialog");
    else
        dialogs.OpenDialog<FreeLivesJoinTeamDialog>("UI/Pages/SocialPage/FreeLivesJoinTeamDialog");
}

void OutOfLivesDialog::OnQuitButtonClicked() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::QuitButton;
    Close(false, true);
}

void OutOfLivesDialog::Close(bool animate, bool changeUserFlowState) {
    if (_onBeforeClose && _onBeforeClose()) return;
    DialogBase::Close(animate, changeUserFlowState);
}
