/*
 * Fills the two cards that present a guest. NewCustomMenu keeps a list of guests and an index into
 * it; DoOnEntering builds both, Browse moves the index, and ShowLeft and ShowRight redraw their
 * halves from whichever guest it points at. The left half, with portrait, arrows and speech, is
 * active only in the collection. UnlockNewGuestMenu shows a single guest without browsing, and
 * both menus use ShowLikedGoods for the goods.
 */
#include "game/guests/NewCustomMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/guests/CustomLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"

namespace {
SpritePtr PictureOf(const CustomData& guest) { return ResManager::GetSprite(ResType::Customer, "C" + std::to_string(guest.resID) + "_Idle_1"); }
}  // namespace

// Fills both cards from the first two entries of the guest's order list. A card is hidden when the
// list is too short or the item table doesn't know the good, so one card may show without the
// other.
void ShowLikedGoods(const CustomData& guest, GameObject& first, GameObject& second, const Owner& owner) {
    const std::vector<std::string> goods = guest.GetOrderList();
    for (std::size_t i = 0; i < 2; ++i) {
        GameObject& card = i == 0 ? first : second;
        const Item* item = i < goods.size() ? Table<AdvBonusLoader>().GetItem(goods[i]) : nullptr;
        card.SetActive(item != nullptr);
        if (!item) continue;
        card.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(goods[i]));
        card.Need<Text>("Word").SetText(item->name);
        card.Need<Image>("Level").SetSprite(ResManager::GetSprite(ResType::Level_Left, static_cast<int>(item->level)));
        // The id is copied because goods is gone by the time of the tap, whereas the card is held
        // by reference and must outlive the handler. The owner is passed on to the jump as well,
        // as the item view opens only after it.
        card.Need<Button>().OnClick(owner, [&card, owner, id = goods[i]] {
            CommonAnimation::DoJumpAni(card, {owner, [id] { SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {id}); }});
        });
    }
}

void NewCustomMenu::InitData() {
    Need<Button>("LeftContent/LeftArrow").OnClick(this, [this] { Browse("LeftContent/LeftArrow", -1); });
    Need<Button>("LeftContent/RightArrow").OnClick(this, [this] { Browse("LeftContent/RightArrow", 1); });
    Need<Button>("LeftContent/Icon").OnClick(this, [this] { Speak(); });
}
void NewCustomMenu::DoOnEntering(const Args& args) {
    const auto& table = Table<CustomLoader>();
    const int type = Arg<int>(args, 1).value_or(0);
    const bool collection = Arg<int>(args, 0).value_or(UIIndoor) == Collect;
    // Leaves before the list and index are touched, so they keep their earlier values for an
    // unknown guest.
    if (!table.GetCustomData(type)) return DoExit();
    guests_ = table.GetAllUnlockCustomData();
    const auto found = std::find(guests_.begin(), guests_.end(), type);
    // Taken before the push below: for a guest missing from a list of three this gives 3, which is
    // exactly where push_back then puts it. A guest already in the list keeps its own place.
    CurIndex = static_cast<std::size_t>(found - guests_.begin());
    if (found == guests_.end()) guests_.push_back(type);  // the hall introduces one who isn't known yet
    lastSpeak.clear();
    for (const char* node : {"BG", "LeftContent", "ReturnBtn"}) Need(node).SetActive(collection);
    // Without the left half the card moves to the middle; only x changes.
    Need("RightContent").SetAnchoredPosition({collection ? 215.0f : 0.0f, Need("RightContent").AnchoredPosition().y});
    // ShowLeft speaks, and Speak plays the tap sound, so the sound is played here only when the
    // left half is left out. Either way it's heard once.
    if (collection) ShowLeft();
    else PlayTapSound();
    ShowRight();
    // The starting angle for the swing in DoAfterEntering.
    Need("RightContent").SetRotation(-90);
}
void NewCustomMenu::DoAfterEntering() {
    UIBase::DoAfterEntering();
    GameObject& card = Need("RightContent");
    // Swings past the goal and settles: 10, 3, 8 and finally 5 degrees, in 0.52 seconds
    // altogether. The card stays tilted at 5.
    Sequence(Showing()).Append(Tween::Rotate(card, 10, 0.2f)).Append(Tween::Rotate(card, 3, 0.15f)).Append(Tween::Rotate(card, 8, 0.1f)).Append(Tween::Rotate(card, 5, 0.07f));
}

