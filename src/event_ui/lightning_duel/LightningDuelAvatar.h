#pragma once

#include "engine/core/SceneObject.h"

class AudioSource;

/// A portrait with a nickname: the player on the left of a duel, or the opponent on the right.
class LightningDuelAvatar final : public Component {
public:
    static void Describe(Description<LightningDuelAvatar>& d);

    Ref<SpriteRenderer> Avatar;
    Asset<Sprite> UnknownAvatar;  // for an id without a picture
    Ref<Text> Nickname;
    Ref<SceneObject> NicknameContainer;
    Ref<::Animator> Animator;

    void InitializeForPlayer();
    void InitializeForOpponent();
    void InitializeForUnknownOpponent() { UpdateView(0, "?", false); }
    void SetSortingOffset(int offset);
    void ShowNickname(bool show) { NicknameContainer->SetActive(show); }
    /// Spins through faces until `PlayMatchFoundAnimation`.
    void PlayMatchingLoopAnimation();
    void PlayMatchFoundAnimation();
    void OnDestroy() override { StopSpinSound(); }

private:
    void UpdateView(int avatarId, const std::string& nickname, bool isPlayer);
    void StopSpinSound();

    Ref<AudioSource> _audioSource;
};
