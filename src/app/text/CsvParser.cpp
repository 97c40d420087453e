/*
 * Splits a line in one pass over its characters and hands each field over at its comma. A quote
 * opens a quoted field only directly after a comma; two quotes in a row stand for one.
 */
#include "app/text/CsvParser.h"

const std::string& CsvParser::Tokens::operator[](size_t index) const {
    static const std::string none;
    return index < size() ? at(index) : none;
}

CsvParser::Tokens CsvParser::Parse(std::string_view text) {
    Tokens tokens;
    std::string field;
    bool isQuoted = false;
    const auto at = [&](size_t i) { return i < text.size() ? text[i] : '\0'; };
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '"' && at(i + 1) == '"') {
            field += '"';
            ++i;
        } else if (text[i] == '"') {
            if (isQuoted && (i + 1 == text.size() || text[i + 1] == ','))
                isQuoted = false;
            else
                EngineLog::Error("Invalid Csv Text, Unkown quote position at " + std::to_string(i) +
                                 " for text: " + std::string(text));
        } else if (text[i] == ',' && !isQuoted) {
            tokens.push_back(std::exchange(field, {}));
            // Moves `i` onto the opening quote, which the loop then steps past.
            isQuoted = at(i + 1) == '"';
            if (isQuoted) ++i;
        } else {
            field += text[i];
        }
    }
    // An empty last field is left out: "a,b," gives two tokens.
    if (!field.empty()) tokens.push_back(std::move(field));
    return tokens;
}
