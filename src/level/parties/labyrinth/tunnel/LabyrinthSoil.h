#pragma once

#include "app/ui/Sorting.h"
#include "app/util/Direction.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"

class SoilBackground;
class SpriteRenderer;
struct TunnelArt;

/// One tile of a labyrinth, drawn from its eight neighbours. A closed tile has a wall of logs towards each open
/// neighbour. An open tile has a back wall, shadows along its closed sides, and sometimes a beam across a corner.
class LabyrinthSoil {
public:
    /// The frame around a cell; the cell itself; a place outside the board.
    enum class TileType { Border, Inner, Road };
    enum class State { Open, Closed, Outside };

    struct Neighbors {
        /// `stateOf` takes a direction and the neighbour's coordinate.
        template <class F> static Neighbors Around(GridPoint position, F stateOf) {
            Neighbors neighbors;
            for (const Direction direction : DirectionExtensions::AllDirections)
                neighbors.states[size_t(direction) - 1] =
                    stateOf(direction, position + DirectionExtensions::GridVector(direction));
            return neighbors;
        }
        bool IsOpen(Direction direction) const { return states[size_t(direction) - 1] == State::Open; }
        bool IsClosed(Direction direction) const { return states[size_t(direction) - 1] == State::Closed; }
        bool IsOutside(Direction direction) const { return states[size_t(direction) - 1] == State::Outside; }

        std::array<State, 8> states{};  // clockwise from up
    };

    /// Creates the tile's empty object, which is destroyed with `parent`. The art must outlive the tile.
    LabyrinthSoil(const TunnelArt& art, SceneObject* parent, TileType tileType, GridPoint position, Sorting woodSorting,
                  Sorting dirtSorting);

    Ref<SceneObject> BorderTile;

    /// Redraws the tile if it or a neighbour has opened or closed.
    void Update(const Neighbors& neighbors, bool isOpen, bool isGate);
    GridPoint Position() const { return _position; }

private:
    using Log = const Asset<Sprite>&;

    void CreateWalls(const Neighbors& neighbors);
    void CreateRoadEdgeRoads(const Neighbors& neighbors);
    void CreateWall(Direction side, Log first, Log second);
    void CreateBlackBackground();
    void CreateBackground(const Neighbors& neighbors, bool isGate);
    void AdjustCrossBeam(const Neighbors& neighbors);
    void AddShadows(const Neighbors& neighbors, bool isGate);
    void AddGateShadows(const Neighbors& neighbors);
    void AddShadow(const Asset<Sprite>& sprite, Vec2 position, int orderOffset);

    const TunnelArt* _art;
    TileType _tileType;
    GridPoint _position;
    Sorting _woodSorting, _dirtSorting;
    // Chosen once, so that a wall doesn't twitch when the tile is redrawn. Up, right, down, left.
    std::array<float, 4> _wallRotations{};
    std::array<bool, 4> _wallFlips{};

    int _lastState = -1;
    Ref<SceneObject> _woods;  // holds all that is drawn for the current state
    Ref<SoilBackground> _soilBackground;
    Ref<SceneObject> _beam;
    bool _isBeamDecided = false;
};
