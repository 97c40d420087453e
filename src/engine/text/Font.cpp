#include "engine/text/Font.h"

#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/text/FontFace.h"
#include "engine/util/Json.h"
#include "engine/util/Unicode.h"

namespace {

Json ReadFont(const std::string& path) {
    const auto text = Files::Read(Files::PackagedFolder() + "/" + path + ".json");
    Json json;
    std::string error = "missing";
    if (!text || !Json::Parse(*text, json, &error)) EngineLog::ErrorOnce(path + ": " + error);
    return json;
}

std::shared_ptr<AssetObject> LoadFont(const std::string& path) {
    if (!Files::Exists(Files::PackagedFolder() + "/" + path + ".json")) return nullptr;
    auto font = std::make_shared<Font>();
    const Json json = ReadFont(path);
    if (!font->Add(json)) {
        EngineLog::ErrorOnce(path + ": no faces");
        return nullptr;
    }
    if (!font->MainFace().Get()) EngineLog::ErrorOnce(path + ": missing font " + font->MainFace().File());
    if (json.Has("fallback")) font->Add(ReadFont(json["fallback"].Text()));
    return font;
}

std::u32string Characters(std::string_view text) {
    std::u32string characters;
    char32_t code;
    for (size_t i = 0; i < text.size(); characters += code) DecodeUtf8(text, i, code);
    return characters;
}

struct Registration {
    Registration() { AssetStore::RegisterKind(typeid(Font), LoadFont); }
} const registration;

}  // namespace

FontFace* Font::Face::Get() const {
    if (!_isOpened) _face = FontFace::Open(_file, _weight);
    _isOpened = true;
    return _face;
}

bool Font::Face::Has(char32_t code) const {
    const auto isIn = [code](const auto& range) { return code >= range.first && code <= range.second; };
    if (!ranges.empty() && std::none_of(ranges.begin(), ranges.end(), isIn)) return false;
    const FontFace* const face = Get();
    return face && face->Find(code);
}

bool Font::Add(const Json& file) {
    for (const Json& face : file["faces"].Items()) {
        _faces.emplace_back(face["file"].Text(), float(face["weight"].Number()));
        _faces.back().spacing = float(face["spacing"].Number());
        _faces.back().scale = float(face["scale"].Number(1));
        _faces.back().offset = {float(face["offset"][0].Number()), float(face["offset"][1].Number())};
        for (const auto& [letter, other] : face["draw"].Members()) {
            const std::u32string pair = Characters(letter) + Characters(other.Text());
            if (pair.size() == 2) _faces.back().drawnAs.emplace_back(pair[0], pair[1]);
        }
        const auto code = [](const Json& text) { return char32_t(std::stoul(text.Text(), nullptr, 16)); };
        for (const Json& range : face["characters"].Items())
            _faces.back().ranges.emplace_back(code(range[0]), code(range[1]));
    }
    if (_faces.empty()) return false;
    if (_capHeight == 0) {
        FontFace* const main = MainFace().Get();
        _capHeight = main ? main->CapHeight() : 0.7f;
        _lineHeight = float(file["lineHeight"].Number(main ? main->LineHeight() : 1.2f));
    }
    return true;
}

const Font::Face& Font::MainFace() const {
    const auto found = std::ranges::find_if(_faces, [](const Face& face) { return face.ranges.empty(); });
    return found == _faces.end() ? _faces.front() : *found;
}

const Font::Face* Font::FaceFor(char32_t code) const {
    const auto found = std::find_if(_faces.begin(), _faces.end(), [code](const Face& face) { return face.Has(code); });
    return found == _faces.end() ? nullptr : &*found;
}
