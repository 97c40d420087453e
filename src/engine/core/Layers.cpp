#include "engine/core/Layers.h"

#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/render/Sorting.h"

namespace {

struct Lists {
    std::vector<std::string> sortingNames{"Default"};
    std::vector<int> sortingIds{0};
    std::vector<std::string> touch;
};
Lists& Get() {
    static auto* lists = new Lists();
    return *lists;
}

}  // namespace

void SetLayers(const Game& game) {
    Get() = {};
    if (const auto sorting = game.SortingLayers(); !sorting.empty()) {
        Get().sortingNames.clear();
        Get().sortingIds.clear();
        for (const SortingLayerSetting& layer : sorting) {
            Get().sortingNames.push_back(layer.name);
            Get().sortingIds.push_back(layer.id);
        }
    }
    Get().touch = game.TouchLayers();
}

int SortingLayers::IdOf(std::string_view name) {
    const auto& names = Get().sortingNames;
    const auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? 0 : Get().sortingIds[size_t(found - names.begin())];
}
int SortingLayers::ValueOf(int id) {
    const auto& ids = Get().sortingIds;
    const auto found = std::find(ids.begin(), ids.end(), id);
    return found == ids.end() ? 0 : int(found - ids.begin());
}
const std::string& SortingLayers::NameOf(int id) { return Get().sortingNames[size_t(ValueOf(id))]; }
const std::vector<std::string>& SortingLayers::Names() { return Get().sortingNames; }

int TouchLayers::IdOf(std::string_view name) {
    const auto& names = Get().touch;
    const auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? 0 : int(found - names.begin()) + 1;
}
