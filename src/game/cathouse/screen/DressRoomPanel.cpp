/*
 * Lets a cat try on clothes and saves them on request. Open loads the saved dress into dr_dressOri
 * and puts a copy on the figure; taps then change dr_tempDressing through TryOn and Wear, and Save
 * sends it and makes it the new dr_dressOri when the answer comes. The chosen tag and type decide
 * what Entries puts into nowDrList, which the list's cells read by row number. Both dress maps are
 * keyed by SlotOf, so code that fills or searches them has to go through it.
 */
#include "game/cathouse/screen/DressRoomPanel.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/DressSets.h"
#include "game/store/StoreLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/RecycleScroll.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

using enum CatSkin;

namespace {
constexpr const char* spine = "CatSpine/Spine";
bool IsOwned(const CatDecoItem* item) { return Data<ItemPlayerData>().IsHaveItem(item->itemID); }
bool IsNew(const CatDecoItem* item) { return Data<ItemPlayerData>().IsItemNewGet(item->itemID); }
std::string IdleAni() { return CommonUtils::GetRandomOf<std::string>({"emo_happy", "emo_confident"}); }
}  // namespace

// The first of each is chosen with its tag.
const std::vector<DressRoomPanel::DrType>& DressRoomPanel::TypesOf(bool isCat, DrSkinTypeTag tag) {
    // The sets tag has no types, which SetTypeTag takes as the sign to show the hint and hide the
    // buttons. Two types for those that are no cats join a pair of slots, 手部 with 面部 and 尾巴, 头部
    // with 头部 and 耳部: the same pairs that SlotOf folds into one place.
    static const std::vector<DrType> sets,
        accessories{{"Dec_Eye_1", "眼部", {眼部}}, {"Dec_Earring_1", "耳部", {耳部}}, {"Dec_Face_1", "面部", {面部}}, {"Dec_Neck_1", "颈部", {颈部}}},
        clothes{{"Dec_Hat_1", "头部", {头部}}, {"Dec_Back_1", "背部", {背部}}, {"Dec_Tail_1", "尾巴", {尾巴}}},
        bodyAccessories{{"Dec_Back_1", "背部", {背部}}, {"Dec_Eye_1", "眼部", {眼部}}, {"Dec_Hand_1", "手部", {面部, 尾巴}}},
        bodyClothes{{"Dec_Hat_1", "头部", {头部, 耳部}}, {"Dec_Neck_1", "颈部", {颈部}}};
    if (tag == DrSkinTypeTag::套装) return sets;
    if (tag == DrSkinTypeTag::饰品) return isCat ? accessories : bodyAccessories;
    return isCat ? clothes : bodyClothes;
}

void DressRoomPanel::Open(const Args& args) {
    const CatHouseData* house = Houses().NowCatHouseData();
    nowDressCatId = Arg<int>(args, 1).value_or(house ? house->catId : 0);
    isCat_ = CatsInfoLoader::IsCat(nowDressCatId);
    dressEnterFromCathouse = Arg<bool>(args, 2).value_or(false);
    Need<Text>("Name/Text").SetText(CatCards::NameOf(nowDressCatId));
    Need<Button>("btn_clear").OnClick(this, [this] { Wear({}); });
    Need<Button>("btn_save").OnClick(this, [this] { Save(); });
    Need<Button>("Btn_Exit").OnClick(this, [this] {
        // Called for what it sets off, not for its answer: leaving by the button lets the cat show
        // its clothes just as a tap on the backdrop does.
        LeavesByBackdrop();
        Menu().Close();
    });
    Need<Button>("btn_goShop").OnClick(this, [] {
        constexpr int dressSets = 9;                     // a tab of the store
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewStore, {dressSets});
    });
    const auto tags = Need("rightBar/tagsGroup").Children();
    for (std::size_t i = 0; i < tags.size(); ++i) tags[i]->Need<Button>().OnClick(this, [this, i] { SetTypeTag(static_cast<DrSkinTypeTag>(i)); });
    CommonUtils::SetCatSpine(Need<SkeletonGraphic>(spine), nowDressCatId, false);
    Need<SkeletonGraphic>(spine).Play(0, IdleAni(), true);
    // SlotOf reads isCat_, so this can only come after isCat_ is set.
    for (const CatDecoItem* item : Data<PlayerCatsData>().GetCatDressingList(nowDressCatId)) dr_dressOri[SlotOf(*item)] = item->id;
    // Fills nowDrList and gives the list its cell callback before Wear refreshes it. The marks for
    // worn things are right only after Wear, as dr_tempDressing is still empty here.
    SetTypeTag(DrSkinTypeTag::套装);
    Wear(dr_dressOri);
    Data<PlayerCatsData>().ConfirmedNowCatDressSetPlayerData(nowDressCatId);
}
// Perhaps with something from the shop.
void DressRoomPanel::Resume() {
    // Single items are listed only when owned, so a purchase can add rows and the entries are
    // built anew. The chosen tag and type stay.
    nowDrList = Entries();
    RefreshShopList();
}
bool DressRoomPanel::LeavesByBackdrop() {
    // The cat performs only if the panel was entered from its house, something was saved during
    // this visit, and the dress saved last is not empty.
    const bool shows = dressEnterFromCathouse && changedDress && !dr_dressOri.empty();
    Garden* garden = shows ? Garden::Instance() : nullptr;
    if (CathouseCat* cat = garden ? garden->Room().CatHouseCat() : nullptr) cat->StartDressPerform();
    return true;
}

