#pragma once

#include <optional>
#include <string>
#include <vector>

/// Reads the list of integers under `key` in a party's data. A missing list is empty. Returns nullopt if the data is
/// no JSON object or an entry is no integer.
std::optional<std::vector<int>> ReadPartyNumbers(const std::string& data, const char* key);
