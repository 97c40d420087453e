/*
 * Shows a reward's amount on a small plate. `Initialize` turns the inventory type into a `State`
 * and passes it to the virtual `UpdateBadgeView`. Both versions of that share `FillPlate` for the
 * sprite and wording and differ in where they place the text.
 */
#include "home/rewards/views/RewardBadge.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"
#include "home/rewards/RewardFlight.h"

REGISTER_COMPONENT(RewardBadge);
REGISTER_COMPONENT(RewardBadgeBlueText);

static constexpr float TextY = -0.374f, TextHeight = 0.3432f;

void RewardBadge::Describe(Description<RewardBadge>& d) {
    FIELDS(AmountBadgeHolder, AmountBadgeSprite, AmountBadgeInfinitySprite, AmountText, BadgeSprites);
}

void RewardBadge::Initialize(InventoryType type, int amount, bool isUnlimited) {
    // One item needs no number, so the whole badge is hidden. `BaseChestReward::IsBadgeActive`
    // then reports false.
    if (amount < 2) return Object()->SetActive(false);
    AmountBadgeHolder->SetActive(true);
    // Switched off here because `RewardBadgeBlueText` doesn't touch this sprite in its
    // `UpdateBadgeView`.
    AmountBadgeInfinitySprite->SetEnabled(false);
    // Lives are tested before `IsUnlimited`, or unlimited lives would be shown as an unlimited
    // booster. The last test accepts types that have a different unlimited variant.
    if (type == InventoryType::Life || type == InventoryType::UnlimitedLife)
        UpdateBadgeView(State::Life, amount, isUnlimited);
    else if (type == InventoryType::Coin)
        UpdateBadgeView(State::Coins, amount, isUnlimited);
    else if (InventoryTypeUtil::IsUnlimited(type))
        UpdateBadgeView(State::UnlimitedBooster, amount, isUnlimited);
    else if (InventoryTypeUtil::GetVariant(type, true) != type)
        UpdateBadgeView(State::Booster, amount, isUnlimited);
}

void RewardBadge::UpdateBadgeView(State state, int amount, bool isUnlimited) {
    FillPlate(state, amount, isUnlimited);
    AmountBadgeInfinitySprite->SetEnabled(state == State::UnlimitedBooster);
    if (state == State::UnlimitedBooster)
        PlaceText(0.23f, {0.52f, TextHeight});
    else
        PlaceText(0, {state == State::Booster ? 0.5f : 0.7f, TextHeight});
}

void RewardBadgeBlueText::UpdateBadgeView(State state, int amount, bool isUnlimited) {
    FillPlate(state, amount, isUnlimited);
    PlaceText(state == State::UnlimitedBooster || state == State::Life ? -0.2f : 0, {1, 1});
}

void RewardBadge::FillPlate(State state, int amount, bool isUnlimited) {
    // Lives borrow the coins' plate; the other states index `BadgeSprites` directly.
    AmountBadgeSprite->SetSprite(BadgeSprites.at(size_t(state == State::Life ? State::Coins : state)));
    // Coins show the bare number. Unlimited amounts are minutes and change to whole hours above
    // 60: 60 gives "60m" and 120 gives "2h". Three boosters or limited lives give "x3".
    if (state == State::Coins)
        AmountText->SetText(std::to_string(amount));
    else if (state == State::UnlimitedBooster || (state == State::Life && isUnlimited))
        AmountText->SetText(amount > 60 ? Format("{0}h", amount / 60) : Format("{0}m", amount));
    else
        AmountText->SetText(Format("x{0}", amount));
}

void RewardBadge::PlaceText(float x, Vec2 size) {
    AmountText->Object()->SetLocalPosition(Vec2(x, TextY));
    AmountText->SetSize(size);
}

void RewardBadge::SetSortingOffset(Sorting sorting) { ApplySortingOffset(*Object(), sorting); }
void RewardBadge::SetSortingLayer(int layerId) { SetSortingOffset({layerId, 0}); }

// Adds only the text, because `BaseChestReward::FadeOut` already fades the sprites in the same
// sequence.
void RewardBadge::FadeOut(Sequence& fadeOutSequence, float duration) {
    fadeOutSequence.Join(FadeTo(AmountText, 0, duration).SetEase(Ease::InOutSine));
}
