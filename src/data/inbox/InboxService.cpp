#include "data/inbox/InboxService.h"

#include "app/log/LogManager.h"
#include "data/database/DatabaseHelperService.h"

std::string InboxSourceType::ToString(int sourceType) {
    switch (sourceType) {
        case DidaRuvu: return "DidaRuvu";
        case Chest: return "Chest";
        case GiftBox: return "GiftBox";
        case DailyBonus: return "DailyBonus";
        case TeamHelp: return "TeamHelp";
        default: return "";
    }
}

InboxService::InboxService() {
    _onUserChanged =
        DatabaseHelperService::Instance().OnUserChanged.Subscribe([this](UserChange) { _delayedInboxLifeCount = 0; });
}

void InboxService::Destroy() { _onUserChanged.End(); }

int InboxService::GetCount() const { return std::max(0, InboxDao::Instance().GetCount() - _delayedInboxLifeCount); }

void InboxService::AddInboxLife(int amount, int sourceType, std::string from) {
    const int limit = sourceType == InboxSourceType::TeamHelp ? TeamHelpLimit : InboxEntityLimit;
    const int count = std::min(amount, limit - GetCount());
    if (count <= 0)
        return;  // lives that were still flying don't count against the limit: there may be more than that many
    if (from.empty()) from = InboxSourceType::ToString(sourceType);
    for (int i = 0; i < count; ++i) InboxDao::Instance().AddEntity(from, sourceType);
    LogManager::LogInfo(LogTag::Inbox, Format("Adding {0} lives from {1}.", count, from));
}

void InboxService::UpdateDelayedInboxLifeCount(int amount) {
    _delayedInboxLifeCount = std::max(0, _delayedInboxLifeCount + amount);
}

std::shared_ptr<InboxEntity> InboxService::RemoveById(std::optional<int> id) {
    InboxDao& inbox = InboxDao::Instance();
    const std::shared_ptr<InboxEntity> found = inbox.FindByPrimaryKey(id);
    if (!found) return nullptr;
    inbox.DeleteEntity(found);
    UpdateInboxCount();
    return found;
}
