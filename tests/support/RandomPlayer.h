// A player without a plan: taps whatever can be touched, drags, waits, loses the connection, is refused, plays on over midnight. Again and
// again the way back to the hotel's main screen must be open. The steps that led to a fault are told as Steps understands them; drags and
// taps on bare places stand between them as remarks.
#pragma once
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/ObjectTree.h"
#include "engine/Pointer.h"
#include "engine/Time.h"
#include "engine/Web.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/Garden.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Log.h"
#include "local/GameServer.h"
#include "local/Trade.h"
#include "net/GameKbeManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIBase.h"

class RandomPlayer : public Living {
public:
    std::function<void(const std::string& step)> onStep;  // before it is done: what is left of a crash
    std::set<std::string> opened;                 // the menus that came after a tap
    std::vector<std::string> rare;                // menus that are far from the hotel's door: now and then the player starts there
    std::function<bool()> startAgain;             // after the game was left, or killed in the middle of anything; without it leaving is the end
    bool isPatient = false;                       // also leaves the game open for hours, whatever stands on the screen

    RandomPlayer(GameServer& server, unsigned seed) : server_(server), chance_(seed) {
        server_.refuses = [this](const Json&) { return refusing_; };
        Log::Listen(this, [this](Log::Level level, const std::string& text) {
            if (level == Log::Level::Error && fault_.empty()) fault_ = text;
        });
    }
    ~RandomPlayer() { server_.refuses = nullptr; }
    RandomPlayer(const RandomPlayer&) = delete;
    RandomPlayer& operator=(const RandomPlayer&) = delete;

    // What went wrong and how it came to it; nothing when all went well.
    std::string Play(int taps) {
        for (int i = 0; i < taps && fault_.empty() && IsOn(); ++i) {
            if (i % 25 == 0) ChangeHands();
            if (i % 25 == 24) {
                GoHome();
                if (!rare.empty() && Pick(2)) Leap(rare[Pick(static_cast<int>(rare.size()))]);
            } else {
                Act();
            }
        }
        if (fault_.empty() && IsOn()) GoHome();
        std::string story = fault_;
        if (!fault_.empty())
            for (const std::string& step : way_) story += "\n  " + step;
        return story;
    }

private:
    struct Target {
        GameObject* node;
        Vec2 place;
    };

