#pragma once

#include <span>
#include <string_view>

#include "items/ItemType.h"

/// An item kind as board pictures write it, and what the level tools need to know about it.
struct ItemKind {
    enum Trait {
        Fixed = 1,          // does not fall, and nothing falls past it
        Colored = 2,        // colour letters may follow its letter
        Directed = 4,       // one of ^ > v < may follow
        Joined = 8,         // cells that touch form one object
        Large = 16,         // covers two by two cells
        Tall = 32,          // covers one by two cells
        OnFloor = 64,       // lies below the cell's main item
        OnTop = 128,        // covers the cell's main item
        GoalByLayer = 256,  // each layer counts for the goal
        Sinks = 512,        // is collected at the bottom of its column
    };

    char letter = 0;
    /// As goals name it.
    std::string_view name;
    int itemType = 0;
    int traits = 0;
    /// What the letter alone stands for.
    int layers = 0, color = 0, orientation = 0;

    bool Is(Trait trait) const { return (traits & trait) != 0; }
    bool IsObstacle() const { return itemType >= ItemType::BalloonItem && itemType < ItemType::EndOfList; }
    int GoalType() const;
    /// The first main level in which the kind may appear.
    int FirstLevel() const;
};

namespace ItemKinds {

/// By `MatchType`, from 1.
inline constexpr std::string_view ColorLetters = "yrbgpo";

std::span<const ItemKind> All();
/// These return null when there is no such kind. The colour only tells cubes apart.
const ItemKind* WithLetter(char letter);
const ItemKind* WithName(std::string_view name);
const ItemKind* WithType(int itemType, int color = 0);
const ItemKind* WithGoal(int goalType);

}  // namespace ItemKinds
