#pragma once

#include <string_view>

class LocationUtils {
public:
    /// Returns the country or region code of the server's location number, or "UNK" for an unknown one.
    static std::string_view GetIsoName(int id);
};
