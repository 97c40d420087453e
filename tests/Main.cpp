#include <dlfcn.h>

#include <cstdlib>

extern "C" {

const char* __asan_default_options() {
    return "detect_stack_use_after_return=1:check_initialization_order=1:print_legend=0";
}

const char* __ubsan_default_options() { return "print_stacktrace=1"; }

// Graphics drivers leak a little memory. They stay loaded, so that a leak report can name them.
const char* __lsan_default_options() { return "print_suppressions=0"; }
const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libEGL\nleak:libGL\nleak:libgallium\n"; }
__attribute__((visibility("default"))) int dlclose(void*) noexcept { return 0; }

}  // extern "C"

/// A test that restarts this program needs the whole suite, not this process's shard.
class WholeChildren : public testing::Environment {
    void SetUp() override {
        unsetenv("GTEST_TOTAL_SHARDS");
        unsetenv("GTEST_SHARD_INDEX");
    }
};

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    testing::AddGlobalTestEnvironment(new WholeChildren);
    return RUN_ALL_TESTS();
}
