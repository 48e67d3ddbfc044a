/*
 * Lets the player fill seats with cats for one purpose and hands the result back. Opening reads
 * the arguments into members, notes which cats are busy and builds the list of candidates. Taps on
 * cards and on seats both end in ChooseCat, which seats, removes or refuses a cat. ChoosenMembers
 * is the state they share, with one entry per seat and 0 for a free one, and the cards ask the
 * menu about it when they draw themselves. Features plug in their own states, candidates and
 * acceptance through SetSource.
 */
#include "game/cats/ChooseACatMenu.h"

#include <algorithm>
#include <map>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/ResourcesUtils.h"
#include "engine/Random.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/GameSortUtil.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/menus/CatListBar.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/StoryHooks.h"
#include "ui/widgets/CommonTutorialReciver.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
// A local static is built on the first call, so sources can be registered even from static
// initialisers in other files, in whatever order those run.
std::map<PickCatSrcType, PickCatSource>& Sources() {
    static std::map<PickCatSrcType, PickCatSource> sources;
    return sources;
}
std::string SortIcon(int sortType) { return "icon_" + ResourcesUtils::GetSortTypeTipResId(sortType); }
// Whom the first days' story tells the player to take.
int CatOfTheStory() { return storyHooks.isDone("50_29") && !storyHooks.isDone("50_36") ? 3 : 0; }
}  // namespace

// Replaces the whole entry, so a second call for the same purpose drops the functions of the
// first.
void ChooseACatMenu::SetSource(PickCatSrcType srcType, PickCatSource source) { Sources()[srcType] = std::move(source); }

void ChooseACatMenu::InitData() {
    sorting = &Need<CatListBar>("Content/FSBtns");
    sorting->Init(this, [this] { RefreshView(); });
    Need<Button>("Content/Seats/Clear").OnClick(this, [this] { ClearAllChoice(); });
    OnTap("Content/Content1/Ok", [this] { Ok(); });
    OnTap("Content/Content1/Cancel", [this] { Cancel(); });
    const GameObject& heads = Need("Content/Seats/Heads");
    for (int seat = 0; seat < heads.ChildCount(); ++seat)
        heads.Child(seat).Need<Button>().OnClick(this, [this, seat] {
            // A tap on a seat counts as a tap on its cat, so it meets the same refusals and
            // otherwise empties the seat. ShowSeats switches off the heads beyond ChoosenMembers,
            // so at() stays in range.
            if (const int catId = ChoosenMembers.at(seat)) ChooseCat(catId);
        });
}

void ChooseACatMenu::ReadArgs(const Args& args) {
    srcType = Arg<PickCatSrcType>(args, 0).value_or(PickCatSrcType::MenuType_ChoosACat);
    // Kept between 1 and the number of heads: with 5 heads, 9 becomes 5 and 0 becomes 1.
    MaxChoosenCatAmount = static_cast<std::size_t>(std::clamp(Arg<int>(args, 2).value_or(1), 1, Need("Content/Seats/Heads").ChildCount()));
    MinChoosenCatAmount = static_cast<std::size_t>(std::max(0, Arg<int>(args, 3).value_or(1)));
    ConfirmedChoices = Arg<std::vector<int>>(args, 4).value_or(std::vector<int>());
    const bool byRarity = srcType == PickCatSrcType::MenuType_CatHouse || srcType == PickCatSrcType::MenuType_PlayerDetailCats;
    default_SortType = byRarity ? SortByRarity : MyStringUtil::GetAEValueIdx(Arg<std::string>(args, 5).value_or("E"));
    // All three are reset, because at most one is set below and the others would keep their values
    // from an earlier opening.
    AEValue_Req = 0;
    tempStatusReq = {};
    onOK = nullptr;
    if (srcType == PickCatSrcType::MenuType_Adventure) AEValue_Req = Arg<int>(args, 6).value_or(0);
    else if (srcType == PickCatSrcType::MenuType_Farm2) tempStatusReq = Arg<StatusReq>(args, 6).value_or(StatusReq());
    else if (args.size() > 6) onOK = Arg<OwnedCall<std::vector<int>>>(args, 6).value_or(nullptr);
}

