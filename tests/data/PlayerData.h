/*
 * Runs clock, databases and user services on a test engine, so that a test can close the game,
 * change time or files, and open it again. The constructor sets the time before it starts the
 * game, and the destructor closes it while the engine still exists.
 */
#pragma once

#include "app/ReadLog.h"
#include "app/time/TimeService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/stores/GeneralDao.h"
#include "data/user/UserService.h"
#include "engine/test/TestEngine.h"

/// The game without its scenes: clock and databases, as the start-up opens them.
class PlayerData : public testing::Test {
protected:
    static constexpr int64_t Noon = 1'767'268'800;  // 2026-01-01 12:00 UTC

    PlayerData() {
        SetNow(Noon);
        Start();
    }
    ~PlayerData() override { Quit(); }

    void Start() {
        ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
        DatabaseHelperService::Instance().Initialize();
        // Needs the open databases, since the general one tells who played last; that player
        // returns after a restart.
        UserService::SetUser(GeneralDao::Instance().CurrentUserId());
        ScopeManager::ApplicationScope()->CreateSceneObject("Time")->AddComponent<TimeService>()->Initialize();
    }
    void Quit() {
        // Goes from the user's scope outwards. Scopes that are not active are skipped, so a test
        // may end with the game already closed.
        for (const auto scope :
             {ServiceScopeEnum::UserDataScope, ServiceScopeEnum::GeneralDataScope, ServiceScopeEnum::ApplicationScope})
            if (ScopeManager::IsScopeActive(scope)) ScopeManager::DestroyScope(scope);
        engine.Step();
    }
    void Restart() {
        Quit();
        Start();
    }

    /// The next frames see that time.
    void SetNow(int64_t seconds) {
        // Goes to the engine, in milliseconds, so it also works between Quit and Start.
        engine.SetUtc(seconds * 1000);
        engine.Step(2);
    }
    static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }

    /// Lists the database files, including damaged ones, without logs and settings.
    static std::vector<std::string> DatabaseFiles() {
        std::vector<std::string> names = Files::List(Files::PersistentFolder());
        std::erase_if(names,
                      [](const std::string& name) { return !name.starts_with("gd") && !name.starts_with("ud"); });
        return names;
    }

    TestEngine engine;
};
