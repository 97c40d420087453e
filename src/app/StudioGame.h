#pragma once

#include "engine/core/Application.h"

/// What the engine needs to know of this game, and its first object.
class StudioGame final : public Game {
public:
    /// `--level N` opens that main level instead of the home scene.
    int FirstLevel = 0;

    void OnLoad() override;
    void OnLaunch() override;
    std::vector<std::string> TouchLayers() const override;
    std::vector<SortingLayerSetting> SortingLayers() const override;
};
