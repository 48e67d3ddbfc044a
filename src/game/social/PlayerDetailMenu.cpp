/*
 * Shows a player's card and lets the player act on it. Entering hides the card's parts and asks
 * the server; the reply is kept in friendDataRef, and ShowAll draws from that copy. Liking,
 * adding, severing and choosing cats send a request first, and its callback changes the copy and
 * redraws the parts concerned without another query. The buttons follow from the flags in the
 * copy, so a flag has to change before ShowButtons runs. Visiting closes the card and opens a
 * garden, or turns the open one to this player.
 */
#include "game/social/PlayerDetailMenu.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "game/building/RoomResLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenMenu.h"
#include "game/items/AdvBonusLoader.h"
#include "game/social/PlayerHead.h"
#include "game/social/SocialPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr const char *info = "Content/Left/Info/", *center = "Content/Center", *gardenMenu = "Garden/GardenMenu";
// Spots for cats on the card. It has to agree with the nodes 1 to 5 under Pic/Cats and with the
// size of catInRoom.
constexpr std::size_t places = 5;

struct Look {
    const char* skin;
    Color text, quiet;
};
// The style is the index, so the rows must stand in the order of the enum. Nothing is checked
// here: whoever casts a number to Style clamps it to 0..2 first.
const Look& LookOf(PlayerDetailMenu::Style style) {
    static const Look looks[] = {{"normal", Color::Hex(0x5b3a29), Color::Hex(0x7d5a42)}, {"month", Color::Hex(0x383d74), Color::Hex(0x50568f)}, {"year", Color::Hex(0x6b3a10), Color::Hex(0x85511c)}};
    return looks[static_cast<std::size_t>(style)];
}
}  // namespace

void PlayerDetailMenu::InitData() {
    const auto tap = [this](const char* button, void (PlayerDetailMenu::*action)()) { OnTap(button, [this, action] { (this->*action)(); }); };
    tap("Content/Left/Info/Buttons/Like", &PlayerDetailMenu::DoLike);
    tap("Content/Left/Info/Buttons/Sever", &PlayerDetailMenu::DoSever);
    tap("Content/Center/VisitGardenBtn", &PlayerDetailMenu::VisitGarden);
    tap("Content/Center/SetIdleCatBtn", &PlayerDetailMenu::ChooseCats);
    OnTap("Content/Left/Info/Buttons/Add", [this] {
        Data<SocialPlayerData>().Req_SendFrdReq(currUserId, {Showing(), [this] {
            friendDataRef.isSendFriendReq = true;
            // The reply carries nothing to this callback, so friendship is looked up in the local
            // friend list.
            friendDataRef.isFrd = Data<SocialPlayerData>().friends.GetData_ById(currUserId) != nullptr;  // who had asked already is one now
            ShowButtons();
        }});
    });
}

void PlayerDetailMenu::DoOnEntering(const Args& args) {
    // No arguments mean the own card, but a first argument that can't be read as a number gives id
    // 0, not the own id.
    currUserId = args.empty() ? Data<GamePlayerData>().GetPlayerID_Int() : Arg<int>(args, 0).value_or(0);
    // Clamped because LookOf uses it as an index: 7 becomes 2, the year card, and a missing style
    // stays normal.
    previewForSubscribe = args.size() > 1 ? static_cast<Style>(std::clamp(Arg<int>(args, 1).value_or(0), 0, 2)) : Style::normal;
    for (const char* part : {"Content/Left/Info", center, "Content/Right/Grade"}) Need(part).SetActive(false);  // of whoever was here before
    // With Friendship the gift flags are not read and stay false. If the query fails the menu
    // closes, as there is no card to show.
    Data<SocialPlayerData>().Req_Query(currUserId, {Showing(), [this](const Json& reply) {
        friendDataRef = FriendDataRef(reply["userData"], FriendFlags::Friendship);
        ShowAll();
    }}, {Showing(), [this] { DoExit(); }});
}
bool PlayerDetailMenu::IsOwn() const { return currUserId == Data<GamePlayerData>().GetPlayerID_Int(); }

