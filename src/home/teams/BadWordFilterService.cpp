#include "home/teams/BadWordFilterService.h"

#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "engine/platform/Files.h"
#include "engine/util/Json.h"
#include "engine/util/Regex.h"
#include "engine/util/Unicode.h"

namespace {

constexpr const char* FileName = "badwords.txt";
constexpr const char* DefaultList = "dflt";

/// Keeps empty pieces. The last of `limit` pieces holds the rest of the text.
std::vector<std::string_view> SplitAtSpaces(std::string_view text, size_t limit = SIZE_MAX) {
    std::vector<std::string_view> pieces;
    for (size_t space; pieces.size() + 1 < limit && (space = text.find(' ')) != text.npos;
         text.remove_prefix(space + 1))
        pieces.push_back(text.substr(0, space));
    pieces.push_back(text);
    return pieces;
}

std::string Without(std::string text, std::string_view characters) {
    std::erase_if(text, [&](char letter) { return characters.find(letter) != characters.npos; });
    return text;
}

std::string ToSentence(std::string_view word) { return Without(ToLower(word), "_+,-.!@#$%^&*();/|<>\"'"); }

std::string ReplaceWithRegexFakeLetters(std::string_view key) {
    static const std::unordered_map<char, const char*> lookAlikes = {
        {' ', ""},      {'a', "[a @]"},        {'b', "[b I3 l3]"}, {'c', "(?:[c (]|[k])"}, {'d', "[d]"},
        {'e', "[e 3]"}, {'f', "(?:[f]|(ph))"}, {'g', "[g 6]"},     {'i', "[i I l 1]"},     {'k', "(?:[c ( q]|[k])"},
        {'l', "[l 1]"}, {'o', "[o 0]"},        {'s', "[s $ 5]"},   {'t', "[t 7]"},         {'u', "[u v]"},
        {'v', "[v u]"}, {'w', "[w vv]"},       {'z', "[z 2]"}};
    std::string pattern = "^";
    for (const char letter : key) {
        const auto found = lookAlikes.find(letter);
        pattern += found == lookAlikes.end() ? std::string(1, letter) : found->second;
    }
    return pattern;
}

}  // namespace

/// The lists of one language.
class BadWordFilterService::WordList {
public:
    enum class Match { LookAlike, Exact };

    explicit WordList(Json node) : _node(std::move(node)) {}

    /// Compiles the patterns, which takes far longer than a check.
    void Prepare() {
        if (std::exchange(_isPrepared, true)) return;
        for (const Json& word : _node["justWord"].Items())
            _words.push_back({word.Text(), Utf16Length(Without(word.Text(), " ")), Utf16Length(word.Text()) + 1,
                              Regex(ReplaceWithRegexFakeLetters(word.Text()))});
        for (const Json& expression : _node["regex"].Items()) _expressions.emplace_back(expression.Text());
    }

    /// First masks in the sentence what the white list excuses, also for the list that is asked next.
    bool Accepts(std::string& sentence, Match match) {
        Prepare();
        MaskWhitelisted(sentence);
        for (const std::string_view piece : SplitAtSpaces(sentence, 100)) {
            const size_t length = Utf16Length(piece);
            for (const Word& word : _words) {
                if (length < word.shortest || length > word.longest) continue;
                if (match == Match::Exact ? piece == word.text : word.pattern.Matches(piece)) return false;
            }
        }
        const std::string compact = Without(sentence, " ");
        return std::ranges::none_of(_node["wholeSentence"].Items(),
                                    [&](const Json& entry) { return compact.find(entry.Text()) != compact.npos; }) &&
               std::ranges::none_of(_expressions, [&](const Regex& expression) { return expression.Matches(compact); });
    }

private:
    struct Word {
        std::string text;
        size_t shortest = 0, longest = 0;  // of the pieces that can match
        Regex pattern;
    };

    /// An entry excuses nothing but itself: "Nazia" is a name, "Nazi Army" is not.
    void MaskWhitelisted(std::string& sentence) const {
        for (const Json& entry : _node["whitelist"].Items()) {
            const std::string& text = entry.Text();
            for (size_t at = sentence.find(text); at != sentence.npos; at = sentence.find(text, at + 1))
                sentence.replace(at, text.size(), text.size(), '*');
        }
    }

    Json _node;
    std::vector<Word> _words;
    std::vector<Regex> _expressions;
    bool _isPrepared = false;
};

void BadWordFilterService::Initialize(const std::string& language) {
    _language = language;
    LoadData(Files::Read(Constants::StreamingAssetsPath() + "/" + FileName).value_or(""));
}

void BadWordFilterService::LoadData(const std::string& json) {
    Json root;
    std::string error = "not an object";
    if (!Json::Parse(json, root, &error) || !root.IsObject())
        return LogManager::LogError(LogTag::BadWordFilter,
                                    Format("There is an error loading bad word filter data! Exception: {0}", error));
    for (const char* code : {"en", "tr", "it", "fr", "pt", "de", "es", "ru", "ja", "ko", DefaultList})
        _badWordListMap[code] = std::make_shared<WordList>(root[code]);
    _badWordListMap["pt-br"] = _badWordListMap["pt"];
    for (WordList* const list : {FindList(_language), FindList(DefaultList)})
        if (list) list->Prepare();
    LogManager::LogInfo(LogTag::BadWordFilter,
                        Format("Bad words loaded successfully for language \"{0}\".", _language));
}

BadWordFilterService::WordList* BadWordFilterService::FindList(std::string_view language) const {
    const auto found = _badWordListMap.find(ToLower(language.empty() ? _language : language));
    return found == _badWordListMap.end() ? nullptr : found->second.get();
}

bool BadWordFilterService::IsMessageValid(std::string_view message, std::string_view language) const {
    if (language.empty()) language = _language;
    const size_t shortest = language == "ja" || language == "ko" ? 1 : 2;
    return std::ranges::all_of(SplitAtSpaces(message), [&](std::string_view piece) {
        return Utf16Length(piece) < shortest || IsWordValid(piece, language);
    });
}

bool BadWordFilterService::IsWordValid(std::string_view word, std::string_view language) const {
    WordList* const own = FindList(language);
    if (!own) return true;
    std::string sentence = ToSentence(word);
    return own->Accepts(sentence, WordList::Match::LookAlike) &&
           FindList(DefaultList)->Accepts(sentence, WordList::Match::LookAlike);
}

bool BadWordFilterService::IsWordValidLight(std::string_view word, std::string_view language) const {
    WordList* const own = FindList(language);
    if (!own) return true;
    std::string sentence = ToSentence(word);
    return own->Accepts(sentence, WordList::Match::Exact) &&
           FindList(DefaultList)->Accepts(sentence, WordList::Match::Exact);
}

std::string BadWordFilterService::ReplaceWordsWithCharacters(std::string_view message,
                                                             std::string_view language) const {
    static const Regex nonDigit("[^\\d]");
    std::string result;
    for (const std::string_view piece : SplitAtSpaces(message)) {
        const bool isBad = Utf16Length(piece) > 2 && !IsWordValidLight(piece, language);
        result += isBad ? nonDigit.Replace(piece, "*") : std::string(piece);
        result += ' ';
    }
    return result;
}
