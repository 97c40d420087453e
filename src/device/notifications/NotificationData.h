#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// The template of one local notification. A text that it doesn't have is empty.
struct NotificationData {
    std::string_view Identifier;
    /// The channel that it is posted on.
    std::string_view CategoryIdentifier;
    std::string_view Title, Body, Subtitle;
    /// Whether it is moved out of the quiet hours; otherwise it is dropped there.
    bool TimeShift = false;
    /// The texts without emoji, where they differ.
    std::string_view PlainTitle, PlainBody;

    std::string_view TitleFallback() const { return PlainTitle.empty() ? Title : PlainTitle; }
    std::string_view BodyFallback() const { return PlainBody.empty() ? Body : PlainBody; }
    /// Its id on the phone. It must never change between versions, or pending notifications can't be cancelled.
    int32_t IdentifierInt() const;
    std::string ToString(bool useFallbackText = false) const;
};

/// Templates that are cancelled together. Each category is also a notification channel on the phone.
struct NotificationCategory {
    static constexpr std::string_view Life = "Life";
    static constexpr std::string_view Day = "Day";
    static constexpr std::string_view Puzzle = "Puzzle";
    static constexpr std::string_view CoinShower = "CoinShower";
    static constexpr std::string_view CoinTunnel = "CoinTunnel";
    static constexpr std::string_view DirectorsFavor = "DirectorsFavor";
    static constexpr std::string_view DuckRace = "DuckRace";
    static constexpr std::string_view DuckRaceProgress = "DuckRaceProgress";
    static constexpr std::string_view DarovaVodorur = "DarovaVodorur";
    static constexpr std::string_view ColorCatch = "ColorCatch";
    static constexpr std::string_view DailyBonus = "DailyBonus";
    static constexpr std::string_view VovidoZar = "VovidoZar";
    static constexpr std::string_view AskLife = "AskLife";
    static constexpr std::string_view VovuduzIrivoz = "VovuduzIrivoz";
    static constexpr std::string_view LightningDuel = "LightningDuel";
    static constexpr std::string_view TeamQuest = "TeamQuest";

    static constexpr std::string_view Description = "Get updates from Mirethorn.";

    /// Throws if there is no such category.
    static const NotificationCategory& Get(std::string_view identifier);

    std::string_view Identifier, DisplayName;
    std::vector<NotificationData> NotificationDataArray;
};
