#include "app/files/FileTagUtil.h"
#include "app/platform/Constants.h"
#include "app/platform/PreferenceUtils.h"
#include "app/platform/VersionChangeUtils.h"
#include "app/text/CsvParser.h"
#include "app/text/TextUtils.h"
#include "engine/test/TestEngine.h"

TEST(TextUtils, WritesOrdinals) {
    for (const auto& [number, text] : {std::pair{1, "1st"},
                                       {2, "2nd"},
                                       {3, "3rd"},
                                       {4, "4th"},
                                       {11, "11th"},
                                       {12, "12th"},
                                       {13, "13th"},
                                       {20, "20th"},
                                       {21, "21st"},
                                       {22, "22nd"},
                                       {23, "23rd"},
                                       {111, "111th"},
                                       {121, "121st"}})
        EXPECT_EQ(TextUtils::ConvertToOrdinalNumberFormat(number), text);
}

TEST(CsvParser, ReadsALine) {
    TestEngine engine;
    using List = std::vector<std::string>;
    const std::pair<const char*, List> cases[] = {
        {"a,b,c,d", {"a", "b", "c", "d"}},
        {R"(a,"b",c)", {"a", "b", "c"}},
        {R"(a,"""b""",c)", {"a", "\"b\"", "c"}},
        {R"(a,"b,",c)", {"a", "b,", "c"}},
        {"a,,b", {"a", "", "b"}},
        {"a,", {"a"}},
        {"\"a,b", {"a", "b"}},  // the first can't be quoted
    };
    for (const auto& [text, fields] : cases) EXPECT_EQ(List(CsvParser::Parse(text)), fields) << text;
    EXPECT_EQ(CsvParser::Parse("a,b")[2], "");
    EXPECT_EQ(engine.Log().size(), 1u);
}

TEST(FileTagUtil, ReplacesOnlyWhatIsTagged) {
    TestEngine engine;
    const std::string path = Files::PersistentFolder() + "/Table.h";
    const std::pair<const char*, const char*> cases[] = {
        {"a\n// <T>\nold\n// </T>\nz\n", "a\n// <T>\nnew\n// </T>\nz\n"},
        {"a\n// <T>\nz\n", "a\n// <T>\nz\n"},
        {"// </T>\n// <U>\n", "// </T>\n// <U>\n"},
    };
    for (const auto& [before, after] : cases) {
        Files::Write(path, before);
        FileTagUtil::ApplyTagToFile(path, {"new"}, "T");
        EXPECT_EQ(Files::Read(path), after);
    }
}

TEST(Constants, ConvertsVersionsToNumbers) {
    for (const auto& [text, number] :
         {std::pair{"1.34.2", 34002}, {"1.0.0", 0}, {"2.1.5-beta", 1001005}, {"1.34", 33999}, {"one", 0}})
        EXPECT_EQ(Constants::CalculateBundleVersion(text), number) << text;
}

TEST(VersionChangeUtils, MigratesTheChampionsLeagueOnce) {
    struct Case {
        const char *previous, *current;
        bool isRequired;
    };
    for (const auto& [previous, current, isRequired] : {Case{"0.0.0", "1.34.0", true},
                                                        {"1.33.9", "1.40.0", true},
                                                        {"1.34.0", "1.35.0", false},
                                                        {"1.2.0", "1.33.0", false},
                                                        {"1.4.0", "1.34.0", true}}) {
        TestEngine engine;
        VersionChangeUtils::OnVersionChange(previous, current);
        EXPECT_EQ(PreferenceUtils::IsClMigrationRequired(), isRequired) << previous << " to " << current;
    }
}