void ChooseACatMenu::DoOnEntering(const Args& args) {
    ReadArgs(args);
    ChoosenCatsId = ChoosenMembers = ConfirmedChoices;
    // Brings the list to one entry per seat: with 3 seats, {7} becomes {7, 0, 0}, and a longer
    // list loses its tail. The search for a free seat and the count in ShowSeats rely on this
    // length.
    ChoosenMembers.resize(MaxChoosenCatAmount);
    // Must come before RefreshView, which filters and groups by these states.
    SetCatStatus();
    sorting->ResetFilter();
    sorting->Start(default_SortType);
    Need("Content/AdvTeam").SetActive(srcType == PickCatSrcType::MenuType_Adventure);
    Need("Content/StatusReq").SetActive(srcType == PickCatSrcType::MenuType_Farm2);
    Need("Content/CatHouseTip").SetActive(srcType == PickCatSrcType::MenuType_CatHouse);
    RefreshView();
    ShowSeats();
}

// --- who may be chosen ---

void ChooseACatMenu::SetCatStatus() {
    dic_CatStatus.clear();
    // The feature's own states go in first and the working states overwrite them, so a cat with
    // both counts as at work. Purposes other than the three below know only what their source
    // reports.
    if (const auto& states = Sources()[srcType].states) states(dic_CatStatus);
    if (srcType != PickCatSrcType::MenuType_Indoor && srcType != PickCatSrcType::MenuType_Adventure && srcType != PickCatSrcType::MenuType_Farm2) return;
    for (const auto& [catId, state] : GetCatsAtWork()) dic_CatStatus[catId] = state;
}
CatState ChooseACatMenu::GetCatStatus(int catId) const {
    const auto found = dic_CatStatus.find(catId);
    return found == dic_CatStatus.end() ? CatState::None : found->second;
}
bool ChooseACatMenu::IsOnDuty(int catId) const {
    switch (GetCatStatus(catId)) {
        // Cats on indoor duty stay available to the indoor purpose itself. Adventure and farm
        // duties block everywhere, while states not listed here, such as a home in the cat house,
        // don't count as duty.
        case CatState::DutyType_Indoor: return srcType != PickCatSrcType::MenuType_Indoor;
        case CatState::DutyType_Adventure:
        case CatState::DutyType_Farm:
        case CatState::DutyType_Farm_1:
        case CatState::DutyType_Farm_2:
        case CatState::DutyType_Farm_3:
        case CatState::DutyType_Farm_4: return true;
        default: return false;
    }
}
bool ChooseACatMenu::IsOnTrial(int catId) const { return srcType == PickCatSrcType::MenuType_CatHouse && !Data<PlayerCatsData>().CheckCat(catId); }
int ChooseACatMenu::SortType() const { return sorting->SortType(); }

std::vector<int> ChooseACatMenu::Candidates() const {
    const auto source = Sources().find(srcType);
    std::vector<int> cats = source != Sources().end() && source->second.cats ? source->second.cats() : Data<PlayerCatsData>().GetUnlockedCatList();
    const bool house = srcType == PickCatSrcType::MenuType_CatHouse;  // it has an order of its own, and filters only those who need a home
    // For the cat house, guests on trial and cats that have a state stay whatever the filter says;
    // an owned cat without a state must pass it.
    std::erase_if(cats, [&](int catId) { return !sorting->Passes(catId) && !(house && (IsOnTrial(catId) || GetCatStatus(catId) != CatState::None)); });
    if (house) GameSortUtil::SortCatByGroup(cats, [this](int catId) { return IsOnTrial(catId) ? 0 : 1; });
    else sorting->Sort(cats);
    return cats;
}

// The chosen ones stand first, busy ones last, whatever the order.
void ChooseACatMenu::RefreshView() {
    // Must run while the old SortedAllCats stands, since the card that loses its outline is found
    // by its place there.
    ForcsCat(0);
    std::vector<int> cats = Candidates();
    // Reversed before the grouping; the other way round, the busy cats would come to the front.
    if (sorting->IsReverse()) std::reverse(cats.begin(), cats.end());
    GameSortUtil::SortCatByGroup(cats, [this](int catId) { return GetCatStatus(catId) == CatState::None ? 0 : 1; });
    // Each cat is put at the front in turn, so the last one ends up first: with {5, 8, 0} chosen
    // and 3 from the story, the list starts 3, 8, 5. Erasing first prevents doubles, and a chosen
    // cat that the filter dropped comes back.
    std::vector<int> first = ChoosenMembers;
    first.push_back(CatOfTheStory());
    for (const int catId : first) {
        if (catId == 0) continue;
        std::erase(cats, catId);
        cats.insert(cats.begin(), catId);
    }
    SortedAllCats = std::move(cats);
    Need("Content/Empty").SetActive(SortedAllCats.empty());
    auto& list = Need<LoopScroll>("Content/Cats");
    list.totalCount = static_cast<int>(SortedAllCats.size());
    list.RefillCells();
    ShowRequirements();
}

