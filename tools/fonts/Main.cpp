// Copies the game's fonts from the system, and makes the sheet of glyphs that the game starts with:
//     bake_fonts <data> <assets> <sources>
// The sheet holds the letters of the languages we write in and every other character that stands in the assets' JSON
// files or in the sources, for each font under assets/Fonts. A character that is missing is no fault: the game makes it
// when it is needed.

#include <hb-ot.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>
#include <thread>

#include "engine/platform/Files.h"
#include "engine/text/FontFace.h"
#include "engine/text/GlyphField.h"
#include "engine/text/GlyphSheet.h"

namespace {

namespace fs = std::filesystem;

constexpr uint64_t Version = 2;  // increase it when the glyphs' pictures change

// French, German, Italian, Portuguese, Spanish and Turkish, with what is printed around words and numbers.
constexpr std::u32string_view Letters =
    U" !\"#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~"
    U"ÀÁÂÃÄÆÇÈÉÊËÌÍÎÏÑÒÓÔÕÖÙÚÛÜŒŸĞİŞẞàáâãäæçèéêëìíîïñòóôõöùúûüœÿğışß"
    U"¡¿«»‹›„“”‚‘’–—…•·×÷±°ºª€£¥₺©®™";

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

/// Several builds may share the folder, so the file changes as a whole.
void WriteFile(const fs::path& path, std::string_view content) {
    if (!Files::Write(path, content)) throw std::runtime_error("cannot write " + path.string());
}

/// Characters beyond ASCII, written out or as \uXXXX.
void CollectCharacters(std::string_view text, std::set<char32_t>& found) {
    for (size_t i = 0; i < text.size(); ++i) {
        const uint8_t first = uint8_t(text[i]);
        if (first == '\\' && text.substr(i, 2) == "\\u" && i + 6 <= text.size()) {
            const std::string digits(text.substr(i + 2, 4));
            char* end = nullptr;
            const unsigned long code = std::strtoul(digits.c_str(), &end, 16);
            if (end == digits.c_str() + 4 && code >= 0xA0) found.insert(char32_t(code));
        } else if (first >= 0xC2) {
            const int more = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
            char32_t code = first & (0x3F >> more);
            for (int k = 0; k < more && i + 1 < text.size(); ++k) code = code << 6 | (uint8_t(text[++i]) & 0x3F);
            if (code >= 0xA0) found.insert(code);
        }
    }
}

std::set<char32_t> CharactersOf(const fs::path& assets, const fs::path& sources) {
    std::set<char32_t> found(Letters.begin(), Letters.end());
    const auto collect = [&](const fs::path& folder, std::initializer_list<const char*> endings) {
        if (!fs::exists(folder)) return;
        for (const auto& file : fs::recursive_directory_iterator(folder))
            if (std::ranges::count(endings, file.path().extension())) CollectCharacters(ReadFile(file), found);
    };
    collect(assets / "Prefabs", {".json"});
    collect(assets / "ScriptableObjects", {".json"});
    collect(sources, {".cpp", ".h"});
    return found;
}

struct Face {
    FontFace* face;
    std::vector<std::pair<char32_t, char32_t>> ranges;  // empty: all characters

