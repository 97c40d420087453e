#include "home/teams/page/CoinCollectBar.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/Sorting.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/util/Random.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/pages/SocialPage.h"
#include "home/rewards/HomeCoinCollectAnimation.h"

REGISTER_COMPONENT(CoinCollectBar);

static constexpr float Tick = 1 / 60.0f;
static constexpr float CoinScale = 0.75f;
static constexpr int CoinOrderOffset = 11900, GainTextOrder = 12010;

void CoinCollectBar::Describe(Description<CoinCollectBar>& d) {
    FIELDS(CoinHitParticle, CoinAmountText, GlowRenderer, CoinSpriteTransform);
}

void CoinCollectBar::Initialize(Text* titleText) {
    _titleText = titleText;
    _coinCollectPosition = {CoinSpriteTransform->LocalPosition().x + 0.12f, CoinSpriteTransform->Position().y + 0.25f,
                            0};
    _initialPointY = Object()->Position().y;
    _hidePointY = CameraService::Instance().GetTopPosition(false) + 1.2f;
    KillAllSequences();
    Listen(MainSceneUI::Instance().Pages->OnPageChangeStart, [this] { KillAllSequences(); });
}

void CoinCollectBar::PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount) {
    if (_flightCount++ == 0) {
        _coinCollectSequences.clear();
        SetCoins(InventoryService::Instance().Coins() - claimCoinAmount);
        PlayInAnimation();
    }
    Sequence flight = PlayCoinCollectAnimation(startPosition, claimCoinAmount, coinAssetCount);
    flight.OnComplete([this] {
        if (--_flightCount == 0) PlayOutAnimation();
    });
    _coinCollectSequences.push_back(flight);
}

Sequence CoinCollectBar::PlayCoinCollectAnimation(Vec3 startPosition, int claimCoinAmount, int coinAssetCount) {
    AudioService::Instance().Play(AudioTag::Main_Reward_Coins);
    Sequence flight(this);
    InsertGainText(flight, startPosition, claimCoinAmount);
    for (int i = 0; i < coinAssetCount; ++i) {
        const int remainder = i == coinAssetCount - 1 ? claimCoinAmount % coinAssetCount : 0;
        InsertCoin(flight, startPosition, i, claimCoinAmount / coinAssetCount + remainder);
    }
    return flight;
}

void CoinCollectBar::InsertGainText(Sequence& flight, Vec3 position, int amount) {
    const Ref<Text> text = &CreateFromTemplate<Text>("UI/DidaRuvu/Reward/CoinGainText", SocialPage::Find()->Object());
    text->Object()->SetPosition(position);
    text->SetText(Format("+{0}", amount));
    text->SetAlpha(0);
    Sorting{SortingLayerUtils::PageLayerId, GainTextOrder}.ApplyTo(*text);
    flight.Insert(16 * Tick, FadeTo(text, 1, 10 * Tick));
    flight.Insert(16 * Tick, ScaleTo(text, 1, 10 * Tick));
    flight.Insert(27 * Tick, MoveBy(text, {0, 1.8f}, 67 * Tick));
    flight.Insert(63 * Tick, FadeTo(text, 0, 32 * Tick));
    flight.OnKill([text] {
        if (text) Destroy(text->Object());
    });
}

void CoinCollectBar::InsertCoin(Sequence& flight, Vec3 position, int index, int amount) {
    const Ref<HomeCoinCollectAnimation> coin = &CreateFromTemplate<HomeCoinCollectAnimation>(
        "UI/DidaRuvu/Reward/CoinSpriteRotate", SocialPage::Find()->Object());
    SceneObject* const object = coin->Object();
    object->SetPosition(position + Vec3(Random::Number(-0.3f, 0.3f), Random::Number(-0.3f, 0.3f), 0));
    object->SetLocalScale(0.7f * CoinScale);
    object->SetActive(false);
    for (Sortable* const part : object->GetComponentsBelow<Sortable>(Inactive::Include))
        part->SetLayerId(SortingLayerUtils::PageLayerId);
    coin->SetSortingOffset(CoinOrderOffset);

    const float start = 5 * float(index) * Tick, travel = (26 + 3 * float(index)) * Tick;
    const Vec2 drift(Random::Number(-1.5f, 0.5f), Random::Number(-1.8f, 0.8f));
    flight.InsertCallback(start, [coin] { coin->Object()->SetActive(true); });
    flight.Insert(start, MoveBy(object, drift, 1).SetEase(Ease::OutSine));
    flight.Insert(start, ScaleTo(object, CoinScale, 1).SetEase(Ease::OutSine));
    flight.Insert(1, MoveTo(object, _coinCollectPosition, travel).SetEase(Ease::InSine));
    flight.InsertCallback(1 + travel, [this, coin, amount] {
        PlayHitAnimation(amount);
        coin->DestroyAnimation();
    });
    flight.OnKill([coin] {
        if (coin) Destroy(coin->Object());
    });
}

void CoinCollectBar::PlayHitAnimation(int increaseAmount) {
    SetCoins(_coins + increaseAmount);
    if (Time::Frame() - _lastFrame <= 1) return;
    _lastFrame = Time::Frame();
    GlowRenderer->SetColor({1, 1, 1, 0});
    Object()->SetLocalScale(1);
    _hitSequence.Kill();
    _hitSequence = Sequence(this);
    _hitSequence.Insert(0, ScaleTo(this, 0.9f, 0.1f)).Insert(0.1f, ScaleTo(this, 1, 0.1f));
    _hitSequence.Insert(0, FadeTo(GlowRenderer, 0.3f, 0.1f)).Insert(0.1f, FadeTo(GlowRenderer, 0, 0.2f));
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    CoinHitParticle->Play();
}

void CoinCollectBar::PlayInAnimation() {
    _slideSequence.Kill();
    _slideSequence = Sequence(this);
    _slideSequence.Insert(0, MoveWorldYTo(this, _initialPointY, 0.21f).SetEase(Ease::OutSine));
    _slideSequence.Insert(0, FadeTo(_titleText, 0, 0.15f));
}

void CoinCollectBar::PlayOutAnimation() {
    constexpr float delay = 0.15f;
    _slideSequence.Kill();
    _slideSequence = Sequence(this);
    _slideSequence.Insert(delay, MoveWorldYTo(this, _hidePointY, 0.15f).SetEase(Ease::InSine));
    _slideSequence.Insert(delay + 0.07f, FadeTo(_titleText, 1, 0.15f));
    _slideSequence.OnComplete([this] { SetCoins(InventoryService::Instance().Coins()); });
}

void CoinCollectBar::KillAllSequences() {
    _hitSequence.Kill(KillMode::Complete);
    _slideSequence.Kill();
    for (Sequence& flight : std::exchange(_coinCollectSequences, {})) flight.Kill();
    _flightCount = 0;
    Object()->SetY(_hidePointY);
    _titleText->SetAlpha(1);
    SetCoins(InventoryService::Instance().Coins());
}

void CoinCollectBar::SetCoins(int coins) {
    _coins = coins;
    CoinAmountText->SetText(std::to_string(coins));
}
