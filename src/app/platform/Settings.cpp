#include "app/platform/Settings.h"

#include <sstream>

#include "engine/core/World.h"
#include "engine/platform/Files.h"

using Values = std::map<std::string, std::string>;

static std::optional<Values> fileValues;
static Values overrides;

static const EngineReset forget([] {
    fileValues.reset();
    overrides.clear();
});

static std::string Trimmed(const std::string& text) {
    const size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") + 1 - first);
}

static const Values& FileValues() {
    if (fileValues) return *fileValues;
    Values& values = fileValues.emplace();
    std::istringstream lines(Files::Read(Files::PackagedFolder() + "/settings.ini").value_or(""));
    for (std::string line; std::getline(lines, line);) {
        const size_t equals = line.find('=');
        if (equals != line.npos && !line.starts_with('#'))
            values[Trimmed(line.substr(0, equals))] = Trimmed(line.substr(equals + 1));
    }
    return values;
}

std::string Settings::Get(const std::string& name) {
    if (!Has(name)) throw std::out_of_range("There is no setting named " + name);
    const auto overridden = overrides.find(name);
    return overridden != overrides.end() ? overridden->second : FileValues().at(name);
}

bool Settings::Has(const std::string& name) { return FileValues().contains(name); }
void Settings::Override(const std::string& name, std::string value) { overrides[name] = std::move(value); }
