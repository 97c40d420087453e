#pragma once

#include <zip.h>

#include <filesystem>

#include "engine/platform/Files.h"
#include "engine/util/Encoding.h"

/// Returns a zip archive of the files, given by name and content. A name that ends in "/" is a folder.
inline std::string MakeArchive(const std::vector<std::pair<std::string, std::string>>& files) {
    const std::string path = std::filesystem::temp_directory_path() / (NewGuidText() + ".zip");
    zip_t* const zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    for (const auto& [name, content] : files) {
        if (name.ends_with('/'))
            zip_dir_add(zip, name.c_str(), 0);
        else
            zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), 0);
    }
    EXPECT_EQ(zip_close(zip), 0);
    const std::string archive = Files::Read(path).value_or("");
    Files::Delete(path);
    return archive;
}
