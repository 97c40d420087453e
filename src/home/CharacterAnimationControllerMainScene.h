#pragma once

#include "items/character/CharacterAnimationControllerBase.h"

/// The home scene's character, which settles once and then idles.
class CharacterAnimationControllerMainScene final : public CharacterAnimationControllerBase {
public:
    static void Describe(Description<CharacterAnimationControllerMainScene>& d) {
        d.Base<CharacterAnimationControllerBase>();
    }

protected:
    void SetNextAnimationState() override;
};