// --- what there is to choose from ---

void DressRoomPanel::SetTypeTag(DrSkinTypeTag tag) {
    nowSkinTypeTag = tag;
    const auto tags = Need("rightBar/tagsGroup").Children();
    for (std::size_t i = 0; i < tags.size(); ++i) {
        tags[i]->Need("show").SetActive(static_cast<int>(i) == static_cast<int>(tag));
        tags[i]->Need("hold").SetActive(static_cast<int>(i) != static_cast<int>(tag));
    }
    const auto& types = TypesOf(isCat_, tag);
    Need("rightBar/setHint").SetActive(types.empty());
    const auto buttons = Need("rightBar/types").Children();
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->SetActive(i < types.size());
        if (i >= types.size()) continue;
        CommonUtils::SetSprite(buttons[i]->Need<Image>("Icon"), ResType::Item_AdvBonus, types[i].icon);
        buttons[i]->Need<Text>("Name").SetText(types[i].name);
        // Tapping the chosen type again gives -1, which lists everything under the tag. The
        // comparison is made at the tap, with the type chosen then.
        buttons[i]->Need<Button>().OnClick(this, [this, i] { ClickType(nowSkinType == static_cast<int>(i) ? -1 : static_cast<int>(i)); });
    }
    ClickType(types.empty() ? -1 : 0);
}
void DressRoomPanel::ClickType(int type) {
    nowSkinType = type;
    const auto buttons = Need("rightBar/types").Children();
    for (std::size_t i = 0; i < buttons.size(); ++i) buttons[i]->Need("Chosen").SetActive(type == static_cast<int>(i));
    // Replaced before the list is refreshed, because the cell callback looks up its row in
    // nowDrList.
    nowDrList = Entries();
    Need<RecycleScroll>("rightBar/itemBar").Show(0, this,
        [this](GameObject& cell, int i) { ShowEntry(cell, nowDrList[i]); });
    RefreshShopList();
}
void DressRoomPanel::RefreshShopList() {
    Need("rightBar/emptyMark").SetActive(nowDrList.empty());
    Need<RecycleScroll>("rightBar/itemBar").Refresh(static_cast<int>(nowDrList.size()));
}

