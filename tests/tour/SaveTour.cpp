/*
 * Checks how the game copes with a save that is cut short and with one that cannot be written.
 */
#include "app/ReadLog.h"
#include "data/StorageFaults.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "engine/platform/Files.h"
#include "tour/Tour.h"

TEST_F(Tour, Save_WasDamaged) {
    OpenHome(7);
    // The path is fetched while the game still runs, and the damage is done between its end and
    // its new start.
    RestartAfter([path = DatabaseHelperService::GetDatabasePath("ud0")] {
        std::string content = *Files::Read(path);
        // The file must be longer than 4096 bytes, as the unsigned subtraction would wrap.
        content.resize(content.size() - 4096);  // its end is lost
        Files::Write(path, content);
    });
    engine->StepSeconds(2);
    Look();
    EXPECT_EQ(ReadLog("Error |").size(), 1u);
    RestartAfter([] { Files::Delete(Files::PersistentFolder() + "/logs"); });  // and nothing else goes wrong
}

TEST_F(Tour, Save_CannotBeWritten) {
    OpenHome(7);
    {
        // The fault lasts until the closing brace, so saving works again for the last look.
        const LockedFile fault(DatabaseHelperService::GetDatabasePath("ud0"));
        InventoryService::Instance().SetCoins(2500);
        engine->StepSeconds(3);
        Look("Home");
        Tap("PlayButton/Button");
        WaitForLevel();
        engine->StepSeconds(3);
        Look("Level");
    }
    engine->StepSeconds(3);
    Look("SavedAgain");
}
