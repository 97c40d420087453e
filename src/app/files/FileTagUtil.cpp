#include "app/files/FileTagUtil.h"

#include <sstream>

#include "engine/platform/Files.h"

void FileTagUtil::ApplyTagToFile(const std::string& filePath, const std::vector<std::string>& newLines,
                                 const std::string& tag) {
    EngineLog::Info("Data download finished. Applying changes to class..");
    std::istringstream content(Files::Read(filePath).value_or(""));
    std::vector<std::string> lines;
    for (std::string line; std::getline(content, line);) lines.push_back(line);
    if (lines.empty()) return EngineLog::Info("File not found: " + filePath);

    const auto find = [&](auto from, const std::string& text) {
        return std::find_if(from, lines.end(),
                            [&](const std::string& line) { return line.find(text) != std::string::npos; });
    };
    const std::string endTag = "</" + tag + ">";
    const auto start = find(lines.begin(), "<" + tag + ">");
    if (start == lines.end()) return EngineLog::Info("'" + tag + "' tag not found in file");
    const auto end = find(start, endTag);
    if (end == lines.end()) return EngineLog::Info(endTag + " tag not found in file");

    std::string result;
    const auto add = [&](auto from, auto to) {
        for (; from != to; ++from) result += *from + "\n";
    };
    add(lines.begin(), start + 1);
    add(newLines.begin(), newLines.end());
    add(end, lines.end());
    if (Files::Write(filePath, result))
        EngineLog::Info("Tag: " + tag + " processed!!");
    else
        EngineLog::Error("Could not write " + filePath);
}
