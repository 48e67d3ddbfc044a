/*
 * Runs a two-page list of cats, lets a cat move in and raises stars. Each refresh loads the ids
 * for the open page into SortedAllCats and then has the scroll list rebuild its cards. A card
 * finds the menu among its parents, turns its index into a cat id there and sends its taps back.
 * Requests go to PlayerCatsData, and their callbacks redraw the cards and show the outcome. Opened
 * from indoors, the menu skips the lists, handles one invitation and closes.
 */
#include "game/cats/CatsNoteBookMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/GameSortUtil.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/menus/CatListBar.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
// A row must sit somewhere below the menu, since the parent found is dereferenced at once.
CatsNoteBookMenu& NoteBookOf(const Component& row) { return *row.Object().GetInParents<CatsNoteBookMenu>(); }

// Of the stars that a cat ("12#3#1") has gained. Clothes that the player had before came as crystals.
void AddStarGifts(const std::string& cat, const std::map<int, ACatTempData>& before, const MyJsonUtils::ItemCounts& had, MyJsonUtils::ItemCounts& gifts) {
    // Crystals for each gift already owned, whatever the gift's own amount: two such gifts give
    // 60.
    constexpr int instead = 30;
    const std::vector<int> fields = MyStringUtil::SplitString2Int(cat, '#');
    const auto& byStar = Table<CatsInfoLoader>().GetBaseInfo(fields.at(0))->allStarUpRewardItemDic;
    // Starts one above the old star, so only the new steps pay. With "12#3#1" and cat 12 at star 1
    // before, it walks 2 and 3. The cat must be in before, or at() throws; a star without an entry
    // in the table gives nothing.
    for (int star = before.at(fields[0]).catStar + 1; star <= fields.at(1); ++star)
        if (const auto found = byStar.find(star); found != byStar.end())
            for (const RewardItem& gift : found->second) {
                if (had.Contains(gift.rewardItemID)) gifts[Const::CrystalId] += instead;
                else gifts[gift.rewardItemID] += gift.rewardItemNum;
            }
}
}  // namespace

void CatsNoteBookMenu::InitData() {
    constexpr const char* tabs = "Content/MainPage/Tabs/";
    // Only a toggle that goes on switches the page; without the test, the one going off would open
    // its own page too.
    Need<Toggle>(std::string(tabs) + "Default").onChange.Add(this, [this](bool on) { if (on) SwitchMode(PageMode::CatsNote); });
    Need<Toggle>(std::string(tabs) + "All").onChange.Add(this, [this](bool on) { if (on) SwitchMode(PageMode::CatsManual); });
    OnTap("Content/MainPage/QuickStarUp", [this] { OnClickQuickStarUp(); });
    sorting = &Need<CatListBar>("Content/MainPage/FSBtns");
    sorting->allowNone = true;
    sorting->Init(this, [this] { RefreshListView(); });
}

void CatsNoteBookMenu::DoOnEntering(const Args& args) {
    // Read once per opening; the cards ask this copy through GetCatStatus. Cats with other duties,
    // such as the farm, are dropped and count as None.
    dic_CatStatus = GetCatsAtWork();
    std::erase_if(dic_CatStatus, [](const auto& cat) { return cat.second != CatState::DutyType_Indoor && cat.second != CatState::DutyType_Adventure; });
    isOpenFromIndoor = !args.empty() && Arg<UIFromPath>(args, 0) == UIFromPath::Indoor;
    for (const char* part : {"Cancel", "Content/MainPage"}) Need(part).SetActive(!isOpenFromIndoor);
    // This path never fills SortedAllCats, which is why AfterUnlockSuccess exits before it looks
    // there.
    if (isOpenFromIndoor) return Invite(Arg<std::string>(args, 1).value_or(""));
    sorting->Start(SortByNothing);
    // LoadCats_Node only builds and returns a list, so it can serve as a test here without
    // touching the page.
    if (LoadCats_Node().empty()) sorting->ResetFilter();  // the last one hides them all, also from a lesson
    Need<Toggle>("Content/MainPage/Tabs/Default").SetSilently(true);
    // Called directly, so the page is filled even if the Default tab was already on.
    SwitchMode(PageMode::CatsNote);
}

