/*
 * Stores the minimum version that the servers send and compares the game's own version with it. A
 * new minimum can open the blocking dialog or, once the game meets it, start a routine that closes
 * the dialog and gets the home scene going again. Each check parses the stored text anew, so no
 * state is kept here.
 */
#include "home/prompts/ForcedUpdateUtils.h"

#include "analytics/TessarAnalytics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/scene/SceneManager.h"
#include "data/stores/GeneralDao.h"
#include "home/prompts/UpdateDialogs.h"

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::ForcedUpdate, line); }

/// Exactly three numbers.
static bool Parse(const std::string& text, Version& version) {
    Version parsed;
    if (!Version::Parse(text, parsed) || parsed.build < 0 || parsed.revision >= 0) return false;
    version = parsed;
    return true;
}

/// Lets the player go on when the servers no longer demand the update.
static Routine EndForcedUpdate() {
    if (auto* const dialog = DialogService::Instance().GetOpenedTopDialog<ForcedUpdateDialog>()) dialog->Close();
    SceneManager& scenes = SceneManager::Instance();
    // The test below must look at the scene that the player ends up in, not at one that is being
    // replaced.
    co_await While([&] { return scenes.SceneChangeInProgress(); });
    // A home scene that opened under the demand has stopped before its music and its requests.
    if (!scenes.ActiveScene->IsInitialized()) scenes.OpenMainScene();
}

void ForcedUpdateUtils::UpdateForcedUpdateVersion(const std::string& versionName) {
    Version minimum;
    if (!Parse(versionName, minimum))
        return LogManager::LogWarning(LogTag::ForcedUpdate,
                                      "Target minimum forced version (" + versionName + ") has wrong structure!");
    // Must be read before the new minimum is stored. With game 2.4.0 and a stored 2.5.0, receiving
    // 2.4.0 has to be seen as the end of a demand.
    const bool wasRequired = IsForcedUpdateRequired();
    GeneralDao::Instance().SetForcedUpdateVersion(versionName);
    Log("Forced update version set as " + versionName + " in database.");
    ServiceScope* const home = ScopeManager::MainSceneScope();
    if (Constants::GameVersion() >= minimum) {
        Log("Current game version meets required minimum version.");
        if (wasRequired && home) home->CreateTask(EndForcedUpdate());
    } else if (home && !DialogService::Instance().IsAnyActiveDialog()) {
        // With another dialog open, or outside the home scene, the demand is only stored.
        ShowForcedUpdateDialog();
    }
}

bool ForcedUpdateUtils::IsForcedUpdateRequired() {
    Version minimum{0, 0, 0};  // also used if the stored version is invalid
    Parse(GeneralDao::Instance().ForcedUpdateVersion(), minimum);
    Log("Current Version: " + Constants::GameVersion().ToText() + " - Forced Update Version: " + minimum.ToText());
    const bool isRequired = Constants::GameVersion() < minimum;
    Log(std::string("Forced update is ") + (isRequired ? "required!" : "not required"));
    return isRequired;
}

void ForcedUpdateUtils::ShowForcedUpdateDialog() {
    // Also keeps the analytics below from counting the same popup twice.
    if (DialogService::Instance().GetOpenedTopDialog<ForcedUpdateDialog>()) return;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::ForcedUpdate;
    TessarAnalytics::ForcedUpdatePopupData(GeneralDao::Instance().ForcedUpdateVersion());
    OpenDialog<ForcedUpdateDialog>();
}
