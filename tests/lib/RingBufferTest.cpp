/*
 * Runs RingBuffer through small scripts of pushes and pops and compares what is left, then checks
 * the refusals.
 */
#include "lib/RingBuffer.h"

#include <gtest/gtest.h>

#include <string>

TEST(RingBuffer, KeepsTheLastOfBothEnds) {
    struct Case {
        int capacity;
        const char* steps;  // letters are pushed at the back, capital ones in front; < and > take from an end; + adds
        const char* left;
        int room;
    };
    // With room for 4, "abcdef" leaves cdef, < takes c, > takes f and g follows, which makes
    // "deg". Only + enlarges a full ring: k finds 8 letters in 8 places and the room becomes 16.
    for (const auto& [capacity, steps, left, room] : {Case{3, "abcd", "bcd", 3}, {3, "abcD", "Dab", 3}, {4, "abcdef", "cdef", 4}, {4, "ab><", "", 4}, {4, "abcdef<>g", "deg", 4},
                                                      {3, "abc+d", "abcd", 4}, {8, "abcdefghij+k", "cdefghijk", 16}, {0, "+a", "a", 4}, {2, "AB<cd", "cd", 2}}) {
        RingBuffer<char> ring(capacity);
        for (const char* step = steps; *step; ++step) {
            if (*step == '<') ring.PopFront();
            else if (*step == '>') ring.PopBack();
            else if (*step == '+') ring.Add(*++step);
            else if (*step < 'a') ring.PushFront(*step);
            else ring.PushBack(*step);
        }
        std::string held;
        for (const char one : ring) held += one;
        EXPECT_EQ(held, left) << steps;
        EXPECT_EQ(ring.Capacity(), room) << steps;
    }
}

TEST(RingBuffer, RefusesWhatIsNotThereAndKeepsNothingAfterClear) {
    RingBuffer<std::string> ring(4), none(0);
    EXPECT_THROW(ring.PopBack(), std::out_of_range);
    EXPECT_THROW(ring.PopFront(), std::out_of_range);
    EXPECT_THROW(none.PushBack("a"), std::out_of_range);
    for (const char* text : {"a", "b", "c", "d", "e"}) ring.PushBack(text);
    ring.SetCapacity(2);
    EXPECT_EQ(ring.Capacity(), 4) << "they wouldn't fit";
    // Five pushes into four places left b to e wrapped around the end, so growing has to keep
    // their order for index 3 to be e.
    ring.SetCapacity(6);
    EXPECT_EQ(ring[3], "e");
    ring.Clear();
    EXPECT_THROW(ring[0], std::out_of_range);
    ring.PushBack("f");
    EXPECT_EQ(ring[0], "f");
}
