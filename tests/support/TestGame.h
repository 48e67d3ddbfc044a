// The one harness: runs the real client without display, on a clock it sets. An error logged without being expected fails the test.
#pragma once
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <vector>

#include "engine/GameObject.h"

class TestGame : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    void Advance(double seconds);                 // in frames of 1/60 s
    void Tap(const std::string& path);            // a real press by `Steps::hand` on its middle, or so far from it: "PATH x y"; fails when something covers it
    GameObject& Need(const std::string& path);    // active, anywhere
    bool Shown(const std::string& path) { return GameObject::FindInScenes(path) != nullptr; }
    std::string LineTip();                        // what the line tip says, "" without one; then it has gone
    GameObject& OpenPage(const std::string& xml);  // a template of the test's own, on the top canvas
    void ExpectError(const std::string& part) { expected_.insert(part); }  // must come, once or more, before the test ends
    void Resize(int width, int height);           // starts the game anew on that screen
    void Relaunch();
    void Picture(std::string name);               // for looking at it: with SHOTS=folder the screen is kept there

    int width = 1024, height = 576;
    bool draws = false;                           // set before SetUp: each frame, as on a phone
    bool goesOn = false;                          // set before SetUp: the start screen takes its way. Else it waits at its logo, out of the way

private:
    void Start();
    void Stop();
    std::vector<std::string> errors_;
    std::set<std::string> expected_;
    std::string folder_;
    Life listening_;
};
