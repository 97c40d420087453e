/*
 * Gives each kind of item its look and its way out. `Initialize` chooses sprites and placement,
 * and `CreateFlight` builds the sequence that the base class runs. Coins burst into separate
 * objects, hearts fly to the life panel and boosters to the play button. The movie shoot returns
 * an empty sequence and does its work when it is destroyed. The booster tables and sprite lists
 * all share the order of `Booster`.
 */
#include "home/rewards/contents/ChestRewards.h"

#include "app/resources/CreateFromTemplate.h"
#include "app/scopes/ServiceScope.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "episodes/celebration/MovieShootController.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneUI.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "home/rewards/RewardFlight.h"

REGISTER_COMPONENT(ChestRewardCoins);
REGISTER_COMPONENT(ChestRewardSelectableCoin);
REGISTER_COMPONENT(ChestRewardHeart);
REGISTER_COMPONENT(ChestRewardSelectableHeart);
REGISTER_COMPONENT(ChestRewardSpecialItem);
REGISTER_COMPONENT(ChestRewardSelectableSpecialItem);
REGISTER_COMPONENT(ChestRewardMovieShoot);

// ---- coins ----

/// The coins get a parent of their own, since the view is hidden while they fly.
static Sequence BurstIntoCoins(BaseChestReward& view, CoinRewardAnimationUtil::Options options) {
    const Ref<SceneObject> parent = ScopeManager::MainSceneScope()->CreateSceneObject("CoinAnimationParent");
    options.gameObject = view.Object();
    options.rotateCoinParentTransform = parent.Get();
    options.rotateCoinPosition = view.Object()->Position();
    // The coins take the layer and order of the main sprite, so they are drawn at the depth of the
    // view they replace.
    options.sortingLayerId = view.MainSprite->LayerId();
    options.sortingOffset = view.MainSprite->Order();
    options.claimCoinAmount = view.RewardAmount;

    Sequence flight(&view);
    CoinRewardAnimationUtil::AppendDefaultCoinAnimation(flight, options);
    // Hooked to the kill rather than the completion, so that a flight cut short also removes the
    // coins' parent. The parent may already be gone by then, hence the check.
    flight.OnKill([parent] {
        if (parent) Destroy(parent.Get());
    });
    return flight;
}

Sequence ChestRewardCoins::CreateFlight() {
    return BurstIntoCoins(*this, {.scaleTransform = Object(), .coinAssetCount = CoinAssetCount, .brief = true});
}

// Leaves the coin count and the other options at the utility's defaults. `EndsOnLanding` is still
// false, as inherited, so the container destroys this view too.
Sequence ChestRewardSelectableCoin::CreateFlight() { return BurstIntoCoins(*this, {}); }

// ---- lives ----

void ChestRewardHeart::Describe(Description<ChestRewardHeart>& d) {
    d.Base<BaseChestReward>();
    FIELD(UnlimitedIcon);
    FIELD(TrailParticle).Optional();
}

void ChestRewardHeart::Initialize(InventoryType inventoryType, int amount, bool fromShop) {
    BaseChestReward::Initialize(inventoryType, amount, fromShop);
    UnlimitedIcon->Object()->SetActive(IsUnlimited);
}

Sequence ChestRewardHeart::CreateFlight() {
    if (TrailParticle) TrailParticle->Play();
    // Both sizes are relative to the current scale, which is taken from x and so assumed uniform.
    // At 0.8 the flight gets 0.96 and a landing scale of 0.4, or 0.6 on a card.
    const float scale = Object()->LocalScale().x;
    Sequence flight = RewardFlight::ToLifePanel(*this, 1.2f * scale, LandingScale() * scale);
    flight.OnComplete([this] { RewardFlight::LandOnLifePanel(RewardAmount, IsUnlimited); });
    return flight;
}

// ---- boosters ----

