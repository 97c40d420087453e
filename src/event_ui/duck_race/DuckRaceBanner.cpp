/*
 * Shows an invitation to the race or the standing of its leading racers, then slides the banner up
 * into place. DuckRaceBanner chooses the view from the event state and hands one racer to each
 * slot; DuckRaceBannerUser fills the player's or the opponent's set of texts.
 */
#include "event_ui/duck_race/DuckRaceBanner.h"
#include "home/teams/PlayerText.h"

#include "app/ui/touch/ActionButton.h"
#include "engine/animation/Tween.h"
#include "engine/text/Text.h"
#include "engine/util/Unicode.h"
#include "event_ui/duck_race/ShowOnly.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceProgressService.h"

REGISTER_COMPONENT(DuckRaceBanner);
REGISTER_COMPONENT(DuckRaceBannerUser);

static constexpr float BannerStartY = -4, SlideInDuration = 0.3f;
static constexpr size_t MaxNameLength = 5;

void DuckRaceBanner::Describe(Description<DuckRaceBanner>& d) {
    FIELDS(RelativeContainer, PlayingState, WaitingForJoinState, Users, StartButton);
}

void DuckRaceBanner::Initialize(DuckRaceState eventState, std::function<void()> onStartButtonClick) {
    // Without an event nothing is set up: the button gets no action and the banner doesn't slide
    // in.
    if (eventState == DuckRaceState::None) return;
    const bool isTryActive = DuckRaceEventService::IsTryActive(eventState);
    PlayingState->SetActive(isTryActive);
    WaitingForJoinState->SetActive(!isTryActive);
    if (isTryActive) ShowStanding();
    StartButton->AssignAction(std::move(onStartButtonClick));
    RelativeContainer->SetLocalPosition(Vec2(0, BannerStartY));
    MoveYTo(RelativeContainer, 0, SlideInDuration).SetEase(Ease::OutBack);
}

void DuckRaceBanner::ShowStanding() {
    // Works on a copy, so sorting and resizing leave the service's list alone. Racers of equal
    // rank keep their order.
    DuckRaceProgresses racers = DuckRaceProgressService::Instance().CurrentProgresses;
    std::ranges::stable_sort(racers, {}, &DuckRaceProgress::rank);
    // Cuts the list to the number of slots, or pads a shorter one, so that the loop has an entry
    // for each slot.
    racers.resize(Users.size());
    // Slots are filled from the right: with three, the leader goes to Users[2] and the third racer
    // to Users[0].
    for (size_t i = 0; i < Users.size(); ++i) Users[Users.size() - 1 - i]->Initialize(racers[i]);
}

void DuckRaceBannerUser::Describe(Description<DuckRaceBannerUser>& d) {
    FIELDS(Player, Opponent, PlayerNameText, OpponentNameText, PlayerProgressText, OpponentProgressText, Ranks);
}

void DuckRaceBannerUser::Initialize(const DuckRaceProgress& progress) {
    if (!progress.initialized) return Object()->SetActive(false);
    Player->SetActive(progress.isPlayer);
    Opponent->SetActive(!progress.isPlayer);

    Text& name = progress.isPlayer ? *PlayerNameText : *OpponentNameText;
    // A shortened name ends in a period, after trimming: "Anna Lee" is cut to "Anna " and becomes
    // "Anna.", while "Anna" gets no period.
    const std::string_view start = CutToUtf16Length(progress.name, MaxNameLength);
    // Players' names are plain text, so tags in them must not be read as formatting.
    name.SetMarkup(false);
    name.SetText(start == progress.name ? PlayerText::Name(start) : PlayerText::Name(Trim(start)) + ".");
    (progress.isPlayer ? PlayerProgressText : OpponentProgressText)
        ->SetText(Format("{0}/{1}", progress.currentStep, DuckRaceEventService::Instance().GetMaxStep()));
    // Ranks start at 1, so rank 1 selects Ranks[0].
    ShowOnly(Ranks, progress.rank - 1);
}
