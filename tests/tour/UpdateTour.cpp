/*
 * Brings up both update prompts by editing the server's ping reply. The edit has to be ordered
 * before the ping that should carry it.
 */
#include "backend/channel/TessarBackendService.h"
#include "home/prompts/UpdateDialogs.h"
#include "protocol/core/pingResponseMessage.pb.h"
#include "server/InProcessServer.h"
#include "tour/Tour.h"

using Messages::PingResponseMessage;
using StandIn::Fault;

TEST_F(Tour, Update_Forced) {
    StartServer().Calendar().ListOnly({});
    OpenHome(3);
    server->Order(Fault::Edit<PingResponseMessage>([](auto& reply) { reply.set_forcedupdateversion("99.0.0"); }));
    TessarBackendService::Instance().Ping();
    ForcedUpdateDialog* const dialog = WaitForDialog<ForcedUpdateDialog>();
    ASSERT_TRUE(dialog);
    engine->StepSeconds(1);
    Look();
    // TearDown's CloseDialogs() asserts a close button, so the dialog must be gone before the row
    // ends.
    dialog->Close();  // a player can't
}

TEST_F(Tour, Update_MoreLevels) {
    StartServer().Calendar().ListOnly({});
    // Ordered before home opens; the maximum of 1050 lies above the player's level 1001.
    server->Order(Fault::Edit<PingResponseMessage>([](auto& reply) { reply.set_currentmaxlevel(1050); }));
    OpenHome(1001);
    WaitForBackend();
    Tap("CloseButton");  // the champions league's offer
    engine->StepSeconds(1);
    Tap("PlayButton/Button");
    WaitForDialog<UpdateAvailableDialog>();
}
