#include "home/inbox/InboxLifeAnimation.h"

#include "data/inventory/LifeService.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "home/MainSceneUI.h"
#include "home/panels/LifePanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"

REGISTER_COMPONENT(InboxLifeAnimation);

void InboxLifeAnimation::Describe(Description<InboxLifeAnimation>& d) { FIELD(HeartSpriteRenderer); }

static LifePanel* FindLifePanel() {
    const MainSceneUI* const ui = MainSceneUI::Find();
    return ui && ui->Panels ? ui->Panels->TopPanel->LifePanel.Get() : nullptr;
}

void InboxLifeAnimation::StartAnimation(int sortingOffset) {
    HeartSpriteRenderer->ShiftOrder(sortingOffset);
    LifePanel& panel = *FindLifePanel();
    LifeService::Instance().AddLife();
    panel.SetDelayedLives(panel.DelayedLives() + 1);
    _isFlying = true;
    LifeService::Instance().UpdateCurrentLifeStates();

    _claimSequence.Kill();
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Pop);
    _claimSequence = Sequence(this);
    _claimSequence.Insert(0, ScaleTo(Object(), 1.2f, 0.1333f).SetEase(Ease::OutSine));
    _claimSequence.Insert(
        0, MoveWorldTo(Object(), panel.GetRestPosition(LifePanel::IconPlace), 0.5833f).SetEase(Ease::InSine));
    _claimSequence.Insert(0.3f, ScaleTo(Object(), 1, 0.25f).SetEase(Ease::InSine));
    _claimSequence.OnComplete([this] {
        Land();
        AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
        FindLifePanel()->PlayHitAnimation(0);
        ::Destroy(Object());
    });
}

/// The counter shows the life from now on.
void InboxLifeAnimation::Land() {
    LifePanel* const panel = FindLifePanel();
    if (std::exchange(_isFlying, false) && panel) panel->SetDelayedLives(panel->DelayedLives() - 1);
}

void InboxLifeAnimation::OnDestroy() {
    _claimSequence.Kill();
    Land();
}
