/*
 * Checks the JSON reader and writer from both sides: what a dump looks like, what the parser
 * tolerates, which error it reports and how values are read and changed afterwards. Most tests
 * parse a text and compare the dump, so they rely on the writer keeping key order and number
 * types. Failed parses are examined through the error text and through a value that must stay
 * unchanged.
 */
#include "engine/util/Json.h"

TEST(Json, WritesWhatItHasRead) {
    // Same order of keys, whole 64-bit integers, escapes only where they are needed.
    const char* texts[] = {
        R"({"z":1,"a":[true,false,null,[],{}],"m":{"k":"v"}})",
        R"([9223372036854775807,-9223372036854775808,0,-17])",
        R"([0.1,-2.5,1E+300,3.0])",
        R"(["\"\\\n\t\u0001/","Ç ğ 日本 😀",""])",
        R"("alone")",
    };
    for (const char* text : texts) {
        Json json;
        std::string error;
        EXPECT_TRUE(Json::Parse(text, json, &error)) << text << ": " << error;
        // The dump matches byte for byte, so 3.0 keeps its decimal point and is read back as a
        // floating-point number, not as an integer.
        EXPECT_EQ(json.Dump(), text);
        EXPECT_EQ(Json::Parse(json.Dump(2)), json);
    }
}

TEST(Json, ReadsOtherSpellings) {
    struct Case {
        const char* text;
        const char* dumped;
    };
    // A repeated key keeps its first place but takes the last value. Half of a surrogate pair or a
    // broken byte turns into U+FFFD. 18446744073709551616 is 2 to the power of 64, too large for
    // an integer, and becomes a double. The expected text with the A is split in two because the A
    // would otherwise be read as another digit of the \xBD escape.
    const Case cases[] = {
        {"\xEF\xBB\xBF { \"a\" :\r\n\t1 } ", R"({"a":1})"},
        {R"("\u00e7\ud83d\ude00\/")", "\"ç😀/\""},
        {R"("half a pair: \ud83d, \ude00\u0041")", "\"half a pair: \xEF\xBF\xBD, \xEF\xBF\xBD"
                                                   "A\""},
        {"\"broken \xC3 byte\"", "\"broken \xEF\xBF\xBD byte\""},
        {R"({"a":1,"b":2,"a":3})", R"({"a":3,"b":2})"},
        {"18446744073709551616", "1.8446744073709552E+19"},
        {"1e-999", "0.0"},
    };
    for (auto& [text, dumped] : cases) EXPECT_EQ(Json::Parse(text).Dump(), dumped) << text;
}

TEST(Json, ReportsPositionAndReasonOfAnError) {
    struct Case {
        std::string text;
        const char* error;
    };
    // Columns count characters, not bytes: in {"ü": tru} the t is the seventh character but the
    // eighth byte. Errors in a number's size point at its first digit. With 100000 brackets the
    // error stands at the 257th, so 256 levels are the limit.
    const Case cases[] = {
        {"", "line 1, column 1: the text ends too early"},
        {"{\n \"ü\": 1,\n}", "line 3, column 1: expected a key in quotes"},
        {"{\"ü\": tru}", "line 1, column 7: expected a value"},
        {"[1 2]", "line 1, column 4: expected ',' or ']'"},
        {"{\"a\" 1}", "line 1, column 6: expected ':'"},
        {"[01]", "line 1, column 2: a number begins with 0"},
        {"[1e999]", "line 1, column 2: the number is too large"},
        {"[0.4e999999999999]", "line 1, column 2: the number is too large"},
        {"[1.]", "line 1, column 4: expected a digit"},
        {"\"a\nb\"", "line 1, column 3: a line break or control character inside a text"},
        {R"("\x")", "line 1, column 3: unknown escape in a text"},
        {R"("\u12g4")", "line 1, column 4: expected four hexadecimal digits"},
        {R"("\u12)", "line 1, column 6: the text ends too early"},
        {"{\"a\":[1,2", "line 1, column 10: the text ends too early"},
        {"1 1", "line 1, column 3: something follows the end of the value"},
        {std::string(100000, '['), "line 1, column 257: nested too deeply"},
    };
    for (auto& [text, expected] : cases) {
        // A start value other than null shows whether a failed parse overwrote or cleared it.
        Json json = 5;
        std::string error;
        EXPECT_FALSE(Json::Parse(text, json, &error));
        EXPECT_EQ(error, expected) << text.substr(0, 20);
        EXPECT_EQ(json, Json(5)) << "a failure leaves the value alone";
    }
}

TEST(Json, GettersAreLenient) {
    // Numeric text converts, fractions are cut towards zero (-2.9 gives -2), numbers that are too
    // large are clamped, and unusable text yields the fallback, here 7.
    const Json json = Json::Parse(R"({"text":"12","number":-2.9,"huge":1e30,"yes":true,"list":[1],"word":"abc"})");
    EXPECT_EQ(json["text"].Integer(), 12);
    EXPECT_EQ(json["number"].Integer(), -2);
    EXPECT_EQ(json["huge"].Integer(), INT64_MAX);
    EXPECT_EQ(json["yes"].Integer(), 1);
    EXPECT_EQ(json["word"].Integer(7), 7);
    EXPECT_EQ(json["text"].Number(), 12);
    EXPECT_TRUE(json["yes"].Bool());
    // A missing key or index gives an empty value that can be indexed again, so a long path needs
    // no checks on the way.
    EXPECT_EQ(json["none"]["deeper"][3].Integer(), 0);
    EXPECT_EQ(json["none"].Text(), "");
    // Sizes can't be negative, so a sum of zero proves that all three are zero.
    EXPECT_EQ(json["yes"].Items().size() + json["yes"].Members().size() + json["list"][1].Size(), 0u);
}

TEST(Json, ChangesInPlace) {
    Json json = Json::Parse(R"({"a":1,"b":[1],"c":3})");
    // Set returns the stored value itself, so Add works inside the object. Adding to a text
    // replaces it by a list, and b keeps its place: [2].
    json.Set("b", "text").Add(Json(2));
    json.Set("d", json["a"]);
    json.Remove("a");
    EXPECT_EQ(json.Dump(), R"({"b":[2],"c":3,"d":1})");
    // The old tree must stay alive until its part has been taken out, or there would be nothing
    // left to read.
    json = json["b"];  // a part of itself
    EXPECT_EQ(json.Dump(), "[2]");
}
