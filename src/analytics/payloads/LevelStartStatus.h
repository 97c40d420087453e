#pragma once

class Json;

/// The payload of "LevelStart". The level's strategy fills the fields; `ToJson` reads the rest from the running game.
struct LevelStartStatus {
    int level_move_segment_offset = 0;
    int level_threshold = 0;  // of the cube-ratio test

    Json ToJson() const;
};
