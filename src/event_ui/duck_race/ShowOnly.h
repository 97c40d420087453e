#pragma once

#include "engine/core/SceneObject.h"

/// Activates the object at `index` and deactivates the others. An index outside the list hides all.
inline void ShowOnly(const std::vector<Ref<SceneObject>>& objects, int index) {
    for (size_t i = 0; i < objects.size(); ++i) objects[i]->SetActive(int(i) == index);
}
