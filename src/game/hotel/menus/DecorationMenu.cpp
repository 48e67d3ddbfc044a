/*
 * Lets the player try furniture on a preview of the current room and sends the result on saving.
 * Two states drive it: oldDecorate is what the room holds as far as known, currentDecorate what
 * the preview shows, and a difference between them brings up Save and Cancel. Taps on single
 * pieces, suits and recent plans go through Choose, which changes the preview, while SwitchMode
 * rebuilds the list and is called again after loading and saving. InitPanel must fill both states
 * before anything is compared or counted.
 */
#include "game/hotel/menus/DecorationMenu.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomResLoader.h"
#include "game/hotel/hall/Furnishing.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIBranchBox.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr int tabsTotalPageCount = 3, tabsCountPerPage = 3, ground = 8;
// The modes stand in the order of PageMode, because a mode's value is used as index here and the
// index is cast back to a mode.
constexpr const char *list = "UI/Board/FurnList", *modes[] = {"diy", "Recommended", "Recent"};

// Parts count from 1 and the entries of a RoomDeco from 0, so part 1 is entry 0.
std::size_t Index(int part) { return static_cast<std::size_t>(part - 1); }
}  // namespace

void DecorationMenu::InitData() {
    aimRoom = &Need<RoomResLoader>("View/Stage/Room");
    OnTap("UI/Save", [this] { Save(); });
    OnTap("UI/Cancel", [this] { Choose(oldDecorate); });
    OnTap("UI/TabUp", [this] { SetTabPage(curTabPage - 1); });
    OnTap("UI/TabDown", [this] { SetTabPage(curTabPage + 1); });
    OnTap("UI/Board/GoStore", [this] { Furnishing::GoOn(*this, UIConstant::UI_Menu_NewFurnitureStore); });
    for (int part = 1; part <= IndoorManager::furniturePartCount; ++part) {
        GameObject& tab = Need("UI/Tabs/" + std::to_string(part));
        // A tab borrows its picture from the piece that the empty room has for that part.
        const auto* piece = Table<AdvBonusLoader>().getFurnitureInfoByRefId(RoomsData::GetEmptyRoom()[Index(part)]);
        CommonUtils::SetSprite(tab.Need<Image>("Icon"), ResType::Item_AdvBonus, piece->resId);
        tab.Need<Button>().OnClick(this, [this, part] { SelectPart(part); });
    }
    for (int mode = 0; mode < static_cast<int>(std::size(modes)); ++mode)
        Need<Button>(std::string("UI/Board/Tab/") + modes[mode]).OnClick(this, [this, mode] { SwitchMode(static_cast<PageMode>(mode)); });
}

void DecorationMenu::DoOnEntering(const Args&) {
    aimRoomId = IndoorManager::CurrentRoom();
    Need("Warn").SetActive(Data<RoomsData>().GetAimBuilding() == aimRoomId);
    Data<RoomsData>().LoadDecoSuccess.Add(Showing(), [this] { OnLoaded(); });
    QEventSystem::GetInstance().Register(ClientMessageConst::DecorateSuccess, Showing(), [this](int, const Json&) { SwitchMode(curMode); });  // the server has counted again
    // The listeners above are in place before the load is asked for. InitPanel doesn't wait for
    // the reply: it shows what is known now, and OnLoaded merges the rest.
    if (Data<RoomsData>().NeedDecoInfoOfRoom(aimRoomId)) Data<RoomsData>().ReqLoadDecoOfRoom(aimRoomId);
    InitPanel();
}
void DecorationMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    OnLoaded();                                    // the store may have sold or placed something
}

void DecorationMenu::InitPanel() {
    // Both start equal, so the panel opens without Save and Cancel.
    oldDecorate = currentDecorate = Data<RoomsData>().GetDecorationInRoom(aimRoomId);
    curMode = PageMode::Diy;
    SetTabPage(0);
    // Has to follow SetTabPage, which selects the first part of its page by itself.
    SelectPart(ground);
}

// What the player has chosen meanwhile stays.
void DecorationMenu::OnLoaded() {
    const RoomDeco known = Data<RoomsData>().GetDecorationInRoom(aimRoomId);
    // An entry that equals its old value was not touched and takes the loaded piece; the others
    // are the player's choice. Old a b, current a x and loaded c b give c x. oldDecorate may
    // change only after the loop, which needs the former values.
    for (std::size_t i = 0; i < known.size(); ++i)
        if (currentDecorate[i] == oldDecorate[i]) currentDecorate[i] = known[i];
    oldDecorate = known;
    SwitchMode(curMode);
}

// --- parts ---