    uint32_t Find(char32_t code) const {
        const auto isIn = [code](const auto& range) { return code >= range.first && code <= range.second; };
        return ranges.empty() || std::ranges::any_of(ranges, isIn) ? face->Find(code) : 0;
    }
};

/// The fonts' faces in the order they are tried, without those that are only there for names in other scripts.
std::vector<std::vector<Face>> ReadFonts(const fs::path& folder) {
    std::map<std::string, nlohmann::json> fonts;
    std::set<std::string> fallbacks;
    for (const auto& file : fs::directory_iterator(folder)) {
        if (file.path().extension() != ".json") continue;
        const auto json = nlohmann::json::parse(ReadFile(file));
        if (!json.contains("faces")) continue;
        fonts["Fonts/" + file.path().stem().string()] = json;
        fallbacks.insert(json.value("fallback", ""));
    }
    std::vector<std::vector<Face>> chains;
    for (const auto& [name, json] : fonts) {
        if (fallbacks.contains(name)) continue;
        auto& chain = chains.emplace_back();
        for (const auto& face : json["faces"]) {
            const std::string file = face.at("file");
            FontFace* const opened = FontFace::Open(file, face.value("weight", 0.f));
            if (!opened) throw std::runtime_error(name + ": this system lacks the font " + file);
            chain.push_back({opened, {}});
            const auto code = [](const std::string& text) { return char32_t(std::stoul(text, nullptr, 16)); };
            for (const auto& range : face.value("characters", nlohmann::json::array()))
                chain.back().ranges.emplace_back(code(range[0]), code(range[1]));
        }
    }
    return chains;
}

/// The same order in every run.
struct ByFile {
    bool operator()(const FontFace* a, const FontFace* b) const {
        return std::pair(a->File(), a->Weight()) < std::pair(b->File(), b->Weight());
    }
};

/// Adds what the font puts in place of its glyphs: ligatures and other forms.
void AddForms(const FontFace& face, hb_set_t* glyphs) {
    hb_face_t* const source = hb_font_get_face(face.Handle());
    const hb_tag_t features[] = {HB_TAG('c', 'c', 'm', 'p'),
                                 HB_TAG('l', 'o', 'c', 'l'),
                                 HB_TAG('r', 'l', 'i', 'g'),
                                 HB_TAG('l', 'i', 'g', 'a'),
                                 HB_TAG('c', 'l', 'i', 'g'),
                                 HB_TAG('c', 'a', 'l', 't'),
                                 HB_TAG_NONE};
    hb_set_t* const lookups = hb_set_create();
    hb_ot_layout_collect_lookups(source, HB_OT_TAG_GSUB, nullptr, nullptr, features, lookups);
    hb_ot_layout_lookups_substitute_closure(source, lookups, glyphs);
    hb_set_destroy(lookups);
}

void CopyFont(const FontFace& face, const fs::path& data) {
    hb_blob_t* const file = hb_face_reference_blob(hb_font_get_face(face.Handle()));
    unsigned length = 0;
    const char* const bytes = hb_blob_get_data(file, &length);
    const fs::path target = data / "Fonts" / face.File();
    if (const std::string_view content(bytes, length); ReadFile(target) != content) WriteFile(target, content);
    hb_blob_destroy(file);
}

struct Task {
    FontFace* face;
    GlyphSheet::Glyph glyph;
    GlyphField field;
};

void Bake(const fs::path& data, const fs::path& assets, const fs::path& sources) {
    const std::set<char32_t> characters = CharactersOf(assets, sources);
    std::map<FontFace*, hb_set_t*, ByFile> wanted;
    for (const auto& chain : ReadFonts(assets / "Fonts"))
        for (const char32_t code : characters)
            for (const Face& face : chain)
                if (const uint32_t glyph = face.Find(code)) {
                    hb_set_t*& glyphs = wanted[face.face];
                    if (!glyphs) glyphs = hb_set_create();
                    hb_set_add(glyphs, glyph);
                    break;
                }

    GlyphSheet sheet;
    std::vector<Task> tasks;
    uint64_t recipe = 14695981039346656037u + Version;
    const auto stir = [&](uint64_t number) { recipe = (recipe ^ number) * 1099511628211u; };
    for (const auto& [face, glyphs] : wanted) {
        CopyFont(*face, data);
        AddForms(*face, glyphs);
        stir(face->Stamp());
        stir(uint64_t(face->Weight() * 1e6f));
        for (hb_codepoint_t glyph = HB_SET_VALUE_INVALID; hb_set_next(glyphs, &glyph);) {
            stir(glyph);
            if (face->Measured(glyph).box.Width() > 0) tasks.push_back({face, {.index = glyph}, {}});
        }
        hb_set_destroy(glyphs);
    }
    const fs::path target = data / GlyphSheet::File;
    char start[16] = {};
    std::ifstream(target, std::ios::binary).read(start, sizeof start);
    if (GlyphSheet::RecipeOf({start, sizeof start}) == recipe) return;

    std::atomic<size_t> next = 0;
    {
        std::vector<std::jthread> threads;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            threads.emplace_back([&] {
                for (size_t k = next++; k < tasks.size(); k = next++)
                    tasks[k].field =
                        GlyphField::Make(tasks[k].face->Handle(), tasks[k].glyph.index, tasks[k].face->Weight());
            });
    }
    std::ranges::sort(tasks, std::greater(), [](const Task& task) {
        return std::tuple(task.field.height, task.face->File(), task.glyph.index);
    });

    GlyphRows rows;
    for (Task& task : tasks) {
        const GlyphRows::Place place = rows.Add(task.field.width, task.field.height);
        task.glyph = {.index = task.glyph.index,
                      .left = int16_t(task.field.left),
                      .bottom = int16_t(task.field.bottom),
                      .x = uint16_t(place.x),
                      .y = uint16_t(place.y),
                      .width = uint16_t(task.field.width),
                      .height = uint16_t(task.field.height)};
    }
    std::string pixels(size_t(rows.End()) * GlyphSheet::Width, 0);
    std::map<FontFace*, GlyphSheet::Face, ByFile> faces;
    for (const Task& task : tasks) {
        for (int y = 0; y < task.field.height; ++y)
            std::copy_n(task.field.pixels.data() + size_t(y) * size_t(task.field.width), task.field.width,
                        pixels.data() + size_t(task.glyph.y + y) * GlyphSheet::Width + task.glyph.x);
        faces[task.face].glyphs.push_back(task.glyph);
    }
    for (auto& [face, baked] : faces) {
        baked.file = face->File();
        baked.weight = face->Weight();
        baked.stamp = face->Stamp();
        sheet.faces.push_back(std::move(baked));
    }
    sheet.recipe = recipe;
    sheet.height = rows.End();
    sheet.pixels = pixels;

    WriteFile(target, sheet.Write());
    std::printf("fonts: %zu glyphs on %d x %d pixels\n", tasks.size(), GlyphSheet::Width, sheet.height);
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 4) {
        std::fputs("usage: bake_fonts <data> <assets> <sources>\n", stderr);
        return 2;
    }
    try {
        Files::SetFolders(argv[2], "");  // otherwise the copies of the last build would be found first
        Bake(argv[1], argv[2], argv[3]);
        return 0;
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "bake_fonts: %s\n", failure.what());
        return 1;
    }
}
