#include "parties/PartyGame.h"

#include "app/scene/SceneManager.h"
#include "parties/PartyService.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/reflex/ReflexPartyService.h"
#include "parties/tables/PartyEntities.h"
#include "parties/tables/PartyMappingDaos.h"

static DefaultPartyMappingDao& MappingOf(PartyType type) {
    if (type == PartyType::Puzzle) return PuzzlePartyMappingDao::Instance();
    if (type == PartyType::Coin) return CoinPartyMappingDao::Instance();
    if (type == PartyType::Reflex) return ReflexPartyMappingDao::Instance();
    return LabyrinthPartyMappingDao::Instance();
}

std::shared_ptr<PartyBase> PartyGame::AddParty(PartyType type, int levelNo, bool isSeen) {
    constexpr int Slot = 2;
    MappingOf(type).InsertMapping(Slot, levelNo);
    BasePlayablePartyService& service = PartyService::ServiceOf(type);
    service.UpdatePartyList({MakePartyRow(type, {.id = PartyId,
                                                 .start = int(Now() - 60),
                                                 .finish = int(Now() + 86400),
                                                 .level = Slot,
                                                 .data = R"({"try_cost":[0,250,-1],"step_rewards":[100,200,300]})",
                                                 .seen = isSeen ? IndicatorState::Seen : IndicatorState::Indicate})});
    return service.Parties().at(0);
}

static bool Play(const std::shared_ptr<PartyBase>& party) {
    using std::static_pointer_cast;
    switch (party->Type) {
        case PartyType::Puzzle:
            return PuzzleService::Instance().PlayPuzzleParty(static_pointer_cast<PuzzleParty>(party));
        case PartyType::Coin: return CoinPartyService::Instance().PlayCoinParty(static_pointer_cast<CoinParty>(party));
        case PartyType::Reflex:
            return ReflexPartyService::Instance().PlayReflexParty(static_pointer_cast<ReflexParty>(party));
        default:
            return LabyrinthPartyService::Instance().PlayLabyrinthParty(static_pointer_cast<LabyrinthParty>(party));
    }
}

void PartyGame::StartPartyLevel(PartyType type, int levelNo) {
    ASSERT_TRUE(Play(AddParty(type, levelNo)));
    SceneManager::Instance().OpenGameplayScene();
}

void PartyGame::OpenPartyLevel(PartyType type, int levelNo) {
    OpenHome(PlayerLevel);
    StartPartyLevel(type, levelNo);
    ASSERT_TRUE(WaitForLevel());
}
