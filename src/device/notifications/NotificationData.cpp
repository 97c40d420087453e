#include "device/notifications/NotificationData.h"

#include "device/notifications/NotificationTemplates.h"
#include "events/EventNames.h"

int32_t NotificationData::IdentifierInt() const {
    uint32_t hash = 2166136261u;  // FNV-1a
    for (const char letter : Identifier) hash = (hash ^ uint8_t(letter)) * 16777619u;
    return int32_t(hash);
}

std::string NotificationData::ToString(bool useFallbackText) const {
    return Format("{0} : {1} - {2} - {3}", Identifier, useFallbackText ? TitleFallback() : Title,
                  useFallbackText ? BodyFallback() : Body, Subtitle);
}

const NotificationCategory& NotificationCategory::Get(std::string_view identifier) {
    using namespace NotificationTemplates;
    // `Day1Notification` is cancelled with "Day", although it is posted on the channel "Life".
    static const NotificationCategory categories[] = {
        {Life,
         "Life",
         {LifeRestoredNotification, FullLifeNotification, InboxLifeReminderNotification,
          UnlimitedLivesReminderNotification}},
        {Day,
         "Daily Reminder",
         {Day1Notification, Day2Notification, Day3Notification, Day7Notification, Day3LowLevelNotification,
          Day7LowLevelNotification, Day14Notification, Day28Notification}},
        {Puzzle, "Hard Puzzle", {NewPartyHardPuzzleNotification, PartyHardPuzzle1HourReminderNotification}},
        {CoinShower, "Coin Shower", {NewPartyCoinShowerNotification, PartyCoinShower1HourReminderNotification}},
        {CoinTunnel, "Coin Tunnel", {NewCoinTunnelNotification, CoinTunnel1HourReminderNotification}},
        {DirectorsFavor, EventNames::DirectorsFavor, {NewDirectorsFavorNotification}},
        {DuckRace, EventNames::DuckRace, {NewDuckRaceNotification}},
        {DuckRaceProgress, "Duck Race Progress", {DuckRaceProgressNotification}},
        {DarovaVodorur, EventNames::Marathon, {NewMarathonNotification}},
        {ColorCatch, "Color Catch", {NewReflexPartyNotification, ReflexParty1HourReminderNotification}},
        {DailyBonus, "Daily Bonus", {DailyBonusReminderNotification}},
        {VovidoZar,
         EventNames::TrophyTournament,
         {VovidoZarStartNotification, VovidoZar3HoursReminderNotification, VovidoZarEndNotification}},
        {AskLife, "Ask Lives", {AskLifeAvailableNotification}},
        {VovuduzIrivoz,
         EventNames::ChampionsLeague,
         {AchievementReminderNotification, VovuduzIrivoz2DaysReminderNotification, VovuduzIrivozEndNotification}},
        {LightningDuel, EventNames::LightningDuel, {NewLightningDuelNotification, LightningDuelOverNotification}},
        {TeamQuest,
         EventNames::TeamQuest,
         {TeamQuestStartNotification, TeamQuest3HoursReminderNotification, TeamQuestEndNotification}},
    };
    for (const NotificationCategory& category : categories)
        if (category.Identifier == identifier) return category;
    throw std::invalid_argument("no notification category " + std::string(identifier));
}
