#include <fstream>
#include <sstream>

#include "board/BoosterService.h"
#include "engine/core/World.h"
#include "level/PlayedLevel.h"

class ZzPlay : public PlayedLevel {
public:
    static void Each(SceneObject& o, const std::function<void(SceneObject&)>& f) { f(o); for (int i = 0; i < o.ChildCount(); ++i) Each(*o.Child(i), f); }
    static void All(const std::function<void(SceneObject&)>& f) { for (SceneObject* r : std::vector<SceneObject*>(World::Get().Roots())) Each(*r, f); }
    void Film(const std::string& name, int every, int count) {
        for (int i = 0; i < count; ++i) { char n[200]; std::snprintf(n, 200, "/tmp/polish/%s_%03d.png", name.c_str(), i); engine->Screenshot(n); engine->Step(every); }
    }
    void State() {
        if (!SceneManager::Find()) { std::printf("   starting\n"); return; }
        auto* d = DialogService::Instance().CurrentDialog();
        std::printf("   scene %d dialog %s", SceneManager::Find() ? int(SceneManager::Instance().ActiveSceneEnum) : -1, d ? d->Object()->Name().c_str() : "-");
        if (ScopeManager::IsLevelSessionExists()) {
            auto& s = StateService::Instance();
            std::printf(" locks main %d logic %d fall %d input %d win %d moves %d", s.MainLoopLock.Count(), s.LogicLock.Count(), s.FallLock.Count(), s.InputLock.Count(), s.WinLock.Count(), LevelMoveService::Instance().MovesLeft());
        }
        std::printf("\n");
        std::fflush(stdout);
    }
};

TEST_F(ZzPlay, Script) {
    std::ifstream in(std::getenv("PLAY") ? std::getenv("PLAY") : "/tmp/polish/play.txt");
    std::string line;
    size_t logged = 0;
    while (std::getline(in, line)) {
        std::istringstream s(line);
        std::string c, a; s >> c;
        if (c.empty() || c[0] == '#') continue;
        std::printf("> %s\n", line.c_str()); std::fflush(stdout);
        if (c == "open") { int level = 0, w = 540, h = 960, seed = 1; s >> level >> w >> h >> seed; engine.reset(); logged = 0; game.FirstLevel = level;
            engine = std::make_unique<TestEngine>(TestEngine::Options{.graphics = true, .width = w, .height = h, .seed = uint32_t(seed), .game = &game}); }
        else if (c == "scene") { int n = 0; s >> n; if (!WaitFor(SceneManager::SceneEnum(n))) std::printf("   NO SCENE\n"); }
        else if (c == "wait") { float t = 0; s >> t; engine->StepSeconds(t); }
        else if (c == "shot") { s >> a; engine->Screenshot("/tmp/polish/" + a + ".png"); }
        else if (c == "film") { int e = 3, n = 12; s >> a >> e >> n; Film(a, e, n); }
        else if (c == "dialog") { float t = 20; s >> t; if (!engine->StepUntil([] { return DialogService::Instance().CurrentDialog() != nullptr; }, t)) std::printf("   NO DIALOG\n"); }
        else if (c == "rest") { if (!engine->StepUntil([] { return !StateService::Instance().IsAnyLockActive(); }, 20)) std::printf("   NO REST\n"); }
        else if (c == "move") { if (!PlayMove()) std::printf("   NO MOVE\n"); }
        else if (c == "moves") { int n = 1; s >> n; for (int i = 0; i < n; ++i) { engine->StepUntil([] { return !StateService::Instance().IsAnyLockActive(); }, 10); PlayMove(); } }
        else if (c == "taptest") { float t = 0; s >> t; engine->StepSeconds(t); auto& m = LevelMoveService::Instance(); const int before = m.MovesLeft(); PlayMove(); engine->StepSeconds(0.5f); const int after = m.MovesLeft(); engine->StepSeconds(3); PlayMove(); engine->StepSeconds(0.5f);
            std::printf("   taptest %.2f: first tap %s, second %s\n", t, after < before ? "moves" : "NOTHING", m.MovesLeft() < after ? "moves" : "NOTHING"); }
        else if (c == "cell") { int x = 0, y = 0; s >> x >> y; auto& g = *Level::Instance().Grid; engine->Tap(g.Container->LocalToWorld(g.Item(x, y)->FixedPosition.XY())); }
        else if (c == "leave") { int n = 1; s >> n; LeaveMoves(n); }
        else if (c == "nearwin") { auto& goals = LevelGoalService::Instance(); for (const auto& g : goals.Goals()) while (goals.GetGoalCount(g.GoalType) > 1) goals.DecreaseGoal(g.GoalType); }
        else if (c == "win") Win();
        else if (c == "play") { // honest play until a dialog or the win
            int n = 0; const bool over = engine->StepUntil([&] { if (StateService::Instance().LevelWinFlowStarted || DialogService::Instance().CurrentDialog()) return true; if (!StateService::Instance().IsAnyLockActive()) { PlayMove(); ++n; } return false; }, 240);
            std::printf("   %s after %d moves\n", over ? (StateService::Instance().LevelWinFlowStarted ? "won" : "lost") : "STUCK", n); }
        else if (c == "tap") { s >> a; Ref<SceneObject> hit; All([&](SceneObject& o) { if (o.Name() == a && o.IsActiveInHierarchy()) hit = &o; }); if (!hit) std::printf("   NOT FOUND\n"); else engine->Tap(hit->Position().XY()); }
        else if (c == "at") { float x = 0, y = 0; s >> x >> y; engine->Tap({x, y}); }
        else if (c == "back") engine->PressBack();
        else if (c == "inv") { int t = 0, n = 0; s >> t >> n; InventoryService::Instance().AddItemAmount(t, n, false, false); }
        else if (c == "buttons") All([&](SceneObject& o) { if (o.IsActiveInHierarchy() && o.GetComponent<ButtonBase>()) std::printf("   %s (%.2f %.2f)\n", o.Name().c_str(), o.Position().x, o.Position().y); });
        else if (c == "tree") { s >> a; All([&](SceneObject& o) { if (o.Name().find(a) != std::string::npos && o.IsActiveInHierarchy()) { std::function<void(SceneObject&, int)> f = [&](SceneObject& x, int d) { std::printf("   %*s%s (%.2f %.2f)\n", d, "", x.Name().c_str(), x.Position().x, x.Position().y); for (int i = 0; i < x.ChildCount(); ++i) f(*x.Child(i), d + 1); }; f(o, 0); } }); }
        else std::printf("   ??\n");
        State();
        for (auto& log = engine->Log(); logged < log.size(); ++logged) std::printf("   LOG %s\n", log[logged].c_str());
    }
}
