/*
 * Dresses the character for the level and decides which clip state follows the current one. Each
 * call of SetNextAnimationState takes one step: the handler of the current mood picks the next
 * state or leaves the mood, and most moods run through StateStart, StateLoop and StateEnd. A
 * request waits in TargetMood until a handler takes it up or drops it, and each change of mood
 * goes through Enter. The range checks on TargetMood depend on the numeric order of the moods.
 */
#include "items/character/CharacterAnimationControllerGamePlayScene.h"

#include "board/StateService.h"
#include "board/loading/LevelDataService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "events/champions_league/ChampionsLeagueEventService.h"

REGISTER_COMPONENT(CharacterAnimationControllerGamePlayScene);

void CharacterAnimationControllerGamePlayScene::Describe(Description<CharacterAnimationControllerGamePlayScene>& d) {
    d.Base<CharacterAnimationControllerBase>();
    FIELDS(PartyHatSprite, HairSprite, BodySprite, PartyBodySprite, ChampionsLeagueBodySprite, BowTie);
}

void CharacterAnimationControllerGamePlayScene::OnStart() {
    CharacterAnimationControllerBase::OnStart();
    const bool isParty = LevelDataService::Instance().IsSelectedLevelTypeParty();
    // A party outranks the league, so exactly one of the three bodies is active: at a party during
    // the league isLeague is false and only the party body shows.
    const bool isLeague = !isParty && ChampionsLeagueEventService::Instance().IsPlayingChampionsLeague();
    PartyHatSprite->Object()->SetActive(isParty);
    HairSprite->Object()->SetActive(!isParty);
    PartyBodySprite->Object()->SetActive(isParty);
    ChampionsLeagueBodySprite->Object()->SetActive(isLeague);
    BowTie->SetActive(isLeague);
    BodySprite->Object()->SetActive(!isParty && !isLeague);
}

// ---- mood state machine ----

static bool IsLevelWinFlowStarted() {
    const StateService* const state = StateService::Find();
    return state && state->LevelWinFlowStarted;
}

void CharacterAnimationControllerGamePlayScene::SetNextAnimationState() {
    switch (CurrentMood) {
        case MoodDefault: return NextOfDefault();
        case MoodIdle: return NextOfIdle();
        case MoodHappy: return NextOfHappy();
        case MoodWorried: return NextOfWorried();
        // Cheer has no loop: one step leaves it, for idle once the win flow has started, otherwise
        // for the pending mood, which is MoodDefault if nothing was requested.
        case MoodCheer: return Enter(IsLevelWinFlowStarted() ? MoodIdle : TargetMood);
        case MoodInfinitelyHappy: return NextOfInfinitelyHappy();
        default: StateVariant = 0; Enter(MoodDefault);
    }
}

void CharacterAnimationControllerGamePlayScene::Enter(int mood, int happyVariant) {
    CurrentMood = mood;
    MoodVariant = mood == MoodHappy ? happyVariant : 0;
    TargetMood = MoodDefault;
    CurrentState = StateStart;
}

void CharacterAnimationControllerGamePlayScene::NextOfDefault() {
    if (TargetMood == MoodDefault && CheckRandom(10, 9)) {
        StateVariant = CheckRandom(10, 6) ? 0 : 1;
        return Enter(MoodDefault);
    }
    // Reached by a request or a failed draw. Enter ignores the happy variant unless the mood is
    // MoodHappy.
    StateVariant = 0;
    Enter(TargetMood == MoodDefault ? int(MoodIdle) : TargetMood, RandomHappyMoodVariant());
}

void CharacterAnimationControllerGamePlayScene::NextOfIdle() {
    // Once the win flow has started, only a request for cheer ends the idle loop.
    const bool wantsCheer = TargetMood == MoodCheer, isWon = IsLevelWinFlowStarted();
    const bool wantsOther =
        wantsCheer ||
        (!isWon && (TargetMood == MoodHappy || TargetMood == MoodWorried || TargetMood == MoodInfinitelyHappy));
    switch (CurrentState) {
        case StateStart: CurrentState = wantsOther ? StateEnd : StateLoop; break;
        case StateLoop:
            if (wantsOther) {
                CurrentState = StateEnd;
            } else if (!isWon && LoopCounter++ >= 1 && CheckRandom(10, 6)) {
                // The counter is compared before it grows: from 0, the first pass loops again and
                // the second sees 1 and may end on a draw.
                CurrentState = StateEnd;
                LoopCounter = 0;
            }
            break;
        case StateEnd:
            StateVariant = LoopCounter = 0;
            Enter(TargetMood >= MoodHappy ? TargetMood : int(MoodDefault), RandomHappyMoodVariant());
            break;
    }
}

void CharacterAnimationControllerGamePlayScene::NextOfHappy() {
    switch (CurrentState) {
        case StateStart:
            // A pending mood from happy to cheer skips the loop. A request outside that range is
            // dropped in StateEnd, where Enter clears it.
            CurrentState = TargetMood >= MoodHappy && TargetMood <= MoodCheer ? StateEnd : StateLoop;
            break;
        case StateLoop: CurrentState = StateEnd; break;
        case StateEnd:
            Enter(TargetMood >= MoodHappy && TargetMood <= MoodCheer ? TargetMood : int(MoodDefault),
                  RandomHappyMoodVariant());
            break;
    }
}

void CharacterAnimationControllerGamePlayScene::NextOfWorried() {
    switch (CurrentState) {
        case StateStart:
            if (TargetMood == MoodCheer) {
                CurrentState = StateEnd;
                break;
            }
            // Enter left TargetMood at MoodDefault, which would end the loop on the next step, so
            // it is overwritten here, along with a request made during the start.
            TargetMood = MoodWorried;  // lasts until another mood is requested
            CurrentState = StateLoop;
            StateVariant = 0;
            break;
        case StateLoop:
            // A request for happy, for instance, does not end the loop.
            if (TargetMood == MoodDefault || TargetMood == MoodCheer) {
                CurrentState = StateEnd;
                StateVariant = 0;
            } else if (MoodVariant == 1) {
                StateVariant = CheckRandom(100, 15) ? 0 : Random::Integer(1, 4);
            } else if (MoodVariant == 0) {
                StateVariant = CheckRandom(10, 6) ? 0 : 1;
            }
            break;
        case StateEnd: Enter(TargetMood == MoodCheer ? MoodCheer : MoodDefault); break;
    }
}

void CharacterAnimationControllerGamePlayScene::NextOfInfinitelyHappy() {
    switch (CurrentState) {
        case StateStart: CurrentState = StateLoop; break;
        case StateLoop:
            // The end of a tutorial requests MoodIdle, the lower bound of this range, and so ends
            // the loop.
            if (TargetMood >= MoodIdle && TargetMood <= MoodCheer) CurrentState = StateEnd;
            break;
        case StateEnd: Enter(TargetMood >= MoodHappy ? TargetMood : int(MoodDefault)); break;
    }
}
