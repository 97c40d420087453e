#pragma once

#include "engine/core/Describe.h"

/// Which lane a flow task runs on. Each lane runs one task at a time, smallest order first.
enum class FlowTaskLaneType { GamePlayInitialize = 1, MainScene = 2, LevelSessionStart = 3 };
DESCRIBE_ENUM(FlowTaskLaneType, GamePlayInitialize, MainScene, LevelSessionStart);

/// What the home scene does by itself, in this order.
enum class MainSceneFlowTaskOrder {
    Unknown,
    InstantDelay,
    ForcedUpdate,
    OnLaneStartedCall,
    StarAndCoinCollect,
    CoinCollect,
    MarathonProgress,
    CoinGainForCoinParty,
    CoinGainForLabyrinthParty,
    PuzzlePartyReward,
    ReflexPartyReward,
    ChampionsLeagueGetResultData,
    AchievementsOnChampionsLeague,
    ChampionsLeagueResultDialog,
    DuckRaceJoinFromGameplay,
    LockDuckRaceEventDisplay,
    ChampionsLeagueProgress,
    TrophyTournamentProgress,
    LightningDuelProgress,
    TeamQuestProgress,
    DuckRaceProgress,
    DuckRaceShowDisplayBubble,
    AvailableTaskIndicator,
    TaskTutorialTrigger,
    PlayButtonTutorialTrigger,
    SecondTaskButtonTutorialTrigger,
    EpisodeCompleteTutorialTrigger,
    InGameBoosterTutorial,
    TeamPageTutorialTrigger,
    LeaderboardPageTutorialTrigger,
    PartyTutorialTrigger,
    ShopPurchaseClaimAnimation,
    UpdateAvailable,
    ChampionsLeagueJoinDialog,
    TeamQuestTryTriggerButtonTutorial,
    DuckRaceShowInfoDialog,
    DirectorsFavorShowInfoDialog,
    TrophyTournamentShowClaimDialog,
    TrophyTournamentShowInfoDialog,
    LightningDuelShowResultDialog,
    LightningDuelShowInfoDialog,
    DuckRaceShowJoinDialog,
    ChampionsLeagueShowProgressDialog,
    TrophyTournamentShowProgressDialog,
    TeamQuestShowInfoDialog,
    MarathonShowInfoDialog,
    ShowPartyDialog,
    ReviewPopup,
    NotificationAllowPopup,
};
DESCRIBE_ENUM(MainSceneFlowTaskOrder, Unknown, InstantDelay, ForcedUpdate, OnLaneStartedCall, StarAndCoinCollect,
              CoinCollect, MarathonProgress, CoinGainForCoinParty, CoinGainForLabyrinthParty, PuzzlePartyReward,
              ReflexPartyReward, ChampionsLeagueGetResultData, AchievementsOnChampionsLeague,
              ChampionsLeagueResultDialog, DuckRaceJoinFromGameplay, LockDuckRaceEventDisplay, ChampionsLeagueProgress,
              TrophyTournamentProgress, LightningDuelProgress, TeamQuestProgress, DuckRaceProgress,
              DuckRaceShowDisplayBubble, AvailableTaskIndicator, TaskTutorialTrigger, PlayButtonTutorialTrigger,
              SecondTaskButtonTutorialTrigger, EpisodeCompleteTutorialTrigger, InGameBoosterTutorial,
              TeamPageTutorialTrigger, LeaderboardPageTutorialTrigger, PartyTutorialTrigger, ShopPurchaseClaimAnimation,
              UpdateAvailable, ChampionsLeagueJoinDialog, TeamQuestTryTriggerButtonTutorial, DuckRaceShowInfoDialog,
              DirectorsFavorShowInfoDialog, TrophyTournamentShowClaimDialog, TrophyTournamentShowInfoDialog,
              LightningDuelShowResultDialog, LightningDuelShowInfoDialog, DuckRaceShowJoinDialog,
              ChampionsLeagueShowProgressDialog, TrophyTournamentShowProgressDialog, TeamQuestShowInfoDialog,
              MarathonShowInfoDialog, ShowPartyDialog, ReviewPopup, NotificationAllowPopup);

enum class LevelSessionStartFlowTaskOrder { Unknown, PrelevelBoosterSelected };
DESCRIBE_ENUM(LevelSessionStartFlowTaskOrder, Unknown, PrelevelBoosterSelected);
