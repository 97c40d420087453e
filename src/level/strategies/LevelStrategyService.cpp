/*
 * Chooses a strategy object for a level type and guards access to the selected one. Creating and
 * selecting are separate steps: GetStrategy only returns a new object, and SetCurrentStrategy has
 * to be called with it. Calls that need a level go through Current, which throws when none is
 * selected, while names and the mode fall back to fixed texts.
 */
#include "level/strategies/LevelStrategyService.h"

#include "app/files/FileService.h"
#include "board/loading/LevelDataService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "level/parties/coin/CoinLevelStrategy.h"
#include "level/parties/labyrinth/LabyrinthLevelStrategy.h"
#include "level/parties/puzzle/PartyHardLevelStrategy.h"
#include "level/parties/reflex/ReflexLevelStrategy.h"
#include "level/strategies/ChampionsLeagueLevelStrategy.h"
#include "level/strategies/MainLevelStrategy.h"
#include "level/strategies/RescueLevelStrategy.h"

std::shared_ptr<ILevelStrategy> LevelStrategyService::GetStrategy(int levelType) const {
    switch (levelType) {
        case LevelType::Puzzle: return std::make_shared<PartyHardLevelStrategy>();
        case LevelType::Coin: return std::make_shared<CoinLevelStrategy>();
        case LevelType::Reflex: return std::make_shared<ReflexLevelStrategy>();
        case LevelType::Labyrinth: return std::make_shared<LabyrinthLevelStrategy>();
        case LevelType::Rescue: return std::make_shared<RescueLevelStrategy>();
        default:
            // The champions league has no level type of its own: it shares Main and is recognised
            // by the event's state. That state is read once, at creation, so a strategy already
            // made does not change with it. Unrecognised types also end up as main levels.
            if (levelType == LevelType::Main && ChampionsLeagueEventService::Instance().IsPlayingChampionsLeague())
                return std::make_shared<ChampionsLeagueLevelStrategy>();
            return std::make_shared<MainLevelStrategy>();
    }
}

ILevelStrategy& LevelStrategyService::Current() const {
    // Fails loudly instead of dereferencing null, which marks a call made before selection or
    // after Deselect.
    if (!_currentStrategy) throw std::logic_error("no level is selected");
    return *_currentStrategy;
}

void LevelStrategyService::Deselect() {
    // The member is cleared first, and the local pointer keeps the strategy alive until its own
    // Deselect returns. A second call finds null and does nothing.
    if (const auto strategy = std::exchange(_currentStrategy, nullptr)) strategy->Deselect();
}

static constexpr const char* FallbackLevelName = FileService::FallbackLevelName;
// Covers both cases of an empty text: no strategy is selected, or the selected one returned
// nothing.
static std::string Or(std::string text, const char* fallback) { return text.empty() ? fallback : text; }

std::string LevelStrategyService::GetLevelName() {
    return Or(_currentStrategy ? _currentStrategy->GetLevelName() : "", FallbackLevelName);
}
std::string LevelStrategyService::GetLevelName(int levelNo) {
    return Or(_currentStrategy ? _currentStrategy->GetLevelName(levelNo) : "", FallbackLevelName);
}
std::string LevelStrategyService::GetMode() {
    return Or(_currentStrategy ? _currentStrategy->GetMode() : "", "Unknown");
}

Routine LevelStrategyService::PlayLevelStartUIAnimations(LevelStartReason reason) {
    co_await Current().PlayLevelStartUIAnimations(reason);
}
