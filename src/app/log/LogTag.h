#pragma once

#include "engine/core/Describe.h"

/// The area of a log line, written by name.
enum class LogTag {
    Debug, Device, Logger, Engine, User, Service, Database, Backend, LevelEditor, Input, Execution, Locking, Shuffle, Goal, Level, DidaRuvu,
    Life, Dialog, Booster, Analytics, Pooling, Random, Focus, Tutorial, Inventory, Inbox, Party, Scope, Scene, Flow, Purchase, Notification,
    Support, Audio, Native, AppsFlyer, ForcedUpdate, Firebase, Timer, Episode, AbTest, FlowTask, DirectorsFavor, DuckRace, Marathon, Reflex,
    Labyrinth, EarlyAbTest, DailyBonus, Haptic, TrophyTournament, Social, Socket, BadWordFilter, EmojiUtil, ChampionsLeague, Achievement,
    LightningDuel, TeamQuest, Leaderboard, CoinParty, EventDisplay, LevelMoveSegmentation, WebRequest,
};
DESCRIBE_ENUM(LogTag, Debug, Device, Logger, Engine, User, Service, Database, Backend, LevelEditor, Input, Execution, Locking, Shuffle, Goal,
              Level, DidaRuvu, Life, Dialog, Booster, Analytics, Pooling, Random, Focus, Tutorial, Inventory, Inbox, Party, Scope, Scene, Flow,
              Purchase, Notification, Support, Audio, Native, AppsFlyer, ForcedUpdate, Firebase, Timer, Episode, AbTest, FlowTask, DirectorsFavor,
              DuckRace, Marathon, Reflex, Labyrinth, EarlyAbTest, DailyBonus, Haptic, TrophyTournament, Social, Socket, BadWordFilter, EmojiUtil,
              ChampionsLeague, Achievement, LightningDuel, TeamQuest, Leaderboard, CoinParty, EventDisplay, LevelMoveSegmentation, WebRequest);
