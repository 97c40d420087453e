#include "home/teams/PlayerText.h"

#include "engine/test/TestEngine.h"

TEST(PlayerText, IsComposedAndStaysInItsRow) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"Ann", "Ann"},
        {"Vi\u00EA\u0323t", "Vi\u1EC7t"},  // as Vietnamese keyboards type it
        {"a\nb", "a b"},
        {"n\u0303\u0300\u0301\u0302", "\u00F1\u0300\u0301"},
        {"123456789", "12345678…"},
    };
    for (const auto& [typed, shown] : cases) EXPECT_EQ(PlayerText::ForDisplay(typed, 8), shown) << typed;
}

TEST(PlayerText, ANameCannotTurnASentenceAround) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"Ann", "Ann"},
        {"Ann\u202E", "\u2068Ann\u2069"},
        {"\u2067\u05D0\u05D1\u2069", "\u2068\u05D0\u05D1\u2069"},
    };
    for (const auto& [typed, shown] : cases) EXPECT_EQ(PlayerText::Name(typed), shown) << typed;
}
