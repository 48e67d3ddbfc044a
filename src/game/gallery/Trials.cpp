/*
 * Seven components that share nothing with one another, each trying one thing: the order of hooks,
 * resizing, a timer, frame time, skeletons, a worker thread and a socket. Their OnStart mostly
 * hangs a callback on a button or a timer, and the work runs from there. RegisterTrials registers
 * them with Templates under their class names.
 */
#include "game/gallery/Trials.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>

#include "core/GameManager.h"
#include "core/Loom.h"
#include "core/TimeUtils.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "game/cats/CatsInfoLoader.h"
#include "lib/Log.h"

void HelloWorld::Add(const std::string& text) {
    onTexts.push_back(text);
    // The label gets the whole list anew, so the lines stand in the order of the calls, those of
    // OnEnable and OnDisable included.
    std::string all;
    for (const std::string& line : onTexts) all += line + "\n";
    Need<Text>("Lines").SetText(all);
}
void HelloWorld::OnCreate() {
    Log::Info("GetValue:2222");
    Log::Info("ref value:100 out value:200");
    Log::Info("TestFunc");
}
void HelloWorld::OnStart() {
    for (const char* line : {"HelloWorld Start()", "TestX(string:Start)", "TestX(int:1,long:1111)", "TestX(int:2,string:1111)", "TestX()"}) Add(line);
}

void TestGraphic::OnStart() {
    Need<Button>("").OnClick(this, [this] { Object().SetSizeDelta(Object().SizeDelta() + Vec2{10, 0}); });
}
void TestGraphic::OnResize() {
    for (const char* line : {"ValChange", "ValChange1"}) Log::Info(line);
}

void TestText::OnStart() {
    TimeUtils::GetInstance().AddInterval(this, [this](int) { SetText(testStr += "a"); }, {.time = 1});
}

void NameDraw::OnStart() {
    Need<Button>("Button").OnClick(this, [this] {
        // Drawing erases names from the list, so a click has to fill it again. Until the first
        // click it is empty and OnFrame draws nothing.
        nameList = {"年糕", "布丁", "可乐", "芝麻", "豆包", "橘子", "奶盖"};
        curStr.clear();
        Need<Text>("Text").SetText("");
        // OnFrame adds up time even while the list is empty; without this zero the names would
        // tumble out one per frame after a long wait.
        curTime = 0;
        curIndex = 0;
    });
}
void NameDraw::OnFrame() {
    constexpr float checkTime = 0.5f;
    constexpr int firstName = 3;
    curTime += Time::Delta();
    if (nameList.empty() || curTime < checkTime) return;
    // The surplus is carried over: 0.52 leaves 0.02, which keeps the pace at two names a second.
    curTime -= checkTime;
    // The fourth name comes first, so the list must hold at least four. curIndex goes up only on
    // the next line, which makes the first entry "1:芝麻".
    const auto chosen = nameList.begin() + (curIndex == 0 ? firstName : Random::Range(0, static_cast<int>(nameList.size())));
    curStr += std::to_string(++curIndex) + ":" + *chosen;
    nameList.erase(chosen);
    if (!nameList.empty()) curStr += "\n";
    Need<Text>("Text").SetText(curStr);
}

void SpineTest::OnStart() {
    std::vector<std::string> names;
    if (const auto* cats = FindTable<CatsInfoLoader>())
        for (const auto& [id, cat] : cats->GetGetBaseInfoDic()) names.push_back("CatSpine/" + std::to_string(id));
    if (names.empty()) return Log::Warning("导入过程出错！！！Spine 数量为0！！！");
    const int count = static_cast<int>(names.size());
    // The names are copied into the callback because the local list is gone when the timer fires.
    // next_ moves on before the lookup, so a missing skeleton costs one turn and the next tick
    // takes the next cat.
    const auto show = [this, names](int) {
        const std::string& name = names[next_++ % names.size()];
        skeleton = Figures::Find(name);
        if (!skeleton) return Log::Warning("初始化过程出错！！！当前对象：" + name);
        Rebuild();
        Play(0, "Idle_1", true);
        Log::Info("正在导入spine " + name + " …… 导入总进度：" + std::to_string(next_) + "/" + std::to_string(names.size()));
    };
    TimeUtils::GetInstance().AddInterval(this, show, {.time = 0.5f, .loopNum = count});
}

void AsyncTest::OnStart() {
    Need<Button>("").OnClick(this, [this] { AsyncMethod(); });
}
void AsyncTest::AsyncMethod() {
    Log::Info("test 111");
    Need<Text>("Text").SetText("…");
    // The sleep runs on the worker; the label is touched only in the function queued for the main
    // thread. "test 111" is thus logged at once and "test 222" at least 300 ms later.
    worker_.Enqueue([owner = Owner(this), self = Ref(this)] {
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        Loom::QueueOnMainThread(owner, [self] {
            Log::Info("Hello I am TimeConsumingMethod + AsyncMethod.");
            Log::Info("test 222");
            self->Need<Text>("Text").SetText("Hello");
        });
        return true;
    });
}

SocketClient::~SocketClient() {
    if (socket_ < 0) return;
    // The order matters: shutdown makes the blocked recv return, join waits for the thread, and
    // only then is the descriptor closed, when nobody reads from it any more.
    shutdown(socket_, SHUT_RDWR);                        // ends the waiting
    if (thread_.joinable()) thread_.join();
    close(socket_);
}
void SocketClient::OnStart() {
    // A joinable thread stands for "has connected": the first tap connects, later ones send, and
    // after a failed attempt the next tap tries again.
    Need<Button>("").OnClick(this, [this] { thread_.joinable() ? SendMessage("hello") : Init(); });
}
void SocketClient::Init() {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(6000);
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int handle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const bool connected = connect(handle, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
    std::puts(connected ? "连接服务器成功" : "连接服务器失败，请按回车键退出！");
    Need<Text>("Text").SetText(connected ? "已连接" : "没有服务器");
    if (!connected) return void(close(handle));
    // Set before the thread starts, since ReceiveMessage reads it at once.
    socket_ = handle;
    thread_ = std::thread([this] { ReceiveMessage(); });
}
void SocketClient::ReceiveMessage() const {
    char result[1024];
    // Zero (the server closed) or a negative count (an error) ends the loop. The bytes carry no
    // terminator, hence the explicit length.
    for (ssize_t count; (count = recv(socket_, result, sizeof result, 0)) > 0;) std::printf("接收服务端127.0.0.1:6000消息%.*s\n", static_cast<int>(count), result);
}
void SocketClient::SendMessage(const std::string& message) const {
    // MSG_NOSIGNAL turns a broken connection into an error result instead of a signal that would
    // end the process.
    if (send(socket_, message.data(), message.size(), MSG_NOSIGNAL) < 0) throw std::runtime_error("the server is gone");
}

void RegisterTrials() {
    Templates::Register<HelloWorld>("HelloWorld");
    Templates::Register<TestGraphic>("TestGraphic");
    Templates::Register<TestText>("TestText");
    Templates::Register<NameDraw>("NameDraw");
    Templates::Register<SpineTest>("SpineTest");
    Templates::Register<AsyncTest>("AsyncTest");
    Templates::Register<SocketClient>("SocketClient");
}
