#pragma once

#include <array>
#include <cstdint>

#include "engine/core/Describe.h"

/// A place or offset on the board: x grows to the right, y upwards.
struct GridPoint {
    int x = 0, y = 0;
    constexpr GridPoint operator+(GridPoint o) const { return {x + o.x, y + o.y}; }
    constexpr GridPoint operator-(GridPoint o) const { return {x - o.x, y - o.y}; }
    constexpr bool operator==(const GridPoint&) const = default;
    constexpr Vec2 ToVec2() const { return {float(x), float(y)}; }
};

/// The eight neighbours of a cell, clockwise from up.
NAMED_ENUM(Direction, None, Up, UpRight, Right, DownRight, Down, DownLeft, Left, UpLeft);

/// Values outside the eight behave like `None` everywhere.
class DirectionExtensions {
public:
    static constexpr std::array AllDirections{Direction::Up,        Direction::UpRight, Direction::Right,
                                              Direction::DownRight, Direction::Down,    Direction::DownLeft,
                                              Direction::Left,      Direction::UpLeft};
    static constexpr std::array OrthogonalDirections{Direction::Up, Direction::Right, Direction::Down, Direction::Left};
    static constexpr std::array DiagonalDirections{Direction::UpRight, Direction::DownRight, Direction::DownLeft,
                                                   Direction::UpLeft};

    static constexpr GridPoint GridVector(Direction direction) {
        constexpr GridPoint offsets[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
        return offsets[Index(direction)];
    }
    static constexpr Vec2 Vector2(Direction direction) { return GridVector(direction).ToVec2(); }
    static constexpr Vec3 Vector3(Direction direction) { return Vec3(Vector2(direction), 0); }
    static constexpr bool IsVertical(Direction direction) {
        return direction == Direction::Up || direction == Direction::Down;
    }
    static constexpr bool IsHorizontal(Direction direction) {
        return direction == Direction::Right || direction == Direction::Left;
    }
    static constexpr Direction Opposite(Direction direction) {
        const int index = Index(direction);
        return index == 0 ? Direction::None : Direction((index + 3) % 8 + 1);
    }
    /// Degrees, counter-clockwise from `Right`.
    static constexpr int Angle(Direction direction) {
        constexpr int angles[] = {0, 90, 45, 0, -45, -90, -135, 180, 135};
        return angles[Index(direction)];
    }
    /// Returns the index in `OrthogonalDirections`, or -1 for other directions.
    static constexpr int OrthogonalIndex(Direction direction) {
        const int index = Index(direction);
        return index % 2 == 1 ? index / 2 : -1;
    }
    /// Returns the direction of a straight or diagonal offset of any length, or `None` for other offsets.
    static constexpr Direction FindDirection(GridPoint offset) {
        const int x = offset.x, y = offset.y;
        if (x != 0 && y != 0 && x != y && x != -y) return Direction::None;
        const GridPoint unit{(x > 0) - (x < 0), (y > 0) - (y < 0)};
        for (Direction direction : AllDirections)
            if (GridVector(direction) == unit) return direction;
        return Direction::None;
    }
    static constexpr Direction FindDirection(GridPoint from, GridPoint to) { return FindDirection(to - from); }

private:
    static constexpr int Index(Direction direction) {
        return int(direction) >= 1 && int(direction) <= 8 ? int(direction) : 0;
    }
};
