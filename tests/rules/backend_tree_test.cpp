/*
 * Checks that the SQLite-backed tree answers as a nested map would and that it outlives damage to
 * its file. The storage tests work in a temporary Folder and write through transactions of their
 * own. The damage tests overwrite bytes, see whether openSqliteTree reports DamagedStore, call
 * mendSqliteTree and count the rows that are left. Where a good copy matters, keepLastGoodTree has
 * to run while the file is still whole. The last test needs no file: it checks how texts become
 * parts of a Path.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <future>

#include "backend/server/tree.hpp"
#include "engine/base/files.hpp"
#include "tests/rules/random_tree.hpp"

namespace {
// The process id in the name keeps test processes that run at once apart. Two Folders alive in one
// process would share the path, and the first to go would remove it for both. Tests declare it
// before their trees, so it is destroyed after them.
struct Folder {
    std::filesystem::path path = std::filesystem::temp_directory_path() / text("tree-", getpid());
    Folder() { std::filesystem::create_directories(path); }
    ~Folder() { std::filesystem::remove_all(path); }
};

// One call is one transaction. An empty value removes what lies at the path; the test of damaged
// spots takes a row away like that.
void write(TreeDriver& tree, const Path& path, const Value& value) {
    Transaction change(tree, TreeDriver::Access::Write, 1000);
    tree.put(path, value);
    change.commit();
}

/// One spot of the file is lost; its good copy lies beside it. Gives what the file holds.
std::string writeDamagedBoard(const std::string& file, int rows) {
    Value::Map all;
    // Counting from 10000 gives keys of equal length, so their order as text is also their order
    // as numbers.
    for (int i = 0; i < rows; ++i) all[text("row", 10000 + i)] = Value::Map{{"nama", std::string(60, 'x')}};
    { write(*openSqliteTree(file), Path("board"), all); }
    // The copy has to be taken before the bytes are spoilt, or there would be nothing whole to
    // mend from.
    keepLastGoodTree(file);
    std::string damaged = requireFile(file);
    // 64 bytes give way to 64 others, so the length stays and only content is lost.
    damaged.replace(damaged.size() / 3, 64, std::string(64, '\xff'));
    check(writeFile(file, damaged), file, " cannot be written");
    return damaged;
}
}   // namespace

TEST(BackendTree, TheFileAnswersLikeANestedMapWhateverIsWritten) {
    Folder folder;
    random_tree::Compare(*openSqliteTree(folder.path / "tree.db"), 500);
}

// The expected "zbaced" reads: z has no rank and comes first; then the numbers, b with 2 before a
// and c, whose equal 10 leaves the key to decide; then the texts, where "10" stands before "2"
// because they are compared as letters, so e precedes d.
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
        // Mode "r+" overwrites the beginning without cutting the file, so the pages behind the
        // broken header are still there.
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

TEST(BackendTree, DamagedSpotsTakeOnlyWhatLiesInThem) {
    constexpr int kRows = 6000;
    Folder folder;
    const std::string file = folder.path / "tree.db";
    Value::Map all;
    for (int i = 0; i < kRows; ++i)
        all[text("row", 10000 + i)] = Value::Map{{"urutan", i}, {"nama", std::string(60, 'x')}};
    { write(*openSqliteTree(file), Path("board"), all); }
    const std::string whole = requireFile(file);
    const auto damage = [&](std::initializer_list<double> places) {
        std::string bytes = whole;
        for (const double place : places)
            bytes.replace(size_t(place * double(bytes.size())), 64, std::string(64, '\xff'));
        ASSERT_TRUE(writeFile(file, bytes));
    };
    const auto left = [&] { return openSqliteTree(file)->countChildren(Path("board")); };
    for (const std::initializer_list<double> places : {std::initializer_list<double>{0.3}, {0.2, 0.5}, {0.9}}) {
        damage(places);
        // Opening may or may not notice damage deep in the file, so mending runs only after a
        // DamagedStore. The row count must hold on both ways.
        try {
            openSqliteTree(file);
        } catch (const DamagedStore&) {
            mendSqliteTree(file);
        }
        // More than 5880 of the 6000 rows have to survive: a lost spot may cost its own pages, not
        // the table.
        EXPECT_GT(left(), kRows * 98 / 100) << *places.begin();
    }

    ASSERT_TRUE(writeFile(file, whole));
    keepLastGoodTree(file);
    // One row goes and one comes after the copy was taken, so the count is 6000 - 1 + 1. Were
    // row10007 brought back from the copy beside the new row, it would be 6001.
    write(*openSqliteTree(file), Path("board", "row10007"), {});
    write(*openSqliteTree(file), Path("board", "row99999"), Value::Map{{"urutan", 1}});
    std::string bytes = requireFile(file);
    bytes.replace(bytes.size() / 3, 64, std::string(64, '\xff'));
    ASSERT_TRUE(writeFile(file, bytes));
    mendSqliteTree(file);
    EXPECT_EQ(left(), kRows) << "the last good copy has the rest, and brings back nothing that was removed";
    // No row can be read from the file itself now, so they have to come from the copy.
    ASSERT_TRUE(writeFile(file, "nothing of a database"));
    mendSqliteTree(file);
    EXPECT_EQ(left(), kRows);
}

TEST(BackendTree, GamesThatFindTheSameDamageMendItOnce) {
    constexpr int kRows = 3000, kGames = 6;
    Folder folder;
    const std::string file = folder.path / "tree.db";
    const std::string damaged = writeDamagedBoard(file, kRows);

    std::vector<std::future<int>> games;
    // async starts a thread for each game at once, so that several may meet the same damaged file.
    // The index is captured by value because the loop goes on changing it.
    for (int i = 0; i < kGames; ++i)
        games.push_back(std::async(std::launch::async, [&, i] {
            mendSqliteTree(file);
            const auto tree = openSqliteTree(file);
            write(*tree, Path("board", text("game", i)), Value::Map{{"urutan", i}});
            keepLastGoodTree(file);
            return tree->countChildren(Path("board"));
        }));
    for (auto& game : games) EXPECT_GT(game.get(), kRows);
    EXPECT_EQ(openSqliteTree(file)->countChildren(Path("board")), kRows + kGames) << "none undoes what another wrote";
    // A second mending of the already mended file would have put that one aside here in place of
    // the damaged bytes.
    EXPECT_TRUE(requireFile(file + ".damaged") == damaged);
}

TEST(BackendTree, WithoutRoomADamagedFileAndItsGoodCopyStayUntilThereIsSome) {
    constexpr int kRows = 3000;
    Folder folder;
    const std::string file = folder.path / "tree.db";
    const std::string damaged = writeDamagedBoard(file, kRows);
    const std::string copy = requireFile(file + ".last");

    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // A write beyond the limit raises SIGXFSZ, which by default ends the process. Ignored, it lets
    // the write fail with an error that the mending can report.
    const auto before = std::signal(SIGXFSZ, SIG_IGN);
    for (const size_t room : {size_t(100), size_t(50'000), damaged.size() / 2}) {
        // Only the soft limit is lowered. The hard one stays as it was, so the process may raise
        // the soft limit again after each round.
        const rlimit full{room, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        EXPECT_THROW(mendSqliteTree(file), std::exception) << room;
        setrlimit(RLIMIT_FSIZE, &usual);
        EXPECT_TRUE(requireFile(file) == damaged) << room;
        EXPECT_TRUE(requireFile(file + ".last") == copy) << room;
        EXPECT_FALSE(std::filesystem::exists(file + ".new")) << room;
        EXPECT_THROW(openSqliteTree(file), DamagedStore) << "a start must not take it for a healthy one, " << room;
    }
    std::signal(SIGXFSZ, before);

    mendSqliteTree(file);
    EXPECT_EQ(openSqliteTree(file)->countChildren(Path("board")), kRows);
    EXPECT_TRUE(requireFile(file + ".damaged") == damaged);
}

TEST(BackendTree, TextsFromOutsideBecomeOneNameAndNeverAPath) {
    // Dots and slashes inside the outside text are escaped, so the only slash left is the one
    // between the two names.
    EXPECT_EQ(Path("akun", Path::name("../a.b/c")).text(), "akun/%2E%2E%2Fa%2Eb%2Fc");
    EXPECT_EQ(Path::name(""), "_");
    EXPECT_EQ(Path::name("100%"), "100%25");
    EXPECT_TRUE(Path::isName(Path::name(std::string(400, 'x') + "é")));
    EXPECT_TRUE(Path::isName(Path::name("\xff broken")));
    for (const char* bad : {"a//b", "a/b#c", "a/[0]", "a/\x01", ".info"}) EXPECT_FALSE(Path::fromText(bad)) << bad;
    // The constructor takes single names, so a slash inside one is a Fault; a whole path as text
    // goes through fromText.
    EXPECT_THROW(Path("a/b"), Fault);
}
