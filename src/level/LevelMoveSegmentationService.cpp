/*
 * Sorts the player into an Easy, Medium or Hard segment and adds that segment's offset to a
 * level's moves. Setup requests two versioned lists, rules and offsets, and a usable reply
 * replaces the stored rows. After a win, the level's rule is compared with the tries and egos
 * counted on recent levels, and MoveTo reports and stores the outcome. UpdateLevelData later
 * combines the stored segment with the stored offsets. Fetching and playing meet in the DAOs, so a
 * failed request leaves the previous lists in use.
 */
#include "level/LevelMoveSegmentationService.h"

#include "analytics/events/LevelEvents.h"
#include "app/platform/Settings.h"
#include "app/time/TimeService.h"
#include "backend/web/WebRequestService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "data/segmentation/LevelMoveSegmentDao.h"
#include "data/segmentation/LevelMoveSegmentationDaos.h"
#include "data/stores/GeneralDao.h"
#include "data/stores/UserPropertiesDao.h"
#include "protocol/MessageCodec.h"
#include "protocol/core/getLevelMoveSegmentationLevelModifyResponseMessage.pb.h"
#include "protocol/core/getLevelMoveSegmentationRulesResponseMessage.pb.h"
#include "protocol/level/LevelData.pb.h"

using Segment = LevelMoveSegmentType;
using RulesMessage = Tessar::Protobuf::Messages::GetLevelMoveSegmentationRulesResponseMessage;
using LevelModifyMessage = Tessar::Protobuf::Messages::GetLevelMoveSegmentationLevelModifyResponseMessage;

static void LogInfo(const std::string& line) { LogManager::LogInfo(LogTag::LevelMoveSegmentation, line); }
static void LogError(const std::string& line) { LogManager::LogError(LogTag::LevelMoveSegmentation, line); }

// ---- the server's lists ----

/// Returns false if the message holds no usable rule.
static bool StoreRules(const RulesMessage& message) {
    // Rows are gathered before anything is replaced, so a message without a usable rule returns
    // false with the old list and version untouched.
    std::vector<LevelMoveSegmentationRuleDao::Entity> rules;
    for (const auto& sent : message.rules()) {
        // A NaN or infinity in any of the three makes the sum non-finite, so one test covers them
        // all. A NaN threshold would make every comparison in UpdateSegmentOnLevelWon false.
        if (!std::isfinite(sent.trythresholdlow() + sent.trythresholdhigh() + sent.egothreshold())) {
            LogError(Format("The rule of level {0} is skipped: a threshold is not a number.", sent.levelno()));
            continue;
        }
        auto& rule = *rules.emplace_back(std::make_shared<LevelMoveSegmentationRuleEntity>());
        // The level number serves as the Id, from which UpdateSegmentOnLevelWon derives its range
        // of levels.
        rule.Id = sent.levelno();
        rule.Period = sent.period();
        rule.TryThresholdLow = sent.trythresholdlow();
        rule.TryThresholdHigh = sent.trythresholdhigh();
        rule.EgoThreshold = sent.egothreshold();
    }
    if (rules.empty()) return false;
    LevelMoveSegmentationRuleDao::Instance().ReplaceAll(rules);
    // Written after the rows, so the version sent with the next request doesn't run ahead of the
    // list it describes.
    GeneralDao::Instance().SetLevelMoveSegmentationRulesVersion(message.version());
    return true;
}

static bool StoreLevelModify(const LevelModifyMessage& message) {
    std::vector<LevelMoveSegmentationLevelModifyDao::Entity> entries;
    for (const auto& sent : message.data()) {
        // Offsets are read by position: easy, medium, hard. A shorter list would be indexed past
        // its end; further offsets are ignored.
        if (sent.offsets_size() < 3) {
            LogError(Format("The entry {0} is skipped: it has fewer than three offsets.", sent.levelno()));
            continue;
        }
        auto& entry = *entries.emplace_back(std::make_shared<LevelMoveSegmentationLevelModifyEntity>());
        entry.LevelNo = sent.levelno();
        entry.EasyOffset = sent.offsets(0);
        entry.MediumOffset = sent.offsets(1);
        entry.HardOffset = sent.offsets(2);
        entry.IsThreshold = sent.isthreshold();
    }
    if (entries.empty()) return false;
    LevelMoveSegmentationLevelModifyDao::Instance().ReplaceAll(entries);
    GeneralDao::Instance().SetLevelMoveSegmentationLevelModifyVersion(message.version());
    return true;
}

