/*
 * Fills the decoration boards: a paged list of blocks on one side and a preview on the other.
 * SPI_BaseBoard does the common work, and its subclasses say which kind they list, what is in use,
 * how to ask for a change and how to draw the preview. DoOnShow builds the list and ends in
 * Refresh. A touched block goes through SwitchForcsToBlock to Refresh as well, so that the marks
 * and the preview are always drawn from the same two values: the touched id and the one in use.
 */
#include "game/profile/SPI_Boards.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/profile/PersonalDecorationPlayerData.h"
#include "game/social/PlayerHead.h"
#include "game/social/SocialPlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/SnapScroll.h"

namespace {
const Item* ItemOf(const std::string& id) { return Table<AdvBonusLoader>().Find(id); }
// A default Material gives the picture its normal look; locked items get the grey one.
Material Look(bool isUnlock) { return isUnlock ? Material() : Material("Custom/Grey"); }
void ShowHead(const Component& board, const std::string& avatar, const std::string& frame, bool isUnlock) {
    auto& head = board.Need<PlayerHead>("Preview/Head");
    head.InitView(avatar, frame);
    head.SetMaterialGrey(!isUnlock);
}
}  // namespace

// Sorts the ids once per showing. An item that is unlocked while the board is open keeps its place
// until the next DoOnShow.
void SPI_BaseBoard::DoOnShow() {
    const auto& table = Table<AdvBonusLoader>();
    const std::vector<std::string> all = Kind() == ItemType::Avatar ? table.GetAllAvatar() : table.GetAllOfType(Kind());
    _List_BlockIds.clear();
    // Two passes over the same table: first what the player owns, then the rest, each in table
    // order. With a, b, c and only b owned the list is b, a, c.
    for (const bool owned : {true, false})
        std::ranges::copy_if(all, std::back_inserter(_List_BlockIds), [owned](const std::string& id) { return Data<ItemPlayerData>().IsHaveItem(id) == owned; });
    _onForcsBlockId.clear();

    auto& pages = Need<ScrollPagesUtil>("List/Pages");
    // The first page in the template tells how many blocks fit. It must hold at least one, since
    // the next line divides by this number.
    const int pageSize = pages.Need("Viewport/Content").Child(0).ChildCount();
    // Rounds up: 13 ids with 6 blocks a page give (13 + 5) / 6 = 3 pages. No ids give 0, which max
    // turns into one page with its blocks hidden.
    const int count = (static_cast<int>(_List_BlockIds.size()) + pageSize - 1) / pageSize;
    pages.Show(std::max(count, 1), Showing(), [this, pageSize](GameObject& page, int index) {
        for (int i = 0; i < pageSize; ++i) {
            // On page 2, counted from 0, with 6 blocks a page the first block is place 12. Of 13
            // ids that is the last one, so the other five blocks are switched off.
            const auto place = static_cast<std::size_t>(index * pageSize + i);
            page.Child(i).SetActive(place < _List_BlockIds.size());
            if (place < _List_BlockIds.size()) LoadBlock(page.Child(i), _List_BlockIds[place]);
        }
    }, &Need<Text>("List/Page"));
    pages.InitSwitchPageButton(false, Need<Button>("List/Prev"), Need<Button>("List/Next"));
    // The touched id is already empty here, so this call only leads to the first Refresh.
    SwitchForcsToBlock("");
}

void SPI_BaseBoard::LoadBlock(GameObject& block, const std::string& id) {
    const auto& bag = Data<ItemPlayerData>();
    // The marks are set here and nowhere else, so a change in what is touched or used shows only
    // when the block is loaded again.
    block.Need("Chosen").SetActive(id == _onForcsBlockId);
    block.Need("New").SetActive(bag.IsItemNewGet(id));
    block.Need("Used").SetActive(id == OnUsed());
    InitBlock(block, id, bag.IsHaveItem(id));
    block.Need<Button>().OnClick(Showing(), [this, id] {
        // The id is captured by value, as the block may stand for another item later. The touch
        // counts only if StopMove() returns true.
        if (Need<ScrollPagesUtil>("List/Pages").StopMove()) SwitchForcsToBlock(id);
    });
}
void SPI_BaseBoard::InitBlock(GameObject& block, const std::string& id, bool isUnlock) const {
    Image& icon = block.Need<Image>("Icon");
    icon.SetSprite(ItemPictures::GetAdvBonusSpriteById(id));
    icon.material = Look(isUnlock);
}

