/*
 * Draws one tile as log walls or as open soil with shadows, depending on its type and on the
 * states of its neighbours. Update is the entry: it compares the surroundings with the last ones,
 * and on a change throws away the sprites under _woods and builds them again. The soil background
 * and the beam hang outside _woods and so survive a redraw. Random choices are made once per tile,
 * which keeps its look steady while the cells around it empty. Wall logs use the wood sorting,
 * floor, shadows and beam the dirt sorting.
 */
#include "level/parties/labyrinth/tunnel/LabyrinthSoil.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "level/parties/labyrinth/tunnel/SoilBackground.h"
#include "level/parties/labyrinth/tunnel/TunnelArt.h"

using enum Direction;

// Tiles are 1 apart, so their edge is at 0.5 and the wall stands 0.1 beyond it.
static constexpr float WallDistance = 0.6f;
/// At the edge of the board the wall stands outside the tile, so shadows and beams move out to meet it.
static constexpr float OutsideShift = 0.2f;
/// Items are drawn this far above their grid points. The other sprites of a tile have it in their pivots.
static constexpr Vec2 FloorOffset{0, 0.1f};
static constexpr Color FloorTint{1, 0.5f, 0.2f, 1};  // turns the board's blue into dark earth

static SpriteRenderer& AddSprite(const char* name, SceneObject* parent, const Asset<Sprite>& sprite, Vec2 position,
                                 Sorting sorting, int orderOffset) {
    SceneObject* const object = CreateObject(name, parent);
    object->SetLocalPosition(Vec3(position));
    SpriteRenderer& renderer = *object->AddComponent<SpriteRenderer>();
    renderer.SetSprite(sprite);
    sorting.ApplyTo(renderer, orderOffset);
    return renderer;
}

// Gives no shift unless the neighbour in that direction is outside, so callers can add it without
// a test.
static Vec2 ShiftTowards(const LabyrinthSoil::Neighbors& neighbors, Direction direction) {
    return neighbors.IsOutside(direction) ? DirectionExtensions::Vector2(direction) * OutsideShift : Vec2();
}

LabyrinthSoil::LabyrinthSoil(const TunnelArt& art, SceneObject* parent, TileType tileType, GridPoint position,
                             Sorting woodSorting, Sorting dirtSorting)
    : BorderTile(CreateObject("BorderTile", parent)),
      _art(&art),
      _tileType(tileType),
      _position(position),
      _woodSorting(woodSorting),
      _dirtSorting(dirtSorting) {
    BorderTile->SetLocalPosition(Vec3(position.ToVec2()));
    // The sides count as up, right, down, left, the same order that CreateWall uses for its index,
    // so the odd ones are upright. Upright logs tilt by up to 2 either way, the others by up to 1,
    // and only upright ones may be mirrored.
    for (size_t side = 0; side < 4; ++side) {
        const bool isUpright = side % 2 == 1;
        _wallRotations[side] = Random::Number(-1, 1) * (isUpright ? 2.0f : 1.0f);
        _wallFlips[side] = isUpright && Random::Integer(0, 2) == 0;
    }
}

void LabyrinthSoil::Update(const Neighbors& neighbors, bool isOpen, bool isGate) {
    // Packs the tile and its neighbours into one number, a bit each: an open tile whose first
    // neighbour is closed and second open goes from 1 to 11 to 110 in binary. Closed and outside
    // share a bit, and isGate is left out, so a change in those alone causes no redraw.
    int state = isOpen;
    for (const State neighbor : neighbors.states) state = state << 1 | (neighbor != State::Open);
    if (std::exchange(_lastState, state) == state) return;

    Destroy(_woods.Get());
    _woods = CreateObject("BorderWoods", BorderTile.Get());
    // A Border tile gets walls whatever isOpen says.
    if (isOpen && _tileType != TileType::Border) {
        CreateBackground(neighbors, isGate);
        if (_tileType == TileType::Road) CreateRoadEdgeRoads(neighbors);
    } else {
        CreateWalls(neighbors);
        if (_tileType == TileType::Inner) CreateBlackBackground();
    }
}

// ---- closed tiles ----

