#pragma once

#include "engine/test/TestEngine.h"

/// Drags a finger over a scratch card in up to four strokes, and lifts it.
inline void Scratch(TestEngine& engine, Vec2 centre, int strokes = 4) {
    const Vec2 path[] = {{-0.7f, 0.6f}, {0.7f, 0.6f}, {-0.7f, 0}, {0.7f, -0.3f}, {-0.7f, -0.7f}};
    engine.Touch(centre + path[0], TouchPhase::Began);
    engine.Step();
    for (int stroke = 0; stroke < strokes; ++stroke) {
        for (int i = 1; i <= 6; ++i) {
            engine.Touch(centre + path[stroke] + (path[stroke + 1] - path[stroke]) * (float(i) / 6), TouchPhase::Moved);
            engine.Step();
        }
    }
    engine.Touch(centre + path[strokes], TouchPhase::Ended);
    engine.Step();
}
