#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

/// A regular expression over UTF-8 strings. Letters, digits and white space include all scripts.
///
/// Keep the object: compiling is far slower than matching. A search that exceeds its limits on hostile input is
/// aborted, logged and treated as no match.
class Regex {
public:
    explicit Regex(std::string_view pattern, bool ignoreCase = false);

    /// An invalid expression matches nothing; the reason is logged.
    bool IsValid() const { return _code != nullptr; }
    /// Searches anywhere in the string.
    bool Matches(std::string_view text) const { return Find(text).has_value(); }
    /// Returns the first match, or one of its capture groups, as a view into `text`.
    std::optional<std::string_view> Find(std::string_view text, int group = 0) const;
    /// Replaces every match; `replacement` is taken literally.
    std::string Replace(std::string_view text, std::string_view replacement) const;

private:
    struct Span {
        size_t begin, end;
    };
    bool Search(std::string_view text, size_t from, int group, Span& found) const;
    std::shared_ptr<const void> _code;
    std::string _pattern;
};
