#include <gtest/gtest.h>

#include <filesystem>

#include "backend/server/tree.hpp"
#include "tests/rules/random_tree.hpp"

namespace {
struct Folder {
    std::filesystem::path path = std::filesystem::temp_directory_path() / text("tree-", getpid());
    Folder() { std::filesystem::create_directories(path); }
    ~Folder() { std::filesystem::remove_all(path); }
};

void write(TreeDriver& tree, const Path& path, const Value& value) {
    Transaction change(tree, TreeDriver::Access::Write, 1000);
    tree.put(path, value);
    change.commit();
}
}   // namespace

TEST(BackendTree, TheFileAnswersLikeANestedMapWhateverIsWritten) {
    Folder folder;
    random_tree::Compare(*openSqliteTree(folder.path / "tree.db"), 500);
}

TEST(BackendTree, RanksComeByNumberThenByTextThenByKey) {
    Folder folder;
    const auto tree = openSqliteTree(folder.path / "tree.db");
    write(*tree, Path("board"),
          Value::Map{{"e", Value::Map{{"urutan", "10"}}},
                     {"d", Value::Map{{"urutan", "2"}}},
                     {"c", Value::Map{{"urutan", 10}}},
                     {"b", Value::Map{{"urutan", 2}}},
                     {"a", Value::Map{{"urutan", 10}}},
                     {"z", Value::Map{{"nama", "no rank"}}}});
    std::string order;
    for (const Child& child : tree->children(Path("board"), {"urutan"})) order += child.key;
    EXPECT_EQ(order, "zbaced");
}

TEST(BackendTree, ADamagedFileIsToldFromOneThatCannotBeOpened) {
    Folder folder;
    const auto file = folder.path / "tree.db";
    { write(*openSqliteTree(file), Path("a"), Value::Map{{"b", 1}}); }
    {
        FILE* damaged = fopen(file.c_str(), "r+");
        fputs("this is no database any more", damaged);
        fclose(damaged);
    }
    EXPECT_THROW(openSqliteTree(file), DamagedStore);
    try {
        openSqliteTree(folder.path / "nowhere" / "tree.db");
        ADD_FAILURE() << "opened a file in a folder that is not there";
    } catch (const DamagedStore&) {
        ADD_FAILURE() << "a missing folder is no damage";
    } catch (const std::runtime_error&) {}
}

TEST(BackendTree, TextsFromOutsideBecomeOneNameAndNeverAPath) {
    EXPECT_EQ(Path("akun", Path::name("../a.b/c")).text(), "akun/%2E%2E%2Fa%2Eb%2Fc");
    EXPECT_EQ(Path::name(""), "_");
    EXPECT_EQ(Path::name("100%"), "100%25");
    EXPECT_TRUE(Path::isName(Path::name(std::string(400, 'x') + "é")));
    EXPECT_TRUE(Path::isName(Path::name("\xff broken")));
    for (const char* bad : {"a//b", "a/b#c", "a/[0]", "a/\x01", ".info"}) EXPECT_FALSE(Path::fromText(bad)) << bad;
    EXPECT_THROW(Path("a/b"), Fault);
}
