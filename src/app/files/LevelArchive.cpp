#include "app/files/LevelArchive.h"

#include <zip.h>

#include <memory>

static bool Escapes(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path.starts_with('/') || ("/" + path + "/").find("/../") != path.npos;
}

bool LevelArchive::IsLevelFileName(std::string_view name) {
    return name.size() > std::string_view(LevelFileEnding).size() && name.ends_with(LevelFileEnding) &&
           name.front() != '.' && std::all_of(name.begin(), name.end(), [](unsigned char c) {
               return std::isalnum(c) || c == '_' || c == '-' || c == '.';
           });
}

std::optional<std::map<std::string, std::string>> LevelArchive::Read(std::string_view archive,
                                                                     LevelArchiveOptions options) {
    if (archive.empty()) return std::nullopt;  // would pass for an archive without entries
    zip_source_t* const source = zip_source_buffer_create(archive.data(), archive.size(), 0, nullptr);
    if (!source) return std::nullopt;
    const std::unique_ptr<zip_t, decltype(&zip_discard)> zip(
        zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, nullptr), zip_discard);
    if (!zip) {
        zip_source_free(source);
        return std::nullopt;
    }
    const zip_int64_t count = zip_get_num_entries(zip.get(), 0);
    if (count < 0 || count > MaxEntries) return std::nullopt;

    std::map<std::string, std::string> levels;
    size_t total = 0;
    for (zip_uint64_t i = 0; i < zip_uint64_t(count); ++i) {
        const char* const path = zip_get_name(zip.get(), i, 0);
        if (!path || (options.refusesEscapingPaths && Escapes(path))) return std::nullopt;
        const std::string_view all = path, name = all.substr(all.rfind('/') + 1);
        if (!IsLevelFileName(name)) continue;
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(zip.get(), i, 0), zip_fclose);
        if (!file) return std::nullopt;
        // The declared size can't be trusted, so read one byte more than the limit to detect an oversized entry.
        std::string content(MaxFileBytes + 1, '\0');
        size_t length = 0;
        for (zip_int64_t read = 1; read > 0 && length < content.size(); length += size_t(read)) {
            read = zip_fread(file.get(), content.data() + length, content.size() - length);
            if (read < 0) return std::nullopt;  // also catches a wrong checksum
        }
        total += length;
        if (length > MaxFileBytes || total > MaxTotalBytes) return std::nullopt;
        content.resize(length);
        content.shrink_to_fit();
        levels[std::string(name)] = std::move(content);
    }
    return levels;
}
