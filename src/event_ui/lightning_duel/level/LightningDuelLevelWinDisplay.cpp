/*
 * Creates the duel's standing for a won level and fills it once from the scores of both players.
 * Create attaches it to the level session and calls UpdateView, which sets the portraits, the bar
 * and the clip. The clip in turn calls back to make the bar shine.
 */
#include "event_ui/lightning_duel/level/LightningDuelLevelWinDisplay.h"

#include "app/resources/CreateFromTemplate.h"
#include "event_ui/lightning_duel/LightningDuelAvatar.h"
#include "event_ui/lightning_duel/LightningDuelBar.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"

REGISTER_COMPONENT(LightningDuelLevelWinDisplay);

static constexpr int LeaderSortingOffset = 20;

void LightningDuelLevelWinDisplay::Describe(Description<LightningDuelLevelWinDisplay>& d) {
    FIELDS(PlayerAvatar, OpponentAvatar, DuelBar, Animator);
    METHOD(PlayLightningDuelBarShineAnimation);
}

void LightningDuelLevelWinDisplay::Create() {
    CreateFromTemplate<LightningDuelLevelWinDisplay>("UI/LightningDuel/LightningDuelLevelWinDisplay",
                                                     ScopeManager::LevelSessionScope()->ScopeObject())
        .UpdateView();
}

void LightningDuelLevelWinDisplay::UpdateView() {
    const int player = LightningDuelEventService::Instance().CurrentProgress();
    const int opponent = LightningDuelOpponentService::Instance().Progress();
    PlayerAvatar->InitializeForPlayer();
    OpponentAvatar->InitializeForOpponent();
    DuelBar->SetBarView(player, opponent);
    Animator->Play(player > opponent ? "Win" : player < opponent ? "Lose" : "Draw");
    // The leader's portrait is drawn in front, and a draw favours the player. Scores of 3 and 5
    // give the player -20 and the opponent 20, while 4 and 4 give 20 and -20.
    const int playerOffset = player < opponent ? -LeaderSortingOffset : LeaderSortingOffset;
    PlayerAvatar->SetSortingOffset(playerOffset);
    OpponentAvatar->SetSortingOffset(-playerOffset);
}

void LightningDuelLevelWinDisplay::PlayLightningDuelBarShineAnimation(int index) { DuelBar->PlayShineAnimation(index); }
