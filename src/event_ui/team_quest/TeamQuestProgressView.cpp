/*
 * Draws the team's progress against the chest targets and runs the claims of the chests.
 * UpdateState scales the bar to the last target and keeps one chest for each target, so a chest's
 * index in _teamQuestChests is also its rank. The claim routine relies on that when it turns ranks
 * back into chests. It plays the claims in sequence under the dialog's animation lock and ends by
 * telling the dialog to refresh.
 */
#include "event_ui/team_quest/TeamQuestProgressView.h"

#include "app/resources/CreateFromTemplate.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "app/ui/widgets/ProgressBar.h"
#include "event_ui/team_quest/TeamQuestChest.h"
#include "event_ui/team_quest/TeamQuestChestClaim.h"
#include "event_ui/team_quest/TeamQuestInfoDialog.h"
#include "event_ui/team_quest/TeamQuestUtils.h"

REGISTER_COMPONENT(TeamQuestProgressView);

using namespace TeamQuestUtils;

static constexpr float GrowDuration = 0.5f, PauseBetweenChests = 0.5f;

void TeamQuestProgressView::Describe(Description<TeamQuestProgressView>& d) {
    d.Base<TeamQuestInnerView>();
    FIELDS(ProgressBar, RemainingTimeText, KeySprite, RewardChestPrefab, FullBarWidth);
}

void TeamQuestProgressView::Initialize(TeamQuestInfoDialog& infoDialog) {
    TeamQuestInnerView::Initialize(infoDialog);
    RemainingTimeText->Run([] { return Quest().RemainingTime(); }, [this] { InfoDialog->OnEventFinished(); });
    UpdateState();
}

void TeamQuestProgressView::UpdateState() {
    const std::vector<int> targets = Quest().CurrentChestTargets();
    // The last target is the bar's full scale. It is kept at 1 or more because the chest positions
    // below divide by it.
    const int full = targets.empty() ? 1 : std::max(1, targets.back());
    ProgressBar->Set(Quest().CurrentTeamProgress(), full);

    // Chests are dropped and added at the end only, so those that stay keep the rank they were
    // initialized with.
    for (; _teamQuestChests.size() > targets.size(); _teamQuestChests.pop_back())
        Destroy(_teamQuestChests.back()->Object());
    while (_teamQuestChests.size() < targets.size()) {
        TeamQuestChest* const chest = Instantiate(RewardChestPrefab, Object());
        chest->Initialize(*InfoDialog, int(_teamQuestChests.size()));
        _teamQuestChests.push_back(chest);
    }
    for (size_t i = 0; i < targets.size(); ++i) {
        // The bar is centred on this object: with a width of 6 and targets 10, 20 and 40, the
        // chests stand at -1.5, 0 and 3.
        _teamQuestChests[i]->Object()->SetLocalX(FullBarWidth * (float(targets[i]) / float(full) - 0.5f));
        _teamQuestChests[i]->UpdateView(targets[i]);
    }
}

void TeamQuestProgressView::PlayProgressAnimation() {
    PlaySound(AudioTag::Team_Quest_Chest_Bar_Progress);
    Sequence growth(this);
    growth.Append(ProgressBar->AnimateTo(Quest().CurrentTeamProgress(), GrowDuration).SetEase(Ease::InSine));
    growth.Join(ScaleTo(KeySprite, 1.25f, 0.1f).SetLoops(2, Loop::Yoyo));
    // The chests are asked only once the bar has stopped growing, so none reacts before the bar
    // has reached it.
    growth.OnComplete([this] {
        for (const auto& chest : _teamQuestChests) chest->TryPlayClaimableAnimation();
    });
}

// ---- opening chests ----

void TeamQuestProgressView::OpenAllChests() {
    std::vector<int> ranks;
    for (int rank = 0; rank < int(_teamQuestChests.size()); ++rank) ranks.push_back(rank);
    OpenChests(std::move(ranks));
}

void TeamQuestProgressView::OpenChests(std::vector<int> ranks) {
    StartRoutine(PlayChestClaimAnimations(std::move(ranks)), {.whileInactive = true});
}

Routine TeamQuestProgressView::PlayChestClaimAnimations(std::vector<int> ranks) {
    // Held in the routine's own frame, so the lock spans every chest, the pauses between them and
    // the final refresh.
    const LockHold lock = InfoDialog->AnimationLock.Hold();
    double pause = 0;
    for (const int rank : ranks) {
        if (!Quest().CanClaimChest(rank)) continue;
        // The pause stays 0 until a first chest has been claimable. If ranks 0 and 2 can be
        // claimed and 1 cannot, 0 opens at once, 1 costs no time and 2 follows after half a
        // second.
        if (pause > 0) co_await Seconds(pause);
        pause = PauseBetweenChests;
        // The claim has its own result because the state may have changed during the pause; a
        // refused chest gets no animation.
        if (!Quest().ClaimChest(rank)) continue;
        LogManager::LogInfo(LogTag::TeamQuest, Format("{0} chest claim Animation", rank));

        TeamQuestChest& chest = *_teamQuestChests[size_t(rank)];
        auto& claim = CreateFromTemplate<TeamQuestChestClaim>(TeamQuestChestClaim::TemplatePath, InfoDialog->Object());
        // The claim object plays in the chest's stead, so the chest is hidden until that object
        // has been destroyed.
        chest.Hide();
        co_await claim.Play(rank, chest.ChestContainer, InfoDialog->RelativeContainer);
        Destroy(claim.Object());
        chest.FadeInOpened();
    }
    InfoDialog->OnInfoReceived();
}
