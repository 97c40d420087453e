#pragma once

#include "items/character/CharacterAnimationControllerBase.h"

/// The home scene's character settles once and stays calm.
class CharacterAnimationControllerMainScene final : public CharacterAnimationControllerBase {
public:
    static void Describe(Description<CharacterAnimationControllerMainScene>& d) {
        d.Base<CharacterAnimationControllerBase>();
    }

protected:
    void SetNextAnimationState() override;
};
