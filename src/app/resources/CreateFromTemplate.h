#pragma once

#include <stdexcept>

#include "app/resources/ResourcesService.h"

/// For required templates: throws with the path if the template is missing, instead of returning null.
template <class T> T& CreateFromTemplate(const std::string& path, SceneObject* parent) {
    if (T* const created = Instantiate(ResourcesService::Instance().GetTemplate<T>(path), parent)) return *created;
    throw std::runtime_error("no template " + path);
}
