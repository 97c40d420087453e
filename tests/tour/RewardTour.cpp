/*
 * Shows how rewards are presented: chests, a gift box, a choice of two and single rewards. Most
 * tests hand a reward to GiveAndShow together with a view and its texts, then tap through the
 * opening and look at chosen moments of it. One test builds the claim animation itself, over the
 * home scene.
 */
#include "data/rewards/RewardDataUtils.h"
#include "home/RewardShows.h"
#include "home/rewards/claim/ClaimStage.h"
#include "tour/Tour.h"

using enum RewardType;

namespace {
// The tap goes to a point and not to a named button. The caller looks afterwards, so the seconds
// decide which moment of the animation is seen.
void TapAndWait(TestEngine& engine, float seconds) {
    engine.Tap({0, -1});
    engine.StepSeconds(seconds);
}
std::shared_ptr<RewardData> ChestOf(RewardList contents) { return MakeRewardContainer(Chest, std::move(contents)); }
}  // namespace

TEST_F(Tour, Reward_Chest) {
    OpenHome(30);
    GiveAndShow(ChestOf(SixRewards()), "", {.title = "Episode\nComplete!"});
    engine->StepSeconds(1.6f);
    Look("Shut");
    TapAndWait(*engine, 0.42f);
    Look("Opening");
    // Together with the 0.42 seconds above, this look falls 1.72 seconds after the tap.
    engine->StepSeconds(1.3f);
    Look("Open");
    TapAndWait(*engine, 0.62f);
    Look("Leaving");
    engine->StepSeconds(2);
}

TEST_F(Tour, Reward_GiftBox) {
    OpenHome(30);
    // Options that are not named keep their defaults. Those that are named must follow the order
    // in which the struct declares them.
    GiveAndShow(MakeRewardContainer(GiftBox, {MakeReward(Life, 5), MakeReward(Coin, 300), MakeReward(Bomb, 2)}), "",
                {.title = "Set Complete!", .info = "Here is a gift for you!", .from = {3, -7, 0}, .swing = true});
    engine->StepSeconds(1.6f);
    Look("Shut");
    TapAndWait(*engine, 1.7f);
    Look("Open");
    TapAndWait(*engine, 2);
}

TEST_F(Tour, Reward_RankedChests) {
    OpenHome(30);
    // The rank chooses both the contents and the view: 1 gives a path ending in 1stRank, and 3 one
    // ending in 3thRank. Another rank would need a branch of its own, since the condition treats
    // everything but 1 alike.
    for (const int rank : {1, 3}) {
        GiveAndShow(ChestOf(RewardDataUtils::GetTrophyTournamentRewards(rank)),
                    Format("UI/RankedChestReward/RankedRewardChest{0}Rank", rank == 1 ? "1st" : "3th"),
                    {.restHeight = -0.028f});
        engine->StepSeconds(1);
        TapAndWait(*engine, 1.6f);
        Look();
        engine->StepSeconds(2.5f);
    }
}

TEST_F(Tour, Reward_DuckRaceChest) {
    OpenHome(30);
    GiveAndShow(ChestOf(RewardDataUtils::GetDuckRaceRewards(1, 2)),
                "UI/RankedChestReward/DuckRace/DuckRaceClaimRewardChest2ndRank",
                {.info = "You finished second!", .restHeight = -0.028f});
    engine->StepSeconds(1.6f);
    Look("Shut");
    // This short wait catches the lid in motion, and the next tap comes while the chest is still
    // being opened.
    TapAndWait(*engine, 0.45f);
    Look("Opening");
    TapAndWait(*engine, 2);
}

TEST_F(Tour, Reward_ChestOverTheHomeScene) {
    OpenHome(30);
    const auto chest = ChestOf({MakeUnlimitedReward(Life, 60), MakeReward(MovieShoot, 1), MakeReward(Dice, 2)});
    // The reward is given before anything is shown, so the animation only presents what the player
    // already has. The same chest object goes to both calls, which keeps the two in step.
    RewardGiver::Give({chest}, {.reason = "Test"});
    RewardClaimAnimation& host = RewardClaimAnimation::Create();
    // The texts are set on the stage before the chest is presented on it.
    host.Stage->SetText("Your Reward!", "Tap to Claim", "");
    host.PresentChest(chest, RewardChestColor::Blue);
    engine->StepSeconds(1);
    TapAndWait(*engine, 1.5f);
    Look();
    TapAndWait(*engine, 2);
}

TEST_F(Tour, Reward_Choice) {
    OpenHome(30);
    OfferChoice({MakeUnlimitedReward(Life, 60), MakeUnlimitedReward(Plane, 15)});
    engine->StepSeconds(2.4f);
    Look();
    // Of the two rewards offered, the one on the right is claimed.
    Tap("Right/Turn/Claim");
    engine->StepSeconds(2);
}

TEST_F(Tour, Reward_Single) {
    // Each entry pairs a reward with the path of its view. The path is empty for the simple
    // rewards and names a prefab for the chest.
    const std::pair<std::shared_ptr<RewardData>, const char*> shows[] = {
        {MakeUnlimitedReward(Life, 15), ""},
        {MakeReward(Coin, 5000), ""},
        {MakeReward(CoinBasket, 250), ""},
        {MakeUnlimitedReward(Rocket, 30), ""},
        {MakeReward(DoubleCube, 15), ""},
        {ChestOf(RewardDataUtils::GetTrophyTournamentRewards(4)), "UI/TrophyTournament/TrophyDefaultReward"}};
    OpenHome(30);
    for (const auto& [reward, view] : shows) {
        GiveAndShow(reward, view, {.title = "Your Reward!", .restHeight = 0.028f});
        engine->StepSeconds(1.4f);
        Look();
        engine->Tap({});
        // The shows share one home scene, so the next must not start until the dialog of the last
        // has gone.
        engine->StepUntil([] { return !TopDialog(); });
    }
}
