/*
 * Registers listeners under a key with an owner, sends the key and compares the letters they leave
 * in one shared string. The order of the letters shows who was called and when, also while the
 * list changes, after an owner has died or when a listener throws.
 */
#include "core/QEventSystem.h"

#include <gtest/gtest.h>

namespace {
enum class Kind { Login = 1005 };
}

class QEventSystemTest : public testing::Test {
protected:
    QEventSystem bus;
    Living a, b, c, d;
    std::string heard;
    QEventSystem::OnEvent Hear(char name) {
        return [this, name](int, const Json&) { heard += name; };
    }
    // Clears the string first, so the result holds the letters of this one send.
    std::string Sent(int key) {
        heard.clear();
        bus.Send(key);
        return heard;
    }
};

TEST_F(QEventSystemTest, ListenersHearInOrderAndOnceEach) {
    EXPECT_FALSE(bus.Send(5));
    EXPECT_TRUE(bus.Register(5, &a, Hear('a')));
    EXPECT_TRUE(bus.Register(5, &b, Hear('b')));
    // Hear('a') makes a new object each time, yet the same code for the same owner and key counts
    // as a duplicate and is refused.
    EXPECT_FALSE(bus.Register(5, &a, Hear('a')));
    EXPECT_EQ(Sent(5), "ab");
    bus.UnRegister(5, &a);
    bus.UnRegister(5, &b);
    EXPECT_TRUE(bus.Send(5));  // the key is known, nobody listens
}

TEST_F(QEventSystemTest, TheListMayChangeDuringASend) {
    bus.Register(5, &a, [&](int, const Json&) {
        heard += 'a';
        bus.UnRegister(5, &a);
        bus.UnRegister(5, &b);
        bus.Register(5, &d, Hear('d'));
    });
    bus.Register(5, &b, Hear('b'));
    bus.Register(5, &c, Hear('c'));
    // Changes count at once: b is removed before its turn and stays silent, while d, added during
    // the send, is still reached.
    EXPECT_EQ(Sent(5), "acd");
    EXPECT_EQ(Sent(5), "cd");
}

TEST_F(QEventSystemTest, AnOwnerThatIsGoneHearsNothing) {
    {
        Living shortLived;
        // Registered by enum value and sent as the plain number 1005: both are the same key.
        bus.Register(Kind::Login, &shortLived, Hear('s'));
        EXPECT_EQ(Sent(1005), "s");
    }
    EXPECT_EQ(Sent(1005), "");
    EXPECT_EQ(bus.ListenerCount(), 0u);
}

TEST_F(QEventSystemTest, NamesAndNumbersAreApart) {
    int value = 0;
    bus.Register_Obj("5", &a, [&](const std::string&, const std::any& message) { value = std::any_cast<int>(message); });
    EXPECT_FALSE(bus.Send(5));
    EXPECT_TRUE(bus.Send_Obj("5", 7));
    EXPECT_EQ(value, 7);
}

TEST_F(QEventSystemTest, AnOwnerIsHeardWithEachOfItsListenersAndAFailingOneEndsAlone) {
    bus.Register(5, &a, [&](int, const Json&) {
        heard += '!';
        throw std::runtime_error("tired");
    });
    // Other code of the same owner is no duplicate, so a has two listeners here, and one
    // UnRegister removes both.
    EXPECT_TRUE(bus.Register(5, &a, Hear('a')));
    EXPECT_FALSE(bus.Register(5, &a, Hear('a')));
    bus.Register(5, &b, Hear('b'));
    EXPECT_EQ(Sent(5), "!ab");
    bus.UnRegister(5, &a);
    EXPECT_EQ(Sent(5), "b");
}
