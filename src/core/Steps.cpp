#include "core/Steps.h"

#include <cstdio>
#include <map>
#include <sstream>
#include <stdexcept>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Time.h"

void Steps::Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
        if (App::Quitting()) throw std::runtime_error("the game was closed");
        App::Frame(1.0 / 60);
    }
}

namespace {
using Steps::Wait;

// What a press there hits in place of the node; null when the node gets it, or what it is a part of.
const GameObject* Covering(GameObject& node, Vec2 world) {
    GameObject* hit = Pointer::ObjectUnder(world);
    for (const GameObject* part = hit; part; part = part->Parent())
        if (part == &node) return nullptr;
    const GameObject *wanted = Pointer::TakesTap(&node), *taker = Pointer::TakesTap(hit);
    if (!wanted || taker == wanted) return nullptr;  // a label takes no taps: "tap here" means what it stands on
    if (!hit) throw std::runtime_error("nothing there can be touched");
    return taker ? taker : hit;
}

// A real press, on the middle of the node or so far from it: "PATH", "PATH x y". It never reaches what something else covers.
void Tap(const std::string& argument) {
    Vec2 from;
    int end = static_cast<int>(argument.size());
    if (const auto place = argument.find(' '); place != std::string::npos && std::sscanf(argument.c_str() + place, "%f %f", &from.x, &from.y) == 2) end = static_cast<int>(place);
    GameObject& node = Steps::Need(argument.substr(0, static_cast<std::size_t>(end)));
    const Vec2 world = node.ToWorld()(node.GetRect().Center() + from);
    if (const GameObject* other = Covering(node, world)) throw std::runtime_error("it hits \"" + other->Path() + "\"");
    Steps::Press(world);
}

// "0.4", "0.4 12" or "0.4 12 5": from now on presses last so many seconds, and slip by so many pixels to the right and up.
void SetHand(const std::string& how) {
    Steps::Hand hand;
    if (std::sscanf(how.c_str(), "%lf %f %f", &hand.stays, &hand.slips.x, &hand.slips.y) < 1) throw std::runtime_error("a hand is the seconds that it presses, and the pixels that it slips");
    Steps::hand = hand;
}

// Nobody's name and number: a form that asks who one is takes them.
void Identify(const GameObject& form) {
    form.Need<InputField>("Name").SetText("王小明");
    form.Need<InputField>("Identity").SetText("11010519491231002X");
    Tap(form.name + "/Submit");
}

// As a player does who knows nothing: from the logo to the hotel, by whatever button comes up.
void Login() {
    constexpr const char* way[] = {"CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone", "AnnouncementMenu/ContentNode/Hint", "UIStart/HotFixDownLoadMenu/Content/Btn",
                                   "EnterTipNode/Content/DoneBtn", "EnterTipNode/Content/DoneBtn_1", "ClearPanel/ClearDoneMenu/ButtonList/Btn_1",
                                   "ClearPanel/LogoutDoneMenu/ButtonList/Btn_1", "UIStart/ClearPanel/EnterBtn", "UIStart/TipNode/BlackBG",
                                   "UILogin/_tf_Content/_tf_Login_Phone/_btn_SwitchToOthorMethod", "UILogin/_tf_Content/_tf_Login_OtherMethoud/_btn_Taptap"};
    for (int second = 0; second < 60; ++second) {
        if (GameObject::FindInScenes("HotelMenu")) return Wait(1);
        if (const GameObject* form = GameObject::FindInScenes("VerificationMenu")) Identify(*form);
        for (const char* button : way)
            if (GameObject* node = GameObject::FindInScenes(button); node && !Covering(*node, node->ToWorld()(node->GetRect().Center()))) Tap(button);
        Wait(1);
    }
    throw std::runtime_error("no way into the hotel within a minute");
}

std::map<std::string, std::function<void(const std::string&)>>& Added() {
    static std::map<std::string, std::function<void(const std::string&)>> steps;
    return steps;
}

std::map<std::string, std::function<Args()>>& Samples() {
    static std::map<std::string, std::function<Args()>> samples;
    return samples;
}
void Open(const std::string& menu) {
    if (!SceneManager::Current()) Wait(0.1);  // the first frame builds the first scene
    const auto sample = Samples().find(menu);
    if (!SceneManager::GetInstance().PushUIPanel(menu, sample == Samples().end() ? Args() : sample->second())) throw std::runtime_error("the menu did not open");
    Wait(1);
}

// "18:30": today, from now on, and time passes with the frames. Before the login: the server's clock is this one.
void SetClock(const std::string& time) {
    int hour = 0, minute = 0;
    if (std::sscanf(time.c_str(), "%d:%d", &hour, &minute) != 2) throw std::runtime_error("a time is hours:minutes");
    Time::UseManualClock((DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + hour * 3600 + minute * 60) * 1000);
}

void RunOne(const std::string& verb, const std::string& argument) {
    if (verb == "wait") {
        Wait(std::stod(argument));
    } else if (verb == "login") {
        Login();
    } else if (const auto added = Added().find(verb); added != Added().end()) {
        added->second(argument);
    } else if (verb == "tap") {
        Tap(argument);
    } else if (verb == "hand") {
        SetHand(argument);
    } else if (verb == "find") {
        Steps::Need(argument);
    } else if (verb == "back") {
        if (App::onBack) App::onBack();
        Wait(1);
    } else if (verb == "open") {
        Open(argument);
    } else if (verb == "clock") {
        SetClock(argument);
    } else if (verb == "shot") {
        if (!SavePng(App::Screenshot(), argument)) throw std::runtime_error("the picture can't be written");
    } else {
        throw std::runtime_error("no such step");
    }
}
}  // namespace

void Steps::Add(const std::string& verb, std::function<void(const std::string& argument)> step) { Added()[verb] = std::move(step); }

void Steps::Press(Vec2 world, const std::function<void(double seconds)>& wait) {
    const Vec2 pixel = Screen::FromWorld(world);
    Pointer::Feed(0, PointerEvent::Kind::Down, pixel);
    wait(hand.stays / 2);
    if (hand.slips != Vec2{}) Pointer::Feed(0, PointerEvent::Kind::Drag, pixel + hand.slips);
    wait(hand.stays / 2);
    Pointer::Feed(0, PointerEvent::Kind::Up, pixel + hand.slips);
    wait(0.1);
}

GameObject& Steps::Need(const std::string& path) {
    if (GameObject* node = GameObject::FindInScenes(path)) return *node;
    std::string there = path, holds;
    GameObject* last = nullptr;
    while (!last && there.find('/') != std::string::npos) {
        there.erase(there.rfind('/'));
        last = GameObject::FindInScenes(there);
    }
    if (!last) throw std::runtime_error("nothing active is named \"" + path.substr(0, path.find('/')) + "\"");
    for (const GameObject* child : last->Children()) holds += " " + child->name + (child->ActiveInHierarchy() ? "" : " (hidden)");
    throw std::runtime_error("nothing active at \"" + path + "\"; \"" + there + "\" holds" + (holds.empty() ? " nothing" : ":" + holds));
}

void Steps::Sample(const std::string& menu, std::function<Args()> args) { Samples()[menu] = std::move(args); }

bool Steps::Run(const std::string& steps) {
    std::istringstream list(steps);
    for (std::string step; std::getline(list, step, ';');) {
        std::istringstream words(step);
        std::string verb, argument;
        if (!(words >> verb)) continue;
        std::getline(words >> std::ws, argument);
        try {
            RunOne(verb, argument);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "step \"%s %s\" failed: %s\n", verb.c_str(), argument.c_str(), error.what());
            return false;
        }
    }
    return true;
}