struct ListRequest {
    const char* path;
    int storedVersion;
    const char *listName, *entryName;  // for the log
};

// Message is deduced from the store function, so passing StoreRules or StoreLevelModify also picks
// the type that the body is decoded into. A false result from the store function is logged as a
// failure.
template <class Message> static void Fetch(ListRequest request, bool (*store)(const Message&)) {
    constexpr float TimeoutInSeconds = 3;
    constexpr int NoContent = 204;
    const auto onReply = [request, store](const std::string& body, int status) {
        // The general data scope can be gone by the time the reply comes, and the store functions
        // write to its DAOs. A 204 carries no body and keeps the current list without logging an
        // error.
        if (status == NoContent || !ScopeManager::GeneralDataScope()) return;
        const std::string failure = Format("Fetching level move segmentation {0} is unsuccessful!", request.listName);
        if (body.empty()) return LogError(failure + " No data found.");
        const std::optional<Message> message = Protocol::Decode<Message>(body);
        if (!message || !store(*message)) return LogError(Format("{0} No {1} found.", failure, request.entryName));
        LogInfo("Level move segmentation rules are received and stored in database.");
    };
    WebRequestService::Instance().HttpGet(request.path, onReply, {{"version", std::to_string(request.storedVersion)}},
                                          TimeoutInSeconds);
}

// An empty backend setting skips both requests. The segment update still runs, and needn't wait
// for replies because it depends on the last win time and not on the lists.
void LevelMoveSegmentationService::SetupLevelMoveSegmentationData() {
    if (!Settings::Get("backend").empty()) {
        GeneralDao& general = GeneralDao::Instance();
        Fetch({"levelmovesegmentationrules", general.LevelMoveSegmentationRulesVersion(), "rules", "rules"},
              StoreRules);
        Fetch({"levelmovesegmentationlevelmodify", general.LevelMoveSegmentationLevelModifyVersion(),
               "level modify data", "entries"},
              StoreLevelModify);
    }
    UpdateSegmentOnGameStart();
}

// ---- the player's segment ----

Segment LevelMoveSegmentationService::LevelMoveSegment() {
    const auto stored = Segment(InventoryUserTypeHelper::Instance().LevelMoveSegment());
    // A stored number outside Easy to Hard, NotAssigned included, is overwritten with Medium, so
    // callers get one of three real segments.
    if (stored >= Segment::Easy && stored <= Segment::Hard) return stored;
    SetLevelMoveSegment(Segment::Medium);
    return Segment::Medium;
}

void LevelMoveSegmentationService::SetLevelMoveSegment(Segment segment) {
    InventoryUserTypeHelper& userType = InventoryUserTypeHelper::Instance();
    if (userType.LevelMoveSegment() == int(segment)) return;
    userType.SetLevelMoveSegment(int(segment));
    LogInfo("Level move segment changed to " + EnumName(segment) + ".");
}

void LevelMoveSegmentationService::MoveTo(Segment segment, Reason reason) {
    // The report must precede the change, since it reads the old segment through LevelMoveSegment.
    // It is sent even when the segment stays the same.
    TessarAnalytics::SendSetLevelMoveSegment(EnumName(segment), EnumName(LevelMoveSegment()), int(reason));
    SetLevelMoveSegment(segment);
}

void LevelMoveSegmentationService::UpdateSegmentOnGameStart() {
    const int64_t lastWin = UserPropertiesDao::Instance().LastLevelWonTime();
    // Zero means that no win is recorded; without the first test the whole current time would
    // count as the gap. A gap of exactly 604800 seconds already qualifies.
    if (lastWin != 0 && TimeService::Instance().CurrentTimeInSeconds() - lastWin >= SevenDaysInSeconds)
        MoveTo(Segment::Easy, Reason::Recency);
}

