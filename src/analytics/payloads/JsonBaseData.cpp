#include "analytics/payloads/JsonBaseData.h"

#include "analytics/events/EventBasics.h"
#include "analytics/hosted/AppsflyerHelper.h"
#include "analytics/hosted/FirebaseService.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "app/platform/Constants.h"
#include "app/platform/NetworkUtils.h"
#include "board/Level.h"
#include "board/loading/LevelDifficultyName.h"
#include "device/native/NativeCallService.h"
#include "engine/util/Numbers.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "level/LevelMoveSegmentationService.h"
#include "level/strategies/LevelStrategyService.h"

static Json TextOrNull(const std::optional<std::string>& text) { return text ? Json(*text) : Json(); }

static bool IsInLeague() { return ChampionsLeagueEventService::Instance().IsPlayingOrWaitingForClaimChampionsLeague(); }

static std::string OSVersion() {
    static const int version = [] {
        int level = 0;  // on a computer
        ParseNumber(NativeCallService::Instance().GetAndroidSdkVersion(), level);
        return level;
    }();
    return "Android SDK " + std::to_string(version);
}

static Json Installation() {
    const AnalyticsCommonDataService& common = AnalyticsCommonDataService::Instance();
    return JsonObject({{"aid", TextOrNull(common.AdvertisingId)},
                       {"device_id", common.DeviceId.empty() ? Json() : Json(common.DeviceId)},
                       {"app_version", common.AppVersion},
                       {"shared_id", TextOrNull(common.SharedDeviceId)},
                       {"app_instance_id", FirebaseService::Instance().AppInstanceId},
                       {"af_id", AppsflyerHelper::AppsFlyerId()},
                       {"os", OSVersion()}});
}

static Json WithDeviceState(Json json) {
    return With(std::move(json), {{"att", Constants::CurrentATTAuthorizationStatus()},
                                  {"online", int(NetworkUtils::IsThereConnection())}});
}

static int LevelNo() {
    if (!ScopeManager::GamePlayScope()) return TessarAnalytics::GetUserMainOrChampionsLeagueLevelNo();
    const int levelNo = LevelDataService::Instance().LevelNo;
    return IsInLeague() ? -levelNo : levelNo;
}

static Json WithOrderAndDifficulty(Json json) {
    const LevelDataService& level = LevelDataService::Instance();
    return With(std::move(json),
                {{"level_order", level.LevelOrder},
                 {"level_difficulty", LevelDifficulty::ToLevelDifficultyName(level.LevelDifficulty, level.LevelType)}});
}

static Json WithLeague(Json json) {
    if (!IsInLeague()) return With(std::move(json), {{"cl_stage", 0}, {"cl_id", 0}, {"cl_segment", ""}});
    auto& league = ChampionsLeagueEventService::Instance();
    return With(std::move(json), {{"cl_stage", league.CurrentStage()},
                                  {"cl_id", league.CurrentEventId()},
                                  {"cl_segment", league.GetCurrentSegmentForAnalytic()}});
}

Json JsonBaseData::Fields() {
    Json json =
        With(Installation(), {{"level_mode", LevelStrategyService::Instance().GetMode()}, {"level_no", LevelNo()}});
    return WithLeague(WithDeviceState(WithOrderAndDifficulty(std::move(json))));
}

Json JsonBaseData::Serialize() {
    Json json = With(WithDeviceState(Installation()),
                     {{"level_no", LevelNo()}, {"level_mode", LevelStrategyService::Instance().GetMode()}});
    return WithLeague(WithOrderAndDifficulty(std::move(json)));
}

static Json WithSession(Json json) {
    return With(std::move(json),
                {{"game_session_id", AnalyticsCommonDataService::Instance().SessionId},
                 {"gameplay_id", Level::Instance().GameSessionAnalyticsId},
                 {"level_move_segment", EnumName(LevelMoveSegmentationService::Instance().LevelMoveSegment())}});
}

Json JsonSessionData::Fields() { return WithSession(JsonBaseData::Fields()); }
Json JsonSessionData::Serialize() { return WithSession(JsonBaseData::Serialize()); }
