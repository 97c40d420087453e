/*
 * Compares the assets folder with the record of the last run and remakes what differs. BuildAssets
 * takes the lock and runs a Build, which reads the recorded State, scans the sources and returns
 * early when the stamps agree. Otherwise size and time decide for each source whether its old hash
 * and done flag carry over. Sprites, removals, levels and plain copies then follow in that order,
 * working on the same map of sources. The state is written last, so a run that ends in an
 * exception leaves the previous record in place and its work is looked at again.
 */
#include "AssetBuild.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdio>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>

#include "Atlas.h"
#include "Build.h"
#include "Emoji.h"
#include "SpriteRules.h"
#include "level_text/LevelCheck.h"

namespace {

using Path = std::filesystem::path;

// Size and time come from the scan, while hash and done are carried over from the last run as long
// as LooksLike holds. Sprites never get done set: they have no file of their own in the data
// folder and are tracked by the sprites line of State.
struct Source {
    uintmax_t size = 0;
    int64_t time = 0;
    uint64_t hash = 0;  // 0 until first computed
    bool done = false;  // its copy in the data folder is up to date

    bool LooksLike(const Source& other) const { return size == other.size && time == other.time; }
};
using Sources = std::map<std::string, Source>;  // by path below the assets folder

/// One build at a time; the next ones wait and mostly find nothing left to do.
class BuildLock {
public:
    explicit BuildLock(const Path& folder) {
        std::filesystem::create_directories(folder);
        // The descriptor carries the lock, so it stays open as long as the object lives. O_CLOEXEC
        // keeps a started program from inheriting it and holding the lock longer than the build.
        _file = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
        if (_file < 0 || flock(_file, LOCK_EX) != 0) throw std::runtime_error("cannot lock " + folder.string());
    }
    ~BuildLock() { close(_file); }
    BuildLock(const BuildLock&) = delete;

private:
    int _file;
};

Sources Scan(const Path& assets) {
    Sources sources;
    for (const auto& file : std::filesystem::recursive_directory_iterator(assets)) {
        const std::string name = file.path().filename().string();
        if (!file.is_regular_file() || name.starts_with('.') || name.ends_with('~') || name.ends_with(".tmp") ||
            name.ends_with(".md"))
            continue;
        // Keys are relative and use '/', because IsSprite and IsSoundSource test for prefixes such
        // as "Sprites/". The time is a raw tick count, meant for comparing and hashing.
        sources[file.path().lexically_relative(assets).generic_string()] = {
            .size = file.file_size(), .time = file.last_write_time().time_since_epoch().count()};
    }
    return sources;
}

/// What the data folder was built from: one line for all sources, one for the sprite sources, then one per source.
struct State {
    std::string stamp, sprites;
    Sources sources;

    static State Read(const Path& file) {
        State state;
        if (!std::filesystem::exists(file)) return state;
        std::istringstream text(ReadFile(file));
        std::getline(text, state.stamp);
        std::getline(text, state.sprites);
        Source source;
        // The path comes last and is read with getline, so it may contain spaces; get() first
        // takes the single space before it. Reading stops at the first line that doesn't parse,
        // and sources after it count as new.
        for (std::string path; text >> source.size >> source.time >> source.hash >> source.done && text.get() &&
                               std::getline(text, path);)
            state.sources[path] = source;
        return state;
    }
    void Write(const Path& file) const {
        std::ostringstream text;
        text << stamp << '\n' << sprites << '\n';
        for (const auto& [path, source] : sources)
            text << source.size << ' ' << source.time << ' ' << source.hash << ' ' << source.done << ' ' << path
                 << '\n';
        WriteFile(file, text.view());
    }
};

// The map is ordered by path, so equal sources give equal stamps, and each hash seeds the next.
// Contents are not read: size and time stand for them. The result is the version, a space and
// sixteen hex digits; Run relies on the number in front.
std::string StampOf(const Sources& sources) {
    uint64_t hash = 0;
    for (const auto& [path, source] : sources) hash = Hash(path, hash + source.size * 31 + uint64_t(source.time));
    return std::to_string(DataVersion) + " " + HexName(hash);
}

bool IsSprite(const Path& path) {
    return path.string().starts_with("Sprites/") && (path.extension() == ".svg" || path.extension() == ".png");
}
constexpr const char* EmojiFontFile = "Fonts/EmojiFont.txt";  // holds the path of the system's emoji font
bool IsSoundSource(const Path& path) { return path.string().starts_with("Audio/"); }  // for tools/sounds
bool IsLevel(const Path& path) { return path.extension() == ".level"; }
/// Returns a source's path in the data folder, or an empty path if it has no file of its own there.
Path TargetOf(const Path& path) {
    if (IsSprite(path) || IsSoundSource(path) || path.filename() == "sprites.json") return {};
    return IsLevel(path) ? Path(path).replace_extension(".tessar") : path;
}

bool IsReadableJson(const Path& file, const std::string& text) {
    try {
        (void)nlohmann::json::parse(text);
        return true;
    } catch (const nlohmann::json::parse_error& failure) {
        // The parser counts bytes from 1 and LineAt from 0, hence the step back; a byte of 0 stays
        // at the start of the text.
        Problems::Add(file, LineAt(text, failure.byte ? failure.byte - 1 : 0), failure.what());
        return false;
    }
}

class Build {
public:
    Build(Path assets, Path data) : _assets(std::move(assets)), _data(std::move(data)) {}

