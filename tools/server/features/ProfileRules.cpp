#include "protocol/core/setAvatarMessage.pb.h"
#include "protocol/core/setAvatarResponseMessage.pb.h"
#include "protocol/core/setNicknameMessage.pb.h"
#include "protocol/core/setNicknameResponseMessage.pb.h"
#include "server/core/Feature.h"

namespace StandIn {

using namespace Messages;

/// Accepts every nickname and avatar.
class ProfileRules final : public Feature {
public:
    explicit ProfileRules(Server& owner) : Feature(owner) {
        On(&ProfileRules::SetNickname);
        On(&ProfileRules::SetAvatar);
    }

private:
    static constexpr int NicknameAccepted = 1, AvatarAccepted = 0;

    void SetNickname(Player& player, const SetNicknameMessage& request, SetNicknameResponseMessage& reply) {
        player.name = request.name();
        reply.set_status(NicknameAccepted);
    }

    void SetAvatar(Player& player, const SetAvatarMessage& request, SetAvatarResponseMessage& reply) {
        player.avatarId = request.avatarid();
        reply.set_status(AvatarAccepted);
    }
};

REGISTER_FEATURE(ProfileRules);

}  // namespace StandIn
