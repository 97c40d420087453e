#include "engine/assets/TemplateLoader.h"
#include "engine/test/TestEngine.h"

// Every template, data asset and clip of the game: known types and fields, bound references, no missing asset.
TEST(Assets, AreWhole) {
    TestEngine engine;
    for (const std::string& problem : CheckAssets()) ADD_FAILURE() << problem;
}
