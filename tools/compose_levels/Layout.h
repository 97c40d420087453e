#pragma once

#include <filesystem>
#include <string>
#include <vector>

/// What a cell of a layout is for, by the letter that draws it. README.md lists the kinds that can fill each role.
enum class Role : char {
    Cube = '*',
    Hole = '#',
    Block = 'X',
    ExtraBlock = 'Y',
    Loose = 'o',
    ExtraLoose = 'u',
    Cover = '~',
    Giant = 'G',
    Machine = 'M',
    Beam = '=',  // also drawn as the arrow at its start
    Drop = 'd',
    Gift = '!',
};

/// A hand-drawn board that says where things stand, but not what they are.
struct Layout {
    struct Spot {
        int x = 0, y = 0;  // y counts from the top
    };

    std::string name;
    /// One sentence, which becomes the comment of the levels made from it.
    std::string idea;
    /// From the top, one letter for each cell.
    std::vector<std::string> rows;

    /// Reads every file of the folder, in the order of their names. Throws with file and line on a mistake.
    static std::vector<Layout> ReadAll(const std::filesystem::path& folder);

    int Width() const { return int(rows.front().size()); }
    int Height() const { return int(rows.size()); }
    /// Outside the board there are holes.
    char LetterAt(Spot spot) const;
    Role RoleAt(Spot spot) const;
    /// In reading order.
    std::vector<Spot> SpotsOf(Role role) const;
    /// The spots of a role, grouped into areas of touching cells.
    std::vector<std::vector<Spot>> AreasOf(Role role) const;
    Layout Mirrored() const;
};
