#pragma once

#include "app/scene/IScene.h"
#include "app/scopes/ServiceScope.h"

class LoadingScreen;

/// Starts the game, sets the services up in their order, and switches between the home scene and a level behind the
/// loading screen. Stays alive for the whole run.
class SceneManager final : public Component, public ApplicationScoped<SceneManager> {
public:
    NAMED_MEMBER_ENUM(SceneEnum, None, Splash, Loading, MainScene, GamePlayScene);
    static constexpr float MinFakeWaitTime = 1.7f;

    static void Describe(Description<SceneManager>& d);

    std::shared_ptr<IScene> ActiveScene;
    SceneEnum ActiveSceneEnum = SceneEnum::None;
    SceneEnum PreviousSceneEnum = SceneEnum::None;
    Event<> OnSceneScopeCreated;

    /// The main level to open first; set it before start-up. 0 opens the home scene, or level 1 for a new player. A
    /// negative value always opens the home scene.
    int FirstLevel = 0;
    /// Above 0, the level that the new player is given as soon as the user database is open. Set before the start.
    int PlayerLevel = 0;

    bool SceneChangeInProgress() const { return _sceneChangeRoutine.IsRunning(); }

    struct Change {
        std::function<void()> onScopeCreated;
        /// Runs after the old scene is gone and before the new one is initialised.
        std::function<Routine()> onBeforeScopeCreated;
        bool showLoading = false;
        std::string loadingText = "Loading...";
        bool fadeIn = false, fadeOut = false;
        bool useFakeWaitTime = false;  // the loading screen stays for at least `MinFakeWaitTime`
    };
    /// Cancels a change that is under way; refused while the first one leaves the splash screen.
    void ChangeScene(SceneEnum target, Change change);
    void OpenMainScene(std::function<void()> onScopeCreated = {});
    void OpenGameplayScene(std::function<void()> onScopeCreated = {});
    void OpenMainSceneWithSplashScreen(std::function<void()> onScopeCreated = {});
    void OpenGameplaySceneWithSplashScreen(std::function<void()> onScopeCreated = {});
    void OpenMainSceneAfterProgressRefresh(std::function<Routine()> onBeforeScopeCreated);
    /// Refused while the first switch leaves the splash screen.
    bool TryCancelCurrentSceneChange();
    void DestroyActiveScene();
    void DownloadOnlineLevels();

    void OnStart() override;

private:
    void SetupGame();
    void InitializeLoadingScreen();
    void InitializeGame();
    Routine SwitchTo(SceneEnum target, Change change);

    Ref<LoadingScreen> _loadingScreen;
    RoutineHandle _sceneChangeRoutine;
};
