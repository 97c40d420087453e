#include "backend/session/SyncFullCommand.h"

#include "analytics/ab_tests/AbTestService.h"
#include "app/flow/FlowTaskService.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/session/LeagueRefresh.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "events/LiveEvents.h"
#include "events/achievements/AchievementDataService.h"
#include "level/LevelMoveSegmentationService.h"
#include "protocol/core/syncFullMessage.pb.h"
#include "protocol/core/syncFullResponseMessage.pb.h"

/// Runs behind the loading screen.
static Routine RefreshEvents(LiveEvents::RecordRequest records) {
    co_await LeagueRefresh::RefreshChampionsLeagueState();
    co_await LiveEvents::WaitForRecords(std::move(records));
}

void SyncFullCommand::Fill(Request& request) const {
    _sentInventory =
        std::make_shared<const Messages::InventoryMetaData>(InventoryService::Instance().GetInventoryMetaData());
    *request.mutable_inventory() = *_sentInventory;
}

/// A missing inventory reads as empty; a real one always has a level.
bool SyncFullCommand::IsComplete(const Reply& reply) const { return reply.inventory().level() != 0; }

void SyncFullCommand::Apply(const Reply& reply) {
    LogManager::LogInfo(LogTag::Backend, "Full sync reply arrived.");
    StoreProgress(reply);
    if (TessarBackendService::Instance().ShouldFetchAbTestsOnSync) AbTestService::Instance().FetchAbTests();

    FlowTaskService::Instance().Clear(FlowTaskLaneType::MainScene);
    RewardGiver::ReleaseHeldBack();  // the tasks that would have shown the rewards are gone
    SceneManager::Instance().OpenMainSceneAfterProgressRefresh(
        [records = LiveEvents::RequestRecords()] { return RefreshEvents(records); });
    AchievementDataService::Instance().UpdateAchievementsFromBackend();
    ScopeManager::ApplicationScope()->CreateTask(LeagueRefresh::ForceUpdateChampionsLeagueProgress());
    LevelMoveSegmentationService::Instance().UpdateLevelMoveSegmentationOnFullSync();
}

/// The sync id tells the server that its inventory has arrived, so both are stored in one transaction. With the id
/// alone, a game killed here would overwrite the server's inventory; with the inventory alone, it would get a gift
/// twice.
void SyncFullCommand::StoreProgress(const Reply& reply) const {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    InventoryService& inventory = InventoryService::Instance();
    inventory.ChangeTogether([&] {
        if (_newSyncId) properties.SetSyncId(*_newSyncId);
        inventory.UpdateInventoryFromBackend(*_sentInventory, reply.inventory(), reply.deltainventory());
        properties.SetLastChampionsLeagueEnterLevel(reply.lastclenteredlevel());
        UserService::Instance().TakeAvatarFromBackend(int16_t(reply.avatarid()));
        if (properties.LastLevelWonTime() < reply.lastlevelwontime())
            properties.SetLastLevelWonTime(reply.lastlevelwontime());
        return true;
    });
}

void SyncFullCommand::OnFailure() { InventoryService::Instance().SyncFullFailed(); }
