#include "app/text/RegexUtil.h"

#include "engine/util/Regex.h"
#include "engine/util/Unicode.h"

std::string RegexUtil::TrimTags(std::string text) {
    static const Regex quotes("[\u2018\u2019]"), blanks("\\s{2,}"), tags("</?[a-z][a-z0-9]*[^<>]*>|<!--[\\s\\S]*?-->"),
        leading("^\\s+");
    return leading.Replace(tags.Replace(blanks.Replace(quotes.Replace(text, "'"), " "), ""), "");
}

std::string RegexUtil::TrimUnavailableCharacters(const std::string& text) {
    static constexpr std::u32string_view available =
        U"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789 !$%&'()+,-./:;=?\\_~`"
        U"¡ÀÁÂÃÄÇÈÉÊËÌÍÎÏÑÒÓÔÕÖÙÚÛÜßàáâãäçèéêëìíîïñòóôõöùúûüÿčĞğİıŒœŞşŸ₩₽";
    std::string kept;
    char32_t code = 0;
    for (size_t position = 0; position < text.size();)
        if (DecodeUtf8(text, position, code) && available.find(code) != available.npos) AppendUtf8(kept, code);
    return kept;
}
