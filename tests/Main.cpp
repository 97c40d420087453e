extern "C" const char* __asan_default_options() {
    return "detect_stack_use_after_return=1:check_initialization_order=1:print_legend=0";
}

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