void CatsNoteBookMenu::SwitchMode(PageMode mode) {
    // Set first, because RefreshListView and List() read it to pick the loader and the scroll
    // list.
    curMode = mode;
    const bool note = mode == PageMode::CatsNote;
    Need("Content/MainPage/QuickStarUp").SetActive(note);
    CommonUtils::SetCanvasShow(sorting->Object(), note);
    Need("Content/MainPage/Count").SetActive(!note);
    Need("Content/MainPage/Mine").SetActive(note);
    Need("Content/MainPage/Manual").SetActive(!note);
    RefreshListView();
}
LoopScroll& CatsNoteBookMenu::List() const { return Need<LoopScroll>(curMode == PageMode::CatsNote ? "Content/MainPage/Mine" : "Content/MainPage/Manual"); }

void CatsNoteBookMenu::RefreshListView() {
    // The ids must be in place before the cells are refilled, since a card asks GetSortedCat for
    // its cat. totalCount has to match them.
    SortedAllCats = curMode == PageMode::CatsNote ? LoadCats_Node() : LoadCats_Manual();
    Need("Content/MainPage/Empty").SetActive(SortedAllCats.empty());
    List().totalCount = static_cast<int>(SortedAllCats.size());
    List().RefillCells();
    ShowCount();
}
void CatsNoteBookMenu::ShowCount() {
    // Counted over the enabled cats alone, so here can't pass the total. With 20 enabled and 7 of
    // them living here, the text shows 7/20.
    const std::vector<int> all = Table<CatsInfoLoader>().GetAllCatList_Enable();
    const auto here = std::ranges::count_if(all, [](int catId) { return Data<PlayerCatsData>().CheckCat(catId); });
    const bool isWhole = here == std::ssize(all);
    Need<Text>("Content/MainPage/Count/Text").SetText("已经认识 " + std::to_string(here) + "/" + std::to_string(all.size()) + " 只猫咪，" + (isWhole ? "它们都住进旅馆啦~" : "集齐碎片就能把它领回家~"));
}

std::vector<int> CatsNoteBookMenu::LoadCats_Node() const {
    // Filters first, then orders: by the notebook's own order when no sort type is chosen, else by
    // the bar's. Reversing comes last, so it turns either one round.
    std::vector<int> cats = Data<PlayerCatsData>().GetUnlockedCatList();
    std::erase_if(cats, [this](int catId) { return !sorting->Passes(catId); });
    if (SortType() == SortByNothing) Data<PlayerCatsData>().SortCatForNoteBook(cats, true);
    else sorting->Sort(cats);
    if (sorting->IsReverse()) std::reverse(cats.begin(), cats.end());
    return cats;
}

// First those who can come now, then friends with pieces left, then those with some pieces, then the others.
std::vector<int> CatsNoteBookMenu::LoadCats_Manual() const {
    std::vector<int> cats = Table<CatsInfoLoader>().GetAllCatList_Enable();
    // Rarity goes first and the groups after it, so that rarity can only decide within a group.
    GameSortUtil::SortCatByRarity(cats, false);
    GameSortUtil::SortCatByGroup(cats, [](int catId) {
        // Tested before residence, so a cat who lives here with 0 pieces lands in group 3 beside
        // the strangers. With 5 pieces, a resident is in 1, a stranger who needs 5 in 0, and one
        // who needs 10 in 2.
        if (Data<PlayerCatsData>().GetPiecesCount(catId) == 0) return 3;
        return Data<PlayerCatsData>().CheckCat(catId) ? 1 : Data<PlayerCatsData>().IsCatPiecesEnough(catId) ? 0 : 2;
    });
    return cats;
}

