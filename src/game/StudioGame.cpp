#include "game/StudioGame.h"

#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/Sorting.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"

void StudioGame::OnLoad() {
    LogManager::OnBeforeSplashScreen();
    // Engine warnings and errors are also printed to the console.
    static EngineLog::Sink console;
    console = EngineLog::SetSink([](const EngineLogLine& line) {
        LogManager::HandleNativeLogMessages(line);
        if (console)
            console(line);
        else if (line.kind != EngineLogKind::Info)
            std::fprintf(stderr, "%s\n", line.message.c_str());
    });
}

void StudioGame::OnLaunch() {
    CreateObject("MainCamera")->AddComponent<Camera>();
    SceneManager* const scenes = CreateObject("SceneManager")->AddComponent<SceneManager>();
    scenes->FirstLevel = FirstLevel;
    scenes->PlayerLevel = std::exchange(PlayerLevel, 0);
}

std::vector<std::string> StudioGame::TouchLayers() const {
    return {"Interactable All", "Interactable Scroll", "Interactable Base"};
}

std::vector<SortingLayerSetting> StudioGame::SortingLayers() const {
    using S = SortingLayerUtils;
    return {{S::DefaultLayerName, S::DefaultLayerId},   {S::BackgroundLayerName, S::BackgroundLayerId},
            {S::GameplayLayerName, S::GameplayLayerId}, {S::GameplayCellLayerName, S::GameplayCellLayerId},
            {S::ParticleLayerName, S::ParticleLayerId}, {S::UiLayerName, S::UiLayerId},
            {S::PageLayerName, S::PageLayerId},         {S::DialogLayerName, S::DialogLayerId},
            {S::TutorialLayerName, S::TutorialLayerId}, {S::LoadingLayerName, S::LoadingLayerId}};
}