void SPI_BaseBoard::SwitchForcsToBlock(const std::string& id) {
    // Touching the same block twice clears the choice, and the preview goes back to what is in
    // use.
    _onForcsBlockId = id == _onForcsBlockId ? "" : id;
    Refresh();
}
void SPI_BaseBoard::Refresh() {
    auto& pages = Need<ScrollPagesUtil>("List/Pages");
    // Jumps to the page that is already open, to have its blocks loaded again with the current
    // marks.
    pages.jumpPageTo(pages.GetCurrentPage());
    const std::string shown = _onForcsBlockId.empty() ? OnUsed() : _onForcsBlockId;
    // With nothing touched and nothing in use the id is empty. It counts as unlocked, so that the
    // empty preview is not greyed.
    const bool isUnlock = shown.empty() || Data<ItemPlayerData>().IsHaveItem(shown);
    const Item* item = ItemOf(shown);
    Need<Text>("Preview/Name").SetText(item ? item->name : "");
    Need<Text>("Preview/Desc").SetText(item ? CommonDataLoader::GetLanguageContent(item->sourceContentKey) : "");
    Need("Preview/Used").SetActive(shown == OnUsed());
    // Only an owned item that is not yet in use can be put on.
    Need("Preview/Use").SetActive(isUnlock && shown != OnUsed());
    // Set anew in each Refresh, because the handler carries the id that is shown now.
    Need<Button>("Preview/Use").OnClick(Showing(), [this, shown] { ReqUse(shown, {Showing(), [this] { Refresh(); }}); });
    // Must come last: the avatar board writes its own name and description over the general ones
    // set above.
    ShowPreViewInfo(shown, isUnlock);
}

// --- avatars ---

std::string SPI_AvatarBoard::OnUsed() const { return Data<SocialPlayerData>().avatarIndex; }
void SPI_AvatarBoard::ReqUse(const std::string& id, OwnedCall<> done) { Data<SocialPlayerData>().ReqSetAvatar(id, std::move(done)); }
void SPI_AvatarBoard::InitBlock(GameObject& block, const std::string& id, bool isUnlock) const {
    Image& icon = block.Need<Image>("Icon");
    icon.SetSprite(PlayerHead::Avatar(id));
    icon.material = Look(isUnlock);
}
void SPI_AvatarBoard::ShowPreViewInfo(const std::string& id, bool isUnlock) {
    ShowHead(*this, id, Data<SocialPlayerData>().frameIndex, isUnlock);
    const auto* avatar = dynamic_cast<const AvatarItem*>(ItemOf(id));
    // For an empty id, or one that is no avatar, the texts from Refresh stay.
    if (!avatar) return;
    Need<Text>("Preview/Name").SetText(avatar->name + "-" + MyStringUtil::EmoToCN(avatar->emo));
    Need<Text>("Preview/Desc").SetText("获得“" + Table<CatsInfoLoader>().GetBaseInfo(avatar->catId)->name + "”角色后解锁");
}

// --- frames ---

std::string SPI_FrameBoard::OnUsed() const { return Data<SocialPlayerData>().frameIndex; }
void SPI_FrameBoard::ReqUse(const std::string& id, OwnedCall<> done) { Data<SocialPlayerData>().ReqSetFrame(id, std::move(done)); }
void SPI_FrameBoard::InitBlock(GameObject& block, const std::string& id, bool isUnlock) const {
    auto& head = block.Need<PlayerHead>("Head");
    // Each block shows the player's own avatar inside the frame on offer, so the choice is seen as
    // it would look.
    head.InitView(Data<SocialPlayerData>().avatarIndex, id);
    head.SetMaterialGrey(!isUnlock);
}
void SPI_FrameBoard::ShowPreViewInfo(const std::string& id, bool isUnlock) { ShowHead(*this, Data<SocialPlayerData>().avatarIndex, id, isUnlock); }

// --- titles ---

std::string SPI_TitleBoard::OnUsed() const { return Data<SocialPlayerData>().titleIndex; }
void SPI_TitleBoard::ReqUse(const std::string& id, OwnedCall<> done) { Data<SocialPlayerData>().ReqSetTitle(id, std::move(done)); }
void SPI_TitleBoard::ShowPreViewInfo(const std::string& id, bool isUnlock) {
    Image& icon = Need<Image>("Preview/Icon");
    icon.SetActive(!id.empty());
    // With no title the icon is hidden and no sprite is looked up for the empty id.
    if (!id.empty()) icon.SetSprite(ItemPictures::GetAdvBonusSpriteById(id));
    icon.material = Look(isUnlock);
    Need<Text>("Preview/HotelName").SetText(Data<RoomsData>().HotelName + " 旅馆");
}

// --- bursts under the finger ---

std::string SPI_TapEffectBoard::OnUsed() const { return Data<PersonalDecorationPlayerData>().GetPrefDecoId(ItemType::TapEffect); }
// The callback is dropped: ReqSetDecoration raises onChanged, and SetPlayerIconMenu then calls
// Refresh on this board.
void SPI_TapEffectBoard::ReqUse(const std::string& id, OwnedCall<>) { Data<PersonalDecorationPlayerData>().ReqSetDecoration(id); }  // the menu follows by itself
void SPI_TapEffectBoard::ShowPreViewInfo(const std::string& id, bool isUnlock) {
    auto& effect = Need<SkeletonGraphic>("Preview/Skg");
    // The spine is found by the number within the type, so "22_3" is cut to "3".
    effect.skeleton = PersonalDecorationPlayerData::GetSpineOfTapEffect(id.substr(id.find('_') + 1));
    effect.material = Look(isUnlock);
    const auto play = [&effect] {                        // each round in other colours
        SpineUtils::SetRandomSkin(effect);
        effect.Play(0, "animation", true);
    };
    // Started once by hand, as complete comes only at the end of a round; from then on each
    // finished round starts the next with a new skin.
    play();
    effect.complete.Set(Showing(), play);
}
