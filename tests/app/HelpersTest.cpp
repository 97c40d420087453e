#include "app/ReadLog.h"
#include "app/collections/BitwiseUtils.h"
#include "app/collections/DictionaryExtensions.h"
#include "app/collections/SortedValueDictionary.h"
#include "app/text/GuidUtil.h"
#include "app/text/JsonUtils.h"
#include "app/text/LogicalStringUtil.h"
#include "app/text/RegexUtil.h"
#include "app/text/RepeatedTargetParserUtil.h"
#include "data/rewards/RewardType.h"
#include "engine/test/TestEngine.h"

TEST(LogicalStringUtil, EvaluatesConditions) {
    struct Case {
        const char *text, *done;
        int result;
    };  // 2: an error
    const Case cases[] = {
        {"1", "1", 1},
        {"1", "", 0},
        {"1 AnD 2", "12", 1},
        {"1 and 2", "1", 0},
        {"1 OR 2 AND 3", "1", 1},
        {"1 OR 2 AND 3", "2", 0},
        {"(1 OR 2) AND 3", "1", 0},
        {"(1 OR 2) AND 3", "23", 1},
        {"3 AND (1 OR 2)", "23", 1},
        {"1 AND 2 AND 3 OR 4 AND 5", "45", 1},
        {"1 AND 2 AND 3 OR 4 AND 5", "1245", 1},
        {"1 AND 2 AND 3 OR 4 AND 5", "124", 0},
        {"1 2 OR 3 4 5", "1245", 1},
        {"1 2 OR 3 4 5", "235", 0},
        {"1 2 AND 3 4 5", "1245", 0},
        {"1  2", "1", 0},
        {"", "", 0},
        {"   ", "", 2},
        {"1 AND", "1", 2},
        {"1 (2)", "12", 2},
        {"1)", "1", 2},
        {"(1", "1", 2},
    };
    for (const auto& [text, done, result] : cases) {
        SCOPED_TRACE(std::string(text) + " with " + done);
        const auto evaluate = [&] {
            return LogicalStringUtil::Execute(text, [&](const std::string& term) {
                return !term.empty() && std::string_view(done).find(term) != std::string_view::npos;
            });
        };
        if (result == 2)
            EXPECT_THROW(evaluate(), std::invalid_argument);
        else
            EXPECT_EQ(evaluate(), result == 1);
    }
}

TEST(RegexUtil, CleansTypedText) {
    const std::pair<const char*, const char*> tags[] = {{"  <b>Big</b>  star", "Big star"},
                                                        {"1 < 2 <B>x</B>", "1 < 2 <B>x</B>"},
                                                        {"a<!-- <b>\n -->b<color=#FFFFFF>c", "abc"},
                                                        {"it\u2019s", "it's"}};
    for (const auto& [typed, clean] : tags) EXPECT_EQ(RegexUtil::TrimTags(typed), clean);
    const std::pair<const char*, const char*> characters[] = {{"a#1\nb", "a1b"},
                                                              {"İstanbul ı Ğ", "İstanbul ı Ğ"},
                                                              {"\"x\"@[y]🦫日", "xy"},
                                                              {"₩5 `ok`", "₩5 `ok`"},
                                                              {"Nguyễn Åsa", "Nguyên Asa"},
                                                              {"Łukasz Đorđe", "Lukasz Dorde"},
                                                              {"Jørgen Kjær", "Jorgen Kjaer"},
                                                              {"Þórður", "Thórdur"}};
    for (const auto& [typed, clean] : characters) EXPECT_EQ(RegexUtil::TrimUnavailableCharacters(typed), clean);
}

TEST(RepeatedTargetParserUtil, ReadsPairs) {
    TestEngine engine;
    const auto read = [](std::vector<std::string> entries) {
        return RepeatedTargetParserUtil::ParseRepeatedTarget(entries, LogTag::Party, "bad", "loaded. ");
    };
    const auto targets = read({"10-2", "15", "20-3"});
    EXPECT_EQ(targets.values, (std::vector<int>{10, 0, 20}));
    EXPECT_EQ(targets.repeatCounts, (std::vector<int>{2, 0, 3}));
    EXPECT_EQ(ReadLog("Party"),
              (std::vector<std::string>{"Error | Party: bad", "Info | Party: loaded. Target Data: 10-2,20-3"}));
    EXPECT_THROW(read({"a-2"}), std::invalid_argument);
}

