// A walk over all that a screen offers: presses each of its buttons, says yes to whatever is asked, and compares what the player's account
// has gained and lost with what stood on the screen. Of something that is sold it buys one, then as many as it may.
#pragma once
#include <algorithm>
#include <cctype>
#include <functional>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/ObjectTree.h"
#include "engine/Text.h"
#include "engine/Web.h"
#include "game/battlepass/BattlePassPlayerData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/deeds/AchievementLoader.h"
#include "game/guests/CustomPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/Item.h"
#include "local/GameServer.h"
#include "local/Trade.h"
#include "net/GameKbeManager.h"
#include "net/KbeConfigConst.h"
#include "ui/menus/UIBase.h"

// Opens a menu or an activity page of the running game, presses its buttons one after another and
// checks the account on the server against what the windows said. Menu and ActivityPage give Over
// a way to open the screen and a way to find it; Over lets Next choose a button and Press judge
// it, and turns to tabs and then to scrolling once Next has nothing left. Press compares the
// account before and after, while Answer deals with the windows that come up and gathers in Heard
// what they tell. A mismatch becomes a line in faults and the walk goes on. Press counts, scroll
// positions and numbers seen are shared by these methods and start afresh with each screen.
// MakeRich has to come before the walk whose prices it should cover.
class OfferWalk {
public:
    std::vector<std::string> faults;              // a line each
    int deals = 0;                                // presses that changed what the player has

    explicit OfferWalk(GameServer& server) : server_(server) {}

