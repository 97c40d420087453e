#pragma once

#include "protocol/core/inventoryMetaData.pb.h"
#include "server/core/Feature.h"

namespace StandIn {

/// Login, ping, the two inventory syncs, the log upload and the level download.
class SessionRules final : public Feature {
public:
    struct Save {
        std::optional<Messages::InventoryMetaData> inventory;
        int64_t storedTime = 0;
        int64_t lastLevelWonTime = 0;
        std::optional<Messages::InventoryMetaData> gift;
        int giftSyncId = 0;  // of the last full sync that carried the gift; 0 before that
        std::string lastLogName;
    };

    explicit SessionRules(Server& owner);

    /// The zip that "/levels/download" serves; without one it answers 404.
    std::string LevelArchive;

    Save& SaveOf(int64_t userId) { return _saves[userId]; }
    /// Adds `gift` to the player's next full sync.
    void Give(int64_t userId, Messages::InventoryMetaData gift);

    void OnPlayerForgotten(const Player& player) override { _saves.erase(player.id); }

private:
    void Login(Player& player, const Messages::LoginRequestMessage& request, Messages::LoginResponseMessage& reply);
    void Ping(Player& player, const Messages::PingRequestMessage& request, Messages::PingResponseMessage& reply);
    void SyncInventory(Player& player, const Messages::SyncInventoryMessage& request,
                       Messages::SyncInventoryResponseMessage& reply);
    void SyncFull(Player& player, const Messages::SyncFullMessage& request, Messages::SyncFullResponseMessage& reply);
    PlainAnswer DownloadLevels(const PlainRequest& request);

    void Store(Player& player, const Messages::InventoryMetaData& inventory);

    std::map<int64_t, Save> _saves;
};

}  // namespace StandIn
