/*
 * Runs the screen that shows a member the hall and anyone else a list of guilds to join. Taps open
 * panels or send requests through GuildPlayerData; the answers change the shared guild state, and
 * events then call redraws that read it afresh. LoadViewData picks the view and starts the member
 * list, from which LoadCat deals the cats. InitData has to run first, since it measures where the
 * board rests before DoEnteringAnimation moves it.
 */
#include "game/guild/GuildMenu.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "game/cats/CatSpine.h"
#include "game/guild/GuildBars.h"
#include "game/guild/GuildChatMenu.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemBagMenu.h"
#include "game/messages/MessageManager.h"
#include "game/social/PlayerHead.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *inside = "Content_Guild", *outside = "Content_Recommended", *board = "Content_Guild/Board/Content", *cats = "Content_Guild/Cats";
// GuildPlayerData.cpp spells this key for itself, and the two must stay alike: CheckRedData raises
// a red dot for a player without a guild as long as the key is missing.
constexpr const char* checkedMenu = "CheckedGuildMenu";
constexpr int membersTab = 0, settingsTab = 2;           // tabs of the guild's card

GuildPlayerData& Mine() { return Data<GuildPlayerData>(); }
const GuildState& Guild() { return Mine().guildState; }
std::string Of(int count, int most) { return std::to_string(count) + "/" + std::to_string(most); }
}  // namespace

void GuildMenu::InitData() {
    const auto opens = [this](const std::string& button, const char* menu, const Args& args = {}) {
        OnTap(button, [menu, args] { SceneManager::GetInstance().PushUIPanel(menu, args); });
    };
    const std::string on = board;
    opens(on + "/Edit", UIConstant::UI_Menu_GuildInfo, {0, settingsTab});
    opens(on + "/Member", UIConstant::UI_Menu_GuildInfo, {0, membersTab});
    opens(on + "/GoInfo", UIConstant::UI_Menu_GuildInfo, {0, membersTab});
    opens(on + "/Shop", UIConstant::UI_Menu_GuildShop);
    opens(on + "/Rank", UIConstant::UI_Menu_GuildRank);
    opens(std::string(outside) + "/Rank", UIConstant::UI_Menu_GuildRank);
    opens(std::string(outside) + "/Search", UIConstant::UI_Menu_GuildSearch);
    opens(std::string(outside) + "/Create", UIConstant::UI_Menu_GuildCreate);
    OnTap(on + "/Contribute", [this] { Contribute(); });
    // Nothing to do here on success: QuickJoin_Guild asks for the guild info itself, and the event
    // that follows redraws the hall.
    OnTap(std::string(outside) + "/QuickJoin", [this] { Mine().QuickJoin_Guild({Showing(), [work = Work()](const Json&) {}}); });
    OnTap(std::string(outside) + "/Refresh", [this] { Mine().Refresh_RecommendGuild({Showing(), [this, work = Work()](const Json&) { FillRecommendedList(); }}); });
    Need<Button>("Content_Guild/Board/ShowBoard").OnClick(this, [this] {
        // A tap during a slide is dropped, or a second slide would run against the first.
        if (sliding_.Busy()) return;
        if (isInforBoardShow_) SetInfoBoardHide();
        else SetInfoBoardShow();
    });
    // The layout's own place is the open one, so it must be read before a slide moves the board.
    // Shown at 0 with a content 600 wide, the board hides at -620.
    boardShown_ = Need("Content_Guild/Board").AnchoredPosition().x;
    boardHidden_ = boardShown_ - Need(board).Size().x - 20;
    Need<GuildChatMenu>("Content_Guild/Chat").InitData();
}

void GuildMenu::DoOnEntering(const Args&) {
    for (const char* view : {inside, outside}) CommonUtils::SetCanvasShow(Need(view), false);
    ShowBubble(nullptr);
    Need<GuildChatMenu>("Content_Guild/Chat").DoOnEnter();
    // Event number and message are dropped, since each redraw reads the current state for itself.
    const auto hear = [this](int event, void (GuildMenu::*redraw)()) {
        QEventSystem::GetInstance().Register(event, Showing(), [this, redraw](int, const Json&) { (this->*redraw)(); });
    };
    hear(ClientMessageConst::OnGuildInfoLoaded, &GuildMenu::LoadViewData);
    hear(ClientMessageConst::OnRecommendedGuildLoaded, &GuildMenu::LoadViewData);
    hear(ClientMessageConst::OnGuildInfoModefied, &GuildMenu::SetView_Info);
    hear(ClientMessageConst::OnGuildApplicationChanged, &GuildMenu::SetView_Info);
    hear(ClientMessageConst::OnGuildApplyNewMember, &GuildMenu::SetView_Info);
    hear(ClientMessageConst::OnGuildContribution, &GuildMenu::SetExp);
    hear(ClientMessageConst::Key_5398_On_BeModify_Position, &GuildMenu::CheckPos);
    hear(ClientMessageConst::GameMessage_RD, &GuildMenu::SetRD);
    SetRD();
}

