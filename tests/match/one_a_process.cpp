// A game leaves values to the next one, so most of these tests need a process of their own. Who runs several in one and
// sees them fail is told so.
#include <gtest/gtest.h>

#include <iostream>

namespace {
class AdviceAtTheEnd : public testing::EmptyTestEventListener {
    void OnTestProgramEnd(const testing::UnitTest& all) override {
        if (all.Failed() && all.test_to_run_count() > 1)
            std::cout << "\nThese " << all.test_to_run_count()
                      << " tests shared a process, which most of them cannot. ctest gives each its own:\n"
                         "    ctest --preset play -R match.Looks\n";
    }
};
[[maybe_unused]] const bool advises = (testing::UnitTest::GetInstance()->listeners().Append(new AdviceAtTheEnd), true);
}   // namespace