TEST(BitwiseUtils, PacksNumbers) {
    int64_t value = 0b1111;
    BitwiseUtils::ChangeBitRange(value, 1, 2, 2);
    EXPECT_EQ(value, 0b1101);
    EXPECT_EQ(BitwiseUtils::GetBitRange(value, 1, 2), 2);
    EXPECT_THROW(BitwiseUtils::ChangeBitRange(value, 0, 3, 8), std::out_of_range);
    BitwiseUtils::ClearBitRange(value, 0, 3);
    EXPECT_EQ(value, 0b1000);
    EXPECT_TRUE(BitwiseUtils::IsBitSet(1, 32));
    BitwiseUtils::ChangeBit(value, 63, true);
    EXPECT_TRUE(BitwiseUtils::IsBitSet(value, 63));
    EXPECT_EQ(BitwiseUtils::GetNumberOfSetBits(value), 0);  // below zero
    EXPECT_EQ(BitwiseUtils::GetNumberOfSetBits(0b1011), 3);
}

TEST(SortedValueDictionary, TracksItsMinimumAndMaximum) {
    SortedPairList<int, int64_t> list;
    for (const auto& [score, id] : {std::pair{5, 100}, {3, 200}, {5, 50}}) list.Add(score, id);
    EXPECT_EQ(list.SortedList(), (std::vector<std::pair<int, int64_t>>{{3, 200}, {5, 50}, {5, 100}}));
    list.Modify(7, 1);
    list.Modify(3, 201);
    EXPECT_EQ(list.Item(0).second, 201);

    SortedValueDictionary<std::string, int> scores;
    scores.Add("a", 3);
    scores.Add("b", 1);
    EXPECT_EQ(std::pair(scores.Min(), scores.Max()), std::pair(1, 3));
    scores.SetItem("b", 5);
    EXPECT_EQ(std::pair(scores.Min(), scores.Max()), std::pair(3, 5));
    EXPECT_EQ(scores.SortedList().size(), 2u);
    EXPECT_THROW(scores.Add("a", 9), std::invalid_argument);
    scores.Remove("b");
    EXPECT_EQ(scores.Max(), 3);
}

TEST(DictionaryExtensions, WritesFlatObjects) {
    using D = DictionaryExtensions;
    EXPECT_EQ(D::ToJsonString({}), "{}");
    EXPECT_EQ(D::ToJsonString({{"uid", 12}, {"name", "x"}, {"version", D::Value::Bare("1.34.0")}}),
              R"({"uid":12,"name":"x","version":1.34.0})");
    EXPECT_EQ(D::ToJsonString({{"a\"b", "c\"},\\"}}), R"({"a\"b":"c\"},\\"})");
}

TEST(JsonUtils, AppendsNumbers) {
    Json json = Json::Parse(R"({"a":{"b":[1]},"c":"1,,2"})");
    const int numbers[] = {2, 3};
    const std::string_view path[] = {"a", "b"}, fresh[] = {"x", "y"};
    JsonUtils::AddIntArray(json, path, numbers);
    JsonUtils::AddIntArray(json, fresh, numbers);
    EXPECT_EQ(json.Dump(), R"({"a":{"b":[1,2,3]},"c":"1,,2","x":{"y":[2,3]}})");
    EXPECT_EQ(JsonUtils::Split(json["c"], ','), (std::vector<std::string>{"1", "", "2"}));
}

TEST(GuidUtil, CreatesShortGuids) {
    for (int i = 0; i < 50; ++i) {
        const std::string guid = GuidUtil::NewShortGuid();
        EXPECT_EQ(guid.size(), 22u);
        EXPECT_EQ(guid.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_"),
                  std::string::npos)
            << guid;
    }
}

TEST(RewardType, ConvertsToInventoryIds) {
    for (const auto& [type, counted, unlimited] : {std::tuple{RewardType::Life, 1, 30},
                                                   {RewardType::Star, 4, 4},
                                                   {RewardType::AnvilGlove, 11, 41},
                                                   {RewardType::Chest, -1, -1}}) {
        EXPECT_EQ(RewardTypeExtensions::ToInventoryId(type, false), InventoryType(counted));
        EXPECT_EQ(RewardTypeExtensions::ToInventoryId(type, true), InventoryType(unlimited));
    }
}
