#include "app/scene/SceneManager.h"

#include "app/AppHost.h"
#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/files/FileService.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/platform/PreferenceUtils.h"
#include "app/platform/VersionChangeUtils.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/scene/LoadingScreen.h"
#include "engine/render/Camera.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"

REGISTER_COMPONENT(SceneManager);

void SceneManager::Describe(Description<SceneManager>& d) { METHOD(DownloadOnlineLevels); }

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Scene, line); }

// ---- start-up ----

void SceneManager::OnStart() {
    ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
    RegisterSelf();
    SetupGame();
    InitializeLoadingScreen();
    AppHost::Instance().AskForConsent([this] { InitializeGame(); });
}

void SceneManager::SetupGame() {
    const std::string previous = PreferenceUtils::PreviousGameVersion(), current = Application::Version();
    const auto log = [](const std::string& line) { LogManager::LogInfo(LogTag::Device, line); };
    log(Format("Screen resolution: {0}x{1}", Screen::Width(), Screen::Height()));
    log("Previous game version: " + previous);
    log("Current game version: " + current);
    log("Streaming assets path: " + Constants::StreamingAssetsPath());
    if (previous != current) VersionChangeUtils::OnVersionChange(previous, current);
    PreferenceUtils::SetPreviousGameVersion(current);
    SetTweenCapacity(500, 100);
    CameraService::Instance().CalculateCameraSize();
    const CultureInfo& culture = Constants::NativeCultureInfo();
    log("Current culture: " + culture.Name + " Name: " + culture.EnglishName +
        " ISO: " + culture.TwoLetterISOLanguageName + " Time zone: " + Constants::InitialTimeZoneInfo() +
        " Device language: " + Constants::DeviceLanguage());
    AppHost::Instance().LoadStartUpData();
}

void SceneManager::InitializeLoadingScreen() {
    _loadingScreen = &CreateFromTemplate<LoadingScreen>("UI/LoadingScreen", Scope()->ScopeObject());
    _loadingScreen->Initialize();
}

void SceneManager::InitializeGame() {
    if (!AppHost::Instance().SetUpServices()) return _loadingScreen->LoadingText->SetEnabled(false);
    ActiveSceneEnum = SceneEnum::Splash;
    if (AppHost::Instance().TrySelectFirstLevel(FirstLevel)) return OpenGameplaySceneWithSplashScreen();
    OpenMainSceneWithSplashScreen();
}

// ---- switching ----

void SceneManager::OpenMainScene(std::function<void()> onScopeCreated) {
    ChangeScene(SceneEnum::MainScene, {.onScopeCreated = std::move(onScopeCreated)});
}
void SceneManager::OpenGameplayScene(std::function<void()> onScopeCreated) {
    ChangeScene(SceneEnum::GamePlayScene, {.onScopeCreated = std::move(onScopeCreated)});
}
void SceneManager::OpenMainSceneWithSplashScreen(std::function<void()> onScopeCreated) {
    ChangeScene(
        SceneEnum::MainScene,
        {.onScopeCreated = std::move(onScopeCreated), .showLoading = true, .fadeOut = true, .useFakeWaitTime = true});
}
void SceneManager::OpenGameplaySceneWithSplashScreen(std::function<void()> onScopeCreated) {
    ChangeScene(
        SceneEnum::GamePlayScene,
        {.onScopeCreated = std::move(onScopeCreated), .showLoading = true, .fadeOut = true, .useFakeWaitTime = true});
}
void SceneManager::OpenMainSceneAfterProgressRefresh(std::function<Routine()> onBeforeScopeCreated) {
    ChangeScene(SceneEnum::MainScene, {.onBeforeScopeCreated = std::move(onBeforeScopeCreated),
                                       .showLoading = true,
                                       .loadingText = LoadingScreen::FullSyncText,
                                       .fadeIn = true,
                                       .fadeOut = true});
}

