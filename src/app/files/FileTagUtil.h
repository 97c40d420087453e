#pragma once

#include <string>
#include <vector>

/// For tables that are generated into source files.
class FileTagUtil {
public:
    /// Replaces the lines between "<tag>" and "</tag>". A file without them stays as it is.
    static void ApplyTagToFile(const std::string& filePath, const std::vector<std::string>& newLines,
                               const std::string& tag);
};