void DecorationMenu::SetTabPage(int page) {
    // The arrows pass the current page plus or minus one, so a step past either end is ignored
    // here.
    if (page < 0 || page >= tabsTotalPageCount) return;
    curTabPage = page;
    // Parts 1 to 3 lie on page 0 and part 7 on page 2, as (7 - 1) / 3 is 2. In reverse, page 1
    // starts with part 4.
    for (int part = 1; part <= IndoorManager::furniturePartCount; ++part) Need("UI/Tabs/" + std::to_string(part)).SetActive((part - 1) / tabsCountPerPage == page);
    Need<Button>("UI/TabUp").interactable = page > 0;
    Need<Button>("UI/TabDown").interactable = page + 1 < tabsTotalPageCount;
    SelectPart(page * tabsCountPerPage + 1);
}
// Picking a part leads back to single pieces, since suits and plans concern the whole room. The
// flash comes last, once SwitchMode has put the current pieces into the preview.
void DecorationMenu::SelectPart(int part) {
    decorateMode = part;
    SwitchMode(PageMode::Diy);
    DoFlash();
}

// Serves as the full redraw too: callers pass curMode when the data has changed, so that list,
// counts and marks follow it.
void DecorationMenu::SwitchMode(PageMode mode) {
    curMode = mode;
    for (int i = 0; i < static_cast<int>(std::size(modes)); ++i) Need(std::string("UI/Board/Tab/") + modes[i] + "/On").SetActive(i == static_cast<int>(mode));
    for (int part = 1; part <= IndoorManager::furniturePartCount; ++part) Need("UI/Tabs/" + std::to_string(part) + "/On").SetActive(mode == PageMode::Diy && part == decorateMode);
    RefreshPreview();

    auto& rows = Need<LoopScroll>(list);
    if (mode == PageMode::Diy) {
        // The rows read this member and hold no copy, so the list must stay in step with the count
        // given to Show.
        SortedAllFurniture = Table<AdvBonusLoader>().getFurnListOfPart(static_cast<DecoratePart>(decorateMode));
        std::erase_if(SortedAllFurniture, [this](const std::string& itemID) { return !CanPlace(itemID); });
        rows.Show(static_cast<int>(SortedAllFurniture.size()), Showing(), [this](GameObject& row, int i) { ShowPiece(row, SortedAllFurniture.at(i)); });
    } else if (mode == PageMode::Recommended) {
        const auto& suits = Table<DecoSuitLoader>().GetRecommended();
        rows.Show(static_cast<int>(suits.size()), Showing(), [this, &suits](GameObject& row, int i) {
            // Suits are keyed and not numbered, so row i is reached by stepping i times from the
            // first. The suit's second piece lends it the icon.
            const DecoSuit& suit = std::next(suits.begin(), i)->second;
            ShowPlan(row, suit.suitName, suit.decoId.at(1), suit.decoId);
        });
    } else {
        const auto plans = Data<RoomsData>().GetDecorationPlan();
        rows.Show(static_cast<int>(plans.size()), Showing(), [this, plans](GameObject& row, int i) {
            // The last plan comes first: of three plans, row 0 shows entry 2 and is labelled 1.
            const RoomDeco& plan = *plans.at(plans.size() - 1 - static_cast<std::size_t>(i));
            ShowPlan(row, "最近使用" + std::to_string(i + 1), plan.at(1), plan);
        });
    }
    Need("UI/Board/Empty").SetActive(rows.totalCount == 0);
}

// --- what there is ---

int DecorationMenu::Stock(const std::string& itemID) const {
    // Two idle pieces and one standing here make three. The saved state is counted and not the
    // preview, because trying a piece takes nothing from the inventory.
    const int* idle = Data<RoomsData>().GetAllInv().Find(itemID);
    return (idle ? *idle : 0) + static_cast<int>(std::count(oldDecorate.begin(), oldDecorate.end(), itemID));
}
bool DecorationMenu::CanPlace(const std::string& itemID) const { return RoomsData::IsDefaultPiece(itemID) || Stock(itemID) > 0; }