int CatsNoteBookMenu::GetSortedCat(int idx) const {
    return idx < 0 || idx >= static_cast<int>(SortedAllCats.size()) ? -1 : SortedAllCats[idx];
}
CatState CatsNoteBookMenu::GetCatStatus(int catId) const {
    const auto found = dic_CatStatus.find(catId);
    return found == dic_CatStatus.end() ? CatState::None : found->second;
}
int CatsNoteBookMenu::SortType() const { return sorting->SortType(); }

// --- a cat moves in ---

void CatsNoteBookMenu::Invite(const std::string& messageKey) {
    const auto notice = MessageManager::GetMessage(messageKey);
    // The cast gives null both for a null message and for one of another kind; then there is
    // nobody to welcome, and the menu closes.
    const auto* cat = dynamic_cast<const CL_3*>(notice.get());
    if (!cat) return DoExit();
    // The id is copied, because notice is released when this function returns, before the callback
    // needs it.
    PopUp<CommonWelcomeCat>().DoShowAni(Showing(), [this, catId = cat->catID] { GetCatButton(catId); });  // it knocks
}
void CatsNoteBookMenu::GetCatButton(int catId) {
    // Both callbacks keep a copy of work, so the hold lasts beyond this function, as long as they
    // do.
    const Lock::Hold work = Work();
    Data<PlayerCatsData>().UnlockACat(catId, false, Showing(), [this, catId, work](const Json&) {
        PopUp<CommonWelcomeCat>().DoLotteryWelcom(catId, true, Showing(), [this, catId] { AfterUnlockSuccess(catId); });
    }, [this, work](const Json&) {
        // Only the invited path closes on failure; from the manual page the notebook stays open
        // with its cards as they were.
        if (isOpenFromIndoor) DoExit();
    });
}
void CatsNoteBookMenu::AfterUnlockSuccess(int catId) {
    if (isOpenFromIndoor) return DoExit();
    // The list isn't sorted again, so the card keeps its place and can flip there; the new order
    // comes with the next RefreshListView. Without a cell in view the flip is skipped.
    const auto place = std::find(SortedAllCats.begin(), SortedAllCats.end(), catId) - SortedAllCats.begin();
    List().RefreshCells();
    ShowCount();
    if (GameObject* card = List().CellAt(static_cast<int>(place))) CommonAnimation::DoFilpAniX(*card, 6);
}

// --- stars ---

void CatsNoteBookMenu::StarUp(int catId) {
    // The captures are evaluated before the request goes out, so before holds the old star, which
    // the panel gets along with the reply.
    Data<PlayerCatsData>().ReqMaxStarUp(catId, Showing(), [this, catId, before = Data<PlayerCatsData>().GetCatTempData(catId).catStar, work = Work()](const Json& reply) {
        List().RefreshCells();
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatStarUp, {catId, reply, OwnedCall<>(), before});
    });
}
void CatsNoteBookMenu::OnClickQuickStarUp() {
    const auto* clothes = Data<ItemPlayerData>().GetItemDict(ItemType::CatDeco);
    // Cats and clothes are copied before the request, because AddStarGifts must compare with the
    // old stars and the old wardrobe after the reply has come. A null dictionary is replaced by an
    // empty count.
    Data<PlayerCatsData>().ReqQuickStarUp(Showing(), [this, work = Work(), cats = Data<PlayerCatsData>().AllCatsData, had = clothes ? *clothes : MyJsonUtils::ItemCounts()](const Json& reply) {
        RefreshListView();
        std::vector<std::string> changed;
        MyJsonUtils::ItemCounts gifts;
        for (const Json& cat : reply["catDataList"]) {
            changed.push_back(cat.str());
            AddStarGifts(cat.str(), cats, had, gifts);
        }
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_QuickStarUpResult, {changed, 0, gifts});
    });
}

// --- the cards ---