void PlayerDetailMenu::ShowAll() {
    for (const char* part : {"Content/Left/Info", center, "Content/Right/Grade"}) Need(part).SetActive(true);
    const PlayerDetailInfo& detail = friendDataRef.playerDetailInfo;
    const bool preview = previewForSubscribe != Style::normal;
    // A preview goes before the card state in the record. That number comes from the server and is
    // clamped too, so a state of 3 would look like the year card.
    SetStyle(preview ? previewForSubscribe : static_cast<Style>(std::clamp(detail.monthCardState, 0, 2)));
    Need<PlayerHead>(std::string(info) + "Head").InitView(friendDataRef.avatar, preview ? Const::ItemId_SubscribeAvaterFrame : friendDataRef.avatarFrame);
    // Both previews lend their avatar frame, but the title comes with the year card alone; a month
    // preview keeps the player's own title.
    ShowPlayerTitle(Need(std::string(info) + "Title"), previewForSubscribe == Style::yearCard ? Const::ItemId_SubscribeTitle : friendDataRef.userTitle);
    ShowTexts();
    ShowButtons();
    Need<RoomResLoader>("Content/Center/Pic/Furns").SetRoomPart(std::vector<std::string>(detail.decoPart.begin(), detail.decoPart.end()));
    ShowCats();
}

void PlayerDetailMenu::SetStyle(Style style) {
    const Look& look = LookOf(style);
    for (const char* figure : {"Content/Left/NameCardEf", "Content/Center/CardEf"}) {
        // Skin first, then Rebuild, then Play: the same order as for the glow in ShowCats.
        auto& background = Need<SkeletonGraphic>(figure);
        background.startSkin = look.skin;
        background.Rebuild();
        background.Play(0, "Idle", true);
    }
    // Texts inside a button keep their colour. Among the others the object's name decides: one
    // called "Node" gets the quiet colour, so renaming it changes its look.
    for (Text* text : Need("Content/Left/Info").GetInChildren<Text>())
        if (!text->Object().GetInParents<Button>()) text->color = text->Object().name == "Node" ? look.quiet : look.text;
}

void PlayerDetailMenu::ShowTexts() {
    const PlayerDetailInfo& detail = friendDataRef.playerDetailInfo;
    const auto say = [this](const char* part, const std::string& text) { Need<Text>(std::string(info) + part).SetText(text); };
    say("Heart/Count", std::to_string(friendDataRef.likeCount));
    say("Name", friendDataRef.userName.empty() ? "无名店长" : friendDataRef.userName);
    say("HotelName", friendDataRef.hotelName + " 旅馆");
    say("HotelLevelRow/HotelLevel", std::to_string(friendDataRef.hotelLevel) + "级");
    say("IdRow/Id", std::to_string(friendDataRef.userId));
    say("ServerRow/Server", GamePlayerData::GetShortServerName(0));
    say("DayRow/Day", std::to_string(detail.dayCount) + "天" + DateUtils::GetLastLoginTime_Day_Desc_1(friendDataRef.lastLoginTime));
    say("GameLevelRow/GameLevel", "主线 " + detail.mainCollectGame);
    Need<Text>("Content/Right/Grade/Count").SetText(MyStringUtil::MoneyToText(detail.grade));

    const auto& items = Table<AdvBonusLoader>();
    // Paired by index with PlayerDetailInfo::count, so the order must be that of the server's
    // counts, and the table needs a row for each of them: the loop below runs to count's size, not
    // to this one's.
    const std::pair<const char*, int> totals[] = {{"Furniture", items.GetCount(ItemType::Furniture)}, {"Cat", Table<CatsInfoLoader>().GetAllCatDataCount()},
                                                  {"Event", Table<ChestEventLoader>().GetCount()}, {"Avatar", items.GetCount(ItemType::Avatar)},
                                                  {"AvatarFrame", items.GetCount(ItemType::AvatarFrame)}, {"Title", items.GetCount(ItemType::PlayerTitle)}};
    for (std::size_t i = 0; i < detail.count.size(); ++i) {
        // The name serves twice in the path: "Cat" leads to Collect/CatCell/Cat, which then reads
        // "12/80" for 12 cats out of 80.
        const std::string part = totals[i].first;
        Need<Text>("Content/Center/Collect/" + part + "Cell/" + part).SetText(std::to_string(detail.count[i]) + "/" + std::to_string(totals[i].second));
    }
}

