#pragma once

#include <string>
#include <typeindex>

/// Returns the demangled class name, for log lines.
std::string TypeName(std::type_index type);
template <class T> std::string TypeNameOf(const T& object) { return TypeName(typeid(object)); }
