#include "core/Steps.h"

#include <cstdio>
#include <map>
#include <sstream>
#include <stdexcept>

#include "core/SceneManager.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Pointer.h"

namespace {
void Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += 1.0 / 60) App::Frame(1.0 / 60);
}

GameObject& Needed(const std::string& path) {
    if (GameObject* node = GameObject::FindInScenes(path)) return *node;
    throw std::runtime_error("nothing active at \"" + path + "\"");
}

// A real press on the middle of the node: what covers it gets it instead, as on a phone.
void Tap(const std::string& path) {
    const GameObject& node = Needed(path);
    const Vec2 pixel = Screen::FromWorld(node.ToWorld()(node.GetRect().Center()));
    Pointer::Feed(0, PointerEvent::Kind::Down, pixel);
    Wait(0.1);
    Pointer::Feed(0, PointerEvent::Kind::Up, pixel);
    Wait(0.1);
}

// As a player does who knows nothing: from the logo to the hotel, by whatever button comes up.
void Login() {
    constexpr const char* way[] = {"CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone", "AnnouncementMenu/ContentNode/Hint", "UIStart/HotFixDownLoadMenu/Content/Btn",
                                   "UIStart/ClearPanel/EnterBtn", "UILogin/_tf_Content/_tf_Login_OtherMethoud/_btn_Taptap"};
    for (int second = 0; second < 60; ++second) {
        if (GameObject::FindInScenes("HotelMenu")) return Wait(1);
        for (const char* button : way)
            if (GameObject::FindInScenes(button)) Tap(button);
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

void RunOne(const std::string& verb, const std::string& argument) {
    if (verb == "wait") {
        Wait(std::stod(argument));
    } else if (verb == "login") {
        Login();
    } else if (const auto added = Added().find(verb); added != Added().end()) {
        added->second(argument);
    } else if (verb == "tap") {
        Tap(argument);
    } else if (verb == "find") {
        Needed(argument);
    } else if (verb == "open") {
        Open(argument);
    } else if (verb == "shot") {
        if (!SavePng(App::Screenshot(), argument)) throw std::runtime_error("the picture can't be written");
    } else {
        throw std::runtime_error("no such step");
    }
}
}  // namespace

void Steps::Add(const std::string& verb, std::function<void(const std::string& argument)> step) { Added()[verb] = std::move(step); }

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