void SceneManager::ChangeScene(SceneEnum target, Change change) {
    Log("Changing scene from " + EnumName(ActiveSceneEnum) + " to " + EnumName(target) + ".");
    if (SceneChangeInProgress()) {
        LogManager::LogWarning(LogTag::Scene,
                               "There is another scene change in progress, canceling previous scene change!");
        if (!TryCancelCurrentSceneChange()) return;
    }
    _sceneChangeRoutine = PrepareRoutine(SwitchTo(target, std::move(change)));
    _sceneChangeRoutine.Start();
}

bool SceneManager::TryCancelCurrentSceneChange() {
    if (ActiveSceneEnum == SceneEnum::Splash ||
        (ActiveSceneEnum == SceneEnum::Loading && PreviousSceneEnum == SceneEnum::Splash)) {
        LogManager::LogWarning(
            LogTag::Scene,
            "Tried to cancel scene change but scene changes started from splash screen can not be interrupted!");
        return false;
    }
    _sceneChangeRoutine.Kill();
    // Otherwise the next scene change destroys it.
    if (ActiveScene && ActiveScene->IsInitialized()) DestroyActiveScene();
    return true;
}

void SceneManager::DestroyActiveScene() {
    const std::shared_ptr<IScene> scene = ActiveScene;
    if (!scene) return;
    scene->Destroy();  // it must still be the active scene, since its services ask for it
    if (ModalBackdropService* const backdrop = ModalBackdropService::Find()) backdrop->Reset();
    ActiveScene = nullptr;
    Application::Retire(scene);
}

Routine SceneManager::SwitchTo(SceneEnum target, Change change) {
    const double startTime = Time::Real();
    Log(EnumName(target) + " scene load started.");
    if (change.showLoading) co_await _loadingScreen->Show(change.fadeIn, change.loadingText);

    if (ActiveScene) {
        FreezeFrame(true);
        co_await NextFrame();
        DestroyActiveScene();
        Log(EnumName(ActiveSceneEnum) + " scene is closed.");
    }
    PreviousSceneEnum = ActiveSceneEnum;
    ActiveSceneEnum = SceneEnum::Loading;
    co_await NextFrame();

    AppHost& host = AppHost::Instance();
    // A level that stayed selected would decide the size of the home scene.
    if (target == SceneEnum::MainScene) host.ClearSelectedLevel();
    Screen::FitToWindow();
    CameraService::Instance().CalculateCameraSize();
    FreezeFrame(false);
    ActiveSceneEnum = target;
    ActiveScene = target == SceneEnum::GamePlayScene ? host.CreateGamePlayScene() : host.CreateMainScene();
    try {
        if (change.onBeforeScopeCreated) co_await change.onBeforeScopeCreated();
    } catch (const std::exception& e) {  // the scene still opens; otherwise the loading screen would stay for ever
        LogManager::LogError(LogTag::Scene, "The step before " + EnumName(target) + " failed: " + e.what());
    }
    try {
        co_await ActiveScene->Initialize([this, onScopeCreated = change.onScopeCreated] {
            if (onScopeCreated) onScopeCreated();
            OnSceneScopeCreated.Raise();
        });
        // Carry on with what has loaded; otherwise the loading screen would stay forever.
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::Scene, EnumName(target) + " failed to open: " + e.what());
    }

    if (change.useFakeWaitTime) {
        const double remaining = startTime + MinFakeWaitTime - Time::Real();
        if (remaining > 0) {
            Log(Format("Wait for {0}s more because of fake wait.", float(remaining)));
            co_await Seconds(remaining);
        } else {
            Log("Scene load time already longer than max fake wait time, skipping fake wait.");
        }
    }
    co_await _loadingScreen->Hide(change.fadeOut);
    ForgetUnseenPictures();
    Log(Format("{0} scene load completed. Load time: {1}", EnumName(target), float(Time::Real() - startTime)));
}

void SceneManager::DownloadOnlineLevels() { FileService::Instance().DownloadOnlineLevels(); }
