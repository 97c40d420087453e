#pragma once

#include "app/scopes/ServiceScope.h"

/// Decides whether a typed text may be used, by the lists in "badwords.txt". Every text passes while the lists are not
/// loaded, and in a language that has none. An empty `language` stands for the one given to `Initialize`.
class BadWordFilterService final : public ApplicationScoped<BadWordFilterService> {
public:
    void Initialize(const std::string& language);
    void LoadData(const std::string& json);

    /// Tests each space-separated word on its own.
    bool IsMessageValid(std::string_view message, std::string_view language = "") const;
    /// Tests the text as a whole; it may contain spaces.
    bool IsWordValid(std::string_view word, std::string_view language = "") const;
    /// Like `IsWordValid`, but single words must match exactly, without look-alike letters.
    bool IsWordValidLight(std::string_view word, std::string_view language = "") const;
    /// Replaces everything but digits in bad words with asterisks. The result ends with a space.
    std::string ReplaceWordsWithCharacters(std::string_view message, std::string_view language = "") const;

private:
    class WordList;
    WordList* FindList(std::string_view language) const;

    std::string _language;
    std::unordered_map<std::string, std::shared_ptr<WordList>> _badWordListMap;  // by lowercase language code
};