std::vector<DressRoomPanel::Entry> DressRoomPanel::Entries() const {
    std::vector<Entry> entries;
    if (nowSkinTypeTag == DrSkinTypeTag::套装) {
        // Sets are listed whether owned or not, so that they can be tried on and bought;
        // nowSkinType plays no part here.
        const auto* sets = Table<CatDressLoader>().catId2DecoSetDic.Find(nowDressCatId);
        for (const int id : sets ? *sets : std::vector<int>()) {
            Entry entry{Table<CatDressLoader>().id2DecoSetDic.Find(id), {}};
            // A piece that the item table lacks is left out, and whether the set is owned or worn
            // is then judged by the rest.
            for (const int piece : entry.set->decoId)
                if (const auto* item = Table<CatDressLoader>().id2decoItemDic.Find(piece)) entry.pieces.push_back(*item);
            entries.push_back(entry);
        }
        return entries;
    }
    const auto& types = TypesOf(isCat_, nowSkinTypeTag);
    const auto* items = Table<CatDressLoader>().catId2DecoItemDic.Find(nowDressCatId);
    for (const CatDecoItem* item : items ? *items : std::vector<const CatDecoItem*>()) {
        // An item fits a type by its own slot, not the folded one of SlotOf. With -1 it is enough
        // that one type of the tag fits.
        const auto fits = [&](const DrType& type) { return std::ranges::count(type.slots, item->catSkin) > 0; };
        if (IsOwned(item) && (nowSkinType < 0 ? std::ranges::any_of(types, fits) : fits(types[nowSkinType]))) entries.push_back({nullptr, {item}});
    }
    return entries;
}

void DressRoomPanel::ShowEntry(GameObject& cell, const Entry& entry) {
    // A set is owned only with all its pieces: with three of four it stays faded at 0.55 and may
    // show the buy button.
    const bool isOwned = std::ranges::all_of(entry.pieces, IsOwned);
    auto& icon = cell.Need<Image>("icon");
    icon.SetSprite(entry.set ? ResManager::GetSprite(ResType::CatDecoSet, entry.set->bgId) : ItemPictures::GetAdvBonusSpriteById(entry.pieces.front()->itemID));
    icon.color.a = isOwned ? 1 : 0.55f;
    cell.Need<Text>("nameText").SetText(entry.set ? entry.set->name : entry.pieces.front()->name);
    cell.Need("dressingMark").SetActive(Wears(entry));
    cell.Need("newIcon").SetActive(std::ranges::all_of(entry.pieces, IsNew));
    // The entry is copied into the handler, since nowDrList can be replaced while the cell still
    // shows.
    cell.Need<Button>().OnClick(this, [this, entry] { TryOn(entry); });
    GameObject& buy = cell.Need("btn_buy");
    buy.SetActive(entry.set && !isOwned && entry.set->CanBuy() && !entry.set->isOverTime());
    if (!buy.ActiveSelf()) return;
    buy.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(CurrencyKindConfig::GetItemId(entry.set->GetCurrencyKind())));
    // With a store item behind it the set is priced in yuan and the currency icon is hidden;
    // otherwise the icon and price are those of the set's own currency.
    const ShopItemPtr gift = Table<StoreLoader>().FindShopItem(entry.set->storeId);
    buy.Need("Icon").SetActive(!gift);
    buy.Need<Text>("Price").SetText(gift ? "￥" + std::to_string(gift->GetYuan()) : std::to_string(entry.set->Price()));
    // A purchase changes what is owned but not which sets are listed, so a refresh is enough and
    // Entries need not run.
    buy.Need<Button>().OnClick(this, [this, entry] { BuyDressSet(*entry.set, Menu().Name_UI, Menu().Showing(), [this] { RefreshShopList(); }); });
}

// --- trying on ---