// Valid only once DoOnEntering has filled guests_; at throws on an index outside it. Each number
// in the list must be known to CustomLoader, since the pointer is followed directly.
const CustomData& NewCustomMenu::Guest() const { return *CustomLoader::Find(guests_.at(CurIndex)); }
void NewCustomMenu::Browse(const char* arrow, int step) {
    // The line belongs to the guest being left, and mustn't be carried over to the next one.
    lastSpeak.clear();
    CommonAnimation::DoJumpAni(Need(arrow), nullptr, static_cast<float>(step));
    // Computed as int because an unsigned 0 minus 1 would wrap to a huge index. At the first guest
    // a step of -1 gives -1, which is clamped back to 0.
    CurIndex = static_cast<std::size_t>(std::clamp(static_cast<int>(CurIndex) + step, 0, static_cast<int>(guests_.size()) - 1));
    ShowLeft();
    ShowRight();
}
void NewCustomMenu::ShowLeft() {
    Need<Image>("LeftContent/Icon").SetSprite(PictureOf(Guest()));
    Need("LeftContent/LeftArrow").SetActive(CurIndex > 0);
    Need("LeftContent/RightArrow").SetActive(CurIndex + 1 < guests_.size());
    Speak();
}
void NewCustomMenu::Speak() {
    // An empty answer leaves lastSpeak as it was, so the bubble keeps its line; after a change of
    // guest that means an empty bubble.
    if (const std::string line = Guest().GetRandomSpeak(lastSpeak); !line.empty()) lastSpeak = line;
    Need<Text>("LeftContent/Icon/Word/Text").SetText(lastSpeak);
    CommonAnimation::DoSmallJumpAni(Need("LeftContent/Icon"));
    PlayTapSound();
}
void NewCustomMenu::PlayTapSound() {
    // Flipped before use: as the field starts true, the first tap plays sound 2, the next one
    // sound 1.
    firstSoundLast_ = !firstSoundLast_;
    FMODSoundPlayer::JustPlayOneShot(firstSoundLast_ ? "event:/Indoor/Hall/sfx_customer_tapOn_1" : "event:/Indoor/Hall/sfx_customer_tapOn_2");
}
void NewCustomMenu::ShowRight() {
    const CustomData& guest = Guest();
    GameObject& card = Need("RightContent");
    card.Need<Text>("CustomName").SetText(guest.name);
    card.Need("UpInfo/Point1").SetActive(guest.isMan);
    card.Need("UpInfo/Point2").SetActive(!guest.isMan);
    card.Need<Image>("UpInfo/Icon/Icon").SetSprite(PictureOf(guest));
    // Unused lines are set to empty text, or they would still show the description of the guest
    // browsed before.
    for (std::size_t i = 0; i < 3; ++i) card.Need<Text>("UpInfo/Tip_" + std::to_string(i + 1)).SetText(i < guest.allDesList.size() ? guest.allDesList[i] : "");
    ShowLikedGoods(guest, card.Need("DownInfo/ItemA"), card.Need("DownInfo/ItemB"), Showing());
}

void UnlockNewGuestMenu::DoOnEntering(const Args& args) {
    const CustomData* guest = CustomLoader::Find(Arg<int>(args, 0).value_or(0));
    if (!guest) return DoExit();
    GameObject& info = Need("Content/RwdTip/Info");
    info.Need<Image>("Guest/Icon").SetSprite(PictureOf(*guest));
    info.Need<Text>("Guest/Desc").SetText(guest->name);
    ShowLikedGoods(*guest, info.Need("ItemA"), info.Need("ItemB"), Showing());
    Need<SkeletonGraphic>("Content/RwdTip/CatSpine").Play(0, "Start", false);
    // Queued behind "Start" on the same track, so the cat goes over to idling when its entrance
    // ends.
    Need<SkeletonGraphic>("Content/RwdTip/CatSpine").Queue(0, "Idle", true);
}
