/*
 * Finds out which sprites the asset files make and which rule each of them gets. ReadRules parses
 * the rule files, outer folders first, and tries each rule once, so that mistakes are reported
 * with their line. FindSprites then maps sprite names to files, adds the names that rules cut out
 * of other files, and applies the fitting rules to each sprite in order. Problems are collected
 * rather than thrown, so one broken rule doesn't hide the next.
 */
#include "SpriteRules.h"

#include <nlohmann/json.hpp>

#include "Build.h"

namespace {

using Json = nlohmann::ordered_json;

struct RuleFile {
    std::filesystem::path path;
    std::string folder;  // "Sprites/Items/"
    Json rules;
};

// Only a * at the end is special. A lone "*" leaves an empty prefix, which fits any name.
bool Fits(std::string_view pattern, std::string_view name) {
    return pattern.ends_with('*') ? name.starts_with(pattern.substr(0, pattern.size() - 1)) : name == pattern;
}

// Changes only the values that are given, so calls for several rules add up and the last one to
// name a key wins. Throws on unknown keys and on values of the wrong type.
void Apply(SpriteRule& rule, const Json& values) {
    // "file" is only checked for its type here; FindSprites reads it, since it decides which
    // sprites exist.
    for (const auto& [key, value] : values.items()) {
        if (key == "pivot")
            rule.pivot = value.get<std::array<float, 2>>();
        else if (key == "nineSlice")
            rule.nineSlice = value.get<std::array<float, 4>>();
        else if (key == "tiled")
            rule.tiled = value.get<bool>();
        else if (key == "ownTexture")
            rule.ownTexture = value.get<bool>();
        else if (key == "cropped")
            rule.cropped = value.get<bool>();
        else if (key == "ignore")
            rule.ignore = value.get<bool>();
        else if (key == "unit")
            rule.unit = value.get<float>();
        else if (key == "scale")
            rule.scale = value.get<float>();
        else if (key == "atlas")
            rule.atlas = value.get<std::string>();
        else if (key == "parts")
            rule.parts = value.get<std::vector<std::string>>();
        else if (key == "file")
            value.get<std::string>();
        else
            throw std::runtime_error("unknown key \"" + key + "\"");
    }
    // Checks the combined rule after its keys are read; lengths are divided or multiplied by these
    // two.
    if (!(rule.unit > 0) || !(rule.scale > 0)) throw std::runtime_error("unit and scale must be above 0");
}

std::vector<RuleFile> ReadRules(const std::filesystem::path& assets, std::vector<std::filesystem::path> paths) {
    // The order decides who wins: rules of "Sprites/Items" are applied after those of "Sprites"
    // and override them.
    std::ranges::sort(paths, {}, [](const auto& path) { return path.parent_path(); });  // outer folders first
    std::vector<RuleFile> files;
    for (const auto& path : paths) {
        const std::string text = ReadFile(assets / path);
        try {
            Json rules = Json::parse(text);
            if (!rules.is_object()) throw std::runtime_error("must be an object with a rule for each name");
            files.push_back({assets / path, path.parent_path().generic_string() + "/", std::move(rules)});
            for (const auto& [pattern, values] : files.back().rules.items()) {
                // Tries each rule on a throwaway sprite. This also finds mistakes in patterns that
                // fit no sprite, and reports them once instead of for each sprite.
                try {
                    SpriteRule probe;
                    Apply(probe, values);
                } catch (const std::exception& failure) {
                    // The line is that of the first place where the quoted name stands in the
                    // text.
                    Problems::Add(assets / path, LineAt(text, text.find('"' + pattern + '"')),
                                  pattern + ": " + failure.what());
                    // An empty rule changes nothing when it is applied later. The key exists
                    // already, so the loop over the rules isn't disturbed.
                    files.back().rules[pattern] = Json::object();
                }
            }
        } catch (const Json::parse_error& failure) {
            // Must come before the handler below, which would catch parse errors too but cannot
            // tell their position.
            Problems::Add(assets / path, LineAt(text, failure.byte), failure.what());
        } catch (const std::exception& failure) {
            Problems::Add(assets / path, 0, failure.what());
        }
    }
    return files;
}

}  // namespace

std::vector<SpriteSource> FindSprites(const std::filesystem::path& assets,
                                      const std::vector<std::filesystem::path>& files,
                                      const std::vector<std::filesystem::path>& ruleFiles) {
    const std::vector<RuleFile> rules = ReadRules(assets, ruleFiles);
    std::map<std::string, std::filesystem::path> sources;
    for (const auto& file : files) {
        // The extension is dropped, so "A.svg" and "A.png" in one folder clash. The first one
        // stays.
        const std::string name = std::filesystem::path(file).replace_extension().generic_string();
        if (!sources.emplace(name, file).second) Problems::Add(assets / file, 0, "another file makes the same sprite");
    }

    // Sprites cut out of another one's file.
    const std::map<std::string, std::filesystem::path> drawn = sources;
    // Looks files up in the copy, so a sprite added here can't serve as the source of another one,
    // and the order of the rules doesn't matter.
    for (const RuleFile& ruleFile : rules) {
        for (const auto& [pattern, values] : ruleFile.rules.items()) {
            // A pattern names no single sprite, so it can't add one.
            if (pattern.ends_with('*')) continue;
            // In "Sprites/Items/", a rule "RocketHalfA" with the file "RocketAcross" adds a second
            // sprite from that drawing. Without "file" the rule's own name must have a file, which
            // finds misspelled names.
            const std::string from = ruleFile.folder + values.value("file", pattern);
            if (const auto source = drawn.find(from); source != drawn.end())
                sources[ruleFile.folder + pattern] = source->second;
            else
                Problems::Add(ruleFile.path, 0, pattern + ": there is no " + from + ".svg or .png");
        }
    }

    std::vector<SpriteSource> sprites;
    for (const auto& [name, file] : sources) {
        SpriteSource sprite{name, file, {}};
        // Set before the rules are applied, so that they can still override it.
        if (file.extension() == ".png") sprite.rule = {.unit = 150, .scale = 1};
        for (const RuleFile& ruleFile : rules) {
            if (!name.starts_with(ruleFile.folder)) continue;
            // What is left may contain folders: below "Sprites/Items/", "Rocket/A" fits "Rocket*".
            const std::string_view local = std::string_view(name).substr(ruleFile.folder.size());
            for (const auto& [pattern, values] : ruleFile.rules.items())
                if (Fits(pattern, local)) Apply(sprite.rule, values);
        }
        // Waits for the last rule, since any of them may name an atlas.
        if (sprite.rule.atlas.empty()) sprite.rule.atlas = name.substr(0, name.rfind('/'));
        // Also decided at the end: an inner folder can bring back what an outer one ignores.
        if (!sprite.rule.ignore) sprites.push_back(std::move(sprite));
    }
    return sprites;
}
