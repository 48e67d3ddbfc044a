// The first hour of a real new player, who reads no manual: taps where the hand points, and on whatever else is offered.
#include <cstdio>
#include <cstdlib>

#include "core/SceneManager.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/ObjectTree.h"
#include "engine/Pointer.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/cats/PlayerCatsData.h"
#include "game/story/NewStoryManager.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "game/story/PlayerStoryData.h"
#include "support/ServerGame.h"

class FirstHourTest : public ServerGame {
protected:
    FirstHourTest() { account = "first"; }
    static NewStoryManager& Stories() { return *GameManager::GetInstance().GetBaseManager<NewStoryManager>(BaseManagerKind::NewStory); }
    static bool Knows(const std::string& act) { return Stories().CheckStoryRefId(act); }

    void EnterHotel() {
        Login();
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(3);
    }
    void Press(Vec2 place) {
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(place));
        Advance(0.1);
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(place));
        Advance(0.1);
    }
    int hands = 0;
    // One look at the screen, and what a player does then; "" when nothing is offered.
    std::string DoNext() {
        if (Shown("TutorialHand")) {
            const Vec2 place = Need("TutorialHand").WorldPosition();
            const GameObject* hit = Pointer::TakesTap(Pointer::ObjectUnder(place));
            const std::string name = "hand " + (hit ? hit->Path() : "");
            if (std::getenv("SHOTS")) Picture(Stories().CurrentStory() + "_" + std::to_string(++hands));
            if (Shown("SliderGame/Feed")) Throw();
            else Press(place);
            return name;
        }
        constexpr const char* offers[] = {"NewStoryMenu/Next", "NewStoryMenu/PageParent/Select/Content/But1", "SetNameMenu/Content/Board/BtnList/DoneBtn",
                                          "CommonOpenChest/SuccessEffect/Success", "CommonOpenChest/SuccessEffect", "ClearMenu/NewStory_Awd",
                                          "ClearMenu/Buttons/Return", "CommonWelcomeCat/SuccessEffect/Success",
                                          "NewStoryMenu/PageParent/OpenTask/BlackBG", "NewStoryMenu/PageParent/CompleteTask/BlackBG"};
        for (const char* ground : {"CommonShowRwdMenu/CloseBtn", "NewCustomMenu/BlackBG"})  // their middle lies below the cards
            if (Shown(ground)) return Need(ground).Need<Button>().Press(), ground;
        for (const char* offer : offers)
            if (Shown(offer)) return Tap(offer), offer;
        if (Shown("NewUICollectGrid")) return Search();
        return "";
    }
    // Finds the paws at once, and throws the snack in time.
    std::string Search() {
        auto& level = Need("NewUICollectGrid").Need<NewUICollectGrid>();
        if (Shown("SliderGame/Feed") && !Stories().isPlayingStory) return Throw(), "throw";
        if (Shown("SliderGame") || !level.IsPlayersTurn() || Stories().isPlayingStory) return "";
        const auto feet = level.Board().Hidden(TileResultEnum::CatFoot);
        if (feet.empty()) return "";
        Press(level.Screen().TileNode(feet.front()->id).WorldPosition());
        return "search";
    }
    void Throw() {
        const GameObject &zone = Need("SliderGame/Slider/Success"), &marker = Need("SliderGame/Slider/Marker");
        const float middle = zone.AnchoredPosition().x + zone.Size().x / 2;
        constexpr int framesOfATap = 6;
        for (int frame = 0; frame < 900; ++frame) {
            const float before = marker.AnchoredPosition().x;
            Advance(1.0 / 60);
            const float speed = marker.AnchoredPosition().x - before;
            if (speed != 0 && std::abs(marker.AnchoredPosition().x + framesOfATap * speed - middle) < 8) break;
        }
        if (Shown("SliderGame/Feed")) Press(Need("SliderGame/Feed").WorldPosition());  // else it was caught
    }
    void Play(const std::function<bool()>& until, int seconds = 3000) {
        const bool isTold = std::getenv("TRACE") != nullptr;
        std::string last;
        for (int idle = 0, second = 0; second < seconds && idle < 150 && !until() && !HasFailure(); ++second) {
            const std::string act = Stories().isPlayingStory ? Stories().CurrentStory() : "-", done = DoNext();
            idle = done.empty() ? idle + 1 : 0;
            if (isTold && last != act + done) std::printf("%4d %s  %s\n", second, act.c_str(), done.c_str());
            last = act + done;
            for (int frame = 0; frame < 16; ++frame) App::Frame(0.05);
        }
        EXPECT_TRUE(until()) << "stands still in act " << Stories().CurrentStory();
        if (isTold && !until())
            for (GameObject* canvas : ObjectTree::Canvases())
                canvas->Walk([](GameObject& node) {
                    if (Pointer::TakesTap(&node) == &node && Pointer::TakesTap(Pointer::ObjectUnder(node.ToWorld()(node.GetRect().Center()))) == &node) std::printf("    %s\n", node.Path().c_str());
                }, false);
        Picture("first_hour");
    }
};

TEST_F(FirstHourTest, LeadsThroughTheWholeBeginning) {
    EnterHotel();
    Play([this] { return Shown("ShoppingMenu"); });
    RelaunchAtServer();                            // in the middle of a lesson, which begins anew
    EnterHotel();
    Play([] { return Stories().CurrentStory() == "50_51"; });
    server->Drop();
    Play([] { return Knows("50_21"); });
    RelaunchAtServer();
    EnterHotel();
    Play([] { return Module<NewPlayerTaskPlayerData>(PlayerDataKind::NewPlayerTask).lastCompleteTaskIndex == 10; });
    EXPECT_TRUE(Module<PlayerCatsData>(PlayerDataKind::Cats).CheckCat(8));
}