// Averages tries and egos over the stored levels in the rule's range, then picks a segment. The
// try thresholds shift a player by one step, so Easy and Hard are reached from each other through
// Medium.
void LevelMoveSegmentationService::UpdateSegmentOnLevelWon() {
    const auto rule = LevelMoveSegmentationRuleDao::Instance().GetRuleByLevelNo(LevelDataService::Instance().LevelNo);
    if (!rule) return;
    // Widened before adding, so the largest int Id can't overflow. With Id 50 and Period 10 the
    // bounds passed are 41 and 51.
    const int64_t upper = int64_t(rule->Id) + 1;
    const auto levels = LevelMoveSegmentDao::Instance().GetLevelMoveSegmentBetweenLevels(upper - rule->Period, upper);
    // Also keeps the averages below from dividing by zero.
    if (levels.empty()) return MoveTo(Segment::Medium, Reason::TryBetweenP25AndP75);

    int tries = 0, egos = 0;
    for (const auto& level : levels) {
        tries += level->TryCount;
        egos += level->EgoCount;
    }
    // Divides by the number of rows found, not by Period: 12 tries over 8 rows give 1.5 even if
    // Period is 10.
    const float tryRate = float(tries) / float(levels.size()), egoRate = float(egos) / float(levels.size());
    const Segment current = LevelMoveSegment();
    // Tested first, so a high ego rate holds the segment whatever the try rate says; MoveTo then
    // merely reports. Otherwise, with a low threshold of 1.5, a rate of 1.5 takes Easy to Medium,
    // and Medium or Hard to Hard.
    if (egoRate >= rule->EgoThreshold)
        MoveTo(current, Reason::EgoThresholdExceeded);
    else if (tryRate <= rule->TryThresholdLow)
        MoveTo(current == Segment::Easy ? Segment::Medium : Segment::Hard, Reason::TryLessThanP25);
    else if (tryRate >= rule->TryThresholdHigh)
        MoveTo(current == Segment::Hard ? Segment::Medium : Segment::Easy, Reason::TryMoreThanP75);
    else
        MoveTo(Segment::Medium, Reason::TryBetweenP25AndP75);
}

// ---- levels ----

int LevelMoveSegmentationService::GetTryCount(int levelNo) {
    return LevelMoveSegmentDao::Instance().GetTryCount(levelNo);
}
void LevelMoveSegmentationService::IncrementTryCount(int levelNo) {
    LevelMoveSegmentDao::Instance().IncrementTryCount(levelNo);
}
void LevelMoveSegmentationService::IncrementEgoCount(int levelNo) {
    LevelMoveSegmentDao::Instance().IncrementEgoCount(levelNo);
}

void LevelMoveSegmentationService::EnableLevelMoveSegmentation(bool enable) {
    _isEnabled = enable;
    LogInfo(Format("Level move segmentation {0}.", enable ? "enabled" : "disabled"));
}

void LevelMoveSegmentationService::UpdateLevelData(Data::Level::LevelData& levelData) {
    // Reset before the early returns, so a level without an offset doesn't show the previous
    // level's.
    _latestLevelMoveOffset = 0;
    if (!_isEnabled) return;
    // The lookup uses the move count as loaded. Running this twice on the same message would start
    // from the already changed count.
    const auto entry = LevelMoveSegmentationLevelModifyDao::Instance().FindFor(levelData.levelno(), levelData.move());
    if (!entry) return;
    const Segment segment = LevelMoveSegment();
    const int offset = segment == Segment::Hard   ? entry->HardOffset
                       : segment == Segment::Easy ? entry->EasyOffset
                                                  : entry->MediumOffset;
    // Added in 64 bits so the sum can't overflow before it is clamped. 5 moves with an offset of
    // -8 give -3, which becomes 1.
    levelData.set_move(
        int(std::clamp<int64_t>(int64_t(levelData.move()) + offset, 1, std::numeric_limits<int>::max())));
    _latestLevelMoveOffset = offset;
    LogInfo(Format("Level move count updated with offset: {0} for level move segment: {1}", offset, EnumName(segment)));
}
