/*
 * Builds the board of one level inside a test engine without launching the rest of the game. The
 * constructor sets up the application services, then the strategy and level data, then the game
 * play scope and the board itself. Quit takes down the level's scopes, and the destructor calls it
 * before removing the wider ones. Callers can ask whether the board has come to rest and where a
 * cell lies in the world.
 */
#include "play_levels/BareBoard.h"

#include "app/camera/CameraService.h"
#include "app/scene/SceneManager.h"
#include "app/time/TimeService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelBuilder.h"
#include "board/loading/LevelDataService.h"
#include "board/planes/PlaneMachineProgressParticleService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/stores/GeneralDao.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "game/StudioGame.h"
#include "level/GamePlayInputManager.h"
#include "level/strategies/LevelStrategyService.h"

namespace {

/// Provides the game's layers for touch queries and starts nothing else.
class LayersOnly final : public Game {
public:
    void OnLaunch() override {}
    std::vector<std::string> TouchLayers() const override { return StudioGame().TouchLayers(); }
    std::vector<SortingLayerSetting> SortingLayers() const override { return StudioGame().SortingLayers(); }
};
// Static, because the engine options keep only a pointer to it.
LayersOnly Layers;

TestEngine::Options WithLayers(TestEngine::Options options) {
    options.game = &Layers;
    return options;
}

}  // namespace

BareBoard::BareBoard(std::shared_ptr<ILevelStrategy> strategy, std::shared_ptr<Data::Level::LevelData> level,
                     TestEngine::Options options)
    : _engine(WithLayers(std::move(options))) {
    ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
    DatabaseHelperService::Instance().Initialize();
    UserService::SetUser(GeneralDao::Instance().CurrentUserId());
    ScopeManager::ApplicationScope()->CreateSceneObject("TimeService")->AddComponent<TimeService>()->Initialize();
    CreateObject("Camera")->AddComponent<Camera>();
    auto* const scenes = CreateObject("SceneManager")->AddComponent<SceneManager>();
    scenes->SetEnabled(false);  // it would start the whole game
    ScopeManager::ApplicationScope()->RegisterService(scenes);
    scenes->ActiveSceneEnum = SceneManager::SceneEnum::GamePlayScene;
    ScopeManager::ApplicationScope()->CreateSceneObject("AudioService")->AddComponent<AudioService>();

    // The strategy is passed on as a copy because CreateUI is still called on it below, while the
    // level data is needed no more and can be moved.
    LevelStrategyService::Instance().SetCurrentStrategy(strategy);
    LevelDataService::Instance().SetSelectedLevelData(std::move(level));
    CameraService::Instance().CalculateCameraSize();
    // The input manager, the strategy's UI and the board are created inside this scope, so it has
    // to exist first.
    ScopeManager::CreateScope(ServiceScopeEnum::GamePlayScope);
    _inputManager = std::make_unique<GamePlayInputManager>();
    strategy->CreateUI();
    LevelBuilder::Instance().BuildLevel();
    Level::Instance().CreateSession(LevelStartReason::Map);
}

BareBoard::~BareBoard() {
    Quit();
    // The application scope was created first and goes last, after the data scopes.
    for (const auto scope :
         {ServiceScopeEnum::UserDataScope, ServiceScopeEnum::GeneralDataScope, ServiceScopeEnum::ApplicationScope})
        ScopeManager::DestroyScope(scope);
}

void BareBoard::Quit() {
    // Makes a second call harmless, such as the destructor's after an explicit Quit.
    if (!_inputManager) return;
    // The member is already null while Destroy runs, and the object is freed at the end of this
    // statement, before the scopes go.
    std::exchange(_inputManager, nullptr)->Destroy();
    ScopeManager::DestroyScope(ServiceScopeEnum::LevelSessionScope);
    ScopeManager::DestroyScope(ServiceScopeEnum::GamePlayScope);
}

Vec2 BareBoard::PlaceOf(const Cell& cell) { return cell.Grid.Container->LocalToWorld(cell.FixedPosition.XY()); }

// True only when nothing falls, none of the four locks is held and no plane machine generator is
// active. A single one of these is enough to make the board busy.
bool BareBoard::IsQuiet() {
    const StateService& state = StateService::Instance();
    return !state.FallExist && !state.LogicLock.IsLocked() && !state.FallLock.IsLocked() &&
           !state.MainLoopLock.IsLocked() && !state.ShuffleAnimationActiveLock.IsLocked() &&
           !PlaneMachineProgressParticleService::Instance().IsPmGeneratorActive();
}

Grid& BareBoard::Grid() { return *Level::Instance().Grid; }
