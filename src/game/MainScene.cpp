/*
 * Opens, refreshes and closes the home scene. `Initialize` creates the scope, the input manager
 * and the UI, registers the flow tasks that may show something to the player, and then lets their
 * lane run. If an update is forced it stops there; otherwise it starts the music, purchases and
 * parties and sends one batch of backend commands. `OnFocusIn` sends that batch again, but only
 * once the scene is fully initialized. `Destroy` undoes the scope and the page loading modes.
 */
#include "game/MainScene.h"

#include "analytics/UserFlowStatisticsService.h"
#include "analytics/ab_tests/AbTestService.h"
#include "analytics/hosted/FirebaseService.h"
#include "app/dialog/DialogService.h"
#include "app/flow/DelayFlowTask.h"
#include "app/flow/FlowTaskService.h"
#include "app/log/Attempt.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/scene/SceneManager.h"
#include "backend/channel/TessarBackendService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/DailyBonusService.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "device/BillingAPIService.h"
#include "device/HapticFeedbackService.h"
#include "device/ShopService.h"
#include "device/support/SupportService.h"
#include "engine/render/PagePreload.h"
#include "engine/util/Format.h"
#include "episodes/tasks/StarTaskService.h"
#include "events/EventInfoCommand.h"
#include "events/LiveEvents.h"
#include "events/leaderboards/LeaderboardService.h"
#include "home/MainSceneInputManager.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/prompts/ForcedUpdateUtils.h"
#include "home/prompts/UpdateFlowTasks.h"
#include "home/teams/SocialService.h"
#include "parties/PartyService.h"
#include "tutorials/MainTutorialService.h"

MainScene::MainScene() = default;
MainScene::~MainScene() = default;

Routine MainScene::Initialize(std::function<void()> onSceneScopeCreated) {
    // A failure here is contained by `Attempt`, and the home scene still opens.
    Attempt(LogTag::AbTest, "Entering the kept A/B tests", [] { AbTestService::Instance().ProcessSavedAbTests(); });
    ScopeManager::CreateScope(ServiceScopeEnum::MainSceneScope);
    LoadPagesOnlyOnScreen(true);  // four pages and several sets lie beside the screen
    _inputManager = std::make_unique<MainSceneInputManager>();
    onSceneScopeCreated();
    // The UI is created on the next line, so `MainSceneUI::Find` has nothing to return yet and the
    // state becomes `EpisodePage`.
    SetUserFlowState();
    CreateUI();
    StarTaskService::Instance().Initialize();

    // Only the first arrival from the splash scene gets this delay task; coming back from a level
    // does not.
    if (SceneManager::Instance().PreviousSceneEnum == SceneManager::SceneEnum::Splash)
        std::make_shared<DelayFlowTask>(FlowTaskLaneType::MainScene, int(MainSceneFlowTaskOrder::InstantDelay), 0.5f,
                                        false)
            ->Register();
    // The update and tutorial tasks are registered before `Consume` starts the lane below.
    const bool isForcedUpdateRequired = RegisterUpdateTasks();
    MainTutorialService& tutorials = MainTutorialService::Instance();
    tutorials.TryRegisterInGameBoosterTutorial();
    tutorials.TryRegisterTaskTutorial();
    tutorials.TryRegisterPlayButtonTutorial();
    tutorials.TryRegisterSecondTaskButtonTutorial();

    LiveEvents::OnMainSceneInitialize();
    LeaderboardService::Instance().OnMainSceneInitialize();
    SupportService::Instance().OnMainSceneInitialize();

    FlowTaskService::Instance().Consume(FlowTaskLaneType::MainScene);
    IsMainSceneInitializeLaneActivated = true;
    // `_initialized` stays false, which also keeps `OnFocusIn` from sending commands.
    if (isForcedUpdateRequired) co_return;  // only the update dialog is shown

    PartyService::Instance().ClearSelection();
    HapticFeedbackService::Instance().PrepareHapticFeedbackGenerators();
    AudioService::Instance().PlaySong();
    BillingAPIService::Instance().RetryPurchases();
    ShopService::Instance().OnMainSceneInitialize();
    SendBackendCommands();
    PartyService::Instance().PreparePartyLists();
    PartyService::Instance().OnMainSceneInitialize();
    SocialService::Instance().Initialize();
    // Set last, so that gaining focus while the scene is still opening does not send the commands
    // a second time.
    _initialized = true;
}

