/*
 * Runs all tests, ends the workers before main returns, and passes the result on as exit code.
 */
#include <gtest/gtest.h>

#include "lib/Workers.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const int result = RUN_ALL_TESTS();
    Workers::End();
    return result;
}
