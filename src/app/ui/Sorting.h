#pragma once

#include <string>
#include <vector>

#include "engine/render/Sorting.h"

/// A sorting layer with an order in it.
struct Sorting {
    int LayerId = 0;
    int Order = 0;
    bool operator==(const Sorting&) const = default;

    void ApplyTo(Sortable& sortable, int orderOffset = 0) const {
        sortable.SetLayerId(LayerId);
        sortable.SetOrder(Order + orderOffset);
    }
};

/// The game's sorting layers by name, and one comparable number for layer and order.
class SortingLayerUtils {
public:
    static constexpr const char* DefaultLayerName = "Default";
    static constexpr const char* BackgroundLayerName = "Background";
    static constexpr const char* GameplayLayerName = "Gameplay";
    static constexpr const char* GameplayCellLayerName = "GameplayCell";
    static constexpr const char* ParticleLayerName = "Particle";
    static constexpr const char* UiLayerName = "UI";
    static constexpr const char* PageLayerName = "Page";
    static constexpr const char* DialogLayerName = "Dialog";
    static constexpr const char* TutorialLayerName = "Tutorial";
    static constexpr const char* LoadingLayerName = "Loading";

    // A layer's id is its place in this list: the game hands the layers over in this order, back to front.
    static constexpr int DefaultLayerId = 0, BackgroundLayerId = 1, GameplayLayerId = 2, GameplayCellLayerId = 3,
                         ParticleLayerId = 4, UiLayerId = 5, PageLayerId = 6, DialogLayerId = 7, TutorialLayerId = 8,
                         LoadingLayerId = 9;

    static constexpr int SortingLayerThreshold = 65536;
    /// Above every order of the front layer: for objects that must be hit before anything else.
    static constexpr int MaximumOrder = LoadingLayerId * SortingLayerThreshold + SortingLayerThreshold + 1;

    /// Compares first by layer, then by order, for orders between -32768 and 32767.
    static int GetRenderOrder(int layerId, int order) {
        return order + SortingLayers::ValueOf(layerId) * SortingLayerThreshold;
    }
    static int GetRenderOrder(std::string_view layerName, int order) {
        return GetRenderOrder(SortingLayers::IdOf(layerName), order);
    }
    static int GetRenderOrder(const Sorting& sorting) { return GetRenderOrder(sorting.LayerId, sorting.Order); }
    static const std::vector<std::string>& GetLayerNames() { return SortingLayers::Names(); }
};