namespace {
// The values index `ItemSprites`, `ShopItemSprites`, `InChest` and `OnCard`. A new or moved entry
// has to be matched in all of them, including the lists filled in the templates.
enum Booster { Hammer, WreckingBall, Dice, Rocket, Bomb, Plane };  // the order of the sprite lists

struct Placement {
    float scale;
    Vec2 position;
};
// One entry per `Booster`: scale, then local position. The plane, last in the enum, gets 0.5 at
// (-0.04, 0.1).
constexpr Placement InChest[] = {{0.55f, {}}, {0.425f, {-0.01f, 0.017f}}, {0.5f, {-0.04f, 0}}, {0.5f, {}},
                                 {0.5f, {}},  {0.5f, {-0.04f, 0.1f}}};
// Exceptions that `ChestRewardSpecialItem::Initialize` prefers to the `InChest` entry.
constexpr Placement HammerOverBadge{0.55f, {0, 0.05f}}, HammerFromShop{0.625f, {}}, WreckingBallFromShop{0.45f, {}};
constexpr Placement OnCard[] = {{0.5f, {}}, {0.44f, {-0.005f, 0.01f}}, {0.44f, {-0.04f, 0}}, {0.47f, {}},
                                {0.5f, {}}, {0.5f, {-0.04f, 0}}};

// The type is first reduced to its limited variant, so an unlimited hammer also yields `Hammer`.
// Anything that isn't a booster yields an empty result.
std::optional<Booster> BoosterOf(InventoryType type) {
    switch (InventoryTypeUtil::GetVariant(type, false)) {
        case InventoryType::Hammer: return Hammer;
        case InventoryType::AnvilAndGlove: return WreckingBall;
        case InventoryType::Dice: return Dice;
        case InventoryType::Rocket: return Rocket;
        case InventoryType::Bomb: return Bomb;
        case InventoryType::Plane: return Plane;
        default: return {};
    }
}

void Place(SpriteRenderer& picture, Placement placement) {
    picture.Object()->SetLocalScale(placement.scale);
    picture.Object()->SetLocalPosition(placement.position);
}

Sequence FlyToPlayButton(BaseChestReward& view) {
    const float scale = view.Object()->LocalScale().x;
    Sequence flight = RewardFlight::ToPlayButton(view, *view.Object(), 1.2f * scale, 0.75f * scale);
    flight.OnComplete(RewardFlight::LandOnPlayButton);
    return flight;
}
}  // namespace

void ChestRewardSpecialItem::Describe(Description<ChestRewardSpecialItem>& d) {
    d.Base<BaseChestReward>();
    FIELDS(ItemSprites, ShopItemSprites);
}

void ChestRewardSpecialItem::Initialize(InventoryType inventoryType, int amount, bool fromShop) {
    BaseChestReward::Initialize(inventoryType, amount, fromShop);
    const std::optional<Booster> booster = BoosterOf(inventoryType);
    // An unknown type shows the hammer's sprite but keeps the template's placement, because the
    // branches below all need a booster.
    MainSprite->SetSprite((fromShop ? ShopItemSprites : ItemSprites).at(booster.value_or(Hammer)));
    // The badge has to be initialized before this test, since it hides itself for amounts below 2.
    // It also outranks the shop: three hammers use `HammerOverBadge` wherever they come from,
    // while a single one uses `HammerFromShop` or `InChest`.
    if (booster == Hammer && IsBadgeActive())
        Place(*MainSprite, HammerOverBadge);
    else if (booster == Hammer && fromShop)
        Place(*MainSprite, HammerFromShop);
    else if (booster == WreckingBall && fromShop)
        Place(*MainSprite, WreckingBallFromShop);
    else if (booster)
        Place(*MainSprite, InChest[*booster]);
}

Sequence ChestRewardSpecialItem::CreateFlight() {
    Sequence flight = FlyToPlayButton(*this);
    flight.OnComplete([] { AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit); });
    return flight;
}

void ChestRewardSelectableSpecialItem::Describe(Description<ChestRewardSelectableSpecialItem>& d) {
    d.Base<BaseChestReward>();
    FIELD(ItemSprites);
}

void ChestRewardSelectableSpecialItem::Initialize(InventoryType inventoryType, int amount, bool fromShop) {
    BaseChestReward::Initialize(inventoryType, amount, fromShop);
    const std::optional<Booster> booster = BoosterOf(inventoryType);
    MainSprite->SetSprite(ItemSprites.at(booster.value_or(Hammer)));
    // Cards have a single table, with no exceptions for the badge or the shop.
    if (booster) Place(*MainSprite, OnCard[*booster]);
}

Sequence ChestRewardSelectableSpecialItem::CreateFlight() {
    // Plays at take-off, as the flight is built, whereas `ChestRewardSpecialItem` plays its sound
    // on landing.
    AudioService::Instance().Play(AudioTag::Main_Reward_Button_Hit);
    return FlyToPlayButton(*this);
}

// ---- the movie shoot ----

void ChestRewardMovieShoot::Describe(Description<ChestRewardMovieShoot>& d) {
    d.Base<BaseChestReward>();
    FIELD(MovieShootAnimator);
}

// The projector fades through its own animator, so the base class's tween of `MainSprite` isn't
// used.
void ChestRewardMovieShoot::FadeIn() { MovieShootAnimator->PlayFadeInAnimation(); }

Sequence ChestRewardMovieShoot::CreateFlight() {
    if (!StarTaskService::Instance().IsCelebrationPending()) return {};  // there is no finished film to show
    // Created in the main scene's scope rather than under this view, because it has to outlive the
    // view: `OnDestroy` is what sets it going.
    _controller = &CreateFromTemplate<MovieShootController>(MovieShootController::TemplatePath,
                                                            ScopeManager::MainSceneScope()->ScopeObject());
    _controller->Initialize(*MovieShootAnimator, *GlowParticle);
    return {};
}

void ChestRewardMovieShoot::OnDestroy() {
    // Without a pending celebration there is no controller. The second check skips the sequence
    // when the main scene's interface is gone, as when the scene itself is being torn down.
    if (_controller && MainSceneUI::Find()) _controller->PlayInSequence();
}