CatSkin DressRoomPanel::SlotOf(const CatDecoItem& item) const {
    if (isCat_) return item.catSkin;
    // For those that are no cats an ear item takes the key of 头部 and a tail item that of 面部, so it
    // replaces what was there in the map instead of joining it.
    return item.catSkin == 耳部 ? 头部 : item.catSkin == 尾巴 ? 面部 : item.catSkin;
}
bool DressRoomPanel::Wears(const Entry& entry) const {
    // Other things may be worn besides; only the entry's own pieces are checked.
    return std::ranges::all_of(entry.pieces, [this](const CatDecoItem* piece) {
        const auto worn = dr_tempDressing.find(SlotOf(*piece));
        return worn != dr_tempDressing.end() && worn->second == piece->id;
    });
}
void DressRoomPanel::TryOn(const Entry& entry) {
    const bool takesOff = !entry.set && Wears(entry);
    // A set starts from an empty dress, so nothing worn before mixes with it, while a single item
    // joins what is worn. A single item already worn is taken off; a worn set is just put on
    // again.
    Dress dress = entry.set ? Dress() : dr_tempDressing;
    for (const CatDecoItem* piece : entry.pieces) {
        if (takesOff) dress.erase(SlotOf(*piece));
        else dress[SlotOf(*piece)] = piece->id;
        // Done before Wear, whose refresh draws the marks for new things again.
        if (IsNew(piece)) Data<ItemPlayerData>().ClearNewTag(piece->itemID);
    }
    Wear(std::move(dress));
    PlayDressAni();
}
// The only place that sets dr_tempDressing, so figure, map and list marks change together. The ids
// must be in the item table, as the lookup is dereferenced without a check.
void DressRoomPanel::Wear(Dress dress) {
    dr_tempDressing = std::move(dress);
    auto& cat = Need<SkeletonGraphic>(spine);
    // All seven slots are emptied first, or pieces that are no longer in the dress would stay on
    // the figure.
    for (const CatSkin slot : {头部, 耳部, 眼部, 面部, 背部, 颈部, 尾巴}) PlayerCatsData::ChangePart(cat, nowDressCatId, slot, 0);
    bool isWhole = true;
    for (const auto& [slot, id] : dr_tempDressing) {
        const CatDecoItem& item = **Table<CatDressLoader>().id2decoItemDic.Find(id);
        // The part goes to the item's own slot and not to the map's key: an ear item kept under 头部
        // is still changed as 耳部. After a failure the remaining pieces are still put on, and one
        // tip covers them all.
        isWhole &= PlayerCatsData::ChangePart(cat, nowDressCatId, item.catSkin, item.decoId);
    }
    if (!isWhole) SceneManager::ShowCommonLineTip("发生错误，找不到该装扮！");
    RefreshShopList();
}
void DressRoomPanel::PlayDressAni() {
    // The count is the number of plays in all: Dese runs once and is queued three times more, then
    // the idle loop follows.
    const auto [name, count] = CommonUtils::GetRandomOf<std::pair<const char*, int>>({{"Dese", 4}, {"Lie", 2}, {"Shake", 2}, {"Success", 1}, {"Contact_1", 2}});
    auto& cat = Need<SkeletonGraphic>(spine);
    cat.Play(0, name, false);
    for (int i = 1; i < count; ++i) cat.Queue(0, name, false);
    cat.Queue(0, isCat_ ? IdleAni() : "emo_confident", true);
}

// --- keeping it ---

void DressRoomPanel::Save() {
    // Slots and ids are compared, so putting something on and taking it off again counts as no
    // change.
    if (dr_tempDressing == dr_dressOri) return SceneManager::ShowCommonLineTip("好像没有改变当前的装扮喔~");
    std::vector<int> decos;
    for (const auto& [slot, id] : dr_tempDressing) {
        // Sets can be tried on without being owned, so this is checked here; one piece not owned
        // stops the whole save before anything is sent.
        if (!IsOwned(*Table<CatDressLoader>().id2decoItemDic.Find(id))) return SceneManager::ShowCommonLineTip("试穿的装扮中有未拥有的装扮哦，前往服装商店购买吧~");
        decos.push_back(id);
    }
    // The dress is copied when the request goes out. The player may try on more before the answer,
    // and only what was sent may become dr_dressOri.
    Data<PlayerCatsData>().Req_SaveCatSkin(nowDressCatId, decos, Menu().Showing(), [this, dress = dr_tempDressing, work = Menu().Work()](const Json&) {
        dr_dressOri = dress;
        changedDress = true;
        if (Garden* garden = Garden::Instance())
            if (GardenCat* cat = garden->FindCat(nowDressCatId)) cat->Redress();
        SceneManager::ShowCommonLineTip("换装成功喵~", nullptr);
        // Comes after dr_dressOri is updated, since TellSecret looks for the favourite there.
        TellSecret();
    });
}
void DressRoomPanel::TellSecret() const {
    const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(nowDressCatId);
    const bool wearsIt = cat && std::ranges::any_of(dr_dressOri, [&](const auto& worn) { return worn.second == cat->like_cloth; });
    // A secret already unlocked is not requested again, however often the favourite is saved.
    if (wearsIt && !Houses().IsUnlockedSecret(cat->like_cloth_sId)) 
        Houses().Req_UnlockCatSecret(cat->like_cloth_sId, Menu().Showing(), [](const Json&) { SceneManager::ShowCommonLineTip("悄悄告诉了你一个小秘密，去日记本里看看吧~"); });
}
