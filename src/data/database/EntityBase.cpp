#include "data/database/EntityBase.h"

std::string detail::JoinColumns(const DatabaseValues& values, const char* separator) {
    std::string text = values.front().Text();
    for (size_t i = 1; i < values.size(); ++i) text += (i == 1 ? " | " : separator) + values[i].Text();
    return text;
}
