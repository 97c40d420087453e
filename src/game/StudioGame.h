#pragma once

#include "engine/core/Application.h"

/// What the engine needs to know of this game, and its first object.
class StudioGame final : public Game {
public:
    explicit StudioGame(int firstLevel = 0) : FirstLevel(firstLevel) {}
    /// See `SceneManager::FirstLevel`.
    int FirstLevel;
    /// Above 0, the next launch turns the new player into one who has just reached this level; see
    /// `MakePlayerAtLevel`. The launch resets it, so a restart keeps the progress made since.
    int PlayerLevel = 0;

    void OnLoad() override;
    void OnLaunch() override;
    std::vector<std::string> TouchLayers() const override;
    std::vector<SortingLayerSetting> SortingLayers() const override;
};
