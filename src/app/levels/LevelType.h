#pragma once

/// The kinds of levels, as stored in level files.
namespace LevelType {
enum : int { Main, Puzzle, Coin, Reflex, Labyrinth, Rescue };
}
