#pragma once

#include "device/notifications/NotificationData.h"

namespace NotificationTemplates {

using Category = NotificationCategory;

inline constexpr NotificationData LifeRestoredNotification{
    .Identifier = "LifeRestored",
    .CategoryIdentifier = Category::Life,
    .Body = "Great news! You have one life restored! ❤️",
};
inline constexpr NotificationData FullLifeNotification{
    .Identifier = "FullLife",
    .CategoryIdentifier = Category::Life,
    .Body = "Your lives are full! ❤️❤️❤️❤️❤️ It's time to play!",
};
inline constexpr NotificationData InboxLifeReminderNotification{
    .Identifier = "InboxLifeReminder",
    .CategoryIdentifier = Category::Life,
    .Body = "Hey! You have lives in your inbox! ❤️\nContinue playing with them! 😍",
};
inline constexpr NotificationData UnlimitedLivesReminderNotification{
    .Identifier = "UnlimitedLivesReminder",
    .CategoryIdentifier = Category::Life,
    .Body = "Your Unlimited Lives will end in 2 hours! Hurry up and play!️",
};
inline constexpr NotificationData Day1Notification{
    .Identifier = "Day1Notification",
    .CategoryIdentifier = Category::Life,
    .Body = "It's time to play Mirethorn! 🤩🤩🤩️",
    .TimeShift = true,
    .PlainBody = "It's time to play Mirethorn!",
};
inline constexpr NotificationData Day2Notification{
    .Identifier = "Day2Notification",
    .CategoryIdentifier = Category::Day,
    .Title = "Up for a challenge?",
    .Body = "There are so many levels to beat! Come and play now!",
    .TimeShift = true,
};
inline constexpr NotificationData Day3LowLevelNotification{
    .Identifier = "Day3LowLevelNotification",
    .CategoryIdentifier = Category::Day,
    .Title = "New movie sets are waiting for you! 😎",
    .Body = "Come and see what's new in Mirethorn!",
    .TimeShift = true,
};
inline constexpr NotificationData Day7LowLevelNotification{
    .Identifier = "Day7LowLevelNotification",
    .CategoryIdentifier = Category::Day,
    .Title = "New movie sets are waiting for you! 😎",
    .Body = "Come and see what's new in Mirethorn!",
    .TimeShift = true,
};
inline constexpr NotificationData Day3Notification{
    .Identifier = "Day3Notification",
    .CategoryIdentifier = Category::Day,
    .Title = "The challenge never ends!",
    .Body = "You're missing out on fun stuff in Mirethorn!",
    .TimeShift = true,
};
inline constexpr NotificationData Day7Notification{
    .Identifier = "Day7Notification",
    .CategoryIdentifier = Category::Day,
    .Title = "The challenge never ends!",
    .Body = "You're missing out on fun stuff in Mirethorn!",
    .TimeShift = true,
};
inline constexpr NotificationData Day14Notification{
    .Identifier = "Day14Notification",
    .CategoryIdentifier = Category::Day,
    .Body = "Do you know how many people are playing Mirethorn?\nCome and join them!",
    .TimeShift = true,
};
inline constexpr NotificationData Day28Notification{
    .Identifier = "Day28Notification",
    .CategoryIdentifier = Category::Day,
    .Body = "Do you know how many people are playing Mirethorn?\nCome and join them!",
    .TimeShift = true,
};
inline constexpr NotificationData NewPartyHardPuzzleNotification{
    .Identifier = "NewPartyHardPuzzle",
    .CategoryIdentifier = Category::Puzzle,
    .Title = "Time for Party Hard! 🧐🧐🧐",
    .Body = "Beat the puzzle for special rewards!",
    .TimeShift = true,
    .PlainTitle = "Time for Party Hard!",
};
inline constexpr NotificationData PartyHardPuzzle1HourReminderNotification{
    .Identifier = "PartyHardPuzzle1HourReminder",
    .CategoryIdentifier = Category::Puzzle,
    .Title = "Party Hard is ending soon! 🤓",
    .Body = "Still looking for the solution?",
    .PlainTitle = "Party Hard is ending soon!",
};
inline constexpr NotificationData NewPartyCoinShowerNotification{
    .Identifier = "NewCoinShower",
    .CategoryIdentifier = Category::CoinShower,
    .Title = "Let's get this Party started! 🥳🥳🥳",
    .Body = "It's raining coins, come and collect!",
    .TimeShift = true,
    .PlainTitle = "Let's get this Party started!",
};
inline constexpr NotificationData PartyCoinShower1HourReminderNotification{
    .Identifier = "CoinShower1HourReminder",
    .CategoryIdentifier = Category::CoinShower,
    .Title = "Coin Shower is ending soon! 💰",
    .Body = "Will you take it or risk it?",
    .PlainTitle = "Coin Shower is ending soon!",
};
inline constexpr NotificationData NewCoinTunnelNotification{
    .Identifier = "NewCoinTunnel",
    .CategoryIdentifier = Category::CoinTunnel,
    .Title = "Coin Tunnel is on! 🧨",
    .Body = "Dig new tunnels to collect more coins!",
    .TimeShift = true,
    .PlainTitle = "Coin Tunnel is on!",
};
inline constexpr NotificationData CoinTunnel1HourReminderNotification{
    .Identifier = "Labyrinth1HourReminder",
    .CategoryIdentifier = Category::CoinTunnel,
    .Title = "Coin Tunnel is ending soon! 🧨",
    .Body = "Last hour to get extra coins!",
    .PlainTitle = "Coin Tunnel is ending soon!",
};
inline constexpr NotificationData NewDirectorsFavorNotification{
    .Identifier = "NewDirectorsFavor",
    .CategoryIdentifier = Category::DirectorsFavor,
    .Title = "Asking for a favor? Our director has got you! 🔥",
    .Body = "Beat levels on the first try to receive lots of power-ups!",
    .TimeShift = true,
    .PlainTitle = "Asking for a favor? Our director has got you!",
};
inline constexpr NotificationData NewDuckRaceNotification{
    .Identifier = "NewDuckRace",
    .CategoryIdentifier = Category::DuckRace,
    .Title = "Ready for a race? Do your best & beat the rest! 🏁",
    .Body = "Beat levels fast to be the first!",
    .TimeShift = true,
    .PlainTitle = "Ready for a race? Do your best & beat the rest!",
};
inline constexpr NotificationData DuckRaceProgressNotification{
    .Identifier = "DuckRaceProgress",
    .CategoryIdentifier = Category::DuckRaceProgress,
    .Title = "Someone just passed you in the Duck Race!",
    .Body = "Hurry up and take the lead! 🏁",
    .TimeShift = true,
    .PlainBody = "Hurry up and take the lead!",
};
inline constexpr NotificationData NewMarathonNotification{
    .Identifier = "NewMarathon",
    .CategoryIdentifier = Category::DarovaVodorur,
    .Title = "Choo Choo! 🚂",
    .Body = "Don't miss the Darova Vodorur for endless rewards!",
    .TimeShift = true,
    .PlainTitle = "Choo Choo!",
};
inline constexpr NotificationData NewReflexPartyNotification{
    .Identifier = "NewColorCatch",
    .CategoryIdentifier = Category::ColorCatch,
    .Title = "Party Time! 🌈 🌈",
    .Body = "Catch the colors on time and get your reward!",
    .TimeShift = true,
    .PlainTitle = "Party Time!",
};
inline constexpr NotificationData ReflexParty1HourReminderNotification{
    .Identifier = "ColorCatch1HourReminder",
    .CategoryIdentifier = Category::ColorCatch,
    .Title = "Color Catch is ending soon! 🌈",
    .Body = "Catch the colors faster!",
    .PlainTitle = "Color Catch is ending soon!",
};
inline constexpr NotificationData DailyBonusReminderNotification{
    .Identifier = "DailyBonusReminder",
    .CategoryIdentifier = Category::DailyBonus,
    .Title = "Lucky Bonus is ready! 🎁",
    .Body = "Scratch and get your daily reward!",
    .PlainTitle = "Lucky Bonus is ready!",
};
inline constexpr NotificationData VovidoZarStartNotification{
    .Identifier = "VovidoZarStart",
    .CategoryIdentifier = Category::VovidoZar,
    .Title = "🏆 Vovido Zar has started! 🏆",
    .Body = "Show everybody how winning suits you!",
    .TimeShift = true,
    .PlainTitle = "Vovido Zar has started!",
};
inline constexpr NotificationData VovidoZar3HoursReminderNotification{
    .Identifier = "VovidoZar3HoursReminder",
    .CategoryIdentifier = Category::VovidoZar,
    .Title = "⏰ Hurry! Vovido Zar is ending soon! ⏰",
    .Body = "Last chance to beat the crowd!",
    .TimeShift = true,
    .PlainTitle = "Hurry! Vovido Zar is ending soon!",
};
inline constexpr NotificationData VovidoZarEndNotification{
    .Identifier = "VovidoZarEnd",
    .CategoryIdentifier = Category::VovidoZar,
    .Title = "🎉 Vovido Zar has finished! 🎉",
    .Body = "Come and check the winners!",
    .TimeShift = true,
    .PlainTitle = "Vovido Zar has finished!",
};
inline constexpr NotificationData AskLifeAvailableNotification{
    .Identifier = "AskLifeAvailable",
    .CategoryIdentifier = Category::AskLife,
    .Body = "Your life request is available! Ask for lives now! 💝",
    .PlainBody = "Your life request is available! Ask for lives now! ❤️",
};
inline constexpr NotificationData AchievementReminderNotification{
    .Identifier = "AchievementReminder",
    .CategoryIdentifier = Category::VovuduzIrivoz,
    .Body = "Vovuduz Irivoz continues! Come and get League Awards! 👑",
    .TimeShift = true,
    .PlainBody = "Vovuduz Irivoz continues! Come and get League Awards!",
};
inline constexpr NotificationData VovuduzIrivoz2DaysReminderNotification{
    .Identifier = "VovuduzIrivoz2DaysReminder",
    .CategoryIdentifier = Category::VovuduzIrivoz,
    .Title = "🏆 Vovuduz Irivoz ends in 2 days! 🏆",
    .Body = "Compete with others and be the best of the best!",
    .TimeShift = true,
    .PlainTitle = "Vovuduz Irivoz ends in 2 days!",
};
inline constexpr NotificationData VovuduzIrivozEndNotification{
    .Identifier = "VovuduzIrivozEnd",
    .CategoryIdentifier = Category::VovuduzIrivoz,
    .Title = " 🏆 Vovuduz Irivoz has ended! 🏆",
    .Body = "Come and see whose fame crossed the ocean! ",
    .TimeShift = true,
    .PlainTitle = "Vovuduz Irivoz has ended!",
};
inline constexpr NotificationData NewLightningDuelNotification{
    .Identifier = "NewLightningDuel",
    .CategoryIdentifier = Category::LightningDuel,
    .Title = "Who dares to join the Lightning Duel? ⚡️⚡️",
    .Body = "Use more magnets and beat your opponent!",
    .TimeShift = true,
    .PlainTitle = "Who dares to join the Lightning Duel?",
};
inline constexpr NotificationData LightningDuelOverNotification{
    .Identifier = "LightningDuelOver",
    .CategoryIdentifier = Category::LightningDuel,
    .Title = "Lightning Duel has finished! ⚡️⚡️",
    .Body = "Come and check who is the winner.",
    .TimeShift = true,
    .PlainTitle = "Lightning Duel has finished!",
};
inline constexpr NotificationData TeamQuestStartNotification{
    .Identifier = "TeamQuestStart",
    .CategoryIdentifier = Category::TeamQuest,
    .Title = "Team Quest has started!",
    .Body = "It's time to team up!",
    .TimeShift = true,
};
inline constexpr NotificationData TeamQuest3HoursReminderNotification{
    .Identifier = "TeamQuest3HoursReminder",
    .CategoryIdentifier = Category::TeamQuest,
    .Title = "⏰ Tick-tock! Team Quest is ending soon! ⏰",
    .Body = "Last chance to complete a quest!",
    .TimeShift = true,
    .PlainTitle = "Tick-tock! Team Quest is ending soon!",
};
inline constexpr NotificationData TeamQuestEndNotification{
    .Identifier = "TeamQuestEnd",
    .CategoryIdentifier = Category::TeamQuest,
    .Title = "🎉 Team Quest has finished! 🎉️",
    .Body = "Amazing rewards for amazing teams!",
    .TimeShift = true,
    .PlainTitle = "Team Quest has finished!",
};

}  // namespace NotificationTemplates
