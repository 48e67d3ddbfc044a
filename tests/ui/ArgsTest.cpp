/*
 * Checks that Arg converts between texts and numbers, and gives nullopt for a text that is no
 * number or an index past the end.
 */
#include "ui/menus/Args.h"

#include <gtest/gtest.h>

TEST(Args, TextsAndNumbersAreReadAsTheMenuWantsThem) {
    const Args args{"3", 4, "a cat", 2.5f};
    EXPECT_EQ(Arg<int>(args, 0), 3);
    EXPECT_EQ(Arg<std::string>(args, 0), "3");
    EXPECT_EQ(Arg<std::string>(args, 1), "4");
    EXPECT_EQ(Arg<int>(args, 2), std::nullopt);
    EXPECT_EQ(Arg<float>(args, 3), 2.5f);
    EXPECT_EQ(Arg<int>(args, 9), std::nullopt);
}
