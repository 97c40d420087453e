/*
 * Fills a duel portrait from the user or the opponent service and plays the search for an opponent
 * on it. Both sides go through UpdateView, which settles picture, mirroring and name colour
 * together. The looping spin sound has its own audio source, which must be released when the match
 * is found or the portrait is destroyed.
 */
#include "event_ui/lightning_duel/LightningDuelAvatar.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/text/TextFitHelper.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "engine/audio/Audio.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "home/teams/PlayerText.h"

REGISTER_COMPONENT(LightningDuelAvatar);

static constexpr Color PlayerColor = Color::Hex(0x7644F6), OpponentColor = Color::Hex(0xD13126);

void LightningDuelAvatar::Describe(Description<LightningDuelAvatar>& d) {
    FIELDS(Avatar, UnknownAvatar, Nickname, NicknameContainer, Animator);
}

void LightningDuelAvatar::InitializeForPlayer() {
    UserService& user = UserService::Instance();
    UpdateView(user.AvatarId(), user.HasNickname() ? user.Nickname() : "Me", true);
}

void LightningDuelAvatar::InitializeForOpponent() {
    const LightningDuelOpponentService& opponent = LightningDuelOpponentService::Instance();
    UpdateView(opponent.AvatarId(), opponent.Nickname(), false);
}

void LightningDuelAvatar::UpdateView(int avatarId, const std::string& nickname, bool isPlayer) {
    // An id of 0 or less, such as the unknown opponent's, is not looked up at all. An empty result
    // falls back to UnknownAvatar as well.
    const Asset<Sprite> picture =
        avatarId > 0 ? ResourcesService::Instance().GetAvatarSprite(avatarId) : Asset<Sprite>();
    Avatar->SetSprite(picture ? picture : UnknownAvatar);
    // Only a real opponent picture is mirrored; the UnknownAvatar picture keeps its direction.
    Avatar->SetFlipX(!isPlayer && picture);
    TextFitHelper::FitTextToWidth(*Nickname, PlayerText::Name(nickname));
    Nickname->SetColor(isPlayer ? PlayerColor : OpponentColor);
}

void LightningDuelAvatar::SetSortingOffset(int offset) {
    // Inactive children count too, since the nickname may be hidden now and shown later.
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->ShiftOrder(offset);
}

void LightningDuelAvatar::PlayMatchingLoopAnimation() {
    ShowNickname(false);
    if (!_audioSource) _audioSource = Object()->AddComponent<AudioSource>();
    AudioService::Instance().PlayExternal(_audioSource.Get(), AudioTag::Lightning_Duel_Avatar_Spin_Loop, true);
    Animator->Play("MatchingLoop");
}

void LightningDuelAvatar::PlayMatchFoundAnimation() {
    ShowNickname(true);
    StopSpinSound();
    AudioService::Instance().Play(AudioTag::Lightning_Duel_Avatar_Spin_End);
    Animator->Play("MatchFound");
}

void LightningDuelAvatar::StopSpinSound() {
    // Also runs from OnDestroy, when the audio service may already be gone or no spin may ever
    // have started.
    if (AudioService* const audio = AudioService::Find(); audio && _audioSource)
        audio->RemoveExternal(_audioSource.Get());
}
