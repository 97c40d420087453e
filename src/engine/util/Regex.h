#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

/// A regular expression over UTF-8 texts. Letters, digits and white space are those of all scripts.
///
/// Keep it: making one takes far longer than using it. A search that runs wild on a hostile text is given up, which
/// counts as no match and is logged.
class Regex {
public:
    explicit Regex(std::string_view pattern, bool ignoreCase = false);

    /// An invalid one matches nothing; the reason is in the log.
    bool IsValid() const { return _code != nullptr; }
    /// Anywhere in the text.
    bool Matches(std::string_view text) const { return Find(text).has_value(); }
    /// The first match, or what a pair of brackets took of it; a part of `text`.
    std::optional<std::string_view> Find(std::string_view text, int group = 0) const;
    /// Every match becomes `replacement`, which is taken as it is.
    std::string Replace(std::string_view text, std::string_view replacement) const;

private:
    struct Span {
        size_t begin, end;
    };
    bool Search(std::string_view text, size_t from, int group, Span& found) const;
    std::shared_ptr<const void> _code;
    std::string _pattern;
};
