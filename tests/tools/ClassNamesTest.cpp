/*
 * Reads the project's headers and sources line by line and fails for a class name that is declared
 * a second time. One function follows the namespaces around each line and records declarations in
 * a shared map, and the loop at the end feeds it the files. It knows only how lines begin and end,
 * so it depends on the layout of the code.
 */
#include <filesystem>
#include <fstream>
#include <map>

// The game's classes are in no namespace and are all linked into one program. Two classes with the same name compile
// without a warning, and objects of one then run the functions of the other.
TEST(ClassNames, AreUnique) {
    std::map<std::string, std::string> places;  // by name with its namespace
    const auto read = [&places](const std::filesystem::path& file) {
        std::ifstream lines(file);
        std::vector<std::string> namespaces;
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            if (line.starts_with("namespace ") && line.ends_with('{')) {
                // Ten characters in front and the brace are cut off: "namespace Foo {" gives "Foo
                // " with its space, and "namespace {" gives an empty string.
                namespaces.push_back(line.substr(10, line.size() - 11));
                continue;
            }
            if (line.starts_with("}") && line.find("namespace") != line.npos && !namespaces.empty())
                namespaces.pop_back();

            size_t start = 0;
            // The longer kind must come after "class ", which it begins with: for "class
            // [[nodiscard]] Foo {" the start moves from 6 to 20.
            for (const std::string_view kind :
                 {"class ", "class [[nodiscard]] ", "struct ", "enum class ", "NAMED_ENUM("})
                if (line.starts_with(kind)) start = kind.size();
            const size_t end = line.find_first_of(" :;,", start);
            if (start == 0 || end == line.npos) continue;
            // A forward declaration such as "class Foo;" stops at the semicolon and is passed
            // over.
            if (!line.starts_with("NAMED_ENUM(") && (line[end] != ' ' || !line.ends_with('{'))) continue;
            std::string name = line.substr(start, end - start);
            bool isLocal = false;
            for (const std::string& space : namespaces) {
                name = space + name;
                isLocal |= space.empty();
            }
            if (isLocal || name.ends_with('>')) continue;  // specialisations
            const std::string place = file.string() + ":" + std::to_string(number);
            if (const auto [other, isNew] = places.emplace(name, place); !isNew)
                ADD_FAILURE() << name << " is declared twice:\n  " << other->second << "\n  " << place;
        }
    };

    const std::filesystem::path root = SOURCE_ROOT;
    for (const char* folder : {"src", "tests"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder)) {
            const std::string path = file.path().lexically_relative(root).generic_string();
            const bool isOtherProgram = path.starts_with("tests/engine") || path.starts_with("tests/protocol") ||
                                        path.starts_with("tests/tools");
            if (!isOtherProgram && (path.ends_with(".h") || path.ends_with(".cpp"))) read(file);
        }
    // Without this, a search that finds no classes would pass.
    EXPECT_GT(places.size(), 100u);
}
