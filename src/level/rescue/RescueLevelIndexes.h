#pragma once

/// A rescue level is offered once, when the player reaches its main level.
struct RescueLevelIndex {
    int mainLevel = 0;
    int rescueLevel = 0;
};

inline constexpr RescueLevelIndex RescueLevelIndexes[] = {
    {2, 1},    {6, 2},    {13, 3},   {18, 4},   {24, 13},  {34, 19},  {46, 7},   {100, 8},   {150, 9},
    {200, 10}, {250, 11}, {300, 12}, {350, 5},  {400, 14}, {450, 15}, {500, 16}, {550, 17},  {600, 18},
    {650, 30}, {700, 20}, {750, 21}, {800, 22}, {850, 23}, {900, 24}, {950, 25}, {1000, 26},
};
