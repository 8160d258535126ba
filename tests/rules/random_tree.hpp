#pragma once
#include <gtest/gtest.h>

#include "backend/server/tree.hpp"
#include "engine/base/chance.hpp"

/// Writes by chance, for every driver of the tree.
namespace random_tree {

/// Some sort between a name and what lies below it.
inline std::string RandomName(Chance& chance) {
    const int number = chance.whole(0, 4);
    return number == 2 ? "k1-" : text("k", number);
}

inline Value RandomValue(Chance& chance, int depth) {
    switch (chance.whole(0, depth > 2 ? 3 : 5)) {
    case 0:  return {};
    case 1:  return chance.whole(-5, 15);
    case 2:  return text("t", chance.whole(0, 12));
    case 3:  return chance.whole(0, 3) / 4.0;
    default: {
        Value::Map map;
        for (int i = chance.whole(0, 4); i > 0; --i)
            map[chance.odds(0.4f) ? "urutan" : RandomName(chance)] = RandomValue(chance, depth + 1);
        return map;
    }
    }
}

/// A nested map in memory is the plain truth beside the driver.
inline void Compare(TreeDriver& tree, int rounds) {
    const auto memory = makeMemoryTree();
    Chance chance(5);
    const auto comparePlaces = [&](const Path& asked) {
        ASSERT_EQ(tree.get(asked).json(), memory->get(asked).json()) << "at " << asked.text();
        const Query queries[] = {{}, {"", 2}, {"", 0, 2}, {"urutan"}, {"urutan", 2}, {"urutan", 0, 3}, {"k1", 3}};
        for (const Query& query : queries) {
            auto found = tree.children(asked, query), expected = memory->children(asked, query);
            for (Child& child : found) child.at = 0;
            ASSERT_EQ(found, expected) << "at " << asked.text() << " by " << query.orderBy;
        }
    };
    for (int round = 0; round < rounds && !testing::Test::HasFatalFailure(); ++round) {
        Transaction inTree(tree, TreeDriver::Access::Write, round), inMemory(*memory, TreeDriver::Access::Write, round);
        for (int writes = chance.whole(1, 20); writes > 0 && !testing::Test::HasFatalFailure(); --writes) {
            Path path(text("k", chance.whole(0, 2)));
            for (int depth = chance.whole(0, 4); depth > 0; --depth) path = path / RandomName(chance);
            Value value = RandomValue(chance, 0);
            if (path.depth() == 1 && !value.isMap()) value = {};   // the top level holds only maps
            tree.put(path, value);
            memory->put(path, value);
            // Some come together, before anybody reads what the first have changed.
            if (chance.odds(0.5f)) comparePlaces(chance.odds(0.5f) ? path.parent() : path);
        }
        if (chance.odds(0.2f)) continue;   // rolled back
        inTree.commit();
        inMemory.commit();
    }
    comparePlaces(Path());
}

}   // namespace random_tree
