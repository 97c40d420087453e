#include "level/dialogs/quit/LevelQuitWarning.h"

#include "analytics/LevelStatistics.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/widgets/StateLayout.h"
#include "events/EventType.h"
#include "events/LiveEvents.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/marathon/MarathonEventService.h"
#include "level/dialogs/quit/LevelQuitWarningCharacter.h"
#include "level/dialogs/quit/LevelQuitWarningSpeechBubble.h"
#include "level/strategies/LevelStrategyService.h"

REGISTER_COMPONENT(LevelQuitWarning);

static constexpr const char* DirectorsFavorCharacter = "UI/LevelQuitCharacterDirectorsFavor";
static constexpr const char* DuckRaceCharacter = "UI/DuckRace/LevelQuitCharacterDuckRace";
static constexpr const char* MarathonCharacter = "UI/Marathon/LevelQuitCharacterMarathon";

static constexpr const char* DirectorsFavorText = "You will lose the\n<color=#AD2018>Director's Favor!</color>";
static constexpr const char* DirectorsFavorBigText =
    "You will lose the\n<color=#AD2018>Director's Favor</color> and <color=#AD2018>achievements!</color>";
static constexpr const char* MarathonClaimText = "You collected enough cubes! You will lose:";
static constexpr const char* MarathonText = "You will lose all the cubes you collected!";
static constexpr const char* RaceText = "You might fall\nbehind in the race!";

namespace {

struct Row {
    EventType event;
    void (LevelQuitWarningSpeechBubble::*showIcon)();
    const char *text, *character, *kind;
};

/// Of the events at stake, the first one speaks.
constexpr Row Rows[] = {
    {EventType::DirectorsFavor, nullptr, DirectorsFavorText, DirectorsFavorCharacter, "directors"},
    {EventType::DuckRace, &LevelQuitWarningSpeechBubble::ShowDuckRaceIcon, RaceText, DuckRaceCharacter, "duckrace"},
    {EventType::Marathon, &LevelQuitWarningSpeechBubble::ShowMarathonIcon, MarathonText, MarathonCharacter, "bounty"},
    {EventType::TrophyTournament, &LevelQuitWarningSpeechBubble::ShowTrophyIcon, RaceText, MarathonCharacter,
     "trophytournament"},
    {EventType::LightningDuel, &LevelQuitWarningSpeechBubble::ShowLightningDuelIcon, RaceText, MarathonCharacter,
     "lightningduel"},
};

}  // namespace

void LevelQuitWarning::Describe(Description<LevelQuitWarning>& d) { FIELDS(SpeechBubble, CharacterContainer); }

LevelQuitWarningCharacter* LevelQuitWarning::CurrentCharacter() const { return _currentCharacter.Get(); }

bool LevelQuitWarning::Initialize(Location location, Options options) {
    _warningLocation = location;
    _updateShownState = options.updateShownState;
    return LevelStrategyService::Instance().OnLevelQuitWarning(*this);
}

void LevelQuitWarning::OnShown() const { LevelStatistics::Instance().LastLevelQuitWarningShown = _lastWarningShown; }

LevelQuitWarning::AtStake LevelQuitWarning::AtStake::Now() {
    return {.events = LiveEvents::AtStake(),
            .isMarathonStepReached = MarathonEventService::Instance().AreThereEnoughProgressForNextStep()};
}

bool LevelQuitWarning::ShowEventWarnings(const AtStake& atStake) {
    std::vector<Row> rows;
    for (const Row& row : Rows)
        if (std::ranges::count(atStake.events, row.event) > 0) rows.push_back(row);
    if (rows.empty()) return false;

    const Row speaker = rows.front();
    const bool isFavor = speaker.event == EventType::DirectorsFavor, isBigText = isFavor && rows.size() > 1;
    if (atStake.isMarathonStepReached && !isFavor && std::ranges::count(rows, EventType::Marathon, &Row::event) > 0) {
        SpeechBubble->ShowMarathonProgressBar();
        ShowWarning(MarathonClaimText, MarathonCharacter, "bountyclaim");
    } else {
        if (isFavor) SpeechBubble->ShowDirectorsFavorIcon(isBigText, _warningLocation == Location::EgoDialog);
        // The speaker's icon comes first and the trophies next. Only the marathon puts its own last.
        std::ranges::stable_sort(rows, {}, [&](const Row& row) {
            if (row.event == speaker.event) return row.event == EventType::Marathon ? 3 : 0;
            return row.event == EventType::TrophyTournament ? 1 : 2;
        });
        for (const Row& row : rows)
            if (row.showIcon) (*SpeechBubble.*row.showIcon)();
        ShowWarning(isBigText ? DirectorsFavorBigText : speaker.text, speaker.character, speaker.kind);
    }
    SpeechBubble->RepositionContainers();
    return true;
}

void LevelQuitWarning::ShowWarning(const char* text, const char* character, const char* kind) {
    SpeechBubble->SetWarningInfoText(text);
    ShowCharacter(character);
    _lastWarningShown = kind;
}

void LevelQuitWarning::ShowCharacter(const std::string& path) {
    LevelQuitWarningCharacter* const character = Instantiate(
        ResourcesService::Instance().GetTemplate<LevelQuitWarningCharacter>(path), CharacterContainer.Get());
    _currentCharacter = character;
    if (!character) return;
    StateLayout::Show(*CharacterContainer, character->Name());
    character->Initialize();
    if (_updateShownState && path == DuckRaceCharacter) DuckRaceEventService::Instance().UpdateLastWarningShownLevel();
}
