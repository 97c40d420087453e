#pragma once

#include "engine/core/Application.h"

/// What the engine needs to know of this game, and its first object.
class StudioGame final : public Game {
public:
    explicit StudioGame(int firstLevel = 0) : FirstLevel(firstLevel) {}
    /// `--level N`: see `SceneManager::FirstLevel`.
    int FirstLevel;

    void OnLoad() override;
    void OnLaunch() override;
    std::vector<std::string> TouchLayers() const override;
    std::vector<SortingLayerSetting> SortingLayers() const override;
};
