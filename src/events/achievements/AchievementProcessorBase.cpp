/*
 * Answers the questions about an achievement that are the same for each kind. Nothing about the
 * player is cached: each getter fetches the record anew through Entity(), so a change of player
 * shows at once. Targets and texts come from Data, and the count in the record picks among them.
 */
#include "events/achievements/AchievementProcessorBase.h"

#include "app/resources/ResourcesService.h"
#include "events/achievements/AchievementDao.h"
#include "events/achievements/AchievementDataService.h"
#include "events/achievements/AchievementService.h"

using Processor = AchievementProcessorBase;

// The search goes on from the number just inserted. Digits can't form the mark, so the loop ends.
static std::string WithTarget(std::string text, int target) {
    constexpr std::string_view mark = "{x}";
    for (size_t at = text.find(mark); at != std::string::npos; at = text.find(mark, at))
        text.replace(at, mark.size(), std::to_string(target));
    return text;
}

Processor::AchievementProcessorBase(AchievementType type)
    : Type(type), Data(ResourcesService::Instance().GetAchievementTrophyObject(int(type))) {}

std::shared_ptr<AchievementEntity> Processor::Entity() const { return AchievementDataService::GetAchievement(Type); }

int Processor::GetCount() const { return Entity()->Count; }
float Processor::GetClaimPercentage() const { return Entity()->Percentage; }
bool Processor::IsEverClaimedEvent() const { return Entity()->EarnTime > 0; }
int Processor::GetCurrentStage() const { return std::min(GetCount(), int(Data->Targets.size())); }

// With targets {5, 10, 20}, a count of 0 gives 5, 2 gives 20, and 7 is clamped to 20 as well.
int Processor::GetTarget(int count) const {
    const std::vector<int>& targets = Data->Targets;
    return targets.empty() ? -1 : targets[size_t(std::clamp(count, 0, int(targets.size()) - 1))];
}

std::string Processor::GetUnclaimedExplanationText() const {
    return WithTarget(Data->UnclaimedExplanation, GetCurrentAchievementTarget());
}

// The count has already grown when this text is shown, so the target just reached is one step
// back.
std::string Processor::GetClaimedExplanationText() const {
    return WithTarget(Data->ClaimedExplanation, GetPreviousAchievementTarget());
}

std::string Processor::ToString() const {
    return Format("{0}. Count: {1} Percentage: {2} ", EnumName(Type), GetCount(), GetClaimPercentage());
}

// Not a pure query: a waiting achievement from an earlier league is marked as shown here. Before
// the unlock nothing is marked, so it keeps waiting.
bool Processor::ShouldShowClaim() {
    if (Entity()->ShouldClaim != IndicatorState::Indicate || !AchievementService::Instance().IsUnlocked()) return false;
    if (IsClaimedInCurrentState()) return true;
    SetAsShown();
    return false;
}

void Processor::SetAsShown() {
    AchievementDataService::SetAsShown(Entity());
    LogManager::LogInfo(LogTag::Achievement, "Achievement earned. Details: " + ToString());
}
