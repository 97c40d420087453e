#pragma once

#include <string>

/// The addresses and keys in "assets/settings.ini". Use it on the main thread only.
class Settings {
public:
    /// Throws if the file has no such setting.
    static std::string Get(const std::string& name);
    static bool Has(const std::string& name);
    /// Takes precedence over the file until the engine ends. May be called before the engine starts.
    static void Override(const std::string& name, std::string value);
};