    int Pick(int below) { return static_cast<int>(chance_() % static_cast<unsigned>(below)); }
    void Wait(double seconds) { Wait(seconds, frame_); }
    static void Wait(double seconds, double frame) {
        for (double passed = 0; passed < seconds; passed += frame) {
            App::Frame(frame);
            if (Web::Waiting()) std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    void Note(const std::string& step) {
        way_.push_back(step);
        if (onStep) onStep(step);
    }

    // Now and then somebody else plays on, with a slower finger or a slower phone.
    void ChangeHands() {
        const auto part = [this] { return Pick(101) / 100.0f; };
        const float slip = 2 * part() * Screen::Density() / 25.4f, way = 6.28f * part();  // two millimetres at most
        Steps::hand = {0.05 + 0.45 * part(), {std::round(slip * std::cos(way)), std::round(slip * std::sin(way))}};
        frame_ = Pick(4) ? 1 / 30.0 : 1 / 12.0;
        Note("# " + std::to_string(std::lround(1 / frame_)) + " frames a second");
        Note("hand " + std::to_string(Steps::hand.stays) + " " + std::to_string(std::lround(Steps::hand.slips.x)) + " " + std::to_string(std::lround(Steps::hand.slips.y)));
    }

    // Whoever logs out closes the game with it.
    bool IsOn() {
        if (!App::Quitting()) return true;
        if (startAgain) StartAgain();
        return startAgain != nullptr;
    }
    void StartAgain() {
        Note("# the game ends, and is started again");
        refusing_ = false;
        if (!startAgain()) Fail("there is no way back into the hotel; in front stands " + Named({}));
    }

    void Act() {
        const int what = Pick(100);
        refusing_ = refusing_ ? Pick(6) > 0 : what >= 96;
        if (what < 66) TapSomething();
        else if (what < 75) TapAnywhere();
        else if (what < 85) Drag();
        else if (what < 91) Rest();
        else if (what < 95) Drop();
        else if (what == 95) PlayOverMidnight();
        else Note("# the server refuses for a while");
        Wait(Pick(3) * 0.3);
        what < 75 ? LookAround() : void(shown_ = Shown());
    }
    void Leap(const std::string& menu) {
        Note("open " + menu);
        Steps::Run("open " + menu);
        shown_ = Shown();
    }
    static std::set<std::string> Shown() {
        std::set<std::string> menus;
        for (GameObject* canvas : ObjectTree::Canvases())
            for (const UIBase* menu : canvas->GetInChildren<UIBase>(false)) menus.insert(menu->Object().name);
        return menus;
    }
    void LookAround() {
        std::set<std::string> now = Shown();
        std::ranges::set_difference(now, shown_, std::inserter(opened, opened.end()));
        shown_ = std::move(now);
    }
    void Rest() {
        if (isPatient && Pick(12) == 0) return LeaveOpen();
        const int seconds = 1 + Pick(12);
        Note("wait " + std::to_string(seconds));
        Wait(seconds);
    }
    void LeaveOpen() {
        const int hours = 1 + Pick(3);
        Note("wait " + std::to_string(hours * 3600));
        Wait(hours * 3600, 1);
    }
    void Drop() {
        if (startAgain && Pick(8) == 0) return StartAgain();
        Note("drop");
        server_.Drop();
    }
    void PlayOverMidnight() {
        Note("clock 23:59");
        const std::int64_t now = Time::DeviceMilliseconds() / 1000;
        Time::Advance(static_cast<double>(DateUtils::GetDayStart(now) + DateUtils::Day - 3 - now));  // asleep until then: no clock runs back
        Wait(5);
    }

    static void Collect(GameObject& node, std::vector<GameObject*>& takers) {
        if (!node.ActiveInHierarchy()) return;
        if (Pointer::TakesTap(&node) == &node) takers.push_back(&node);
        for (int i = 0; i < node.ChildCount(); ++i) Collect(node.Child(i), takers);
    }
    // What is just being placed in the garden has its buttons in the world, beside it.
    static std::optional<Target> BackOfGardener() {
        const Garden* garden = Garden::Instance();
        if (!garden || !garden->Object().ActiveInHierarchy()) return {};
        GameObject& ring = garden->Need("PlaceBar/PlaceBarOffset");
        GameObject& button = ring.Need(ring.Need("CancelBtn").ActiveSelf() ? "CancelBtn" : "ConfirmBtn");  // what belongs there can't be taken away
        if (!button.ActiveInHierarchy()) return {};
        return Target{&button, Screen::ToWorld(garden->Cam().FromWorld(button.WorldPosition()))};
    }
    // All that a finger can reach. A dark ground is mostly covered, and touched beside what stands on it.
    static std::vector<Target> Reachable() {
        std::vector<GameObject*> takers;
        for (GameObject* canvas : ObjectTree::Canvases()) Collect(*canvas, takers);
        std::vector<Target> targets;
        for (GameObject* node : takers)
            if (const std::optional<Vec2> place = Pointer::PlaceToTap(*node)) targets.push_back({node, *place});
        if (const std::optional<Target> back = BackOfGardener(); back && std::ranges::any_of(targets, [&](const Target& one) { return one.node == Pointer::ObjectUnder(back->place); }))
            targets.push_back(*back);
        return targets;
    }

    void Press(Vec2 place) {
        Steps::Press(place, [this](double seconds) { Wait(seconds); });
        if (InputField* field = InputField::Focused()) {
            field->Type(Pick(2) ? "猫" : "7");
            field->Leave();
        }
    }
    void Press(const Target& target) {
        const Vec2 by = target.node->ToWorld().Inverse()(target.place) - target.node->GetRect().Center();
        const bool middle = std::abs(by.x) < 1 && std::abs(by.y) < 1;
        ++tapped_[target.node->Path()];
        Note("tap " + target.node->Path() + (middle ? "" : " " + std::to_string(static_cast<int>(by.x)) + " " + std::to_string(static_cast<int>(by.y))));
        Press(target.place);
    }
    void TapSomething() {
        std::vector<Target> targets = Reachable();
        if (targets.empty()) return;
        std::shuffle(targets.begin(), targets.end(), chance_);
        Press(Pick(2) ? targets.front() : LeastOf(targets, [this](const Target& one) { return tapped_[one.node->Path()]; }));  // half of the time, what is new
    }
    template <class Measure>
    static Target LeastOf(const std::vector<Target>& targets, const Measure& measure) {
        return *std::min_element(targets.begin(), targets.end(), [&](const Target& a, const Target& b) { return measure(a) < measure(b); });
    }
    Vec2 Anywhere() {
        const Vec2 size = Screen::CanvasSize();
        return {size.x * (static_cast<float>(Pick(1000)) / 1000 - 0.5f), size.y * (static_cast<float>(Pick(1000)) / 1000 - 0.5f)};
    }
    static std::string Named(Vec2 place) {
        const GameObject* hit = Pointer::ObjectUnder(place);
        return std::to_string(static_cast<int>(place.x)) + " " + std::to_string(static_cast<int>(place.y)) + " (" + (hit ? hit->Path() : "nothing") + ")";
    }
    void TapAnywhere() {
        const Vec2 place = Anywhere();
        Note("# a tap at " + Named(place));
        Press(place);
    }
    void Drag() { Drag(Anywhere(), Anywhere()); }
    void Drag(Vec2 from, Vec2 to) {
        Note("# a drag from " + Named(from) + " to " + Named(to));
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(from));
        Wait(Pick(2) * 0.8);
        for (int i = 1; i <= 8; ++i) {
            Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(from + (to - from) * (static_cast<float>(i) / 8)));
            Wait(0.03);
        }
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(to));
        Wait(0.07);
    }

    static bool AtHome(const std::vector<Target>& targets) {
        return std::any_of(targets.begin(), targets.end(), [](const Target& one) { return one.node->Path().find("HotelMenu/BtnList") != std::string::npos; });
    }
    static bool Closes(const GameObject& node) {
        constexpr const char* names[] = {"Exit", "exit", "Close", "Quit", "Back", "Return", "Cancel", "BG", "Mask", "Done", "Next"};
        return std::any_of(std::begin(names), std::end(names), [&](const char* name) { return node.name.find(name) != std::string::npos; });
    }
    void GoHome() {
        refusing_ = false;
        Note("# home");
        double blocked = 0;
        std::map<const GameObject*, int> tried;   // each tile of a board is one: some games end only when they are played
        int taps = 0;                             // those that only lead a story on don't count, but a lesson must end, too
        for (int all = 0; taps < 80 && all < 800 && fault_.empty() && IsOn();) {
            if (GameObject::FindInScenes("UIStart") || GameObject::FindInScenes("UILogin") || GameObject::FindInScenes("UILogo")) {
                Note("login");
                if (!Steps::Run("login")) Fail("there is no way back into the hotel; in front stands " + Named({}));
                continue;
            }
            std::vector<Target> targets = Reachable();
            if (AtHome(targets)) return Compare();
            if (targets.empty()) {
                if (const GameObject* hand = GameObject::FindInScenes("Target/TutorialHand")) Drag(hand->Parent()->WorldPosition(), Anywhere());  // a lesson in dragging
                Wait(0.5);
                if ((blocked += 0.5) > 30) return Fail("nothing can be touched for half a minute; in front stands " + Named({}));
                continue;
            }
            blocked = 0;
            // What has been tried least; twice what closes before anything else, and now and then nothing else: whatever opens leads away again.
            if (all / 10 % 2 && std::ranges::any_of(targets, [](const Target& one) { return Closes(*one.node); }))
                std::erase_if(targets, [](const Target& one) { return !Closes(*one.node); });
            std::shuffle(targets.begin(), targets.end(), chance_);
            const Target next = LeastOf(targets, [&](const Target& one) { return tried[one.node] - (Closes(*one.node) ? 2 : 0); });
            ++tried[next.node];
            taps += !storyHooks.isPlaying();
            ++all;
            Press(next);
            Wait(0.8);
            LookAround();
        }
        if (fault_.empty() && IsOn()) Fail("no way leads back to the hotel; in front stands " + Named({}));
    }
    // Whoever is at home has told the server everything, and both count the same.
    void Compare() {
        const GameKbeManager& session = GameKbeManager::GetInstance();
        for (int second = 0; !session.IsConnected() || session.IsLost() || session.Keys().Count(); ++second) {
            if (second == 60) return Fail(session.IsConnected() ? "a request is never answered" : "a lost connection is not mended");
            Wait(1);
        }
        const Json* account = server_.Account(Data<GamePlayerData>().GetPlayerID());
        if (!account) return Fail("the server doesn't know the player");
        const Json& pages = (*account)["pages"];
        const auto compare = [this](const std::string& what, const std::string& mine, const std::string& known) {
            if (mine != known) Fail(what + ": the player has " + mine + ", and the server knows " + known);
        };
        const auto count = [&](const std::string& id, int mine) { compare(id, std::to_string(mine), std::to_string(Owned(pages, id))); };
        for (const Json& entry : pages["1"]["itemPlayerData"]) {
            const std::string id = entry.str().substr(0, entry.str().find('#'));
            count(id, Data<ItemPlayerData>().GetItemAmount(id));
        }
        for (const CurrencyKind kind : {CurrencyKind::Gold, CurrencyKind::Crystal, CurrencyKind::Snapper})
            count("2_" + std::to_string(static_cast<int>(kind)), Data<CurrencyPlayerData>().GetCurrency(kind));
        const auto& cats = Data<PlayerCatsData>();
        const auto text = [](const ACatTempData& cat) {
            return cat.catName + "#" + cat.roomData + "#" + std::to_string(static_cast<int>(cat.closeness)) + "#" + std::to_string(cat.closenessLv) + "#" + std::to_string(cat.catStar);
        };
        for (const Json& record : pages["2"]["catPlayerData"]) {
            const ACatTempData known = ACatTempData::Read(record.str());
            compare("cat " + std::to_string(known.catId), text(cats.GetCatTempData(known.catId)), text(known));
        }
        for (const Json& record : pages["2"]["currentMeetCatData"]) {
            const std::string cat = record.str().substr(0, record.str().find('_'));
            compare("pieces of cat " + cat, cat + "_" + std::to_string(cats.GetPiecesCount(std::stoi(cat))), record.str());
        }
    }
    void Fail(const std::string& what) {
        if (fault_.empty()) fault_ = what;
    }

    GameServer& server_;
    std::mt19937 chance_;
    double frame_ = 1 / 30.0;                     // seconds
    bool refusing_ = false;
    std::string fault_;
    std::vector<std::string> way_;
    std::map<std::string, int> tapped_;
    std::set<std::string> shown_;
};
