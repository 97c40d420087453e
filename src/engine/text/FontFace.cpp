#include "engine/text/FontFace.h"

#include <hb-ot.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <unordered_map>

#include "engine/platform/Files.h"

namespace {

/// Empty when neither the game nor the system has such a file.
std::string PathOf(const std::string& file) {
    const std::string shipped = Files::PackagedFolder() + "/Fonts/" + file;
    if (Files::Exists(shipped)) return shipped;

    namespace fs = std::filesystem;
    static const fs::path folders[] = {"/usr/share/fonts", "/usr/local/share/fonts"};
    std::error_code error;
    for (const fs::path& folder : folders)
        if (fs::exists(folder / file, error)) return folder / file;

    static const std::unordered_map<std::string, std::string> byName = [] {
        std::unordered_map<std::string, std::string> found;
        std::error_code error;
        for (const fs::path& folder : folders)
            for (fs::recursive_directory_iterator i(folder, fs::directory_options::skip_permission_denied, error), end;
                 i != end && !error; i.increment(error))
                found.emplace(i->path().filename(), i->path());
        return found;
    }();
    const auto found = byName.find(fs::path(file).filename());
    return found == byName.end() ? "" : found->second;
}

uint64_t StampOf(hb_face_t* face) {
    hb_blob_t* const head = hb_face_reference_table(face, HB_TAG('h', 'e', 'a', 'd'));
    unsigned length = 0;
    const char* const bytes = hb_blob_get_data(head, &length);
    uint64_t stamp = 14695981039346656037u;
    for (unsigned i = 0; i < length; ++i) stamp = (stamp ^ uint8_t(bytes[i])) * 1099511628211u;
    hb_blob_destroy(head);
    return stamp;
}

}  // namespace

FontFace* FontFace::Open(const std::string& file, float weight) {
    static auto& opened = *new std::map<std::pair<std::string, float>, std::unique_ptr<FontFace>>();
    const auto [entry, isNew] = opened.try_emplace({file, weight});
    if (!isNew) return entry->second.get();

    const std::string path = PathOf(file);
    hb_blob_t* const blob = path.empty() ? nullptr : hb_blob_create_from_file_or_fail(path.c_str());
    if (!blob) return nullptr;
    hb_face_t* const source = hb_face_create(blob, 0);
    hb_blob_destroy(blob);
    if (hb_face_get_glyph_count(source) == 0) {
        hb_face_destroy(source);
        return nullptr;
    }

    auto& face = entry->second;
    face.reset(new FontFace());
    face->_file = file;
    face->_weight = weight;
    face->_stamp = StampOf(source);
    face->_unitsPerEm = float(hb_face_get_upem(source));
    face->_pages.resize(hb_face_get_glyph_count(source) / 256 + 1);
    face->_font = hb_font_create(source);
    hb_face_destroy(source);
    hb_font_make_immutable(face->_font);

    hb_font_extents_t line;
    if (hb_font_get_h_extents(face->_font, &line))
        face->_lineHeight = float(line.ascender - line.descender + line.line_gap) / face->_unitsPerEm;
    return face.get();
}

float FontFace::CapHeight() {
    const uint32_t capital = Find('H');
    return capital ? Measured(capital).box.max.y - _weight : 0.7f;
}

uint32_t FontFace::Find(char32_t code) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(_font, code, &glyph) ? glyph : 0;
}

FontFace::Glyph& FontFace::At(uint32_t glyph) {
    auto& page = _pages[std::min<size_t>(glyph / 256, _pages.size() - 1)];
    if (!page) page = std::make_unique<Glyph[]>(256);
    return page[glyph % 256];
}

void FontFace::Measure(Glyph& glyph, uint32_t index) const {
    hb_glyph_extents_t ink;
    glyph.isMeasured = true;
    if (!hb_font_get_glyph_extents(_font, index, &ink) || ink.width == 0 || ink.height == 0) return;
    const Vec2 upperLeft = Vec2(float(ink.x_bearing), float(ink.y_bearing)) / _unitsPerEm;
    const Vec2 lowerRight = upperLeft + Vec2(float(ink.width), float(ink.height)) / _unitsPerEm;  // height is negative
    glyph.box = {{upperLeft.x - _weight, lowerRight.y - _weight}, {lowerRight.x + _weight, upperLeft.y + _weight}};
}