    void Run() {
        const Path stateFile = _data / ".state";
        const State before = State::Read(stateFile);
        State now{.sources = Scan(_assets)};
        now.stamp = StampOf(now.sources);
        if (now.stamp == before.stamp) return;
        // atoi stops at the space: a stamp beginning with "6 " gives 6, which is above 5 and ends
        // the run, while the empty stamp of a first run gives 0 and goes on.
        if (std::atoi(before.stamp.c_str()) > DataVersion) {
            std::puts("assets: the data folder was made by a newer build_assets; left as it is");
            return;
        }

        // After a version change the done flags are dropped, so levels and copies are made again.
        // Hashes survive it, since they depend on the source's content and not on how it is
        // converted.
        const bool sameRules = before.stamp.starts_with(std::to_string(DataVersion) + " ");
        for (auto& [path, source] : now.sources)
            if (const auto old = before.sources.find(path);
                old != before.sources.end() && old->second.LooksLike(source)) {
                source.hash = old->second.hash;
                source.done = old->second.done && sameRules;
            }

        const int problemsBefore = Problems::Count();
        now.sprites = BuildSprites(now.sources, before.sprites);
        RemoveVanished(before.sources, now.sources);  // first, since a renamed source may have the same target
        EncodeLevels(now.sources);
        CopyOthers(now.sources);
        // This text never equals a stamp with a hash, so the next run doesn't return early. It
        // still begins with the version, so sources that were done stay done and just the failed
        // ones are tried again.
        if (Problems::Count() > problemsBefore) now.stamp = std::to_string(DataVersion) + " with problems";
        now.Write(stateFile);
    }

private:
    /// Returns the stamp of what was built, or an empty string after a problem, so that the next run reports it again.
    std::string BuildSprites(Sources& sources, const std::string& stampBefore) {
        Sources involved;
        std::vector<Path> drawings, rules;
        for (const auto& [path, source] : sources) {
            if (IsSprite(path))
                drawings.emplace_back(path);
            else if (Path(path).filename() == "sprites.json")
                rules.emplace_back(path);
            else if (path != EmojiFontFile)
                continue;
            involved.emplace(path, source);
        }
        const std::string stamp = StampOf(involved);
        if (stamp == stampBefore) return stamp;

        const int problemsBefore = Problems::Count();
        const Path cache = _data.string() + ".cache";
        std::vector<SpriteSource> sprites = FindSprites(_assets, drawings, rules);
        if (sources.contains(EmojiFontFile)) {
            const std::string line = ReadFile(_assets / EmojiFontFile);
            std::ranges::move(ExtractEmoji(line.substr(0, line.find('\n')), cache, _data), std::back_inserter(sprites));
            // The emoji were appended at the end. LayPages fills pages and IndexOf lists entries
            // in the order of this vector, so it is brought back into name order.
            std::ranges::sort(sprites, {}, &SpriteSource::name);
        }
        // BuildAtlas calls this from a plain loop before it starts any threads, so storing the
        // hash in the map needs no lock. The stored hash goes into the state file and spares
        // reading an unchanged source next time.
        BuildAtlas(_assets, cache, _data, sprites, [&](const Path& path) {
            if (path.is_absolute()) return Hash(path.string());  // an emoji, whose file never changes
            Source& source = sources.at(path.generic_string());
            if (source.hash == 0) source.hash = Hash(ReadFile(_assets / path));
            return source.hash;
        });
        return Problems::Count() == problemsBefore ? stamp : "";
    }

    void EncodeLevels(Sources& sources) {
        for (auto& [path, source] : sources) {
            if (!IsLevel(path) || source.done) continue;
            try {
                const LevelText text = LevelText::Read(ReadFile(_assets / path));
                const std::vector<LevelTextError> mistakes = FindDesignMistakes(text, Path(path).stem().string());
                for (const LevelTextError& mistake : mistakes)
                    Problems::Add(_assets / path, mistake.Line, mistake.what());
                // With mistakes, done stays false and nothing is written: the previous encoded
                // level remains, and the next run reads the text again. If WriteFile throws, the
                // exception leaves Run before the state is saved, so the flag set here is lost
                // with it.
                source.done = mistakes.empty();
                if (source.done) WriteFile(_data / TargetOf(path), text.level.SerializeAsString());
            } catch (const LevelTextError& mistake) {
                Problems::Add(_assets / path, mistake.Line, mistake.what());
            }
        }
    }

    void CopyOthers(Sources& sources) {
        // Pointers to map entries stay valid because nothing is inserted or erased meanwhile. Each
        // worker changes just the entry it was given, so the threads need no lock.
        std::vector<std::pair<const std::string, Source>*> changed;
        for (auto& entry : sources)
            if (!entry.second.done && !IsLevel(entry.first) && !TargetOf(entry.first).empty())
                changed.push_back(&entry);
        InParallel(changed.size(), [&](size_t i) {
            auto& [path, source] = *changed[i];
            const std::string content = ReadFile(_assets / path);
            if (path.ends_with(".json") && !IsReadableJson(_assets / path, content)) return;
            WriteFile(_data / path, content);
            source.done = true;
        });
    }

    void RemoveVanished(const Sources& before, const Sources& now) {
        for (const auto& [path, source] : before)
            if (const Path target = TargetOf(path); !now.contains(path) && !target.empty())
                std::filesystem::remove(_data / target);
    }

    Path _assets, _data;
};

}  // namespace

bool BuildAssets(const Path& assets, const Path& data) {
    const int problemsBefore = Problems::Count();
    try {
        // The lock is taken before Run reads the state, so a build that had to wait sees what the
        // one before it recorded. The cache folder lies beside the data folder, not in it.
        const BuildLock lock(data.string() + ".cache");
        Build(assets, data).Run();
    } catch (const std::exception& failure) {
        Problems::Add(assets, 0, failure.what());
    }
    return Problems::Count() == problemsBefore;
}
