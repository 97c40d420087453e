/*
 * Turns a downloaded archive into the level folder of a test. `Unpack` checks and writes the files
 * on a worker thread, into a staging folder with a unique name. The completion callback then lets
 * `OnUnpacked` move that folder to its final place, record the test and load the levels. The
 * staging folder is deleted at the end whatever the outcome.
 */
#include "analytics/ab_tests/LevelProcessor.h"

#include "analytics/hosted/FirebaseService.h"
#include "app/AppHost.h"
#include "app/files/FileService.h"
#include "app/files/LevelArchive.h"
#include "data/ab_tests/AbTestDao.h"
#include "data/user/UserService.h"
#include "engine/core/Application.h"
#include "engine/platform/Files.h"
#include "engine/util/Encoding.h"
#include "protocol/MessageCodec.h"
#include "protocol/level/LevelData.pb.h"

/// Runs on a worker thread. Returns what is wrong, or an empty string.
static std::string Unpack(const std::string& archive, const std::string& folder) {
    const auto files = LevelArchive::Read(archive, {.refusesEscapingPaths = true});
    if (!files) return "the archive is broken, too large, or names a path outside its folder";
    if (!Files::CreateFolder(folder)) return "the folder can't be created";
    // Each level is decoded and checked before it is written, and the first fault stops the loop.
    // Files written until then stay in the staging folder, which the completion callback deletes.
    for (const auto& [name, content] : *files) {
        const auto level = Protocol::Decode<Data::Level::LevelData>(content);
        const std::string fault = level ? AppHost::Instance().FindLevelFault(*level) : "no level data";
        if (!fault.empty()) return name + ": " + fault;
        if (!Files::Write(folder + "/" + name, content)) return name + " can't be written";
    }
    return "";
}

std::string LevelProcessor::FolderOf(int abId) {
    return Format("{0}/{1}{2}", FileService::AbTestLevelsParentDirectory(), FileService::AbTestLevelsFolderName, abId);
}

void LevelProcessor::ProcessVariant(const std::string& data) {
    AbTest.Id();  // throws before a bad id can name a folder
    // `FileService` empties this parent folder when it is created, which removes what a killed game left behind.
    const std::string staging = FileService::Instance().DownloadedLevelsFolder() + "/" + NewGuidText();
    // Stays in place if `Unpack` throws before it can assign a result. An empty text here would
    // make a half-filled folder look complete. The text is shared because both callbacks run after
    // this function's locals may be gone.
    const auto error = std::make_shared<std::string>("an unexpected failure");
    const int userId = UserService::Instance().UserId();
    RunInBackground(
        [data, staging, error] { *error = Unpack(data, staging); },
        [self = std::static_pointer_cast<LevelProcessor>(shared_from_this()), staging, error, userId](bool) {
            // The player may have logged out or changed while the archive was unpacked, or another
            // download of this test may have been faster. The levels are then dropped, since the
            // entry would go to the wrong player or be made twice.
            if (ScopeManager::UserDataScope() && UserService::Instance().UserId() == userId &&
                !self->IsAlreadyEntered())
                self->OnUnpacked(staging, *error);
            Files::Delete(staging);
        });
}

void LevelProcessor::OnUnpacked(const std::string& stagingFolder, std::string error) {
    const std::string folder = FolderOf(AbTest.Id());
    // The old folder has to go before the new one can take its name. If it can't be deleted, the
    // move is not tried.
    if (error.empty() && !(Files::Delete(folder) && Files::Move(stagingFolder, folder)))
        error = "the folder can't be replaced";
    if (!error.empty()) {
        LogManager::LogError(LogTag::AbTest, "Error occured while extracting AB test levels due to: " + error);
        return FirebaseService::LogEvent(FirebaseEventNames::ZipExtractFailed);
    }
    try {
        // The data is empty because the levels live in the folder, which `FolderOf` finds from the
        // id alone.
        Record(AbTestKey::Level, "");
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::AbTest,
                             Format("Error occured while inserting AB test entry to database due to: {0}", e.what()));
        FirebaseService::LogEvent(FirebaseEventNames::DatabaseInsertFailed);
    }
    ReportEntry();
    FileService::Instance().TryLoadAbTestLevels(true);
}
