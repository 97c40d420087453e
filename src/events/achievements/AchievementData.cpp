#include "events/achievements/AchievementData.h"

using Base = AchievementDataChampionsLeague;

static std::vector<int64_t> ReadList(const Json& list) {
    std::vector<int64_t> numbers;
    for (const Json& item : list.Items()) numbers.push_back(item.Integer());
    return numbers;
}

static Json WriteList(const std::vector<int64_t>& numbers) {
    Json list = Json::List();
    for (const int64_t number : numbers) list.Add(number);
    return list;
}

void AchievementDataChampionsLeague::Read(const Json& json) {
    EarnedDateList = ReadList(json["EarnedDateList"]);
    EarnedEventIdList = ReadList(json["EarnedEventIdList"]);
}

Json AchievementDataChampionsLeague::Write() const {
    Json json = Json::Object();
    json.Set("EarnedDateList", WriteList(EarnedDateList));
    json.Set("EarnedEventIdList", WriteList(EarnedEventIdList));
    return json;
}

void AchievementDataChampionsLeagueCollect::Read(const Json& json) {
    Base::Read(json);
    Collect = int(json["Collect"].Integer());
    ActiveGroupId = json["ActiveGroupId"].Integer();
}

Json AchievementDataChampionsLeagueCollect::Write() const {
    Json json = Base::Write();
    json.Set("Collect", Collect);
    json.Set("ActiveGroupId", ActiveGroupId);
    return json;
}

void AchievementDataChampionsLeagueRanking::Read(const Json& json) {
    Base::Read(json);
    Rankings = ReadList(json["Rankings"]);
}

Json AchievementDataChampionsLeagueRanking::Write() const {
    Json json = Base::Write();
    json.Set("Rankings", WriteList(Rankings));
    return json;
}

void AchievementDataChampionsLeagueRoundWin::Read(const Json& json) {
    Base::Read(json);
    RoundWins = int(json["RoundWins"].Integer());
}

Json AchievementDataChampionsLeagueRoundWin::Write() const {
    Json json = Base::Write();
    json.Set("RoundWins", RoundWins);
    return json;
}

void AchievementDataChampionsLeagueTimeBased::Read(const Json& json) {
    Base::Read(json);
    JoinedEvents = ReadList(json["JoinedEvents"]);
    StartTime = json["StartTime"].Integer();
}

Json AchievementDataChampionsLeagueTimeBased::Write() const {
    Json json = Base::Write();
    json.Set("JoinedEvents", WriteList(JoinedEvents));
    json.Set("StartTime", StartTime);
    return json;
}