// The player sees the hall when the server has told which one.
void GuildMenu::DoEnteringAnimation(std::function<void()> onComplete) {
    Need("Content_Guild/Board").SetAnchoredPosition({boardHidden_, Need("Content_Guild/Board").AnchoredPosition().y});
    Need(board).SetActive(false);  // beside a notch, a piece of it would look out
    isInforBoardShow_ = false;
    // onComplete runs on success and on refusal alike, or the entering would never finish. After a
    // refusal the board stays closed and the key unsaved.
    Mine().Req_GuildInfo({Showing(), [this, onComplete](const Json&) {
        onComplete();
        SetInfoBoardShow();
        if (PlayerPrefabsUtil::HasPlayerDataKey(checkedMenu)) return;
        MessageManager::GetInstance().RemoveRedDotMessageKey(RD_28("0"));
        PlayerPrefabsUtil::SavePlayerDataInt(checkedMenu, 1);
    }}, {Showing(), [onComplete](const Json&) { onComplete(); }}, true);
}

// Whom the player has let in meanwhile has come into the hall, and who was sent away has left it.
void GuildMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    if (!Guild().IsJoin()) return;
    auto& members = Mine()._spm_GridleMember;
    members.onFilled.Set(Showing(), [this] { LoadCat(); });
    members.Reach(members.DataCount() - 1);
    LoadCat();
}

void GuildMenu::LoadViewData() {
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_28("2"));  // the answer is seen
    const bool isIn = Guild().IsJoin();
    CommonUtils::SetCanvasShow(Need(inside), isIn);
    CommonUtils::SetCanvasShow(Need(outside), !isIn);
    if (!isIn) {
        // Forgets the last deal, so that LoadCat deals afresh on joining a guild even if its
        // members look the same.
        dealt_.clear();
        Need<GuildChatMenu>("Content_Guild/Chat").DoOnEnter();
        return FillRecommendedList();
    }
    SetView_Info();
    SetExp();
    CheckPos();
    Need<GuildChatMenu>("Content_Guild/Chat").ShowOnline();
    Mine()._spm_GridleMember.LoadFirstPage(Showing(), [this] { LoadCat(); });
}

void GuildMenu::SetView_Info() {
    GameObject& content = Need(board);
    content.Need<Text>("Name").SetText(Guild().guildName);
    content.Need<Text>("Introduction").SetText(Guild().introduction);
    content.Need<Image>("Icon").SetSprite(ResManager::GetSprite_GuildIcon(Guild().icon));
    content.Need<Text>("MemberCount").SetText(Of(Guild().memberCount, Table<GuildLoader>().GetConst().maxMember));
}

void GuildMenu::SetExp() {
    GameObject& content = Need(board);
    const auto& rules = Table<GuildLoader>();
    // next is -1 at the last level, and the bar is then full. Otherwise the bar sets all points
    // against the next level's total, not just those gained since the last level: 150 of 200 fills
    // 0.75.
    const int exp = Guild().exp, next = rules.GetExpReq_Next(exp);
    content.Need<Text>("Level").SetText(std::to_string(rules.GetLevel(exp)));
    content.Need<Text>("Exp/Text").SetText(next > 0 ? std::to_string(exp) + " / " + std::to_string(next) : "公会等级已满");
    content.Need<Image>("Exp/Value").fillAmount = next > 0 ? static_cast<float>(exp) / static_cast<float>(next) : 1;
    content.Need<Text>("Contribute/Score").SetText(Of(Guild().todayContribution, rules.GetConst().contributeLimit));
}

void GuildMenu::SetRD() { Need(std::string(board) + "/Contribute/RD").SetActive(MessageManager::GetInstance().CheckRedDotMessageKey(RD_28("1"))); }

void GuildMenu::CheckPos() { Need(std::string(board) + "/Edit").SetActive(Guild().IsPresident()); }

void GuildMenu::FillRecommendedList() {
    const auto& guilds = Mine().recommentedGuildInfos;
    Need(std::string(outside) + "/Empty").SetActive(guilds.empty());
    Need<LoopScroll>(std::string(outside) + "/List").Show(static_cast<int>(guilds.size()), Showing(), [this](GameObject& row, int index) {
        // A row may be drawn after the list has been replaced by a shorter one, so the list is
        // read anew and the index checked: row 7 of a former ten is skipped when four remain.
        const auto& all = Mine().recommentedGuildInfos;
        if (index < static_cast<int>(all.size())) GuildBars::ShowGuild(row, all[index], Showing());
    });
}

// --- the board ---