void CatCard_Note::LoadPrefabWithIdx(int idx) {
    CatsNoteBookMenu& noteBook = NoteBookOf(*this);
    const int catId = noteBook.GetSortedCat(idx);
    const bool canStarUp = Data<PlayerCatsData>().IsCatCanStarUp(catId);
    CatCards::ShowFace(Object(), catId);
    CatCards::ShowState(Object(), noteBook.GetCatStatus(catId));
    CatCards::ShowIdentity(Need("Info/Identity"), catId);
    CatCards::ShowValue(Need("Info/Values"), catId, noteBook.SortType(), true);
    // Values and star button exclude each other: a cat that can gain a star shows the button
    // instead.
    CommonUtils::SetCanvasShow(Need("Info/Values"), !canStarUp);
    CommonUtils::SetCanvasShow(Need("StarUp"), canStarUp);
    Need("New").SetActive(Data<PlayerCatsData>().GetFlag_NewUnlock(catId));
    // The handler holds catId, not the index, so it still means this cat if SortedAllCats changes.
    Need<Button>("StarUp/Button").OnClick(this, [&noteBook, catId] { noteBook.StarUp(catId); });
    Need<Button>("").OnClick(this, [this, catId] { Open(catId); });
}
void CatCard_Note::Open(int catId) {
    // The page may outlive the list, so its callback holds a Ref and tests it first.
    CatCards::OpenPage(catId, {}, UseOf(Object()), [list = Ref<LoopScroll>(&List())] { if (list) list->RefreshCells(); });
    Data<PlayerCatsData>().SetFlag_NewUnlock(catId, false);
    // Switched off by hand, since clearing the flag alone doesn't redraw this card.
    Need("New").SetActive(false);
}

void CatCard_Manual::Fields(FieldVisitor& field) {
    field("WithPieceCatHead", WithPieceCatHead);
    field("BrownCatHead", BrownCatHead);
}
void CatCard_Manual::LoadPrefabWithIdx(int idx) {
    CatsNoteBookMenu& noteBook = NoteBookOf(*this);
    const int catId = noteBook.GetSortedCat(idx), pieces = Data<PlayerCatsData>().GetPiecesCount(catId), needed = Data<PlayerCatsData>().GetNeedPiecesCount(catId);
    const bool here = Data<PlayerCatsData>().CheckCat(catId);
    CatCards::ShowFace(Object(), catId);
    Need<Image>("CatMask/Cat").material.Set("_EnableFill", here ? 0.0f : 1.0f).Set("_FillColor", pieces > 0 ? WithPieceCatHead : BrownCatHead);
    CommonUtils::SetSprite(Need<Image>(""), ResType::PickCat_UI, here ? "Collect_BG_1" : "Collect_BG_2");
    Need("Identity").SetActive(here);
    if (here) CatCards::ShowIdentity(Need("Identity"), catId);
    Need("Piece").SetActive(!here);
    Need<Text>("Piece/Text").SetText(std::to_string(pieces) + "/" + std::to_string(needed));
    // max keeps the divisor from being zero and min caps the bar: 3 of 10 fills 0.3, while 15 of
    // 10 fills it whole and the text still reads 15/10.
    Need<Image>("Piece/Bar/Fill").fillAmount = std::min(1.0f, static_cast<float>(pieces) / static_cast<float>(std::max(1, needed)));
    // Both tests are needed: a resident may have enough pieces left over, but can't move in again.
    Need("Button").SetActive(!here && Data<PlayerCatsData>().IsCatPiecesEnough(catId));
    Need<Button>("Button").OnClick(this, [&noteBook, catId] { noteBook.GetCatButton(catId); });
    Need<Button>("").interactable = here;
    // The list of residents is read at the tap, so it includes cats who came after this card was
    // loaded.
    Need<Button>("").OnClick(this, [this, catId] { CatCards::OpenPage(catId, Data<PlayerCatsData>().GetUnlockedCatList(), UseOf(Object())); });
}
