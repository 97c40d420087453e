#include "data/StorageFaults.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "tour/Tour.h"

TEST_F(Tour, Save_CannotBeWritten) {
    OpenHome(7);
    {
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
