#include "home/teams/PlayerText.h"

#include "engine/test/TestEngine.h"

TEST(PlayerText, IsComposedAndStaysInItsRow) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"Ann", "Ann"},
        {"Vi\u00EA\u0323t", "Vi\u1EC7t"},  // as Vietnamese keyboards type it
        {"a\nb", "a b"},
        {"123456789", "12345678…"},
        {"\u1100\u1161\u1100\u1161\u1100\u1161\u1100\u1161\u1100\u1161",
         "가가가가가"},  // the limit counts whole letters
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
