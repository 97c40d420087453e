#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"

class FontFace;
class Json;

/// A chain of font files in which the first one that has a character draws it; a file under "Fonts/":
///
///     { "faces": [ { "file": "opentype/dosis/Dosis-ExtraBold.otf", "weight": 0.015, "spacing": 0.01 } ],
///       "lineHeight": 1.2, "fallback": "Fonts/Names" }
///
/// `weight` makes letters bolder, `spacing` spreads them and `offset` moves them, all in ems. `scale` matches a
/// script's size to the main face. `"draw": { "0": "O" }` substitutes one letter for another. A face with
/// `"characters": [["0E00", "0E7F"]]` draws only these, and its file stays closed until a text has one. The faces of
/// `fallback` come last; the system may lack some of them.
class Font : public AssetObject {
public:
    class Face {
    public:
        float spacing = 0, scale = 1;
        Vec2 offset;
        std::vector<std::pair<char32_t, char32_t>> drawnAs, ranges;

        Face(std::string file, float weight) : _file(std::move(file)), _weight(weight) {}
        /// Opened on first use; null when it is missing.
        FontFace* Get() const;
        const std::string& File() const { return _file; }
        bool Has(char32_t code) const;

    private:
        std::string _file;
        float _weight;
        mutable FontFace* _face = nullptr;
        mutable bool _isOpened = false;
    };

    /// Returns false if the file lists no faces.
    bool Add(const Json& file);
    const std::vector<Face>& Faces() const { return _faces; }
    /// The first one that isn't limited to some characters. Its capitals set a line's height.
    const Face& MainFace() const;

    /// Returns null if no font in the chain has the character.
    const Face* FaceFor(char32_t code) const;

    // In ems. A line's box has its capitals in the middle, so texts sit well on buttons.
    float Ascent() const { return (_lineHeight + _capHeight) / 2; }
    float Descent() const { return (_lineHeight - _capHeight) / 2; }

private:
    std::vector<Face> _faces;
    float _lineHeight = 0, _capHeight = 0;
};
