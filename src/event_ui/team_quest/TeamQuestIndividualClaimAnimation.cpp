// How a `TeamQuestQuestEntry` shows its claim. The coins have been paid before it starts.

#include "app/input/InputManager.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/scene/SceneManager.h"
#include "app/ui/widgets/ProgressBar.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestProgressView.h"
#include "event_ui/team_quest/TeamQuestQuestEntry.h"
#include "event_ui/team_quest/TeamQuestQuestView.h"
#include "event_ui/team_quest/TeamQuestUtils.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "home/rewards/HomeCoinCollectAnimation.h"
#include "home/rewards/RewardFlight.h"

using namespace TeamQuestUtils;
using Entry = TeamQuestQuestEntry;

namespace {

constexpr float Frame = 1.0f / 60;
constexpr int CoinSpriteSortingOrder = 11000, KeySortingOrder = 500, CoinTextSortingOrder = 500;
constexpr int CoinCount = 6;
constexpr float CoinScale = 0.85f, KeyFlyingSpeed = 7;  // units per second

CoinPanel& HomeCoinPanel() { return *MainSceneUI::Instance().Panels->TopPanel->CoinPanel; }

/// Slides the home scene's coin counter in above the dialog. However the claim ends, the counter goes back to its
/// place and shows what the player owns.
class BorrowedCoinPanel {
public:
    BorrowedCoinPanel() = default;
    BorrowedCoinPanel(const BorrowedCoinPanel&) = delete;
    ~BorrowedCoinPanel() {
        if (!_panel || ScopeManager::IsApplicationQuit) return;
        _slide.Kill();
        _panel->ChangeSortingLayer(false, -CoinSpriteSortingOrder);
        _panel->Object()->SetPosition(_panel->InitialPosition);
        _panel->ClearDelayedCoins();
    }

    void SlideIn() {
        _panel->Object()->SetY(_panel->InitialPosition.y + HiddenHeight);
        _panel->ChangeSortingLayer(true, CoinSpriteSortingOrder);
        SlideTo(0);
    }
    Tween SlideOut() { return SlideTo(HiddenHeight); }

private:
    static constexpr float HiddenHeight = 2;

    Tween SlideTo(float height) {
        return _slide = MoveWorldYTo(_panel, _panel->InitialPosition.y + height, 16 * Frame).SetEase(Ease::OutSine);
    }

    const Ref<CoinPanel> _panel = &HomeCoinPanel();
    Tween _slide;
};

}  // namespace

Routine Entry::PlayClaimAnimation(int coins) {
    LockHolds locks = MainSceneStateService::Instance().HoldAllButtonLocks();
    locks.Add(SceneManager::Instance().ActiveScene->GetInputManager()->UILock);
    locks.Add(_infoDialog->AnimationLock);
    BorrowedCoinPanel coinPanel;
    _infoDialog->QuestView->SetScrollActive(false);

    co_await Seconds(0.2);
    PlaySound(AudioTag::Team_Quest_Card_Bar_Fill);
    co_await ProgressBar->AnimateTo(_quest.Target, 0.6f);
    coinPanel.SlideIn();
    FadeBelowTo(_infoDialog->TitleBanner, 0, 10 * Frame);
    co_await FlyCoins(coins);
    co_await FlyKey();

    _isPaidOut = true;
    RewardContainer->SetActive(false);
    QuestEntryAnimator->PlayAt("Claim", 0);
    co_await Seconds(8 * Frame);
    Face->SetSprite(DoneFace);
    CheckmarkContainer->SetActive(true);
    PlaySound(AudioTag::Team_Quest_Card_Tick);
    co_await Seconds(41 * Frame);
    PlaySound(AudioTag::Team_Quest_Card_Land);
    co_await Seconds(25 * Frame);
    FadeBelowTo(_infoDialog->TitleBanner, 1, 16 * Frame);
    co_await coinPanel.SlideOut();
    _infoDialog->QuestView->SetScrollActive(true);
    _infoDialog->OnInfoReceived();
}

Sequence Entry::FlyCoins(int amount) {
    PlaySound(AudioTag::Team_Quest_Coins);
    Sequence flight(this);
    CoinPanel& panel = HomeCoinPanel();
    for (int i = 0; i < CoinCount; ++i) {
        const Ref<HomeCoinCollectAnimation> coin =
            &CreateFromTemplate<HomeCoinCollectAnimation>("UI/DidaRuvu/Reward/CoinSpriteRotate", Object());
        coin->Object()->SetPosition(CoinSprite->Position() +
                                    Vec3(Random::Number(-0.5f, 0.5f), Random::Number(-0.3f, 0.3f), 0));
        coin->Object()->SetLocalScale(0);
        coin->SetSortingOffset(CoinSpriteSortingOrder);
        coin->UpdateAnimationState(Random::Number(0.0f, 10 * Frame));

        const float start = float(10 + 5 * i) * Frame, duration = float(26 + 3 * i) * Frame;
        flight.Insert(0, ScaleTo(coin, 0.7f * CoinScale, 10 * Frame));
        flight.Insert(start, ScaleTo(coin, CoinScale, duration).SetEase(Ease::OutSine));
        flight.Insert(start,
                      MoveWorldTo(coin, panel.GetRestPosition(CoinPanel::IconPlace), duration).SetEase(Ease::InSine));
        flight.InsertCallback(start + duration, [=] {
            HomeCoinPanel().PlayHitAnimation(CoinRewardAnimationUtil::ShareOfCoin(i, CoinCount, amount));
            coin->DestroyAnimation();
        });
    }
    CoinText->ShiftOrder(CoinTextSortingOrder);
    flight.Insert(0, ScaleTo(CoinSprite, 0, 5 * Frame));
    flight.Insert(0, ScaleTo(CoinText, 1.7f, 5 * Frame));
    flight.Insert(0, MoveBy(CoinText, {0, 5}, 67 * Frame));
    flight.Insert(35 * Frame, FadeTo(CoinText, 0, 32 * Frame));
    return flight;
}

Routine Entry::FlyKey() {
    ApplySortingOffset(*KeyContainer, {SortingLayerUtils::DialogLayerId, KeySortingOrder});
    KeyShineParticle->Play();
    co_await Seconds(10 * Frame);
    PlaySound(AudioTag::Team_Quest_Key_Appear_Raise);

    TeamQuestProgressView& team = *_infoDialog->ProgressView;
    const Vec3 target = team.GetKeyPosition();
    const float duration = (target - KeyContainer->Position()).XY().Length() / KeyFlyingSpeed;
    Sequence flight(this);
    flight.Append(ScaleTo(KeyContainer, 2.2f, 8 * Frame).SetEase(Ease::OutBack));
    flight.Append(MoveBy(KeyContainer, {0, -1}, 0.25f).SetEase(Ease::OutSine));
    flight.Append(MoveWorldTo(KeyContainer, target, duration).SetEase(Ease::InSine));
    flight.Join(ScaleTo(KeyContainer, 1.7f, duration).SetEase(Ease::InSine));
    flight.AppendCallback([&team] {
        PlaySound(AudioTag::Team_Quest_Key_Land);
        team.PlayProgressAnimation();
    });
    flight.Append(ScaleTo(KeyContainer, 0, 8 * Frame));
    co_await flight;
}
