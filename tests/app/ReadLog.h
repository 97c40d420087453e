#pragma once

#include <sstream>

#include "app/log/LogManager.h"
#include "engine/platform/Files.h"

/// The game's log so far, without the times: "Info | Service: --- ApplicationScope created! ---".
inline std::vector<std::string> ReadLog() {
    LogManager::Flush();
    std::istringstream content(Files::Read(Files::PersistentFolder() + "/logs/tessar.log").value_or(""));
    std::vector<std::string> lines;
    constexpr size_t timeLength = std::string_view("26-12-2025 | 05:20:00.000 | ").size();
    for (std::string line; std::getline(content, line);)
        lines.push_back(line.size() > timeLength ? line.substr(timeLength) : line);
    return lines;
}

/// Returns only the lines that contain `text`.
inline std::vector<std::string> ReadLog(const std::string& text) {
    std::vector<std::string> lines = ReadLog();
    std::erase_if(lines, [&](const std::string& line) { return line.find(text) == std::string::npos; });
    return lines;
}
