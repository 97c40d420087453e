#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"
#include "engine/util/Json.h"

namespace {

struct Place {
    float x, y;
};
Place Read(const Json& pair) { return {float(pair[0].Number()), float(pair[1].Number())}; }

const Json* SpriteOf(const Json& object, std::string_view name) {
    for (const Json& component : object["components"].Items())
        if (component["Sprite"].Text() == name) return &component;
    return nullptr;
}

/// How far the tail's origin is from the middle of the bubble's outline.
float Distance(const Json& tail, const Json& bubble) {
    constexpr float line = 0.04f, shadow = 0.06f;  // the sprite ends that far outside; the shadow is below it
    const Place at = Read(tail["position"]), center = Read(bubble["position"]);
    const Place size = Read((*SpriteOf(bubble, "Sprites/UI/SpeechBubble"))["Size"]);
    const float sides = std::abs(std::abs(at.x - center.x) - (size.x / 2 - line));
    const float top = std::abs(at.y - center.y - (size.y / 2 - line));
    const float bottom = std::abs(center.y - at.y - (size.y / 2 - line - shadow));
    return std::min({sides, top, bottom});
}

int CheckTails(const Json& object, const std::string& file) {
    int count = 0;
    const auto& children = object["children"].Items();
    for (const Json& child : children) {
        count += CheckTails(child, file);
        if (!SpriteOf(child, "Sprites/UI/SpeechTail")) continue;
        for (const Json& bubble : children)
            if (SpriteOf(bubble, "Sprites/UI/SpeechBubble")) {
                ++count;
                EXPECT_LT(Distance(child, bubble), 0.03f) << file;
            }
    }
    return count;
}

int CheckFolder(const std::string& folder) {
    int count = 0;
    for (const std::string& name : Files::List(folder)) {
        const std::string path = folder + "/" + name;
        count += Files::IsFolder(path) ? CheckFolder(path) : CheckTails(Json::Parse(*Files::Read(path)), path);
    }
    return count;
}

}  // namespace

// Further in, the tail's own outline shows inside the bubble; further out, there is a gap.
TEST(SpeechTails, BeginOnTheOutlineOfTheirBubble) {
    TestEngine engine;
    EXPECT_GT(CheckFolder(Files::PackagedFolder() + "/Prefabs/UI"), 5);
}
