/*
 * Holds the selected level in two copies: one as it was selected, and one that is adjusted when
 * the board is built. SetSelectedLevel loads and checks a file, switches the strategy and passes
 * the data to SetSelectedLevelData, which makes both copies. RenewSelectedLevelData later replaces
 * the adjusted copy with a new one from the other.
 */
#include "board/loading/LevelDataService.h"

#include "app/files/FileService.h"
#include "app/log/LogManager.h"
#include "board/loading/LevelDataRules.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/GeneralDao.h"
#include "engine/util/Format.h"
#include "engine/util/Numbers.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

using Data::Level::LevelData;

bool LevelDataService::SetSelectedLevel(int levelNo, int levelType, int levelOrder) {
    LevelStrategyService& strategies = LevelStrategyService::Instance();
    const auto strategy = strategies.GetStrategy(levelType);
    // The number, type and order have default values before any selection, so they count only
    // together with loaded data.
    if (_selectedLevelData && LevelNo == levelNo && LevelType == levelType && LevelOrder == levelOrder &&
        strategy->GetMode() == strategies.GetMode())
        return true;

    // Read the file first, so that a failure leaves the old selection intact.
    const auto levelData =
        FileService::Instance().LoadLevel(strategy->GetLevelName(levelNo), strategy->GetLevelFolder(), true);
    if (!levelData) {
        LogManager::LogError(LogTag::Level, Format("No file for level {0} of type {1}", levelNo, levelType));
        return false;
    }
    if (const std::string fault = LevelDataRules::FindFaultForMode(*levelData, levelType); !fault.empty()) {
        LogManager::LogError(LogTag::Level, Format("{0} can't be played: {1}", strategy->GetLevelName(levelNo), fault));
        return false;
    }
    // Nothing below can refuse the level any more. The strategy is switched before the service is
    // asked for the move offset and the mode.
    strategies.SetCurrentStrategy(strategy);
    levelData->set_levelno(levelNo);
    levelData->set_leveltype(levelType);
    // 3 moves with an offset of -5 give 1 instead of -2. The sum is made in 64 bits so that it
    // can't overflow.
    if (const int offset = strategies.GetLevelMoveOffset(); offset != 0)
        levelData->set_move(ClampToInt(std::max<int64_t>(1, int64_t(levelData->move()) + offset)));
    // Comes after the changes above, so the stored copy includes them and a renewed level keeps
    // its number, type and moves.
    SetSelectedLevelData(levelData);
    LevelOrder = levelOrder;
    LevelMode = strategies.GetMode();
    return true;
}

void LevelDataService::ClearSelectedLevel() {
    // Both copies must go, or a later renewal would bring the level back.
    _levelFile = _selectedLevelData = nullptr;
    LevelNo = LevelOrder = LevelType = LevelDifficulty = 0;
    LevelMode.clear();
    LargeLevel = false;
    LevelStrategyService::Instance().Deselect();
}

void LevelDataService::SetSelectedLevelData(std::shared_ptr<LevelData> levelData) {
    for (Data::Level::GoalData& goal : *levelData->mutable_goaldata()) goal.set_amount(std::abs(goal.amount()));
    LevelNo = levelData->levelno();
    LevelType = levelData->leveltype();
    LevelDifficulty = levelData->leveldifficulty();
    LargeLevel = IsLargeLevel(*levelData);
    // A full copy, so adjustments to the selected data don't reach it. It must be made before the
    // pointer is moved away below.
    _levelFile = std::make_shared<const LevelData>(*levelData);
    _selectedLevelData = std::move(levelData);
}

void LevelDataService::RenewSelectedLevelData() {
    // Creates a new object, so whoever holds the old pointer keeps the old values.
    if (_levelFile) _selectedLevelData = std::make_shared<LevelData>(*_levelFile);
}

std::string LevelDataService::SelectedLevelInfo() const {
    return Format("{0} {1}", LevelStrategyService::Instance().GetMode(),
                  _selectedLevelData ? _selectedLevelData->levelno() : 0);
}

bool LevelDataService::IsSelectedLevelTypeParty() const {
    // Relies on the order of the enum: a party type must lie between Puzzle and Labyrinth to be
    // recognized.
    return _selectedLevelData && _selectedLevelData->leveltype() >= ::LevelType::Puzzle &&
           _selectedLevelData->leveltype() <= ::LevelType::Labyrinth;
}

bool LevelDataService::IsLargeLevel(const LevelData& levelData) {
    // 9 x 12 is not large, but 10 x 8 is.
    return levelData.width() > MaxLevelWidth || levelData.height() > MaxLevelHeight;
}
bool LevelDataService::IsReachedLastLevel() {
    // An amount of 1000 is not enough; 1001 is.
    return InventoryService::Instance().GetItemAmount(InventoryType::Level) > LastLevel;
}
bool LevelDataService::AreMoreLevelsAvailable() { return GeneralDao::Instance().AvailableMaxLevel() > LastLevel; }
