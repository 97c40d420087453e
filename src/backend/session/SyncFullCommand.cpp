#include "backend/session/SyncFullCommand.h"

#include "analytics/ab_tests/AbTestService.h"
#include "app/flow/FlowTaskService.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/session/LeagueRefresh.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "events/achievements/AchievementDataService.h"
#include "level/LevelMoveSegmentationService.h"
#include "protocol/core/syncFullMessage.pb.h"
#include "protocol/core/syncFullResponseMessage.pb.h"

void SyncFullCommand::Fill(Request& request) const {
    *request.mutable_inventory() = InventoryService::Instance().GetInventoryMetaData();
}

bool SyncFullCommand::IsComplete(const Reply& reply) const { return reply.has_inventory(); }

void SyncFullCommand::Apply(const Reply& reply) {
    LogManager::LogInfo(LogTag::Backend, "Full sync reply arrived.");
    InventoryService::Instance().UpdateInventoryFromBackend(reply.inventory(), reply.deltainventory());
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    properties.SetLastChampionsLeagueEnterLevel(reply.lastclenteredlevel());
    UserService::Instance().SetAvatarId(int16_t(reply.avatarid()));
    if (properties.LastLevelWonTime() < reply.lastlevelwontime())
        properties.SetLastLevelWonTime(reply.lastlevelwontime());
    if (TessarBackendService::Instance().ShouldFetchAbTestsOnSync) AbTestService::Instance().FetchAbTests();

    FlowTaskService::Instance().Clear(FlowTaskLaneType::MainScene);
    SceneManager::Instance().OpenMainSceneAfterProgressRefresh(LeagueRefresh::RefreshChampionsLeagueState);
    AchievementDataService::Instance().UpdateAchievementsFromBackend();
    ScopeManager::ApplicationScope()->CreateTask(LeagueRefresh::ForceUpdateChampionsLeagueProgress());
    LevelMoveSegmentationService::Instance().UpdateLevelMoveSegmentationOnFullSync();
}

void SyncFullCommand::OnFailure() { InventoryService::Instance().SyncFullFailed(); }
