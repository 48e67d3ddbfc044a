/*
 * Checks that a Give made inside a callback answers only what was added meanwhile, so "again7"
 * lands between "1" and "2", and that the ended owner is never called.
 */
#include "lib/Answers.h"

#include <gtest/gtest.h>

#include <string>

TEST(Answers, WhoeverWaitsIsAnsweredOnceAndWhoAsksMeanwhileWaitsForTheNextEnd) {
    Life owner, gone;
    std::string heard;
    Answers<int> answers;
    answers.Add(owner, [&](int) {
        heard += "1";
        answers.Add(owner, [&](int result) { heard += "again" + std::to_string(result); });
        answers.Give(7);
    });
    answers.Add(gone, [&](int) { heard += "gone"; });
    answers.Add(owner, [&](int) { heard += "2"; });
    gone.End();
    answers.Give(0);
    EXPECT_EQ(heard, "1again72");
    answers.Give(0);
    EXPECT_EQ(heard, "1again72");
}