// --- a tap on a cat ---

const char* ChooseACatMenu::WhyNot(int catId) const {
    // The order decides which tip appears: for the farm, a cat that doesn't fit is told so even if
    // it also works. Other duties pass here outside the farm purpose, and ChooseCat stops them
    // later through IsOnDuty.
    const CatState state = GetCatStatus(catId);
    if (state == CatState::CatHouse_HaveHouse && srcType == PickCatSrcType::MenuType_CatHouse) return "这只猫咪已经入住其他宿舍了哦~";
    if (srcType == PickCatSrcType::MenuType_Farm2) {
        if (!tempStatusReq.CheckFit(catId)) return "猫咪好像不符合条件哦";
        if (state != CatState::None) return "猫咪正在工作无法取消选择哦";
    }
    return state == CatState::DutyType_Adventure ? "猫咪正外出探险无法选择哦" : nullptr;
}

void ChooseACatMenu::ChooseCat(int catId) {
    const int seat = ChoosenMembersContains(catId);
    const bool full = std::find(ChoosenMembers.begin(), ChoosenMembers.end(), 0) == ChoosenMembers.end();
    // Asked before the seat, so a cat with such a reason can't be taken out of its seat either.
    if (const char* why = WhyNot(catId)) return SceneManager::ShowCommonLineTip(why);
    // A seated cat leaves ahead of the tests below, so neither a full team nor a duty keeps it
    // there.
    if (seat >= 0) return Unselect(seat);
    // With several seats, all taken, the tap does nothing. With a single seat it goes on, and
    // Select swaps the cat.
    if (full && MaxChoosenCatAmount > 1) return;
    if (IsOnDuty(catId)) return SceneManager::ShowCommonLineTip("猫咪正在其它区域工作无法选择哦");
    Select(catId);
}

int ChooseACatMenu::ChoosenMembersContains(int catId) const {
    // As 0 marks a free seat, asking for 0 finds the first of those.
    const auto found = std::find(ChoosenMembers.begin(), ChoosenMembers.end(), catId);
    return found == ChoosenMembers.end() ? -1 : static_cast<int>(found - ChoosenMembers.begin());
}

// Into the first free seat; the only one changes its cat.
void ChooseACatMenu::Select(int catId) {
    const auto free = std::find(ChoosenMembers.begin(), ChoosenMembers.end(), 0);
    // Gives back who sat there, 0 if nobody. With the single seat {5}, choosing 8 leaves {8} and
    // before is 5, so both cards are redrawn. The seat changes first, because the cards read it.
    const int before = std::exchange(free == ChoosenMembers.end() ? ChoosenMembers.front() : *free, catId);
    SetCheckMark(before);
    SetCheckMark(catId);
    ShowSeats();
}
// The others move up, except on the player's own page, where each has its place.
void ChooseACatMenu::Unselect(int seat) {
    const auto place = ChoosenMembers.begin() + seat;
    const int catId = std::exchange(*place, 0);
    // Moves the gap to the end: {5, 8, 3, 0} without 8 is {5, 0, 3, 0} and becomes {5, 3, 0, 0}.
    // On the player's own page the gap stays, and the next Select fills it.
    if (srcType != PickCatSrcType::MenuType_PlayerDetailCats) std::rotate(place, place + 1, ChoosenMembers.end());
    SetCheckMark(catId);
    ShowSeats();
}
void ChooseACatMenu::ClearAllChoice() {
    // Walks a copy, because Unselect shifts ChoosenMembers during the loop. A cat that WhyNot
    // holds back keeps its seat.
    for (const int catId : std::vector<int>(ChoosenMembers))
        if (catId != 0) ChooseCat(catId);
    ForcsCat(0);
}

