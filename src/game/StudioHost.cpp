#include "analytics/UserFlowStatisticsService.h"
#include "analytics/hosted/FirebaseService.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "app/AppHost.h"
#include "app/log/Attempt.h"
#include "backend/channel/TessarBackendService.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "device/native/ATTUtils.h"
#include "device/native/ConsentUtils.h"
#include "device/notifications/NotificationService.h"
#include "game/GamePlayScene.h"
#include "game/GameServices.h"
#include "game/MainScene.h"
#include "game/SaveNotice.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/teams/EmojiUtils.h"
#include "level/strategies/LevelStrategyService.h"

namespace {

void AskForTracking(const std::function<void()>& onAnswered) {
    if (!ATTUtils::ShouldShowATTPopup()) return onAnswered();
    ATTUtils::ShowATTAuthorizationPopup([onAnswered](ATTAuthorizationStatus) { onAnswered(); });
}

/// Connects the application frame to the rest of the game. Like a component, it registers itself when it is linked in.
class StudioHost final : public AppHost {
    void AskForConsent(std::function<void()> onAnswered) override {
        if (!ConsentUtils::NeedConsent()) return AskForTracking(onAnswered);
        ConsentUtils::ShowConsentPopup([onAnswered] { AskForTracking(onAnswered); });
    }
    void LoadStartUpData() override { EmojiUtils::LoadEmojiLib(); }
    bool SetUpServices() override {
        SaveNotice& notice = SaveNotice::Create();
        if (GameServices::SetUp()) return true;
        notice.ShowUnreadable();
        return false;
    }

    bool TrySelectFirstLevel(int firstLevel) override {
        const bool isNewPlayer = firstLevel == 0 && InventoryService::Instance().CurrentLevel() == 1;
        const int level = isNewPlayer ? 1 : firstLevel;
        return level > 0 && LevelDataService::Instance().SetSelectedLevel(level, LevelType::Main);
    }

    std::shared_ptr<IScene> CreateMainScene() override { return std::make_shared<MainScene>(); }
    std::shared_ptr<IScene> CreateGamePlayScene() override { return std::make_shared<GamePlayScene>(); }

    bool IsEpisodePageShown() const override {
        const MainSceneUI* const ui = MainSceneUI::Find();
        return ui && ui->Pages && ui->Pages->IsEpisodePageActive();
    }

    void OnPause() override {
        Attempt(LogTag::Focus, "Pausing analytics", [] { AnalyticsCommonDataService::Instance().OnFocusOut(); });
        Attempt(LogTag::Focus, "Setting notifications",
                [] { NotificationService::Instance().SetGenericNotifications(); });
    }
    void OnResume() override {
        Attempt(LogTag::Focus, "Resuming analytics", [] { AnalyticsCommonDataService::Instance().OnFocusIn(); });
        Attempt(LogTag::Focus, "Clearing notifications", [] {
            NotificationService::Instance().ClearDeliveredNotifications();
            NotificationService::Instance().ClearGenericNotifications();
        });
        Attempt(LogTag::Focus, "Pinging the backend", [] { TessarBackendService::Instance().Ping(); });
    }

    const LevelData* SelectedLevel() const override { return LevelDataService::Instance().SelectedLevelData().get(); }
    void ClearSelectedLevel() override { LevelDataService::Instance().ClearSelectedLevel(); }
    bool IsLargeLevelSelected() const override { return LevelDataService::Instance().LargeLevel; }
    bool IsLargeLevel(const LevelData& levelData) const override { return LevelDataService::IsLargeLevel(levelData); }

    LevelFile LevelFileOf(int levelNo, int levelType) const override {
        const auto strategy = LevelStrategyService::Instance().GetStrategy(levelType);
        return {strategy->GetLevelName(levelNo), strategy->GetLevelFolder()};
    }
    std::string FindLevelFault(const LevelData& levelData) const override {
        return LevelDataRules::FindFault(levelData);
    }
    void CompleteLevel(LevelData& levelData) const override { LevelDataRules::Complete(levelData); }

    void PlaySound(AudioTag sound) override {
        if (AudioService* const audio = AudioService::Find()) audio->Play(sound);
    }
    void PulseForTap() override { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection); }
    std::string PhoneCulture() const override { return NativeCallService::Instance().GetCultureInfo(); }

    void SetUserFlowState(UserFlowState state) override {
        UserFlowStatisticsService::Instance().SetCurrentState(state);
    }
    void SetUserFlowAction(UserFlowAction action) override {
        UserFlowStatisticsService::Instance().CurrentAction = action;
    }
    void ReportError(const std::string& message) override { FirebaseService::LogException(message); }
    void ReportLockBelowZero(const std::string& lockName) override {
        if (!ScopeManager::ApplicationScope()) return;
        FirebaseService::LogEvent(
            FirebaseEventNames::LockCounterBelowZero,
            {{"LockName", lockName}, {"UserFlowState", UserFlowStatisticsService::Instance().CurrentState().Number()}});
    }
    void ReportUnreadableLevel() override { FirebaseService::LogEvent(FirebaseEventNames::OfflineLevelDataReadFailed); }
};

StudioHost host;

}  // namespace
