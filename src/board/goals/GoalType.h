#pragma once

#include "app/levels/MatchType.h"

namespace Data::Level {
class ItemData;
}

/// What a level asks to collect, as stored in level files. There is no goal 0.
namespace GoalType {
enum : int {
    None = -1,
    BalloonGoal = 1,
    CrateGoal,
    BubbleGoal,
    BirdGoal,
    PopcornGoal,
    LanternGoal,
    CanTossGoal,
    ColorBalloonGoal,
    GnomeGoal,
    YellowCubeGoal,
    RedCubeGoal,
    BlueCubeGoal,
    GreenCubeGoal,
    PurpleCubeGoal,
    OrangeCubeGoal,
    ColorCrateGoal,
    PomegranateGoal,
    IceGoal,
    PopsicleGoal,
    FlowerGoal,
    IvyGoal,
    GiantGnomeGoal,
    LogGoal,
    JarGoal,
    StoneGoal,
    PiggyGoal,
    BillboardGoal,
    SoapGoal,
    BirdHouseGoal,
    WallGoal,
    OysterGoal,
    IvyBasketGoal,
    MailboxGoal,
    ChainGoal,
    GloveGoal,
    TotemGoal,
    KeyGoal,
    RocketGoal = 201,
    BombGoal,
    MagnetGoal,
    PlaneGoal,
    CoinGoal = 1001,
};
}

class GoalTypeExtensions {
public:
    static int ToGoalType(const Data::Level::ItemData& itemData);
    static int ToGoalType(MatchType matchType);
    static int ToItemType(int goalType);
    static MatchType ToMatchType(int goalType);
    /// Returns the goal whose items release items of this goal, or `None`.
    static int ToSourceGoal(int goalType);
};
