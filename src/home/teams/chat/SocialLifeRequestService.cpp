#include "home/teams/chat/SocialLifeRequestService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/SocialAnalyticsService.h"
#include "app/log/LogManager.h"
#include "app/scopes/ApplicationActionService.h"
#include "backend/socket/TessarSocketService.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/user/UserService.h"
#include "home/teams/PlayerText.h"
#include "home/teams/chat/TeamChatEntryData.h"
#include "home/teams/page/SocialPageButtonIndicatorController.h"
#include "protocol/core/socket/ChatAction.h"
#include "protocol/core/socket/helpLifeRequestNotification.pb.h"
#include "protocol/core/socket/inboxItem.pb.h"

namespace {

constexpr int InboxItemTypeLife = 1;

bool CanPlayerHelp(const TeamLifeRequestEntryData& entry) {
    const int playerId = UserService::Instance().UserId();
    return entry.UserId != playerId && !entry.HasHelper(playerId);
}

void AddCoinReward() {
    constexpr int coins = SocialLifeRequestService::LifeRequestHelpRewardCoins;
    InventoryChangedData::ChangeAndReport(InventoryChangedData::LifeHelp, InventoryType::Coin, coins, [] {
        InventoryService::Instance().AddItemAmount(InventoryType::Coin, coins);
        return true;
    });
}

void ReportInboxError(const std::string& logLine, const std::string& reason) {
    LogManager::LogError(LogTag::Social, logLine);
    SocialAnalyticsService::Instance().SendLifeInboxErrorData(reason);
}

void OnInboxItemsReceive(int status, const std::vector<SocketMessages::InboxItem>& items) {
    if (status != 0)
        return ReportInboxError(Format("Can not consume inbox items! Status code: {0}", status),
                                Format("Error code {0}", status));
    for (const SocketMessages::InboxItem& item : items) {
        if (item.type() != InboxItemTypeLife) {
            ReportInboxError(Format("Can not consume inbox item with type {0} correctly!", item.type()),
                             Format("Item type {0} is undefined", item.type()));
            continue;
        }
        const std::string sender = PlayerText::Name(item.sendername());
        InboxService::Instance().AddInboxLife(item.amount(), InboxSourceType::TeamHelp, sender);
        InboxService::Instance().UpdateInboxCount();
        LogManager::LogInfo(LogTag::Social, Format("Life help received from {0} - {1}.", item.senderid(), sender));
    }
}

}  // namespace

SocialLifeRequestService::SocialLifeRequestService() {
    _helpNotified = TessarSocketService::Instance().OnHelpLifeRequestNotificationReceive.Subscribe(
        [this](const SocketMessages::HelpLifeRequestNotification& help) {
            AddHelperToRequest(help.targetuserid(), help.helperuserid());
            if (help.targetuserid() == UserService::Instance().UserId()) ConsumeInbox();
        });
}

void SocialLifeRequestService::RegisterLifeRequestEntryData(std::shared_ptr<TeamLifeRequestEntryData> entry) {
    if (_activeLifeRequestDictionary.contains(entry->UserId)) {
        LogManager::LogWarning(LogTag::Social,
                               Format("Duplicate life request entry exist for user with id {0}!", entry->UserId));
        Remove(entry->UserId);
    }
    _activeLifeRequestDictionary[entry->UserId] = entry;
    SocialPageButtonIndicatorController::Instance().OnLifeRequestRegistered(CanPlayerHelp(*entry));
}

void SocialLifeRequestService::TryRemoveLifeRequest(int64_t userId) {
    if (!_activeLifeRequestDictionary.contains(userId)) return;
    LogManager::LogInfo(LogTag::Social, Format("Removing life request entry for user with id {0}.", userId));
    Remove(userId);
}

void SocialLifeRequestService::RemoveAllLifeRequests() {
    while (!_activeLifeRequestDictionary.empty()) Remove(_activeLifeRequestDictionary.begin()->first);
}

void SocialLifeRequestService::Remove(int64_t userId) {
    const auto entry = std::move(_activeLifeRequestDictionary.extract(userId).mapped());
    SocialPageButtonIndicatorController::Instance().OnLifeRequestDeregistered(CanPlayerHelp(*entry));
    entry->DestroyData();
}

void SocialLifeRequestService::HelpLifeRequest(int64_t targetUserId, std::function<void(int)> onSuccess,
                                               std::function<void()> onFailure) {
    TessarSocketService::Instance().HelpLifeRequest(targetUserId, [=](int status, const std::string& chatAction) {
        if (status != 0) return onFailure();
        SocialLifeRequestService* const service = Find();  // null if a level has begun meanwhile
        if (service)
            service->AddHelperToRequest(Protocol::ParseChatActionUser(chatAction).value_or(targetUserId),
                                        UserService::Instance().UserId());
        AddCoinReward();
        ApplicationActionService::Instance().OnHelpedToTeamMember.Raise();
        if (service) onSuccess(LifeRequestHelpRewardCoins);
    });
}

void SocialLifeRequestService::AddHelperToRequest(int64_t targetUserId, int64_t helperUserId) {
    const auto found = _activeLifeRequestDictionary.find(targetUserId);
    if (found == _activeLifeRequestDictionary.end())
        return LogManager::LogError(LogTag::Social,
                                    Format("Life request entry for user {0} does not exits!", targetUserId));
    TeamLifeRequestEntryData& entry = *found->second;
    if (entry.HasHelper(helperUserId)) return;
    const bool wasHelpable = CanPlayerHelp(entry);
    entry.Helpers.push_back(helperUserId);
    entry.UpdateData();
    // The player may also have helped on another device.
    if (wasHelpable && !CanPlayerHelp(entry)) SocialPageButtonIndicatorController::Instance().OnLifeRequestHelp();
    if (entry.Helpers.size() >= MaxHelpAmount) Remove(targetUserId);
}

void SocialLifeRequestService::ConsumeInbox() { TessarSocketService::Instance().ConsumeInbox(OnInboxItemsReceive); }
