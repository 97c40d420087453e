#pragma once

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>
#include <sstream>

#include "app/log/LogManager.h"
#include "app/time/TimeService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryDao.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/GeneralDao.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"

/// Plays in a child process, kills it in mid-play, and checks that everything earned was saved.
class KilledPlayer {
public:
    /// Returns a description of what was lost, or an empty string. `arguments` must make this program call `Play`.
    static std::string PlayAndKill(std::vector<std::string> arguments, unsigned seed) {
        std::string folder = (std::filesystem::temp_directory_path() / "killed-player-XXXXXX").string();
        if (!mkdtemp(folder.data())) return "no folder";
        const pid_t player = Spawn(arguments, folder);
        // Every other run kills a new player in the first moments, which would otherwise be tested too rarely.
        const bool isNewPlayer = seed % 2;
        while (!Files::Exists(folder + (isNewPlayer ? "/progress" : "/born")) && waitpid(player, nullptr, WNOHANG) == 0)
            usleep(50);
        usleep(std::mt19937(seed)() % (isNewPlayer ? 12'000 : 150'000));
        const bool isStopped = waitpid(player, nullptr, WNOHANG) != 0;
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        const std::string problem = isStopped ? "the player stopped by itself" : Look(folder);
        if (problem.empty()) Files::Delete(folder);
        return problem.empty() ? problem : problem + " in " + folder;
    }

    /// Earns, spends and logs in until it is killed. After each change that is stored, a byte goes into the file
    /// "progress".
    static void Play() {
        const char* const folder = std::getenv(Variable);
        if (!folder) return;
        TestEngine engine{{.persistentFolder = folder}};
        Files::Write(std::string(folder) + "/born", "");
        Start();
        const int progress = open((std::string(folder) + "/progress").c_str(), O_CREAT | O_WRONLY, 0666);
        for (int i = 1;; ++i) {
            if (i % 300 == 0) UserService::SetUser(2, "guest");
            if (i == 20 || i % 300 == 0)
                UserService::SetUser(1, "token");  // the first login takes over what was played before
            InventoryService& inventory = InventoryService::Instance();
            if (i % 3 == 0)
                inventory.TrySpendItemAmount(InventoryType::Coin, 1);
            else
                inventory.AddItemAmount(InventoryType::Coin, 1);
            if (write(progress, "x", 1) != 1) return;
            UserPropertiesDao::Instance().SetKey("round", std::to_string(i));
            if (write(progress, "x", 1) != 1) return;
        }
    }

    /// Opens the databases as the game does.
    static void Start() {
        ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
        DatabaseHelperService::Instance().Initialize();
        UserService::SetUser(GeneralDao::Instance().CurrentUserId());
        ScopeManager::ApplicationScope()->CreateSceneObject("Time")->AddComponent<TimeService>()->Initialize();
    }

private:
    static constexpr const char* Variable = "KILLED_PLAYER_FOLDER";

    static int CoinsAfter(int rounds) { return 2000 + rounds - rounds / 3 * 2; }

    static std::string Look(const std::string& folder) {
        TestEngine engine{{.persistentFolder = folder}};
        Start();
        if (UserService::Instance().UserId() == 2) UserService::SetUser(1);
        const int stored = std::max(0, int(Files::Size(folder + "/progress")));
        const int coins = InventoryService::Instance().Coins(),
                  round = UserPropertiesDao::Instance().GetKey("round", 0);
        std::ostringstream problem;
        // One more change may have been stored than the child had time to record.
        const bool isLastNoted = coins == CoinsAfter((stored + 1) / 2) && round == stored / 2;
        const bool isOneAhead = coins == CoinsAfter((stored + 2) / 2) && round == (stored + 1) / 2;
        if (!isLastNoted && !isOneAhead)
            problem << coins << " coins and round " << round << " after " << stored << " changes; ";
        if (const size_t rows = InventoryDao::Instance().GetAllEntries().size(); rows != 23)
            problem << rows << " kinds of possessions; ";
        if (GeneralDao::Instance().AudioState() != 3) problem << "no sound; ";
        for (const std::string& name : Files::List(folder))
            if (name.find("damaged") != std::string::npos) problem << name << "; ";
        LogManager::Flush();
        if (Files::Read(folder + "/logs/tessar.log").value_or("").find("| Error |") != std::string::npos)
            problem << "errors in the log; ";
        return problem.str();
    }

    static pid_t Spawn(std::vector<std::string>& arguments, const std::string& folder) {
        std::vector<char*> argv{const_cast<char*>("player")}, environment;
        for (std::string& argument : arguments) argv.push_back(argument.data());
        argv.push_back(nullptr);
        std::string variable = std::string(Variable) + "=" + folder;
        environment.push_back(variable.data());
        for (char** entry = environ; *entry; ++entry)
            if (!std::string_view(*entry).starts_with("GTEST_"))
                environment.push_back(*entry);  // a shard would run nothing
        environment.push_back(nullptr);
        posix_spawn_file_actions_t silence;
        posix_spawn_file_actions_init(&silence);
        posix_spawn_file_actions_addopen(&silence, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
        pid_t player = 0;
        posix_spawn(&player, "/proc/self/exe", &silence, nullptr, argv.data(), environment.data());
        posix_spawn_file_actions_destroy(&silence);
        return player;
    }
};
