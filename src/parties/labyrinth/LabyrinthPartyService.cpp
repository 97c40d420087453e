/*
 * Runs a labyrinth from its first level to the payment of its gold. Playing selects the first
 * level and makes the party active; the other calls then work on `ActiveLabyrinth`, so they need
 * that step first. Each further step selects its level, replaces the session and builds the board,
 * while gold gathers in the party record. Only claiming moves the gold into the inventory and
 * stores how far the player has been paid.
 */
#include "parties/labyrinth/LabyrinthPartyService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "board/Level.h"
#include "board/loading/LevelBuilder.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "level/parties/labyrinth/TopPanelControllerLabyrinthParty.h"
#include "level/ui/top/CoinDisplay.h"
#include "parties/tables/PartyDaos.h"
#include "parties/tables/PartyMappingDaos.h"
#include "protocol/level/LevelData.pb.h"

// Each row is one labyrinth, its levels in the order of play. The first level also identifies the
// row, so it must not start a second one.
static constexpr int Labyrinths[][3] = {
    {1, 3, 5},    {6, 7, 9},    {58, 59, 60}, {70, 71, 72}, {52, 53, 54}, {76, 77, 78}, {79, 80, 81}, {82, 83, 84},
    {21, 22, 23}, {31, 32, 33}, {67, 68, 69}, {61, 62, 63}, {36, 37, 38}, {73, 74, 75}, {43, 44, 45}, {26, 27, 28},
    {49, 50, 51}, {64, 65, 66}, {85, 86, 87}, {88, 89, 90}, {91, 92, 93}, {94, 95, 96}, {97, 98, 99}, {100, 101, 102},
};
// Holds the first level of each row at the same index as in `Labyrinths`, so that `MakeParty` can
// get from a level back to its row.
static constexpr auto FirstSteps = [] {
    std::array<int, std::size(Labyrinths)> levels{};
    for (size_t i = 0; i < levels.size(); ++i) levels[i] = Labyrinths[i][0];
    return levels;
}();

// Neither index is checked; `step` runs from 0 to 2.
int LabyrinthPartyService::GetLevelAtIndex(int index, int step) { return Labyrinths[index][step]; }

// The base service is given the first levels only, so it deals with one level per labyrinth; the
// later steps are handled in this class.
LabyrinthPartyService::LabyrinthPartyService()
    : BasePlayablePartyService({.type = PartyType::Labyrinth,
                                .requiredLevel = 40,
                                .blockKey = "first_labyrinth_party_block_time",
                                .timerId = "LabyrinthParty{0}",
                                .logName = "labyrinth party",
                                .levels = FirstSteps,
                                .migratesLastIndex = true,
                                .indicatesUnavailable = true}) {}

bool LabyrinthPartyService::PlayLabyrinthParty(const std::shared_ptr<LabyrinthParty>& party) {
    // A failed selection returns before the active labyrinth or its progress is touched.
    if (!SelectLevelOf(*party, 0)) return false;
    ActiveLabyrinth = party;
    // Must follow the assignment above, since it works on `ActiveLabyrinth`.
    ResetLabyrinthProgress();
    // The next request for the list then tells the server that the level has been seen.
    if (party->GetLastLabyrinthStep() == 0) LabyrinthPartyDao::Instance().SetNeedSync(party->Id);
    return true;
}

// Starts the run from zero and selects the first step's level again, because a run may have ended
// on a later one.
void LabyrinthPartyService::ResetLabyrinthProgress() {
    ActiveLabyrinth->ResetToInitial();
    LevelDataService& levels = LevelDataService::Instance();
    // If the level can't be selected, the run is still reset, but the move count and version keep
    // their earlier values.
    if (!levels.SetSelectedLevel(ActiveLabyrinth->FirstStepLevel(), LevelType::Labyrinth)) return;
    ActiveLabyrinth->InitialMoveCount = levels.SelectedLevelData()->move();
    ActiveLabyrinth->InitialLevelVersion = levels.SelectedLevelData()->version();
}

