/*
 * Fills the table that leads from a tag to its audio resource, and compares that table with the
 * packaged clips. The small helpers differ only in the resource type they create, and that type
 * later decides which clip is played.
 */
#include "device/audio/AudioCatalogue.h"

#include <set>

#include "engine/assets/AssetCheck.h"
#include "engine/platform/Files.h"

static const AssetCheck check([] { return AudioCatalogue().FindProblems(); });

AudioCatalogue::AudioCatalogue() { AddEntries(); }

void AudioCatalogue::File(AudioTag tag, std::string path, ServiceScopeEnum scope) {
    // Assigning by key means that a second entry for the same tag replaces the first, here and in
    // the helpers below.
    _resources[tag] = std::make_unique<AudioFile>(std::move(path), scope);
}

void AudioCatalogue::AtRandom(AudioTag tag, Paths paths) {
    _resources[tag] = std::make_unique<AudioBundle>(std::move(paths));
}

void AudioCatalogue::Weighted(AudioTag tag, Paths paths, std::vector<float> weights) {
    _resources[tag] = std::make_unique<AudioBundleRatio>(std::move(paths), std::move(weights));
}

void AudioCatalogue::InTurn(AudioTag tag, Paths paths, Start start) {
    _resources[tag] = std::make_unique<AudioBundleIterative>(std::move(paths), start);
}

void AudioCatalogue::Rising(AudioTag tag, Paths paths, double interval) {
    _resources[tag] = std::make_unique<AudioBundlePitch>(std::move(paths), interval);
}

// Numbering starts at 1: a stem of "ui/tap" with a count of 2 gives "ui/tap_1" and "ui/tap_2".
AudioCatalogue::Paths AudioCatalogue::Takes(const std::string& stem, int count) {
    Paths paths;
    for (int take = 1; take <= count; ++take) paths.push_back(stem + "_" + std::to_string(take));
    return paths;
}

// Looks exactly one folder deep and drops the extension, so Audio/ui/tap_1.ogg becomes "ui/tap_1",
// the form in which the entries name their clips.
static std::set<std::string> ShippedClips() {
    const std::string root = Files::PackagedFolder() + "/Audio/";
    std::set<std::string> paths;
    for (const std::string& folder : Files::List(root))
        for (const std::string& name : Files::List(root + folder))
            if (name.ends_with(".ogg")) paths.insert(folder + "/" + name.substr(0, name.rfind('.')));
    return paths;
}

std::vector<std::string> AudioCatalogue::FindProblems() const {
    std::vector<std::string> problems;
    // Starts with every packaged clip. Each path that an entry names is struck out, so whatever
    // remains at the end belongs to no tag.
    std::set<std::string> unclaimed = ShippedClips();
    for (const auto& [name, number] : EnumEntries<AudioTag>) {
        const auto tag = AudioTag(number);
        if (tag == AudioTag::None) continue;
        const auto entry = _resources.find(tag);
        if (entry == _resources.end()) {
            problems.push_back(Format("{0}: the audio catalogue has no entry for this tag", name));
            continue;
        }
        for (const std::string& path : entry->second->ClipPaths())
            if (!unclaimed.erase(path)) problems.push_back(Format("Audio/{0}: missing, but {1} plays it", path, name));
    }
    for (const std::string& path : unclaimed) problems.push_back("Audio/" + path + ": no tag plays this clip");
    return problems;
}
