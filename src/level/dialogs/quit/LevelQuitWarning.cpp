#include "level/dialogs/quit/LevelQuitWarning.h"

#include "analytics/LevelStatistics.h"
#include "app/resources/ResourcesService.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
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

void LevelQuitWarning::Describe(Description<LevelQuitWarning>& d) { FIELD(SpeechBubble); }

LevelQuitWarningCharacter* LevelQuitWarning::CurrentCharacter() const { return _currentCharacter.Get(); }

bool LevelQuitWarning::Initialize(Location location, Options options) {
    _warningLocation = location;
    _updateShownState = options.updateShownState;
    return LevelStrategyService::Instance().OnLevelQuitWarning(*this);
}

void LevelQuitWarning::OnShown() const { LevelStatistics::Instance().LastLevelQuitWarningShown = _lastWarningShown; }

LevelQuitWarning::AtStake LevelQuitWarning::AtStake::Now() {
    const MarathonEventService& marathon = MarathonEventService::Instance();
    return {.directorsFavor = DirectorsFavorEventService::Instance().ShouldShowEventWarning(),
            .duckRace = DuckRaceEventService::Instance().ShouldShowEventWarning(),
            .marathon = marathon.ShouldShowEventWarning(),
            .trophyTournament = TrophyTournamentEventService::Instance().ShouldShowEventWarning(),
            .lightningDuel = LightningDuelEventService::Instance().ShouldShowEventWarning(),
            .marathonStepReached = marathon.AreThereEnoughProgressForNextStep()};
}

bool LevelQuitWarning::ShowEventWarnings(const AtStake& atStake) {
    LevelQuitWarningSpeechBubble& bubble = *SpeechBubble;
    const auto trophy = [&] {
        if (atStake.trophyTournament) bubble.ShowTrophyIcon();
    };
    const auto race = [&] {
        if (atStake.duckRace) bubble.ShowDuckRaceIcon();
    };
    const auto marathon = [&] {
        if (atStake.marathon) bubble.ShowMarathonIcon();
    };
    const auto duel = [&] {
        if (atStake.lightningDuel) bubble.ShowLightningDuelIcon();
    };

    if (atStake.directorsFavor) {
        const bool isBigText =
            atStake.duckRace || atStake.marathon || atStake.trophyTournament || atStake.lightningDuel;
        bubble.ShowDirectorsFavorIcon(isBigText, _warningLocation == Location::EgoDialog);
        trophy(), race(), marathon(), duel();
        ShowWarning(isBigText ? DirectorsFavorBigText : DirectorsFavorText, DirectorsFavorCharacter, "directors");
    } else if (atStake.marathon && atStake.marathonStepReached) {
        bubble.ShowMarathonProgressBar();
        ShowWarning(MarathonClaimText, MarathonCharacter, "bountyclaim");
    } else if (atStake.duckRace) {
        race(), trophy(), marathon(), duel();
        ShowWarning(RaceText, DuckRaceCharacter, "duckrace");
    } else if (atStake.marathon) {
        trophy(), duel(), marathon();
        ShowWarning(MarathonText, MarathonCharacter, "bounty");
    } else if (atStake.trophyTournament) {
        trophy(), duel();
        ShowWarning(RaceText, MarathonCharacter, "trophytournament");
    } else if (atStake.lightningDuel) {
        duel();
        ShowWarning(RaceText, MarathonCharacter, "lightningduel");
    } else {
        return false;
    }
    bubble.RepositionContainers();
    return true;
}

void LevelQuitWarning::ShowWarning(const char* text, const char* character, const char* kind) {
    SpeechBubble->SetWarningInfoText(text);
    ShowCharacter(character);
    _lastWarningShown = kind;
}

void LevelQuitWarning::ShowCharacter(const std::string& path) {
    const bool isInEgo = _warningLocation == Location::EgoDialog;
    Vec2 position = isInEgo ? Vec2(2.751f, 0.163f) : Vec2(2.26f, 0.52f);
    if (path == MarathonCharacter) position += isInEgo ? Vec2(0.139f, -0.233f) : Vec2(0.247f, 0);
    LevelQuitWarningCharacter* const character =
        Instantiate(ResourcesService::Instance().GetTemplate<LevelQuitWarningCharacter>(path), Object());
    _currentCharacter = character;
    if (!character) return;
    character->Object()->SetLocalPosition(Vec3(position));
    character->Initialize();
    if (_updateShownState && path == DuckRaceCharacter) DuckRaceEventService::Instance().UpdateLastWarningShownLevel();
}