// On another's card one of Like and Liked shows, and one of Add, Sent and Sever. Friendship
// outweighs a sent request: with both flags set it is Sever. On the own card all five are hidden.
void PlayerDetailMenu::ShowButtons() {
    const bool own = IsOwn(), asked = friendDataRef.isSendFriendReq, friends = friendDataRef.isFrd;
    const std::pair<const char*, bool> shown[] = {{"Like", !own && !friendDataRef.isSendLike}, {"Liked", !own && friendDataRef.isSendLike}, {"Add", !own && !friends && !asked},
                                                  {"Sent", !own && !friends && asked}, {"Sever", !own && friends}};
    for (const auto& [button, show] : shown) Need(std::string(info) + "Buttons/" + button).SetActive(show);
    Need("Content/Center/VisitGardenBtn").SetActive(!own);
    Need("Content/Center/SetIdleCatBtn").SetActive(own);
}

// Cats whose ids are in changed cheer once; without the argument all of them just idle.
void PlayerDetailMenu::ShowCats(const std::vector<int>& changed) {
    for (std::size_t place = 0; place < places; ++place) {
        const int catId = friendDataRef.playerDetailInfo.CatAt(place);
        // Places count from 0, the nodes from 1: place 0 is Cats/1. An empty place has id 0, and
        // its spot is hidden and left untouched.
        GameObject& spot = Need("Content/Center/Pic/Cats/" + std::to_string(place + 1));
        spot.SetActive(catId > 0);
        if (catId < 1) continue;
        auto& cat = spot.Need<SkeletonGraphic>("Cat");
        CommonUtils::SetCatSpine(cat, catId, false);
        // The own cats wear what PlayerCatsData says now; another player's clothes are known only
        // from his record.
        Data<PlayerCatsData>().CatDress(cat, catId, IsOwn() ? Data<PlayerCatsData>().GetCatSkin(catId) : friendDataRef.playerDetailInfo.DressAt(place));
        const bool cheers = std::find(changed.begin(), changed.end(), catId) != changed.end();
        cat.Play(0, cheers ? "Success" : "Idle_1", !cheers);
        // Success is played without looping, so the idle has to be queued behind it or the cat
        // would have nothing to go on with.
        if (cheers) cat.Queue(0, "Idle_1", true);
        auto& glow = spot.Need<SkeletonGraphic>("Glow");
        glow.startSkin = std::to_string(Random::Range(1, 4));
        glow.Rebuild();
        glow.Play(0, "Idle", true);
    }
}

void PlayerDetailMenu::DoLike() {
    // Used for both outcomes: the button turns to Liked either way, but only success raises the
    // count, so 12 becomes 13 or stays 12. The callbacks take a copy of this lambda, since DoLike
    // has returned by the time they run.
    const auto liked = [this](int more) {
        friendDataRef.isSendLike = true;
        friendDataRef.likeCount += more;
        ShowTexts();
        ShowButtons();
    };
    Data<SocialPlayerData>().Req_SendLike(currUserId, {Showing(), [liked] { liked(1); }}, {Showing(), [liked] { liked(0); }});
}
void PlayerDetailMenu::DoSever() {
    // The request is sent from the question's callback, not when Sever is tapped. Once it succeeds
    // both flags are cleared; with isSendFriendReq left set, ShowButtons would offer Sent instead
    // of Add.
    BaseCommonMSGType question(Showing(), [this] {
        Data<SocialPlayerData>().Req_Sever(currUserId, {Showing(), [this] {
            friendDataRef.isFrd = friendDataRef.isSendFriendReq = false;
            ShowButtons();
        }});
    });
    question.useCatHead = false;
    SceneManager::ShowCommonMSGBox("确认要删除好友吗？", "温馨提示：删除好友后需要重新发送邀请，并等待对方通过后才能重新成为好友哦~", question);
}

