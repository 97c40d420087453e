#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The same SVG with only the elements of these ids left, in their places; definitions stay. Throws if an id is
/// missing.
std::string OnlyParts(std::string_view svg, const std::vector<std::string>& ids);
