#include <gtest/gtest.h>

#include <filesystem>

#include "backend/server/tree.hpp"
#include "engine/base/chance.hpp"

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

Value randomValue(Chance& chance, int depth) {
    switch (chance.whole(0, depth > 2 ? 3 : 5)) {
    case 0:  return {};
    case 1:  return chance.whole(-5, 15);
    case 2:  return text("t", chance.whole(0, 12));
    case 3:  return chance.whole(0, 3) / 4.0;
    default: {
        Value::Map map;
        for (int i = chance.whole(0, 4); i > 0; --i)
            map[chance.odds(0.4f) ? "urutan" : text("k", chance.whole(0, 4))] = randomValue(chance, depth + 1);
        return map;
    }
    }
}
}   // namespace

// The file keeps rows of nodes with plain values inside; a nested map in memory is the plain truth beside it.
TEST(BackendTree, TheFileAnswersLikeANestedMapWhateverIsWritten) {
    Folder folder;
    const auto file = openSqliteTree(folder.path / "tree.db"), memory = makeMemoryTree();
    Chance chance(5);
    const auto comparePlaces = [&](const Path& asked) {
        ASSERT_EQ(file->get(asked).json(), memory->get(asked).json()) << "at " << asked.text();
        const Query queries[] = {{}, {"", 2}, {"", 0, 2}, {"urutan"}, {"urutan", 2}, {"urutan", 0, 3}, {"k1", 3}};
        for (const Query& query : queries) {
            auto found = file->children(asked, query), expected = memory->children(asked, query);
            for (Child& child : found) child.at = 0;
            ASSERT_EQ(found, expected) << "at " << asked.text() << " by " << query.orderBy;
        }
    };
    for (int round = 0; round < 500 && !HasFatalFailure(); ++round) {
        Transaction inFile(*file, TreeDriver::Access::Write, round),
            inMemory(*memory, TreeDriver::Access::Write, round);
        for (int writes = chance.whole(1, 20); writes > 0 && !HasFatalFailure(); --writes) {
            Path path(text("k", chance.whole(0, 2)));
            for (int depth = chance.whole(0, 4); depth > 0; --depth) path = path / text("k", chance.whole(0, 4));
            Value value = randomValue(chance, 0);
            if (path.depth() == 1 && !value.isMap()) value = {};   // the top level holds only maps
            file->put(path, value);
            memory->put(path, value);
            comparePlaces(chance.odds(0.5f) ? path.parent() : path);
        }
        if (chance.odds(0.2f)) continue;   // rolled back
        inFile.commit();
        inMemory.commit();
    }
    comparePlaces(Path());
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