    // The player can pay whatever is asked, and has earned whatever waits for a tap. `ownsAll`: and has everything that one can own once.
    void MakeRich(bool ownsAll) {
        Change([&](Json& pages) {
            ChangeItem(pages, "2_1", 3'000'000);
            for (const char* money : {"2_2", "2_3"}) ChangeItem(pages, money, 60'000);
            for (const int type : {1, 4, 5, 7, 12, 13, 15, 17})
                for (int i = 1; i < 90; ++i) ChangeItem(pages, std::to_string(type) + "_" + std::to_string(i), 300);
            Earn(pages);
            if (!ownsAll) return;
            // One is given just where the account has none, so a count that is already there is
            // left alone.
            for (const auto& [id, row] : GameServer::Table("AdvBonus").members())
                if (const Item* item = Table<AdvBonusLoader>().Find(id); item && item->maxCount == 1 && Owned(pages, id) == 0) ChangeItem(pages, id, 1);
            // This list replaces the cats the account had. Cat 7, for example, becomes
            // "7##0_0#0#15#0#0#0#5".
            Json cats = Json::array();
            for (const auto& [id, info] : Table<CatsInfoLoader>().GetGetBaseInfoDic())
                if (Table<CatsInfoLoader>().IsCat(id)) cats.push(std::to_string(id) + "##0_0#0#15#0#0#0#5");
            pages.at("2").set("catPlayerData", cats);
        });
        Data<CustomPlayerData>().shoppingSelectItemList = {};  // guests buy nothing meanwhile
    }
    // Edits the player's pages at the server first, then has the client fetch its snapshot anew,
    // and lets a second of frames pass so that the game can take it in before the next step.
    // Without the refresh the client would go on with its old numbers.
    void Change(const std::function<void(Json& pages)>& change) {
        server_.For(KbeConfigConst::playerID, [&](Json& player) { change(player.at("pages")); });
        GameKbeManager::GetInstance().RefreshSnapshot();
        Wait(1);
    }

    void Menu(const std::string& menu, const Args& args = {}) {
        const auto open = [&] { args.empty() ? void(Steps::Run("open " + menu)) : void(SceneManager::GetInstance().PushUIPanel(menu, args)); };
        Over(menu, open, [&]() -> GameObject* {
            // Asked before GetInstance, so that looking for the menu is not attempted while no
            // scene manager stands.
            const SceneManager* hotel = SceneManager::Current();  // none once a press has led out of the game
            UIBase* shown = hotel ? SceneManager::GetInstance().GetUIBaseWithoutCreate(menu) : nullptr;
            return shown && shown->Object().ActiveInHierarchy() ? &shown->Object() : nullptr;
        });
    }
    void ActivityPage(const std::string& page, int group) {
        Over("page " + page, [&] { SceneManager::GetInstance().OpenAnew("Activity/ActivityMenu", {page, group}); },
             [&] { return GameObject::FindInScenes("ActivityMenu/Content/PageParent/Page_" + page); });
    }

private:
    using Goods = std::map<std::string, std::int64_t>;  // by the names that windows show

    // Counts game time in frames of a thirtieth of a second, not time on the clock. While a web
    // request is under way each frame also sleeps a moment, because the answer comes in real time
    // and the frames would otherwise run far ahead of it.
    static void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1 / 30.0) {
            App::Frame(1 / 30.0);
            if (Web::Waiting()) std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    // Writes progress straight into the pages, so that rewards wait for a tap: achievement stages
    // that exist in the table, the tasks already on the daily and weekly lists, and the gifts of
    // the battle pass.
    static void Earn(Json& pages) {
        Json achievements = Json::array();
        for (int type = 0; type < 4; ++type)
            for (int line = 0; line < 30; ++line)
                if (const std::string stage = std::to_string(line) + "_1"; Table<AchievementLoader>().GetAchievementData(static_cast<AchievementType>(type), stage))
                    achievements.push(std::to_string(type) + "#" + stage + "#99999999#0");
        pages.at("3").at("achievementPlayerData").set("dataList", achievements);
        for (const char* tasks : {"dailyTaskData", "weekTaskData"})
            for (std::size_t i = 0; i < pages["2"][tasks]["taskList"].size(); ++i) pages.at("2").at(tasks).at("taskList").at(i).set("taskProcess", 9999);
        const int levels = Data<BattlePassPlayerData>().Season().LevelCount();
        // The gifts still to be fetched are levels joined by "_" and closed by "#": three levels
        // give "1_2_3#".
        std::string gifts = "1";
        for (int level = 2; level <= levels; ++level) gifts += "_" + std::to_string(level);
        pages.at("4").at("battlePassPlayerData").set("level", levels).set("score", 0).set("isPass", 0).set("unRecRwd", gifts + "#");
    }
    static void GoBack() { App::onBack(), Wait(0.6); }

    // Each round does one thing and then looks for the screen again, since a press may have
    // closed, rebuilt or replaced it. The order matters: untried buttons first, then tabs, then
    // scrolling, and the walk ends when none of these is left or after 300 rounds.
    void Over(const std::string& place, const std::function<void()>& open, const std::function<GameObject*()>& find) {
        place_ = place;
        pressed_.clear();
        numbers_.clear();
        scrolled_.clear();
        // Paths of tabs that were queued once; they are not queued again, or two tabs that lead to
        // each other would keep the walk busy until the rounds run out.
        std::set<std::string> seen;
        std::vector<std::string> tabs;            // what has only shown other things, and its neighbours: they are looked at once more
        for (int steps = 0, closed = 0; steps < 300 && closed < 4; ++steps) {
            if (!SceneManager::Current()) Wait(2);    // one scene gives way to another
            if (!SceneManager::Current()) return;
            GameObject* screen = find();
            if (!screen) {
                // The first attempt just opens the screen. If it still isn't there, something may
                // be in front, so later attempts go back a step before opening. Four failed
                // attempts in a row end the walk; one success sets the count back to nothing.
                if (closed++) GoBack();
                open();
                Wait(1);
                continue;
            }
            closed = 0;
            // A screen that was opened anew may start at the top of its lists. They are moved back
            // to where the walk had come, and this is also what carries out the move that Scroll
            // has merely written down.
            for (auto& [path, progress] : scrolled_)
                if (const GameObject* list = GameObject::FindInScenes(path); list && std::abs(list->Need<ScrollView>().Progress() - progress) > 0.02f) list->Need<ScrollView>().SetProgress(progress), Wait(0.1);
            if (Button* next = Next(*screen)) {
                const std::string before = Words(*screen);
                // Held as Ref because the press may destroy the screen or the button's parent;
                // both are checked before they are used again.
                const Ref<GameObject> still(screen), row(next->Object().Parent());
                // What follows is for a press that struck no deal but changed the words on a
                // screen that still stands: such a button is taken for a tab.
                if (Press(*next, *screen) || !still || !row || !still->ActiveInHierarchy() || Words(*still) == before) continue;
                // The pressed tab is queued along with its siblings, for by now another one's page
                // may be showing. When the buttons in view are used up, each is opened again and
                // Next finds what is still untried there.
                for (const GameObject* tab : row->Children())
                    if (tab->Get<Button>() && seen.insert(tab->Path()).second) tabs.push_back(tab->Path());
            } else if (!tabs.empty()) {
                const GameObject* tab = GameObject::FindInScenes(tabs.back());
                tabs.pop_back();
                // Pressed directly, past Next and its count, because a tab may have had its two
                // presses already.
                if (tab) tab->Need<Button>().Press(), Wait(1);
            } else if (!Scroll(*screen)) {
                break;
            }
        }
        // Leaves the screen and what may lie over it, in at most three steps back, so that the
        // next walk doesn't start on top of it.
        for (int i = 0; i < 3 && find(); ++i) GoBack();
    }
    // Returns the first usable button that has had fewer than two presses, and counts the one it
    // returns. Back buttons are left out, and so are logging out and deleting the account, which
    // would end the walk.
    Button* Next(const GameObject& screen) {
        for (Button* button : screen.GetInChildren<Button>(false)) {
            static const std::regex ends("(退出登录|注销账号) ");
            if (button->back || !button->Usable() || std::regex_match(Words(button->Object()), ends)) continue;
            std::string what = button->Object().name + Words(Card(button->Object(), screen));
            // Digits go, so that a button whose price or stock changed by the purchase is still
            // known as the same one; otherwise "3 left" and "2 left" would each get two presses.
            // This must come before the sibling indices are added, which are digits themselves.
            std::erase_if(what, [](unsigned char c) { return std::isdigit(c); });
            // The position in the tree tells apart cards that look alike.
            for (const GameObject* node = &button->Object(); node != &screen; node = node->Parent()) what += " " + std::to_string(node->SiblingIndex());
            // Left at 1 or 2 for the button returned; Answer uses it to tell the purchase of one
            // from the purchase of many.
            times_ = ++pressed_[what];
            if (times_ <= 2) return button;
        }
        return nullptr;
    }
    // Notes the next position for the first list that isn't at its end, and leaves the moving to
    // the next round of Over. False means there is nothing further to see.
    bool Scroll(const GameObject& screen) {
        for (ScrollView* list : screen.GetInChildren<ScrollView>(false)) {
            if (!list->viewport || !list->content) continue;
            const Vec2 window = list->viewport->Size(), whole = list->content->Size();
            const float seen = list->horizontal ? window.x / whole.x : window.y / whole.y;
            float& progress = scrolled_[list->Object().Path()];
            if (seen >= 1 || progress >= 1) continue;
            // Moves on by seven tenths of the window, so neighbouring views overlap. With a window
            // of 400 and a content of 1000, seen is 0.4 and the step 0.28 / 0.6, about 0.47 of the
            // hidden 600, which is 280. The positions are then 0.47, 0.93 and 1.
            progress = std::min(1.0f, progress + 0.7f * seen / (1 - seen));
            return true;
        }
        return false;
    }

    // --- what stands on the screen ---

    static GameObject* Shown(const std::string& path) { return GameObject::FindInScenes(path); }
    // Puts a space after each text, the last one too. The patterns and the title compared
    // elsewhere in this class end in a space for that reason, and a button with two texts doesn't
    // match a single word.
    static std::string Words(const GameObject& root) {
        std::string all;
        for (const Text* text : root.GetInChildren<Text>(false)) all += text->GetText() + " ";
        return all;
    }
    // Keeps runs of digits as text: "x10" leaves "10", while "1,200" leaves "1" and "200". Press
    // looks for prices in the same plain form.
    void Read(const std::string& words) {
        static const std::regex number("\\d+");
        for (std::sregex_iterator found(words.begin(), words.end(), number), end; found != end; ++found) numbers_.insert(found->str());
    }
    // The part around a button that tells what it is for.
    static const GameObject& Card(const GameObject& button, const GameObject& screen) {
        // Climbs as long as the parent holds at most two buttons and is neither the screen nor a
        // scrolling list. In a row of ten goods with a button each it stops at the single good,
        // because the row already holds ten.
        const GameObject* card = &button;
        for (const GameObject* up = button.Parent(); up && up != &screen && !up->Get<ScrollView>() && up->GetInChildren<Button>(false).size() < 3; up = up->Parent()) card = up;
        return *card;
    }
    static std::vector<GameObject*> Windows() {   // the front ones first
        std::vector<GameObject*> windows;
        for (GameObject* canvas : ObjectTree::Canvases())
            for (GameObject* child : canvas->Children())
                if (child->ActiveInHierarchy()) windows.push_back(child);
        // Later children are drawn over earlier ones, so the reversed order has the foremost
        // window first.
        std::ranges::reverse(windows);
        return windows;
    }

    // What one press has led to. Answer and ReadRewards fill it round by round, and Press passes
    // judgement on it at the end.
    struct Heard {
        Goods told;                               // in the show of what the player gets
        bool money = false, leads = false;        // has been paid; to a screen of its own
        std::set<std::string> known;              // windows that stood there before
        std::map<std::string, int> agreed;        // how often a question got its yes
    };
    static void ReadRewards(Heard& heard) {
        Wait(1);
        // A preview shows what could be won, not what was; its cards are not counted, but the
        // window is closed all the same.
        const bool isPreview = Words(*Shown("CommonShowRwdMenu/Content/RwdTip/BG/Title")) == "奖励一览 ";
        for (const GameObject* card : Shown("CommonShowRwdMenu/Content/RwdTip/ScrollView/Viewport/Content")->Children()) {
            if (isPreview || !card->ActiveInHierarchy()) continue;
            int count = 1;
            std::string name;
            // A text such as "x50" gives the count, another text the name. A card without a count
            // stands for one.
            for (const Text* text : card->GetInChildren<Text>(false)) text->GetText().starts_with("x") ? void(count = std::stoi(text->GetText().substr(1))) : void(name = text->GetText());
            // Adds up, since the same thing may lie on several cards or in several shows.
            heard.told[name] += count;
        }
        while (const GameObject* close = Shown("CommonShowRwdMenu/CloseBtn")) close->Need<Button>().Press(), Wait(0.3);
    }
    // Finds the button that agrees, by its object name or by words that match as a whole. If the
    // window has none, the button of the payment choice is taken when that menu stands; null means
    // there is no way to agree.
    static Button* Yes(const GameObject& window) {
        static const std::regex yes("(确定|确认|购买|兑换|领取|全部领取|邀请|升级|开始|出发|打开|收下|知道啦) ");
        static constexpr const char* unnamed[] = {"BtnDone", "Btn_buy", "BuyDoneBtn", "Confirm"};
        for (Button* button : window.GetInChildren<Button>(false))
            if (std::ranges::find(unnamed, button->Object().name) != std::end(unnamed) || std::regex_match(Words(button->Object()), yes)) return button;
        const GameObject* wallet = Shown("CommonSelectPayTypeMenu/Board/Btn_WX/BG");
        return wallet ? wallet->Get<Button>() : nullptr;
    }
    // False when nothing new stands there.
    bool Answer(Heard& heard) {
        // The show of rewards comes first and the payment card second, ahead of the other windows:
        // both need their own handling, and the general way below would not note the rewards or
        // the payment.
        if (Shown("CommonShowRwdMenu/CloseBtn")) return ReadRewards(heard), true;
        if (const GameObject* pay = Shown("Phone/PayCard/Card/Pay")) return pay->Need<Button>().Press(), heard.money = true;
        for (const GameObject* window : Windows()) {
            // The shop keeps its question inside its own window. That window may have been known
            // before the press, so the question is looked for separately and counts as new
            // whenever it is active.
            const GameObject* asks = window->name == "NewStoreMenu" ? window->Find("BuyItemMenu") : nullptr;
            if (asks && !asks->ActiveInHierarchy()) asks = nullptr;
            if (!asks && (heard.known.contains(window->name) || window->name == "CommonLineTip" || window->name == "TapEffect")) continue;
            if (!asks) asks = window;
            // On a button's second press the amount goes to the maximum. It is set before the
            // words are read, so that a price that follows the slider is noted for the full
            // amount.
            if (GameObject* count = Shown("CommonBuyItem/Content/Multi/Slider"); count && times_ == 2) count->Need<Slider>().Set(count->Need<Slider>().maximum);
            Read(Words(*asks));
            if (const UIBase* menu = asks->Get<UIBase>()) heard.leads |= menu->UIType == UIBase::Type::MainPanel;
            Button* yes = Yes(*asks);
            // Goes back instead of agreeing when there is no usable yes, when the question speaks
            // of going out, or when the same words have already had two yeses. The last keeps a
            // question that returns after each yes from going on for ever. Going back counts as an
            // answer too, so listening continues.
            if (!yes || !yes->Usable() || Words(*asks).find("出门") != std::string::npos || ++heard.agreed[Words(*asks)] > 2) return App::onBack(), true;
            yes->Press();
            return true;
        }
        return false;
    }

    // --- what the player has ---

    static std::string Name(RewardType type, const std::string& id, int count = 1) { return RewardItem(type, id, count).GetLook().name; }
    // Turns the pages into counts under the names that windows show, because a show of rewards can
    // be compared by name alone. Item ids that share a name add up.
    static Goods Bag(const Json& pages) {
        // Records start with their id: "1_5#300" cut at '#' gives "1_5".
        const auto id = [](const Json& record, char end) { return record.str().substr(0, record.str().find(end)); };
        Goods bag;
        for (const char* money : {"2_1", "2_2", "2_3"}) bag[Name(RewardType::Item, money)] = Owned(pages, money);
        for (const Json& item : pages["1"]["itemPlayerData"]) bag[Name(RewardType::Item, id(item, '#'))] += Owned(pages, id(item, '#'));
        for (const Json& recipe : pages["1"]["kitchenPlayerData"]["itemData"]) ++bag[Name(RewardType::CookBook, id(recipe, '#'))];
        // A cat and its pieces share one reward type. The count passed here is 0 for the cat and 1
        // for pieces, which is what lets their names differ.
        for (const Json& cat : pages["2"]["catPlayerData"]) ++bag[Name(RewardType::CatPiece, id(cat, '#'), 0)];
        // "12_30" means 30 pieces of cat 12.
        for (const Json& pieces : pages["2"]["currentMeetCatData"]) bag[Name(RewardType::CatPiece, id(pieces, '_'))] = std::stoi(pieces.str().substr(pieces.str().find('_') + 1));
        for (const Json& skin : pages["skins"]["outside"]) ++bag[Name(RewardType::HotelOutSide, skin.str())];
        for (const Json& skin : pages["skins"]["building"]) ++bag[Name(RewardType::HotelBuilding, skin.str())];
        return bag;
    }
    // Now minus before: 5 that became 3 gives -2, and what has vanished altogether counts as
    // negative. Zeros are dropped, so an empty result means that nothing in the bag has changed.
    static Goods Difference(const Json& was, const Json& is) {
        Goods change = Bag(is);
        for (const auto& [name, count] : Bag(was)) change[name] -= count;
        std::erase_if(change, [](const auto& entry) { return entry.second == 0; });
        return change;
    }
    static std::string List(const Goods& goods) {
        std::string text;
        for (const auto& [name, count] : goods) text += (text.empty() ? "" : ", ") + std::to_string(count) + " " + name;
        return text.empty() ? "nothing" : text;
    }
    // Whether anything else has come of it: a room, a vote, a tale, a game that goes on. Not what is only counted.
    static bool HasBegun(const Json& was, const Json& is, const std::string& path = "") {
        // Searched in the path at every level, so a match cuts off the whole part below it. A new
        // "/4/battlePassPlayerData/score" is passed over, while a new level beside it counts.
        static const std::regex counted("playTime|Count|[tT]aken|barter/|achievement|fame|customerPlayerData|accruing|conversionDatas|exchangeActivityIds|hotelEventPD|/rank|TaskData|texts/|"
                                        "itemPlayerData|currencyPlayerData|/score");
        if (was == is || std::regex_search(path, counted)) return false;
        if (!was.isObject() || !is.isObject()) return true;
        // Goes through the members there are now; one that has merely disappeared is not noticed.
        return std::ranges::any_of(is.members(), [&](const auto& part) { return HasBegun(was[part.key], part.value, path + "/" + part.key); });
    }

    // --- a press ---

    Json Account() const { return (*server_.Account(KbeConfigConst::playerID))["pages"]; }
    // Returns true when the press was a deal: the bag changed, money was paid or rewards were
    // shown. Whatever else it did, such as opening a page, gives false and is left to Over.
    bool Press(Button& button, const GameObject& screen) {
        Heard heard;
        Read(Words(screen));
        for (const GameObject* window : Windows()) heard.known.insert(window->name);
        // Put together before the press, which may destroy the button or change its words.
        const std::string what = place_ + ", " + button.Object().name + " [" + Words(Card(button.Object(), screen)) + "] ";
        const Json was = Account();
        const auto listen = [&](int patience) {   // in rounds of 0.6 seconds
            // Ends after as many quiet rounds in a row as patience says, or after 30 rounds in
            // all; a round with an answer starts the quiet count again.
            for (int quiet = 0, rounds = 0; quiet < patience && rounds < 30; ++rounds) {
                Wait(0.6);
                quiet = Answer(heard) ? 0 : quiet + 1;
            }
        };
        button.Press();
        listen(2);
        Goods change = Difference(was, Account());
        if (change.empty() && !heard.money && heard.told.empty()) return false;
        // Looks at change by reference, so the call near the end judges the final difference and
        // not the first one.
        const auto gains = [&] { return std::ranges::any_of(change, [](const auto& one) { return one.second > 0; }); };
        // Something was paid and nothing has come yet, so up to 25 quiet rounds, 15 seconds, are
        // granted for a prize that arrives late.
        if (heard.told.empty() && (heard.money || !gains())) listen(25);  // a wheel turns, a balloon bursts
        ++deals;

        const Json is = Account();
        // Taken again, since the longer wait may have brought more.
        change = Difference(was, is);
        // The account must have gained at least what was shown: a show of 5 passes with a gain of
        // 8 and is a fault with a gain of 3.
        for (const auto& [name, count] : heard.told)
            if (!change.contains(name) || change.at(name) < count) faults.push_back(what + "tells of " + std::to_string(count) + " " + name + ", and brings " + List(change));
        for (const char* money : {"2_1", "2_2", "2_3"}) {
            const auto price = change.find(Name(RewardType::Item, money));
            if (price == change.end() || price->second >= 0) continue;
            // The price is the net loss: if 60 are gone, "60" must have stood on this screen or in
            // a question.
            if (const std::string number = std::to_string(-price->second); !numbers_.contains(number)) faults.push_back(what + "takes " + number + " " + price->first + ", and never said so");
        }
        // A loss without gain is accepted if the press led to a main panel or set something going
        // elsewhere in the account.
        if (!gains() && !heard.leads && !HasBegun(was, is)) faults.push_back(what + "takes " + (heard.money ? "money" : List(change)) + ", and brings nothing");
        return true;
    }

    GameServer& server_;
    std::string place_;
    int times_ = 0;                               // the button has been pressed, with this one
    // By the key that Next builds from name, words without digits and position.
    std::map<std::string, int> pressed_;
    // By the path of the list, how far it should be scrolled, from 0 to 1.
    std::map<std::string, float> scrolled_;
    std::set<std::string> numbers_;               // that have stood on this screen, or in a question
};
