// Small trials of what the engine does, each on its own, on the gallery's page "Trials".
#pragma once
#include <map>
#include <string>
#include <thread>
#include <vector>

#include "engine/Controls.h"
#include "engine/Figure.h"
#include "lib/WorkerThread.h"

class HelloWorld : public Component {                    // in which order its hooks run
public:
    std::vector<std::string> onTexts;
    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override { Add("HelloWorld OnEnable()"); }
    void OnDisable() override { Add("HelloWorld OnDisable()"); }

private:
    void Add(const std::string& text);
};

class TestGraphic : public Component {                   // grows with each tap, and says what changes
public:
    void OnStart() override;
    void OnResize() override;
};

class TestText : public Text {                           // a letter more each second
public:
    void OnStart() override;

private:
    std::string testStr;
};

class NameDraw : public Component {                      // all names, one after the other; the first is no matter of luck
public:
    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<std::string> nameList;
    std::string curStr;
    float curTime = 0;
    int curIndex = 0;
};

class SpineTest : public SkeletonGraphic {               // every cat's figure in turn: one that is damaged is named
public:
    void OnStart() override;

private:
    std::size_t next_ = 0;
};

class AsyncTest : public Component {                     // long work, while the frames go on
public:
    void OnStart() override;

private:
    void AsyncMethod();
    WorkerThread worker_;
};

class SocketClient : public Component {                  // what a program at port 6000 of this machine says
public:
    ~SocketClient() override;
    void OnStart() override;
    void Init();
    void SendMessage(const std::string& message) const;

private:
    void ReceiveMessage() const;
    int socket_ = -1;
    std::thread thread_;
};

void RegisterTrials();