void MainScene::CreateUI() {
    CreateFromTemplate<MainSceneUI>("UI/MainSceneUI", ScopeManager::MainSceneScope()->ScopeObject()).Initialize();
}

bool MainScene::RegisterUpdateTasks() {
    constexpr int lastLevel = LevelDataService::LastLevel;
    const int currentLevel = InventoryService::Instance().CurrentLevel();
    const bool isForcedUpdateRequired = ForcedUpdateUtils::IsForcedUpdateRequired();
    if (isForcedUpdateRequired) std::make_shared<ForcedUpdateFlowTask>()->Register({.checkAlreadyCompleted = true});
    // If the last level were 100, a player at 101 has won them all and is told about the update
    // when more levels exist. A player at 102 is past what this client can produce, so that is
    // reported as well. Both update tasks can be registered in the same visit.
    if (currentLevel > lastLevel && LevelDataService::AreMoreLevelsAvailable()) {
        std::make_shared<UpdateAvailableFlowTask>()->Register({.checkAlreadyCompleted = true});
        if (currentLevel > lastLevel + 1)
            FirebaseService::LogException(
                Format("Main scene initialized with level {0}. Max available level for client is {1}", currentLevel,
                       lastLevel));
    }
    return isForcedUpdateRequired;
}

// Collects everything into one list and sends it in a single call. The inventory comes first,
// ahead of the requests for parties, events and leaderboards.
void MainScene::SendBackendCommands() {
    // What was played offline has not been sent yet.
    CommandList commands{InventoryService::Instance().GetSyncInventoryCommand()};
    if (PartyService::CanRequestPartyInfo())
        for (auto& command : PartyService::Instance().GetPartyInfoCommands()) commands.push_back(std::move(command));
    commands.push_back(std::make_shared<EventInfoCommand>());
    LiveEvents::AddUnsentCommands(commands);
    UserService::Instance().TryAddUserPropertiesSyncCommands(commands);
    DailyBonusService::Instance().TryAddDailyClaimCommand(commands);
    LeaderboardService::Instance().AddGetLeaderboardCommand(commands);
    TessarBackendService::Instance().Send(std::move(commands));
}

void MainScene::OnFocusIn() {
    if (_initialized) SendBackendCommands();
}

void MainScene::SetUserFlowState() {
    // Reading the flag also clears it, so one call is skipped however often `DisableStateSetOnce`
    // was called before.
    if (std::exchange(_disableStateSetOnce, false)) return;
    const MainSceneUI* const ui = MainSceneUI::Find();
    UserFlowStatisticsService::Instance().SetCurrentState(ui ? ui->Pages->GetCurrentUserFlowState()
                                                             : UserFlowState::EpisodePage);
}

void MainScene::Destroy() {
    // If one of these calls fails, the rest of the block is skipped, but the lines after it still
    // run. They have to: the page loading modes are not part of the scope and would otherwise
    // carry over into the next scene.
    Attempt(LogTag::Scene, "Closing the home scene", [&] {
        HapticFeedbackService::Instance().ReleaseHapticFeedbackGenerators();
        AudioService::Instance().StopSongFinal();
        DialogService::Instance().CloseAllDialogs({.animate = false});
        if (_inputManager) _inputManager->Destroy();
    });
    ScopeManager::DestroyScope(ServiceScopeEnum::MainSceneScope);
    LoadPagesOnlyOnScreen(false);
    LoadPagesInBackground(false);  // the pages may have been turning
}
