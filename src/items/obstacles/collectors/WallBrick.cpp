#include "items/obstacles/collectors/WallBrick.h"

#include <span>

#include "engine/util/Random.h"

namespace {

enum SpriteIndex { C0 = 20, C1, C2, C3, C4, C5, C6, C7, M0, M1, M2, M3, M4, M5 };
enum class Edge { A, B };
enum class Flip { No, Yes, Random };

struct Choice {
    float upTo;  // cumulative chance
    SpriteIndex sprite;
    Flip flip = Flip::No;
};

WallBrick Draw(std::span<const Choice> choices) {
    const float draw = Random::Number(0, 1);
    const Choice* choice = choices.data();
    while (draw >= choice->upTo && choice != &choices.back()) ++choice;
    return {choice->sprite, choice->flip == Flip::Random ? Random::Number(0, 1) < 0.5f : choice->flip == Flip::Yes};
}

Edge RightEdge(WallBrick brick) {
    switch (brick.spriteIndex) {
        case M0: return brick.isFlipped ? Edge::B : Edge::A;
        case M1: return brick.isFlipped ? Edge::A : Edge::B;
        case C0:
        case C1:
        case C2:
        case C4:
        case M3:
        case M4: return Edge::A;
        default: return Edge::B;
    }
}

}  // namespace

WallBrick WallBrick::RandomLeftCorner() {
    static constexpr Choice Choices[] = {{0.05f, C4}, {0.1f, C1},  {0.15f, C0}, {0.25f, C5},
                                         {0.35f, C2}, {0.55f, C3}, {0.85f, C6}, {1, C7}};
    return Draw(Choices);
}

WallBrick WallBrick::RandomMiddle(WallBrick leftNeighbor) {
    static constexpr Choice AfterA[] = {
        {0.55f, M0, Flip::Yes}, {0.75f, M1}, {0.9f, M3, Flip::Random}, {1, M4, Flip::Random}};
    static constexpr Choice AfterB[] = {
        {0.25f, M0}, {0.4f, M1, Flip::Yes}, {0.6f, M2, Flip::Random}, {1, M5, Flip::Random}};
    return Draw(RightEdge(leftNeighbor) == Edge::A ? AfterA : AfterB);
}

WallBrick WallBrick::RandomRightCorner(WallBrick leftNeighbor) {
    static constexpr Choice AfterA[] = {{0.15f, C0}, {0.45f, C1}, {0.95f, C2}, {1, C4}};
    static constexpr Choice AfterB[] = {{0.15f, C3}, {0.2f, C5}, {0.7f, C6}, {1, C7}};
    return {Draw(RightEdge(leftNeighbor) == Edge::A ? AfterA : AfterB).spriteIndex, true};
}

bool WallBrick::IsJointFlipNeeded() const { return (spriteIndex == M0) != isFlipped; }
