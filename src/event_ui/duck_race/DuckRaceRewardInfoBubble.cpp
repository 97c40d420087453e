#include "event_ui/duck_race/DuckRaceRewardInfoBubble.h"

#include "engine/render/SpriteRenderer.h"
#include "event_ui/duck_race/BubblePop.h"
#include "event_ui/duck_race/ShowOnly.h"
#include "home/rewards/contents/RewardIcons.h"

REGISTER_COMPONENT(DuckRaceRewardInfoBubble);

static constexpr float ShadowAlpha = 60 / 255.0f;

void DuckRaceRewardInfoBubble::Describe(Description<DuckRaceRewardInfoBubble>& d) {
    FIELDS(RelativeContainer, RewardContainers, ShadowSpriteRenderers, Offset, SortingOffset);
}

void DuckRaceRewardInfoBubble::Initialize(const std::function<RewardList(int rank)>& rewardsOfRank) {
    for (size_t i = 0; i < RewardContainers.size(); ++i) {
        std::vector<Ref<SceneObject>> slots;
        for (int slot = 0; slot < RewardContainers[i]->ChildCount(); ++slot)
            slots.emplace_back(RewardContainers[i]->Child(slot));
        ShowRewardIcons(rewardsOfRank(int(i) + 1), slots, SortingOffset);
    }
    for (RendererBase* const renderer : Object()->GetComponentsBelow<RendererBase>(Inactive::Include))
        if (std::ranges::none_of(ShadowSpriteRenderers, [&](const auto& shadow) { return shadow.Get() == renderer; }))
            _renderers.emplace_back(renderer);
}

void DuckRaceRewardInfoBubble::SetPosition(Vec3 referencePosition) {
    Object()->SetPosition(referencePosition);
    Object()->SetLocalPosition(Object()->LocalPosition() + Offset);
}

void DuckRaceRewardInfoBubble::Show(int rank) {
    if (rank < 1 || rank > int(RewardContainers.size())) return;
    ShowOnly(RewardContainers, rank - 1);
    Object()->SetActive(true);
    KillSequence();
    _showSequence = Sequence(this);
    BubblePop::AppendIn(_showSequence, RelativeContainer.Get());
    for (const auto& renderer : _renderers) BubblePop::InsertFadeIn(_showSequence, *renderer);
    for (const auto& shadow : ShadowSpriteRenderers) BubblePop::InsertFadeIn(_showSequence, *shadow, ShadowAlpha);
}

void DuckRaceRewardInfoBubble::Hide() {
    KillSequence();
    _showSequence = Sequence(this);
    BubblePop::AppendOut(_showSequence, RelativeContainer.Get());
    for (const auto& renderer : _renderers) BubblePop::InsertFadeOut(_showSequence, *renderer);
    for (const auto& shadow : ShadowSpriteRenderers) BubblePop::InsertFadeOut(_showSequence, *shadow);
    _showSequence.OnComplete([this] { Object()->SetActive(false); });
}