void LabyrinthPartyService::ClaimRewards() {
    const LabyrinthParty& party = *ActiveLabyrinth;
    const int stored = party.GetLastLabyrinthStep(), reached = party.LastClaimedRewardStage;
    // A finished labyrinth has to be recognised before the maximum is taken below: with -1 stored
    // and 0 reached, the maximum would be 0 and make it available again.
    const bool isFinished = stored == ClaimedState || reached == party.StepCount();
    const int coins = party.CurrentCollectedGold;
    InventoryChangedData::ChangeAndReport(InventoryChangedData::LabyrinthReward, InventoryType::Coin, coins, [&] {
        InventoryService& inventory = InventoryService::Instance();
        // Coins and step are changed in one go because they belong together: coins without the
        // step could be earned again, and the step without the coins would lose the reward.
        return inventory.ChangeTogether([&] {
            inventory.AddItemAmount(InventoryType::Coin, coins);
            // The maximum keeps a shorter run from undoing paid steps: with 2 stored and 0
            // reached, 2 stays. Reaching 3 of 3 steps stores the claimed state instead.
            LabyrinthPartyDao::Instance().SetLabyrinthStep(party.Id,
                                                           isFinished ? ClaimedState : std::max(stored, reached));
            return true;
        });
    });
    // Comes after the change, so that the new step is already stored when waiting progress is
    // sent.
    SyncWaitingCommands();
}

bool LabyrinthPartyService::BuildNewLabyrinthStepLevel() {
    // Selecting before the session is destroyed leaves the present level in place on failure.
    // There must be a step left: once the last one is passed, `CurrentStep` throws.
    if (!LevelDataService::Instance().SetSelectedLevel(ActiveLabyrinth->CurrentStep().LevelNo, LevelType::Labyrinth))
        return false;
    Level::Instance().DestroySession();
    BuildSelectedLevel();
    return true;
}

// The reset comes first because it selects the level that is then built.
void LabyrinthPartyService::RestartRun() {
    ResetLabyrinthProgress();
    BuildSelectedLevel();
}

// Shared by the next step and a restart, so both sessions begin with the same start reason. It
// builds whatever level is selected at that moment.
void LabyrinthPartyService::BuildSelectedLevel() {
    LevelBuilder::Instance().BuildLevel();
    Level::Instance().CreateSession(LevelStartReason::PlayNextSubLevel);
}

// The width is halved as an integer before the conversion, so widths of 8 and 9 both give 4.
Vec3 LabyrinthPartyService::RewardPrefabPosition() { return {float(Level::Instance().Data->width() / 2), -2.5f, 0}; }

void LabyrinthPartyService::UpdateStageText() {
    // Stages count from 0, but players see them from 1.
    TopPanelControllerLabyrinthParty::Current().UpdateStageText(ActiveLabyrinth->CurrentStage + 1);
}

// Shows the amount it is given and doesn't read the run's gold, so the caller decides which value
// appears.
void LabyrinthPartyService::UpdateCurrentCollectedGoldText(int amount) {
    TopPanelControllerLabyrinthParty::Current().GetCoinDisplay()->SetText(std::to_string(amount), {0.29f, -0.28f},
                                                                          TextAlignment::Center, 5);
}

void LabyrinthPartyService::InitializeProgressBar() {
    TopPanelControllerLabyrinthParty::Current().UpdateProgressBarRatio(false);
}

IPartyTable& LabyrinthPartyService::Table() const { return LabyrinthPartyDao::Instance(); }
DefaultPartyMappingDao& LabyrinthPartyService::MappingTable() const { return LabyrinthPartyMappingDao::Instance(); }

// Finds the row by its first level: 6 is at index 1 and yields the steps 6, 7, 9. A level that
// starts no labyrinth gives null instead of a party.
std::shared_ptr<PartyBase> LabyrinthPartyService::MakeParty(const AbstractPartyEntity& row, int levelNo) const {
    const auto found = std::ranges::find(FirstSteps, levelNo);
    if (found == FirstSteps.end()) return nullptr;
    return std::make_shared<LabyrinthParty>(row, Labyrinths[found - FirstSteps.begin()]);
}

// Replaces the row's data with the tutorial's step rewards, which the party reads when it is built
// from this row.
void LabyrinthPartyService::PrepareFirstParty(AbstractPartyEntity& row) const {
    row.Data = CoinAbTestService::Instance().RewardController().GetLabyrinthPartyStepRewardsDataForTutorial();
}
