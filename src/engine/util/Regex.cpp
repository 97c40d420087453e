#include "engine/util/Regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "engine/core/Log.h"
#include "engine/util/Unicode.h"

static pcre2_match_context* Limits() {
    static pcre2_match_context* const context = [] {
        auto* const made = pcre2_match_context_create(nullptr);
        pcre2_set_match_limit(made, 200'000);  // some milliseconds
        pcre2_set_heap_limit(made, 4096);      // kilobytes
        return made;
    }();
    return context;
}

static std::string Reason(int error) {
    char text[200] = {};
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(text), sizeof text);
    return text;
}

Regex::Regex(std::string_view pattern, bool ignoreCase) : _pattern(pattern) {
    int error = 0;
    size_t place = 0;
    const uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | (ignoreCase ? PCRE2_CASELESS : 0);
    pcre2_code* const code =
        pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(), options, &error, &place, nullptr);
    if (code)
        _code = std::shared_ptr<const void>(
            code, [](const void* old) { pcre2_code_free(static_cast<pcre2_code*>(const_cast<void*>(old))); });
    else
        EngineLog::Error("regular expression " + _pattern + ", character " + std::to_string(place + 1) + ": " +
                         Reason(error));
}

bool Regex::Search(std::string_view text, size_t from, int group, Span& found) const {
    if (!_code) return false;
    const auto* const code = static_cast<const pcre2_code*>(_code.get());
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(
        pcre2_match_data_create_from_pattern(code, nullptr), pcre2_match_data_free);
    const int count =
        pcre2_match(code, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), from, 0, match.get(), Limits());
    if (count < 0 && count != PCRE2_ERROR_NOMATCH)
        EngineLog::ErrorOnce("regular expression " + _pattern + ": " + Reason(count));
    if (count <= group || group < 0) return false;
    const size_t* const places = pcre2_get_ovector_pointer(match.get()) + 2 * group;
    if (places[0] == PCRE2_UNSET || places[0] > places[1]) return false;
    found = {places[0], places[1]};
    return true;
}

std::optional<std::string_view> Regex::Find(std::string_view text, int group) const {
    Span found;
    if (!Search(text, 0, group, found)) return {};
    return text.substr(found.begin, found.end - found.begin);
}

std::string Regex::Replace(std::string_view text, std::string_view replacement) const {
    std::string result;
    size_t copied = 0;
    Span found;
    for (size_t from = 0; from <= text.size() && Search(text, from, 0, found);) {
        result.append(text, copied, found.begin - copied);
        result += replacement;
        copied = from = found.end;
        if (found.begin != found.end) continue;
        if (from == text.size()) break;
        char32_t code;
        DecodeUtf8(text, from, code);  // after an empty match, continue one character later
    }
    return result.append(text, copied);
}
