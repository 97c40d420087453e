#include "engine/assets/TemplateLoader.h"
#include "engine/test/TestEngine.h"

// Checks every template, data asset and clip: known types and fields, bound references, no missing assets.
TEST(Assets, AreWhole) {
    TestEngine engine;
    for (const std::string& problem : CheckAssets()) ADD_FAILURE() << problem;
}
