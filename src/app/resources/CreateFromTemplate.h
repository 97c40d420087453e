#pragma once

#include <stdexcept>

#include "app/resources/ResourcesService.h"

/// For templates without which nothing goes on: a missing one is an exception, with its path, instead of none.
template <class T> T& CreateFromTemplate(const std::string& path, SceneObject* parent) {
    if (T* const created = Instantiate(ResourcesService::Instance().GetTemplate<T>(path), parent)) return *created;
    throw std::runtime_error("no template " + path);
}
