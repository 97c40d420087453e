#include "server/features/SessionRules.h"

#include "protocol/core/loginResponseMessage.pb.h"
#include "protocol/core/pingRequestMessage.pb.h"
#include "protocol/core/pingResponseMessage.pb.h"
#include "protocol/core/sendLogsMessage.pb.h"
#include "protocol/core/syncFullMessage.pb.h"
#include "protocol/core/syncFullResponseMessage.pb.h"
#include "protocol/core/syncInventoryMessage.pb.h"
#include "server/core/Persist.h"

namespace StandIn {

using namespace Messages;

REGISTER_FEATURE(SessionRules);
PERSISTED_FIELDS(SessionRules::Save, inventory, storedTime, lastLevelWonTime, gift, giftSyncId, lastLogName)

static constexpr const char* OldestServedVersion = "1.0.0";
static constexpr int LastLevel = 1000;  // a higher number makes the game offer an update

/// "-05:30" gives -19800; anything unreadable gives 0.
static int ZoneOffsetOf(const std::string& zone) {
    char sign = '+';
    int hours = 0, minutes = 0;
    if (std::sscanf(zone.c_str(), "%c%2d:%2d", &sign, &hours, &minutes) != 3) return 0;
    return int((sign == '-' ? -1 : 1) * (hours * Hour + minutes * Minute));
}

/// Unlimited items are stored as the seconds that they had left.
static InventoryMetaData Aged(InventoryMetaData inventory, int64_t seconds) {
    const auto left = [seconds](int before) { return int(std::max<int64_t>(before - seconds, 0)); };
    inventory.set_unlimitedlife(left(inventory.unlimitedlife()));
    inventory.set_unlimitedbooster1(left(inventory.unlimitedbooster1()));
    inventory.set_unlimitedbooster2(left(inventory.unlimitedbooster2()));
    inventory.set_unlimitedbooster3(left(inventory.unlimitedbooster3()));
    inventory.set_unlimitedprelevel1(left(inventory.unlimitedprelevel1()));
    inventory.set_unlimitedprelevel2(left(inventory.unlimitedprelevel2()));
    inventory.set_unlimitedprelevel3(left(inventory.unlimitedprelevel3()));
    return inventory;
}

SessionRules::SessionRules(Server& owner) : Feature(owner) {
    Persist("saves", _saves);
    On(&SessionRules::Login);
    On(&SessionRules::Ping);
    On(&SessionRules::SyncInventory);
    On(&SessionRules::SyncFull);
    OnPath("/levels/download", &SessionRules::DownloadLevels);
    server.AddRow(SendLogsMessage::default_instance(), [this](Player& player, auto& request, auto*) {
        _saves[player.id].lastLogName = static_cast<SendLogsMessage&>(request).filename();
    });
}

void SessionRules::Give(int64_t userId, InventoryMetaData gift) {
    _saves[userId].gift = std::move(gift);
    _saves[userId].giftSyncId = 0;
}

void SessionRules::Login(Player& player, const LoginRequestMessage&, LoginResponseMessage& reply) {
    if (player.token.empty()) player.token = server.MakeToken();
    reply.mutable_user()->set_userid(player.id);
    reply.mutable_user()->set_token(player.token);
    reply.set_restore(_saves[player.id].inventory.has_value());
}

void SessionRules::Ping(Player& player, const PingRequestMessage& request, PingResponseMessage& reply) {
    player.zoneOffset = ZoneOffsetOf(request.devicetimezone());
    reply.set_forcedupdateversion(OldestServedVersion);
    reply.set_currentmaxlevel(LastLevel);
    reply.set_dailybonusstate(player.LocalDay(player.lastDailyClaimTime) != player.LocalDay(server.Now()));
}

void SessionRules::SyncInventory(Player& player, const SyncInventoryMessage& request, SyncInventoryResponseMessage&) {
    if (request.has_inventory()) Store(player, request.inventory());
}

void SessionRules::SyncFull(Player& player, const SyncFullMessage& request, SyncFullResponseMessage& reply) {
    Save& save = _saves[player.id];
    if (!save.inventory || save.inventory->level() <= request.inventory().level()) Store(player, request.inventory());
    *reply.mutable_inventory() = Aged(*save.inventory, server.Now() - save.storedTime);
    reply.set_avatarid(player.avatarId);
    reply.set_lastclenteredlevel(player.lastCLEnteredLevel);
    reply.set_lastlevelwontime(int(save.lastLevelWonTime));

    // The gift is repeated until the game shows, by its sync id, that a reply with it has arrived.
    if (save.giftSyncId != 0 && player.confirmedSyncId >= save.giftSyncId) save.gift.reset();
    if (!save.gift) return;
    *reply.mutable_deltainventory() = *save.gift;
    save.giftSyncId = player.syncId;
}

PlainAnswer SessionRules::DownloadLevels(const PlainRequest&) {
    return {.status = LevelArchive.empty() ? 404 : 200, .body = LevelArchive};
}

void SessionRules::Store(Player& player, const InventoryMetaData& inventory) {
    Save& save = _saves[player.id];
    if (save.inventory && inventory.level() > save.inventory->level()) save.lastLevelWonTime = server.Now();
    save.inventory = inventory;
    save.storedTime = server.Now();
    player.level = inventory.level();
}

}  // namespace StandIn