CatCard_Choose* ChooseACatMenu::CardOf(int catId) const {
    const auto place = std::find(SortedAllCats.begin(), SortedAllCats.end(), catId) - SortedAllCats.begin();
    const GameObject* card = Need<LoopScroll>("Content/Cats").CellAt(static_cast<int>(place));
    return card ? card->Get<CatCard_Choose>() : nullptr;
}
void ChooseACatMenu::SetCheckMark(int catId) const {
    // A card out of view needs no update; it takes its mark from the menu when it is loaded.
    if (CatCard_Choose* card = CardOf(catId)) card->SetCheckMark(*this, catId);
}

void ChooseACatMenu::ShowSeats() {
    const GameObject& heads = Need("Content/Seats/Heads");
    // The seat that Select fills next. When all are taken, it equals the number of seats and
    // matches no visible head.
    const auto free = static_cast<int>(std::find(ChoosenMembers.begin(), ChoosenMembers.end(), 0) - ChoosenMembers.begin());
    for (int seat = 0; seat < heads.ChildCount(); ++seat) {
        const bool there = seat < static_cast<int>(MaxChoosenCatAmount);
        const int catId = there ? ChoosenMembers[seat] : 0;
        heads.Child(seat).SetActive(there);
        heads.Child(seat).Need("Selecting").SetActive(seat == free && srcType == PickCatSrcType::MenuType_PlayerDetailCats);
        heads.Child(seat).Need("Icon").SetActive(catId != 0);
        if (catId != 0) heads.Child(seat).Need<Image>("Icon").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(catId)));
    }
    // Seats {5, 8, 0, 0} give 4 - 2 = 2. The list has exactly MaxChoosenCatAmount entries, so this
    // can't fall below zero. With a minimum of 0, an empty choice can be confirmed.
    const auto count = MaxChoosenCatAmount - static_cast<std::size_t>(std::count(ChoosenMembers.begin(), ChoosenMembers.end(), 0));
    Need("Content/Content1/Ok").SetActive(count >= MinChoosenCatAmount);
    ShowRequirements();
}

void ChooseACatMenu::ShowRequirements() {
    int sum = 0;
    // Summed by the type set at the opening, not by the bar's present one. Values of 40 and 35
    // against a need of 100 read 75/100. The sum is only shown; the Ok button goes by the number
    // of cats.
    for (const int catId : ChoosenMembers)
        if (catId != 0) sum += Table<CatsInfoLoader>().GetAtkEngVal(catId, default_SortType);
    CommonUtils::SetSprite(Need<Image>("Content/AdvTeam/Icon"), ResType::PickCat_UI, SortIcon(default_SortType));
    Need<Text>("Content/AdvTeam/Value").SetText(std::to_string(sum) + "/" + std::to_string(AEValue_Req));
    constexpr const char* names[] = {"魅力", "力量", "敏捷", "智力", "体力"};
    CommonUtils::SetSprite(Need<Image>("Content/StatusReq/Icon"), ResType::PickCat_UI, SortIcon(tempStatusReq.status));
    // The clamp keeps the index within the five names.
    Need<Text>("Content/StatusReq/NameText").SetText(names[std::clamp(tempStatusReq.status, 0, 4)]);
    Need<Text>("Content/StatusReq/ValueText").SetText(std::to_string(tempStatusReq.value));
}

// Whose values are shown, until another one is tapped.
void ChooseACatMenu::ForcsCat(int catId) {
    // Stores the new cat while the old one's card is looked up. Off comes before on, so a second
    // tap on the same cat leaves its outline lit.
    if (CatCard_Choose* card = CardOf(std::exchange(onForcsCatId, catId))) card->SetOutline(false);
    if (CatCard_Choose* card = CardOf(catId)) card->SetOutline(true);
    Need("Content/Tip/LongPress").SetActive(catId == 0);
    GameObject& bar = Need("Content/Tip/StatusBar");
    bar.SetActive(catId != 0);
    if (catId == 0) return;
    bar.Need<Image>("Content/Head").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(catId)));
    bar.Need<Text>("Content/Name").SetText(CatCards::NameOf(catId));
    for (int i = 0; i <= SortByStamina; ++i)
        bar.Need<Text>("Content/" + MyStringUtil::AEValIdx2TypeStr(i) + "/count").SetText(std::to_string(Table<CatsInfoLoader>().GetAtkEngVal(catId, i)));
}

// --- the end ---

