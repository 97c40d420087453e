#pragma once

class Json;

/// What the player owns at one moment. The fields are named after their keys.
struct JsonInventory {
    /// Reads the current inventory if `initialize` is set; otherwise everything is 0.
    explicit JsonInventory(bool initialize);
    Json Serialize() const;

    int coin = 0, hammer = 0, wreckingball = 0, dice = 0, rocket = 0, bomb = 0, plane = 0;
    int lives = 0, inbox_lives = 0;
    int unlimited_lives_sec = 0, unlimited_rocket_sec = 0, unlimited_bomb_sec = 0, unlimited_plane_sec = 0;
    int double_cube_sec = 0;
    int star = 0;
};