void DecorationMenu::ShowPiece(GameObject& row, const std::string& itemID) {
    const FurnitureItem& piece = *Table<AdvBonusLoader>().getFurnitureInfoByRefId(itemID);
    CommonUtils::SetSprite(row.Need<Image>("Icon"), ResType::Item_AdvBonus, piece.resId);
    row.Need<Text>("Name").SetText(piece.name);
    row.Need("CountBack").SetActive(!RoomsData::IsDefaultPiece(itemID));
    row.Need<Text>("CountBack/Count").SetText(std::to_string(Stock(itemID)));
    // E marks what the room holds and Chosen what the preview shows, so after a tap they may sit
    // on different rows.
    row.Need("E").SetActive(itemID == oldDecorate[Index(decorateMode)]);
    row.Need("Chosen").SetActive(itemID == currentDecorate[Index(decorateMode)]);
    row.Need<Button>().OnClick(UseOf(row), [this, itemID] {
        // One entry of a copy is changed and the whole is handed on, so a single piece passes the
        // same stock check as a plan.
        RoomDeco deco = currentDecorate;
        deco[Index(decorateMode)] = itemID;
        Choose(deco);
        DoFlash();
    });
}
void DecorationMenu::ShowPlan(GameObject& row, const std::string& name, const std::string& icon, const RoomDeco& plan) {
    // Counts the entries that could stand here, shown for instance as 3/9. One is enough for the
    // tap to work.
    const auto there = std::count_if(plan.begin(), plan.end(), [this](const std::string& itemID) { return CanPlace(itemID); });
    CommonUtils::SetItemSprite(row.Need<Image>("Icon"), ResType::Item_AdvBonus, icon);
    row.Need<Text>("Name").SetText(name);
    // Single pieces share these rows and may have hidden the count, so it is switched on again.
    row.Need("CountBack").SetActive(true);
    row.Need<Text>("CountBack/Count").SetText(std::to_string(there) + "/" + std::to_string(plan.size()));
    row.Need("E").SetActive(plan == oldDecorate);
    row.Need("Chosen").SetActive(plan == currentDecorate);
    row.Need<Button>().OnClick(UseOf(row), [this, plan, there] {
        if (there > 0) return Choose(plan);
        // Reached when nothing can be placed here. A piece that is owned all the same must stand
        // in another room, so whether all, some or none are owned picks the message.
        const auto elsewhere = static_cast<std::size_t>(std::ranges::count_if(plan, [](const std::string& itemID) { return Data<ItemPlayerData>().IsHaveItem(itemID); }));
        SceneManager::ShowCommonLineTip(elsewhere == plan.size() ? "这套家具都摆在别的房间里啦，去家具店点“整套摆放”吧~"
                                        : elsewhere > 0          ? "买到的几件都摆在别的房间里啦，去家具店可以搬过来~"
                                                                 : "这套家具还一件都没有，先去家具店看看吧~");
    });
}

// --- the preview ---

void DecorationMenu::Choose(const RoomDeco& deco) {
    // An entry without stock keeps the piece the preview had. Cancel comes this way with
    // oldDecorate; as Stock counts the room's own pieces, each saved entry passes and the preview
    // is fully restored.
    for (std::size_t i = 0; i < deco.size(); ++i)
        if (CanPlace(deco[i])) currentDecorate[i] = deco[i];
    RefreshPreview();
    Need<LoopScroll>(list).RefreshCells();
}
void DecorationMenu::RefreshPreview() {
    aimRoom->SetRoomPart(currentDecorate);
    const bool isDirty = currentDecorate != oldDecorate;
    Need("UI/Save").SetActive(isDirty);
    Need("UI/Cancel").SetActive(isDirty);
}
void DecorationMenu::DoFlash() {
    constexpr float brightest = 130.0f / 255;
    // The running flash is ended first: its last step clears the material, and coming later it
    // could take away the new one when the same part flashes again.
    matSequence.Kill(true);
    Image& part = aimRoom->Need<Image>("Content/" + std::to_string(decorateMode));
    part.material = Material("Unlit/WhiteFor2dRect");
    matSequence = Sequence(Showing());
    // Four passes of 0.2 seconds, up and down by turns, make two flashes and end at alpha 0.
    matSequence.Append(Tween::Value(&part, 0, brightest, 0.2f, [&part](float alpha) { part.material.Set("_Color", Color(1, 1, 1, alpha)); }).Loops(4, true));
    // The image may be gone by then, so the callback holds a Ref and tests it.
    matSequence.OnComplete([part = Ref<Image>(&part)] {
        if (part) part->material = Material();
    });
}

// --- saving ---

void DecorationMenu::Save() {
    if (Data<RoomsData>().NeedDecoInfoOfRoom(aimRoomId)) return Data<RoomsData>().ReqLoadDecoOfRoom(aimRoomId);  // else default pieces would replace what stands there
    Data<RoomsData>().ReqSaveNewDecoration(aimRoomId, currentDecorate, Showing(), [this, work = Work()](const Json&) { OnSaveSuccess(); });
}
void DecorationMenu::OnSaveSuccess() {
    MyJsonUtils::ItemCounts add, reduce;
    for (std::size_t i = 0; i < currentDecorate.size(); ++i)
        if (oldDecorate[i] != currentDecorate[i]) {
            // Replaced pieces return to the inventory and new ones leave it: a swapped for b adds
            // one a and takes one b. This must precede the update of oldDecorate, after which no
            // difference is left.
            add.Set(oldDecorate[i], 1);
            reduce.Set(currentDecorate[i], 1);
        }
    Data<RoomsData>().ModifyInv(add, reduce);
    oldDecorate = currentDecorate;
    // With both states equal, this redraw hides Save and Cancel and moves the E mark.
    SwitchMode(curMode);
    // If the pushed panel is no UIBranchBox, the cast gives null and no question is asked; the
    // saving is complete by then.
    if (auto* box = dynamic_cast<UIBranchBox*>(SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_Branch)))
        box->InitBox("方案保存成功！", "现在就回到房间查看？", Showing(), {BranchWord::Ok, Furnishing::GoRoom}, {BranchWord::SeeSeeMore});
}
