#pragma once

#include "items/character/CharacterAnimationControllerBase.h"

class SpriteRenderer;

/// The character beside the board.
class CharacterAnimationControllerGamePlayScene final : public CharacterAnimationControllerBase {
public:
    static void Describe(Description<CharacterAnimationControllerGamePlayScene>& d);

    // What it wears at parties, in the champions league, and otherwise.
    Ref<SpriteRenderer> PartyHatSprite, HairSprite;
    Ref<SpriteRenderer> BodySprite, PartyBodySprite, ChampionsLeagueBodySprite;
    Ref<SceneObject> BowTie;

    void OnStart() override;

protected:
    void SetNextAnimationState() override;

private:
    /// Restarts in that mood and clears the pending one.
    void Enter(int mood, int happyVariant = 0);
    static int RandomHappyMoodVariant() { return CheckRandom(10, 3) ? 0 : 1; }
    void NextOfDefault();
    void NextOfIdle();
    void NextOfHappy();
    void NextOfWorried();
    void NextOfInfinitelyHappy();
};
