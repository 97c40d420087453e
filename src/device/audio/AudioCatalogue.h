#pragma once

#include "app/AudioTag.h"
#include "device/audio/AudioResource.h"

/// The table of which clips stand behind which tag. A new catalogue has loaded nothing.
class AudioCatalogue {
public:
    using Resources = std::map<AudioTag, std::unique_ptr<AudioResource>>;

    AudioCatalogue();

    const Resources& All() const { return _resources; }
    /// For the asset check: tags without an entry, entries without a file, and files without an entry.
    std::vector<std::string> FindProblems() const;

private:
    using Paths = AudioResource::Paths;
    using Start = AudioBundleIterative::Start;

    void AddEntries();
    void File(AudioTag tag, std::string path, ServiceScopeEnum scope = ServiceScopeEnum::ApplicationScope);
    void AtRandom(AudioTag tag, Paths paths);
    void Weighted(AudioTag tag, Paths paths, std::vector<float> weights);
    void InTurn(AudioTag tag, Paths paths, Start start = Start::Random);
    void Rising(AudioTag tag, Paths paths, double interval);
    /// Returns stem_1, stem_2 and so on.
    static Paths Takes(const std::string& stem, int count);

    Resources _resources;
};