// A half is short where it runs into another wall, and long where it turns an outer corner.
void LabyrinthSoil::CreateWalls(const Neighbors& neighbors) {
    const TunnelArt& art = *_art;
    // Draws a wall only towards an open side. The upper half is short if the corner above is
    // closed. The lower half needs a closed corner and also a tile below that is not closed; with
    // both closed it keeps its normal length.
    const auto upright = [&](Direction side, Direction above, Direction below) {
        if (!neighbors.IsOpen(side)) return;
        CreateWall(
            side, neighbors.IsClosed(above) ? art.LogVerticalUpShort : art.LogVerticalUp,
            neighbors.IsClosed(below) && !neighbors.IsClosed(Down) ? art.LogVerticalDownShort : art.LogVerticalDown);
    };
    upright(Left, UpLeft, DownLeft);
    upright(Right, UpRight, DownRight);

    // By the number of closed neighbours at that end.
    const Asset<Sprite>* const left[] = {&art.LogHorizontalLeftLong, &art.LogHorizontalLeft,
                                         &art.LogHorizontalLeftShort};
    const Asset<Sprite>* const right[] = {&art.LogHorizontalRightLong, &art.LogHorizontalRight,
                                          &art.LogHorizontalRightShort};
    // The count picks the log from the lists above: with Left closed and UpLeft open it is 1, the
    // normal length; with neither closed it is 0, the long one.
    const auto closed = [&](Direction side, Direction corner) {
        return int(neighbors.IsClosed(side)) + int(neighbors.IsClosed(corner));
    };
    if (neighbors.IsOpen(Up)) CreateWall(Up, *left[closed(Left, UpLeft)], *right[closed(Right, UpRight)]);
    // The count is capped at 1, so a bottom wall never uses the short halves.
    if (neighbors.IsOpen(Down))
        CreateWall(Down, *left[std::min(closed(Left, DownLeft), 1)], *right[std::min(closed(Right, DownRight), 1)]);
}

void LabyrinthSoil::CreateWall(Direction side, Log first, Log second) {
    constexpr const char* Names[] = {"UpWall", "RightWall", "DownWall", "LeftWall"};
    // The upper wall has the highest order, the sides come next and the lower wall last, which
    // settles who covers whom where they meet.
    constexpr int OrderOffsets[] = {2, 1, 0, 1};
    const size_t index = size_t(DirectionExtensions::OrthogonalIndex(side));
    SceneObject* const wall = CreateObject(Names[index], _woods.Get());
    wall->SetLocalPosition(DirectionExtensions::Vector3(side) * WallDistance);
    wall->SetLocalRotation(_wallRotations[index]);
    if (_wallFlips[index]) wall->SetLocalScale(Vec2(-1, 1));
    // Both halves hang on the same object, so the tilt and the mirroring turn them as one log.
    for (const Asset<Sprite>* const half : {&first, &second})
        AddSprite("border_tile_part", wall, *half, {}, _woodSorting, OrderOffsets[index]);
}

void LabyrinthSoil::CreateBlackBackground() {
    // As a child of _woods the floor disappears by itself once the cell opens and the tile is
    // redrawn.
    AddSprite("Floor", _woods.Get(), _art->Floor, FloorOffset, _dirtSorting, 0).SetColor(FloorTint);
}

// ---- open tiles ----

void LabyrinthSoil::CreateRoadEdgeRoads(const Neighbors& neighbors) {
    // Other walls of a road are drawn by the closed tiles next to it. Outside the columns there is
    // no such tile, so the road draws that wall itself.
    for (const Direction side : {Right, Left})
        if (neighbors.IsOutside(side)) CreateWall(side, _art->LogVerticalUp, _art->LogVerticalDown);
}

void LabyrinthSoil::CreateBackground(const Neighbors& neighbors, bool isGate) {
    // The background is created when the tile first opens and is then reused by later redraws.
    if (!_soilBackground) {
        _soilBackground = Instantiate(_art->SoilPrefab, BorderTile.Get());
        _soilBackground->Initialize(_dirtSorting);
    }
    // A gate gets no beam, whatever its neighbours are.
    if (!isGate) AdjustCrossBeam(neighbors);
    AddShadows(neighbors, isGate);
    if (isGate && _tileType == TileType::Inner) AddGateShadows(neighbors);
}