void ChooseACatMenu::Ok() {
    // A refusal leaves the seats, onOK and the open picker as they are, so the player can change
    // the choice and try again.
    if (const auto& chosen = Sources()[srcType].chosen; chosen && !chosen(ChoosenMembers)) return;
    ChoosenCatsId = ChoosenMembers;
    // ChoosenCatsId is already written, so the receiver can read it as well. onOK is emptied
    // before it runs and so can't be called twice.
    std::exchange(onOK, nullptr)(ChoosenMembers);
    DoExit();
}
void ChooseACatMenu::Cancel() {
    // Restores the list just as it was passed in, without zeros added for free seats; onOK is
    // dropped uncalled.
    ChoosenCatsId = ConfirmedChoices;
    onOK = nullptr;
    DoExit();
}

// --- a card ---

void CatCard_Choose::Fields(FieldVisitor& field) {
    field("status_active", status_active);
    field("status_gardenInvited", status_gardenInvited);
}

void CatCard_Choose::LoadPrefabWithIdx(int idx) {
    ChooseACatMenu& menu = *Object().GetInParents<ChooseACatMenu>();
    const int catId = menu.GetSortedCat(idx), sortType = menu.SortType();
    const CatState state = menu.GetCatStatus(catId);
    const bool gentle = state == CatState::GardenInvite_InvitedCat || state == CatState::DutyType_Farm_OrderSelect;
    CatCards::ShowFace(Object(), catId);
    CatCards::ShowState(Object(), state);
    Need<Image>("State").color = gentle ? status_gardenInvited : status_active;
    Need("blackMask").SetActive(menu.IsOnDuty(catId));
    // A guest who already has a state shows that state's tag instead of the trial mark.
    Need("TryplayMark").SetActive(menu.IsOnTrial(catId) && state == CatState::None);
    CatCards::ShowValue(Need("Values"), catId, sortType, false);
    Need("Identity").SetActive(sortType == SortByRarity);
    if (sortType == SortByRarity) CatCards::ShowIdentity(Need("Identity"), catId);
    // Outline and check mark are taken from the menu on each load, so they follow the cat and not
    // the card.
    SetOutline(menu.IsFocused(catId));
    SetCheckMark(menu, catId);

    auto& button = Need<MyButton>("");
    button.OnClick(this, [&menu, catId] {
        // Focus comes first, so the values appear even for a cat that ChooseCat then refuses.
        menu.ForcsCat(catId);
        menu.ChooseCat(catId);
    });
    button.onLongClick.Set(this, [this, &menu, catId] {
        // The page gets the cats in the order on screen. The list may be gone when the page calls
        // back, hence the Ref and its test.
        CatCards::OpenPage(catId, menu.GetSortedCats(), UseOf(Object()), [list = Ref<LoopScroll>(&List())] { if (list) list->RefreshCells(); });
    });
}

void CatCard_Choose::SetOutline(bool on) { Need<Image>("CatMask/Cat").material.Set("_Enable", on ? 1.0f : 0.0f); }

// A chosen cat is glad, and comes out whole.
void CatCard_Choose::SetCheckMark(const ChooseACatMenu& menu, int catId) {
    const bool isChoosen = menu.ChoosenMembersContains(catId) >= 0;
    // Being chosen outranks a state, so a seated cat that also works still looks chosen.
    CommonUtils::SetSprite(Need<Image>(""), ResType::PickCat_UI, isChoosen ? "Button_2" : menu.GetCatStatus(catId) != CatState::None ? "Button_1" : "Button_3");
    // Only a cat that is neither chosen nor in some state goes by chooseACat; registering on each
    // call keeps this in step with the seats.
    CommonTutorialReciver::Register(Object(), isChoosen || menu.GetCatStatus(catId) != CatState::None ? "" : "chooseACat");
    Need("Choosen").SetActive(isChoosen);
    Need("CatMask").SetActive(!isChoosen);
    auto& view = Need<SkeletonGraphic>("catSpine");
    view.SetActive(isChoosen);
    // Stops here so that no skeleton is set up for a hidden view.
    if (!isChoosen) return;
    CommonUtils::SetCatSpine(view, catId, true);
    // Runs once, and the looping idle waits behind it on the same track. The cat's skeleton must
    // be set before, as it carries these animations.
    view.Play(0, "Success", false);
    view.Queue(0, "Idle_" + std::to_string(Random::Range(1, 4)), true);
}
