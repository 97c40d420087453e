/*
 * Runs the file functions against a real temporary folder, which the fixture creates before each
 * test and removes after it. The tests cover replacing content as a whole, reporting failure
 * through return values, and creating parent folders on the way.
 */
#include "engine/platform/Files.h"

#include <sys/resource.h>
#include <unistd.h>
#include <csignal>

#include <filesystem>

namespace {

class FilesTest : public testing::Test {
protected:
    FilesTest() { std::filesystem::create_directories(_folder); }
    ~FilesTest() override { std::filesystem::remove_all(_folder); }
    std::string In(const char* name) const { return _folder + "/" + name; }

    // The process id keeps test processes that run side by side out of each other's folder.
    const std::string _folder = testing::TempDir() + "files-" + std::to_string(getpid());
};

}  // namespace

TEST_F(FilesTest, WriteReplacesTheWholeFileOrNothing) {
    const std::string path = In("new/folder/save.dat");
    const std::string large(100000, 'x');
    ASSERT_TRUE(Files::Write(path, large));
    // The explicit length 3 carries the null byte; a plain literal would end at it. One appended
    // byte then makes the size 4.
    ASSERT_TRUE(Files::Write(path, std::string_view("a\0b", 3)));
    EXPECT_EQ(Files::Read(path), std::string("a\0b", 3));
    ASSERT_TRUE(Files::Append(path, "c"));
    EXPECT_EQ(Files::Size(path), 4);

    // A full disk: the old content stays, and nothing is left beside it.
    EXPECT_FALSE(Files::Write("/dev/full/x", "content"));
    rlimit old{};
    getrlimit(RLIMIT_FSIZE, &old);
    // By default this signal ends the process; when it is ignored, a write beyond the limit fails
    // with an error instead.
    signal(SIGXFSZ, SIG_IGN);
    // Lowers the soft limit to 1000 bytes and leaves the hard one, so that the old value can be
    // restored.
    const rlimit small{1000, old.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_FALSE(Files::Write(path, large));
    setrlimit(RLIMIT_FSIZE, &old);
    EXPECT_EQ(Files::Size(path), 4);
    EXPECT_EQ(Files::List(In("new/folder")), std::vector<std::string>{"save.dat"});
}

TEST_F(FilesTest, FailuresAreReturned) {
    EXPECT_FALSE(Files::Read(In("missing")));
    EXPECT_FALSE(Files::Read(_folder));
    EXPECT_FALSE(Files::Copy(In("missing"), In("copy")));
    EXPECT_FALSE(Files::Move(In("missing"), In("moved")));
    EXPECT_TRUE(Files::List(In("missing")).empty());
    EXPECT_EQ(Files::Size(In("missing")), -1);
    EXPECT_TRUE(Files::Delete(In("missing")));
    ASSERT_TRUE(Files::Write(In("file"), ""));
    EXPECT_FALSE(Files::CreateFolder(In("file")));
    EXPECT_FALSE(Files::Write(In("file/below"), ""));
}

TEST_F(FilesTest, CopiesMovesAndDeletes) {
    ASSERT_TRUE(Files::Write(In("a"), "one"));
    ASSERT_TRUE(Files::Copy(In("a"), In("b/copy")));
    // The parent "c" does not exist yet, so Move has to create it.
    ASSERT_TRUE(Files::Move(In("b"), In("c/d")));
    ASSERT_TRUE(Files::Move(In("a"), In("c/d/copy")));
    EXPECT_EQ(Files::Read(In("c/d/copy")), "one");
    EXPECT_FALSE(Files::Exists(In("a")) || Files::Exists(In("b")));
    EXPECT_EQ(Files::List(_folder), std::vector<std::string>{"c"});
    EXPECT_TRUE(Files::Delete(In("c")));
    EXPECT_FALSE(Files::Exists(In("c")));
}