// A beam is put up when the tile opens, or never; later it can only be taken down.
void LabyrinthSoil::AdjustCrossBeam(const Neighbors& neighbors) {
    // Wanted under a ceiling, with the way down open and exactly one side open. When a second side
    // opens later, the test fails and the beam goes.
    const bool isWanted =
        !neighbors.IsOpen(Up) && neighbors.IsOpen(Down) && neighbors.IsOpen(Left) != neighbors.IsOpen(Right);
    if (!isWanted) Destroy(_beam.Get());
    if (std::exchange(_isBeamDecided, true) || !isWanted) return;

    // In a corner the shifts add up: with Up and Left both outside the beam moves by (-0.2, 0.2).
    const Vec2 shift = ShiftTowards(neighbors, Up) + ShiftTowards(neighbors, Left) + ShiftTowards(neighbors, Right);
    SpriteRenderer& beam =
        AddSprite("Beam", _soilBackground->Object(), _art->BeamSprites[Random::Integer(0, 2)], shift, _dirtSorting, 4);
    beam.SetFlipX(neighbors.IsOpen(Left));
    _beam = beam.Object();
}

void LabyrinthSoil::AddShadows(const Neighbors& neighbors, bool isGate) {
    const auto side = [&](Direction direction, const Asset<Sprite>& sprite, Vec2 position, int orderOffset) {
        // A gate's side towards the tunnel is outside but still a way through, so it must not get
        // the shadow of a wall.
        const bool isWayOut = isGate && DirectionExtensions::IsVertical(direction) && neighbors.IsOutside(direction);
        // A closed left side puts the shadow at x = -0.2; if that side is outside, the shift makes
        // it -0.4.
        if (!neighbors.IsOpen(direction) && !isWayOut)
            AddShadow(sprite, position + ShiftTowards(neighbors, direction), orderOffset);
    };
    side(Up, _art->ShadowTopSprite, {0, 0.15f}, 2);
    side(Down, _art->ShadowBottomSprite, {0, -0.25f}, 2);
    side(Left, _art->ShadowSideSprite, {-0.2f, 0}, 3);
    side(Right, _art->ShadowSideSprite, {0.2f, 0}, 3);

    for (const Direction corner : DirectionExtensions::DiagonalDirections) {
        const GridPoint offset = DirectionExtensions::GridVector(corner);
        const bool isTop = offset.y > 0;
        // A corner needs its own shadow only if it is not open while both sides next to it are.
        // Otherwise a side shadow already lies along it.
        if (neighbors.IsOpen(corner) || !neighbors.IsOpen(isTop ? Up : Down) ||
            !neighbors.IsOpen(offset.x > 0 ? Right : Left))
            continue;
        const Vec2 position(0.285f * float(offset.x), isTop ? 0.23f : -0.305f);
        AddShadow(isTop ? _art->ShadowTopCornerSprite : _art->ShadowBottomCornerSprite,
                  position + ShiftTowards(neighbors, corner), 2);
    }
}

void LabyrinthSoil::AddGateShadows(const Neighbors& neighbors) {
    // Gates in row 0 are exits and open downwards; any other gate is taken for an entrance that
    // opens upwards.
    const bool isExit = _position.y == 0;
    const Asset<Sprite>& sprite = isExit ? _art->ShadowBottomCornerShortSprite : _art->ShadowTopCornerShortSprite;
    const Vec2 right = isExit ? Vec2(0.27f, -0.43f) : Vec2(0.245f, 0.36f);
    // The wall beside the way out still shows at the corner of an open side. On a side that is not
    // open, AddShadows has already drawn a shadow.
    if (neighbors.IsOpen(Left)) AddShadow(sprite, {-right.x, right.y}, 2);
    if (neighbors.IsOpen(Right)) AddShadow(sprite, right, 2);
}

// The sprites are drawn for the left half of a tile.
void LabyrinthSoil::AddShadow(const Asset<Sprite>& sprite, Vec2 position, int orderOffset) {
    // A shadow right of the centre is mirrored; one at x = 0, such as the top shadow, stays as it
    // is.
    AddSprite("SoilShadow", _woods.Get(), sprite, position, _dirtSorting, orderOffset).SetFlipX(position.x > 0);
}
