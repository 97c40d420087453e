#include "event_ui/lightning_duel/level/LightningDuelLevelWinDisplay.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "event_ui/lightning_duel/LightningDuelAvatar.h"
#include "event_ui/lightning_duel/LightningDuelBar.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"

REGISTER_COMPONENT(LightningDuelLevelWinDisplay);

static constexpr Vec2 OnTablet{-4.96f, 7.74f}, OnPhone{-2.82f, 6.52f}, OnTallPhone{-2.87f, 7.512f};
static constexpr int LeaderSortingOffset = 20;

void LightningDuelLevelWinDisplay::Describe(Description<LightningDuelLevelWinDisplay>& d) {
    FIELDS(PlayerAvatar, OpponentAvatar, DuelBar, Animator);
    METHOD(PlayLightningDuelBarShineAnimation);
}

void LightningDuelLevelWinDisplay::Create() {
    auto& display = CreateFromTemplate<LightningDuelLevelWinDisplay>("UI/LightningDuel/LightningDuelLevelWinDisplay",
                                                                     ScopeManager::LevelSessionScope()->ScopeObject());
    display.UpdatePosition();
    display.UpdateView();
}

void LightningDuelLevelWinDisplay::UpdatePosition() {
    const CameraService& camera = CameraService::Instance();
    if (camera.Ratio < AspectRatio::Ratio9x16) return Object()->SetPosition(OnTablet);
    const float scale = camera.GetCameraScale();
    Object()->SetLocalScale(Object()->LocalScale() * scale);
    Object()->SetPosition((camera.Ratio == AspectRatio::Ratio9x16 ? OnPhone : OnTallPhone) * scale);
}

void LightningDuelLevelWinDisplay::UpdateView() {
    const int player = LightningDuelEventService::Instance().CurrentProgress();
    const int opponent = LightningDuelOpponentService::Instance().Progress();
    PlayerAvatar->InitializeForPlayer();
    OpponentAvatar->InitializeForOpponent();
    DuelBar->SetBarView(player, opponent);
    Animator->Play(player > opponent ? "Win" : player < opponent ? "Lose" : "Draw");
    const int playerOffset = player < opponent ? -LeaderSortingOffset : LeaderSortingOffset;
    PlayerAvatar->SetSortingOffset(playerOffset);
    OpponentAvatar->SetSortingOffset(-playerOffset);
}

void LightningDuelLevelWinDisplay::PlayLightningDuelBarShineAnimation(int index) { DuelBar->PlayShineAnimation(index); }