void GuildMenu::SetInfoBoardShow() {
    isInforBoardShow_ = true;
    // The content must be on before the slide to be seen, but takes taps only at its end. The end
    // handler keeps hold, so sliding_ stays busy until that handler is gone.
    Need(board).SetActive(true);
    Need("Content_Guild/Board/ShowBoard/Arrow").SetLocalScale({-1, 1});
    CommonAnimation::DoShowMoveX(Need("Content_Guild/Board"), boardShown_, {Showing(), [this, hold = sliding_.Take()] { CommonUtils::SetCanvasInteract(Need(board), true); }});
}
void GuildMenu::SetInfoBoardHide() {
    isInforBoardShow_ = false;
    Need("Content_Guild/Board/ShowBoard/Arrow").SetLocalScale({1, 1});
    // The reverse order: taps off first, content off last, as it is still in sight while it
    // slides.
    CommonUtils::SetCanvasInteract(Need(board), false);
    CommonAnimation::DoHideMoveX(Need("Content_Guild/Board"), boardHidden_, false, {Showing(), [this, hold = sliding_.Take()] { Need(board).SetActive(false); }});
}

void GuildMenu::Contribute() {
    Mine().CheckRemoveRD_Contribution();
    if (Guild().todayContribution >= Table<GuildLoader>().GetConst().contributeLimit) return SceneManager::ShowCommonLineTip("今日奉纳点数已达上限");
    const OwnedCall<std::string> offer(Showing(), [this](const std::string& itemId) { Mine().Req_Contribution(itemId, {Showing(), [work = Work()](const Json&) {}}); });
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ItemBag, {ItemBagMenu::EnterType::GuildContributePool, offer});
}

// --- the cats ---

void GuildMenu::LoadCat() {
    auto members = Mine()._spm_GridleMember.GetAll();
    std::erase_if(members, [](const auto& member) { return member->avatar.empty(); });  // not told yet
    std::set<std::string> now;
    // Holds just what a cat and its bubble show, so a change of position, say, deals nothing anew.
    // Being a set, it ignores the order of the list.
    for (const auto& member : members) now.insert(std::to_string(member->userId) + "#" + member->avatar + "#" + member->title + "#" + member->HotelName());
    if (now == dealt_) return;
    dealt_ = now;
    ShowBubble(nullptr);
    for (GameObject* slot : Need(std::string(cats) + "/CatList").Children()) {
        slot->SetActive(!members.empty());
        if (members.empty()) continue;
        // Drawn without putting back, so no member lies in two places; with three members and five
        // places the last two are hidden. Range has to leave out its upper bound, as that would
        // point past the end.
        const auto drawn = members.begin() + Random::Range(0, static_cast<int>(members.size()));
        SetCat(*slot, **drawn);
        members.erase(drawn);
    }
}

void GuildMenu::SetCat(GameObject& slot, const GuildMemberData& member) {
    constexpr const char* doing[] = {"Idle_1", "Idle_2", "Idle_3", "Eat_1", "Eat_2", "Lie"};
    const auto& catalogue = Table<AdvBonusLoader>();
    const auto* avatar = dynamic_cast<const AvatarItem*>(catalogue.Find(member.avatar));
    // An id that is unknown or belongs to something other than an avatar gets the default one,
    // which must be in the table because avatar is used unchecked from here on.
    if (!avatar) avatar = catalogue.GetItem<AvatarItem>(Const::ItemId_DefaultAvater);
    SkeletonGraphic& figure = slot.Need<SkeletonGraphic>("Cat");
    CommonUtils::SetCatSpine(figure, avatar->catId, false);
    figure.Play(0, Random::Any(doing), true);
    // member is copied, since the list's record may be gone when the tap comes; slot stays a
    // reference, because its address is what bubbleOf_ is compared with.
    figure.Object().Need<Button>().OnClick(this, [this, &slot, member] {
        if (bubbleOf_ == &slot) ShowBubble(nullptr);
        else ShowBubble(&slot, &member);
    });
}

// One bubble serves all places and moves to the tapped one. member may be null only together with
// slot, as it is read without a check.
void GuildMenu::ShowBubble(GameObject* slot, const GuildMemberData* member) {
    constexpr float above = 128;
    GameObject& bubble = Need(std::string(cats) + "/CatBubble");
    bubbleOf_ = slot;
    bubble.SetActive(slot != nullptr);
    if (!slot) return;
    // The slot's position is local to CatList and the bubble's to Cats, so this fits only while
    // CatList sits unscaled at the origin of Cats. A slot at (40, -10) gives (40, 118).
    bubble.SetLocalPosition(slot->LocalPosition() + Vec2{0, above});
    bubble.Need<Text>("Name").SetText(member->HotelName());
    ShowPlayerTitle(bubble.Need("Title"), member->title);
    CommonAnimation::DoShowAni(bubble);
}
