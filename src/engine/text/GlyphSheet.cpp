#include "engine/text/GlyphSheet.h"

#include <cstring>

namespace {

constexpr char Kind[8] = {'g', 'l', 'y', 'p', 'h', 's', ' ', '1'};

class Reader {
public:
    explicit Reader(std::string_view bytes) : _bytes(bytes) {}

    bool isGood = true;
    std::string_view Take(size_t length) {
        isGood &= length <= _bytes.size();
        const std::string_view taken = _bytes.substr(0, isGood ? length : 0);
        _bytes.remove_prefix(taken.size());
        return taken;
    }
    template <class T> T Take() {
        T value{};
        const std::string_view taken = Take(sizeof value);
        if (isGood) std::memcpy(&value, taken.data(), sizeof value);
        return value;
    }

private:
    std::string_view _bytes;
};

template <class T> void Append(std::string& bytes, const T& value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

}  // namespace

std::string GlyphSheet::Write() const {
    std::string bytes(Kind, sizeof Kind);
    Append(bytes, recipe);
    Append(bytes, uint32_t(height));
    Append(bytes, uint32_t(faces.size()));
    for (const Face& face : faces) {
        Append(bytes, uint32_t(face.file.size()));
        bytes += face.file;
        Append(bytes, face.weight);
        Append(bytes, face.stamp);
        Append(bytes, uint32_t(face.glyphs.size()));
        bytes.append(reinterpret_cast<const char*>(face.glyphs.data()), face.glyphs.size() * sizeof(Glyph));
    }
    return bytes.append(pixels);
}

uint64_t GlyphSheet::RecipeOf(std::string_view content) {
    Reader reader(content);
    return reader.Take(sizeof Kind) == std::string_view(Kind, sizeof Kind) ? reader.Take<uint64_t>() : 0;
}

bool GlyphSheet::Read(std::string_view content) {
    *this = {};
    Reader reader(content);
    if (reader.Take(sizeof Kind) != std::string_view(Kind, sizeof Kind)) return false;
    recipe = reader.Take<uint64_t>();
    const auto rows = reader.Take<uint32_t>();
    const auto faceCount = reader.Take<uint32_t>();
    for (uint32_t i = 0; i < faceCount && reader.isGood; ++i) {
        Face face;
        face.file = reader.Take(reader.Take<uint32_t>());
        face.weight = reader.Take<float>();
        face.stamp = reader.Take<uint64_t>();
        const std::string_view glyphs = reader.Take(size_t(reader.Take<uint32_t>()) * sizeof(Glyph));
        face.glyphs.resize(glyphs.size() / sizeof(Glyph));
        if (!glyphs.empty()) std::memcpy(face.glyphs.data(), glyphs.data(), glyphs.size());
        faces.push_back(std::move(face));
    }
    pixels = reader.Take(size_t(rows) * Width);
    if (!reader.isGood || rows > 8192) {
        *this = {};
        return false;
    }
    height = int(rows);
    return true;
}