// From within a garden it is that one which changes.
void PlayerDetailMenu::VisitGarden() {
    if (storyHooks.isLocked(gardenMenu)) return SceneManager::ShowCommonLineTip("使用花园拜访功能需要先解锁花园！");
    SceneManager& scene = SceneManager::GetInstance();
    const std::string id = std::to_string(currUserId);
    const Args visit{static_cast<int>(GardenMenu::EnterType::visit), id, friendDataRef.userName};
    // Null unless a garden is active and its menu exists; the checks on Instance() come first so
    // that a missing garden is never dereferenced. The result decides between pushing a new menu
    // and refreshing the open one.
    auto* open = Garden::Instance() && Garden::Instance()->Object().ActiveInHierarchy() ? dynamic_cast<GardenMenu*>(scene.GetUIBaseWithoutCreate(gardenMenu)) : nullptr;
    // Asked before the exit below, so that the card stays open when there is nowhere to go.
    if (open && open->OwnerId() == id) return SceneManager::ShowCommonLineTip("当前花园已经是该玩家的花园了！");
    ExitWithoutAnim();
    if (!open) return void(scene.PushUIPanel(gardenMenu, visit));
    // The board holds the messages of one owner, so it must not stay up over another player's
    // garden.
    if (scene.CheckUIBase(UIConstant::UI_Menu_LeavingMessage)) scene.PopUIPanelWithName(UIConstant::UI_Menu_LeavingMessage);
    open->RefreshGarden(visit);
}

// --- the cats on the own card ---

void PlayerDetailMenu::ChooseCats() {
    // Five zeros unless cats were chosen before. The check for an empty list matters: CatAt would
    // fall back to the cats of the room, and these would appear as already chosen.
    std::vector<int> now(places);
    if (const PlayerDetailInfo& detail = friendDataRef.playerDetailInfo; !detail.showingCatList.empty())
        for (std::size_t place = 0; place < places; ++place) now[place] = detail.CatAt(place);
    // Saved before the signal is raised, so that listeners such as IdleCatDot, which check again
    // at once, find it in place.
    PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_ShowingIdleCat, 1);
    Data<SocialPlayerData>().onChanged.Raise();
    const OwnedCall<std::vector<int>> chosen(Showing(), [this](const std::vector<int>& cats) { OnCatsChosen(cats); });
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat, {PickCatSrcType::MenuType_PlayerDetailCats, -1, static_cast<int>(places), 0, now, std::string("10"), chosen});
}
void PlayerDetailMenu::OnCatsChosen(const std::vector<int>& cats) {
    // The list is captured by value, because the caller's may be gone when the reply comes.
    Data<PlayerCatsData>().Req_SetIdleCat(cats, Showing(), [this, cats](const Json&) {
        std::vector<std::string>& shown = friendDataRef.playerDetailInfo.showingCatList;
        std::vector<int> changed;
        // Compared with the old list, so this must run before it is cleared. From 8, 3, 0, 0, 0 to
        // 8, 5, 0, 0, 0 only 5 has changed. With no earlier choice all chosen cats count, even
        // those that stood there from the room.
        for (std::size_t place = 0; place < cats.size(); ++place)
            if (cats[place] > 0 && (shown.empty() || friendDataRef.playerDetailInfo.CatAt(place) != cats[place])) changed.push_back(cats[place]);
        shown.clear();
        // Empty places get an entry too, since CatAt and DressAt find a cat by its position in
        // this list.
        for (const int cat : cats) shown.push_back(Data<PlayerCatsData>().ShowingCatStr(cat));
        ShowCats(changed);
    });
}
