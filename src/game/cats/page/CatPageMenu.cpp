/*
 * Shows one cat at a time out of a list the player can step through. Entering fixes the list and
 * the place in it; ReloadCatInfo then sets the current id and its table record together and
 * redraws both halves, which read these two and the player's own data instead of taking arguments.
 * SetLeft also renews the lifetime that idle speech, star background and tap answer are bound to,
 * so it has to run whenever another cat comes. Replies from the server redraw just the part they
 * concern.
 */
#include "game/cats/page/CatPageMenu.h"

#include <algorithm>
#include <array>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "data/ResourcesUtils.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/building/Daylight.h"
#include "game/building/IndoorManager.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatHouseHooks.h"
#include "game/cats/CatPage_Tag.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonCatTagMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/page/CatPageSecretPage.h"
#include "game/cats/page/CatPageTabs.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *left = "Page/Content/LeftContent", *right = "Page/Content/RightContent";

void ShowTags(const GameObject& row, const CatInfo_BaseInfo& cat) {
    // The row decides how many tags are shown: with three slots and a cat of two characters, slot
    // 2 gets no character and is hidden. An id the table does not know hides its own slot and
    // leaves a gap; the later ones do not move up.
    for (std::size_t slot = 0; slot < row.Children().size(); ++slot) {
        CatPage_Tag& tag = row.Need<CatPage_Tag>("Tag_" + std::to_string(slot));
        const CatCharacter* character = slot < cat.allCharacterList.size() ? Table<CatsInfoLoader>().GetCatCharacter(cat.allCharacterList[slot]) : nullptr;
        tag.SetActive(character != nullptr);
        if (!character) continue;
        tag.SetInfo(character->catCharacterTagType, character->name);
        // The handler keeps the pointer, not a copy, so the table's record must stay in place for
        // as long as the tag can be tapped.
        tag.Object().Need<Button>().OnClick(&tag, [character] { PopUp<CommonCatTagMenu>().DoShow(character->name, character->catCharacterTagType, character->describe); });
    }
}
}  // namespace

void CatPageMenu::InitData() {
    const std::string side = std::string(right) + "/";
    OnTap(side + "Cloness/BtnGigt", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatLevelUp); });
    OnTap(side + "Star/StarUpNode", [this] { OnClickStarUpBtn(); });
    OnTap(side + "More/Button", [this] { AskSecrets(); });
    // The handlers are set once and read nowselectCatID when tapped, so turning to another cat
    // needs no new wiring.
    OnTap(side + "More/BtnLockerRoom", [this] { catHouseHooks.openDressRoom(nowselectCatID); });
    OnTap(side + "More/CloseLockerRoom", [] { SceneManager::ShowCommonLineTip("当前猫咪还没有属于自己的衣服哦~"); });
    Need<Button>("Page/LeftBtn").OnClick(this, [this] { TurnTo(nowSelectCatIndex - 1); });
    Need<Button>("Page/RightBtn").OnClick(this, [this] { TurnTo(nowSelectCatIndex + 1); });
    Need<Button>(std::string(left) + "/Room/CatSpine").OnClick(this, [this] {
        // Taps on the cat are ignored while it still answers the last one. The reward list calls
        // DoChangeCatSpineAni directly and so may cut in.
        if (!doing_.Active()) DoChangeCatSpineAni(Table<CatsInfoLoader>().GetRandomAni(nowselectCatID, Data<PlayerCatsData>().GetCatTempData(nowselectCatID).closenessLv));
    });
    OnTap(std::string(left) + "/Tip/UnLockTip/BG", [this] { ClickUnlockCatInfo(); });
    for (const auto& [toggle, list] : {std::pair("RwdToggle", "ClonessRwdList"), std::pair("SkillToggle", "SkillList")}) {
        CatPageTab& tab = Need<CatPageTab>(side + list);
        tab.InitData(*this);
        // A tab is filled when it opens, because SetRight skips the closed one. catBaseInfo is
        // dereferenced here, so no toggle may report "on" before a cat has been loaded.
        Need<Toggle>(side + "ToggleGroup/" + toggle).onChange.Add(this, [this, &tab](bool isOn) {
            tab.SetActive(isOn);
            if (isOn) tab.LoadRwd(*catBaseInfo);
        });
    }
    Need<Button>("Page/SecretPanel/RightContent/Button").OnClick(this, [this] { GoContentPanel(); });
}
CatPageSecretPage& CatPageMenu::Secrets() const { return Need<CatPageSecretPage>("Page/SecretPanel"); }

void CatPageMenu::DoOnEntering(const Args& args) {
    // The exchange stands first so that the flag is cleared even when arguments are given;
    // otherwise it would still count at some later opening.
    fromGarden_ = std::exchange(enterFromGarden, false) && args.empty();
    const int catId = fromGarden_ ? gardenCatId : Arg<int>(args, 0).value_or(-1);
    catList = args.size() > 4 ? Arg<std::vector<int>>(args, 4).value_or(std::vector<int>()) : std::vector<int>();
    closeBtnGift = args.size() > 5 && Arg<bool>(args, 5).value_or(false);
    // Everything below dereferences the table record unchecked, so an unknown cat has to leave
    // here.
    if (!Table<CatsInfoLoader>().GetBaseInfo(catId)) return DoExit();
    // The given order is turned round, and unknown ids are dropped so that TurnTo cannot load a
    // null record. The index is looked up last, as both steps move the entries: others {7, 5, 9}
    // with cat 5 become {9, 5, 7} and index 1.
    std::reverse(catList.begin(), catList.end());
    std::erase_if(catList, [](int other) { return !Table<CatsInfoLoader>().GetGetBaseInfoDic().Contains(other); });
    CommonUtils::TryAddListItem(catList, catId);
    nowSelectCatIndex = static_cast<int>(std::find(catList.begin(), catList.end(), catId) - catList.begin());
    GoContentPanel();
    ReloadCatInfo(catId);
}
void CatPageMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // The list and the place in it stay the same meanwhile, so the arrows need no update.
    SetLeft();                                     // it may have grown meanwhile, or changed its clothes
    SetRight();
}

void CatPageMenu::ReloadCatInfo(int catId) {
    // Looking at the page is enough to lose the "new" mark, also for a cat that was merely turned
    // to.
    Data<PlayerCatsData>().SetFlag_NewUnlock(catId, false);
    // The id and catBaseInfo have to change together before anything is drawn, since SetLeft and
    // SetRight mix values from both.
    nowselectCatID = IndoorManager::CatToInviteOrFeed = catId;
    catBaseInfo = Table<CatsInfoLoader>().GetBaseInfo(catId);
    SetLeft();
    SetRight();
    UpdateBtnState();
}
void CatPageMenu::TurnTo(int index) {
    // The list must not be empty here, or the clamp would have its upper bound below its lower
    // one. Entering sees to that by adding the cat itself.
    nowSelectCatIndex = std::clamp(index, 0, static_cast<int>(catList.size()) - 1);
    ReloadCatInfo(catList[nowSelectCatIndex]);
    // If the secret file is open, it is asked for again for the new cat. The old file stays in
    // view until the reply, and a refusal leads back to the content page.
    if (!Need("Page/Content").ActiveSelf()) AskSecrets();
}
bool CatPageMenu::CanGive() const { return !closeBtnGift && !fromGarden_ && Data<PlayerCatsData>().CheckCat(nowselectCatID); }
void CatPageMenu::UpdateBtnState() {
    // The arrows vanish at the ends: of three cats, index 2 leaves just the left one, and a single
    // cat shows neither.
    Need("Page/LeftBtn").SetActive(nowSelectCatIndex > 0);
    Need("Page/RightBtn").SetActive(nowSelectCatIndex + 1 < static_cast<int>(catList.size()));
}

// --- the cat in its room ---

void CatPageMenu::SetLeft() {
    const GameObject& side = Need(left);
    // Renew comes first: it ends what was bound to the former cat. TalkNowAndThen and
    // SetRandomAnimation below bind to the new life, and renewing after them would stop them too.
    catShown_.Renew();
    doing_.Kill();
    auto& cat = side.Need<SkeletonGraphic>("Room/CatSpine");
    CommonUtils::SetCatSpine(cat, nowselectCatID, true);
    cat.Play(0, "Idle_1", true);
    TalkNowAndThen();

    // This relies on the order of CommonLevel. Levels up to B get a still picture that follows the
    // daylight, those above an animated room.
    const bool isPlain = catBaseInfo->level <= CommonLevel::B;
    auto& room = side.Need<SkeletonGraphic>("Room/HighRollBG");
    room.SetActive(!isPlain);
    side.Need("Room/NormalRollBG").SetActive(isPlain);
    if (isPlain) {
        side.Need("Room/NormalRollBG").GetOrAdd<Daylight>().Show("CatLevelBg_1/" + std::to_string(static_cast<int>(catBaseInfo->level)));
    } else {
        // The skeleton depends on the level, so it is exchanged and rebuilt before any of its
        // animations is played.
        room.skeleton = ResManager::GetSpines(SpineResType::CatLevelBg_2, std::to_string(static_cast<int>(catBaseInfo->level)));
        room.Rebuild();
        if (catBaseInfo->level == CommonLevel::S) SetRandomAnimation();
        else room.Play(0, catBaseInfo->level == CommonLevel::A ? "twist" : "animation", true);
    }
    // SetLeft also runs on resuming, so the voice is heard again at each return to the page.
    if (CatsInfoLoader::IsCat(nowselectCatID)) SceneManager::PlayCatVoice(catBaseInfo->isMale);
    else SceneManager::PlayRedBeanVoic();

    CatCards::ShowIdentity(side.Need("Name"), nowselectCatID);
    CommonUtils::SetSprite(side.Need<Image>("Name/Level"), ResType::PickCat_Level, static_cast<int>(catBaseInfo->level));
    CommonUtils::SetSprite(side.Need<Image>("Name/MainProperty"), ResType::PickCat_UI,
                           "icon_" + ResourcesUtils::GetSortTypeTipResId(static_cast<int>(catBaseInfo->catMainPropertyType)));
    SetUnLockType();
    ShowTags(side.Need("TagList"), *catBaseInfo);
}

void CatPageMenu::SetRandomAnimation() {
    static const std::vector<std::string> animsName = {"Star_ball", "Star_bubble", "Star_cat", "Star_chushou", "Star_earth", "Star_fish", "Star_melon", "Star_only"};
    // Each clip plays once and its end picks the next, so the chain has no end of its own. It
    // stops because it is bound to catShown_, which the next SetLeft renews.
    SpineUtils::PlayAnimWithComplateCall(&Need<SkeletonGraphic>(std::string(left) + "/Room/HighRollBG"), catShown_, 0, CommonUtils::GetRandomOf(animsName), false,
                                         [this] { SetRandomAnimation(); });
}

void CatPageMenu::TalkNowAndThen() {
    constexpr float ballShowTime = 3, ballHideTime = 5, grows = 0.3f;
    GameObject& ball = Need(std::string(left) + "/Ball");
    // A scale movement still running would overwrite the zero set next, so it is stopped first.
    Tweens::Kill(ball);
    ball.SetLocalScale(0);
    // One round takes 8.6 seconds: 5 hidden, 0.3 growing, 3 readable, 0.3 shrinking. The words
    // change while the ball has no size, so the player does not see them switch.
    Sequence(catShown_)
        .Wait(ballHideTime)
        .AppendCall([this, &ball] { CommonUtils::SetTextSize(ball.Need("Content"), Table<CatsInfoLoader>().GetRandomLanguage(nowselectCatID)); })
        .Append(Tween::Scale(ball, 1, grows))
        .Wait(ballShowTime)
        .Append(Tween::Scale(ball, 0, grows))
        .Loops(-1);
}

void CatPageMenu::DoChangeCatSpineAni(const std::string& aniName) {
    constexpr float lasts = 3;
    if (aniName.empty()) return;
    FMODSoundPlayer::JustPlayOneShot("event:/Common/tapButton");
    auto& cat = Need<SkeletonGraphic>(std::string(left) + "/Room/CatSpine");
    cat.Play(0, aniName, true);
    // The former return to idle must go first. If a second animation starts 2 seconds after the
    // first, the old timer would otherwise cut it off after 1 second instead of 3.
    doing_.Kill();
    doing_ = Sequence(catShown_).Wait(lasts).OnComplete([&cat] { cat.Play(0, "Idle_1", true); });
}

// It tells about itself once it trusts the player, and is asked.
void CatPageMenu::SetUnLockType() {
    const ACatTempData& record = Data<PlayerCatsData>().GetCatTempData(nowselectCatID);
    const GameObject& tip = Need(std::string(left) + "/Tip");
    // Having told wins over closeness. Until then a cat at level 0 shows LockTip, and one at level
    // 1 or more shows UnLockTip, whose button sends the request.
    const bool isTold = record.catUnlockDesIndex > 0;
    tip.Need("LockTip").SetActive(!isTold && record.closenessLv == 0);
    tip.Need("UnLockTip").SetActive(!isTold && record.closenessLv > 0);
    tip.Need("InfoView").SetActive(isTold);
    if (isTold) CommonUtils::SetScrollText(tip.Need<ScrollView>("InfoView/Words"), catBaseInfo->baseDescribe);
}
void CatPageMenu::ClickUnlockCatInfo() {
    // The reply is not read: SetUnLockType looks into the player's data again, so that has to be
    // up to date before the callback runs.
    Data<PlayerCatsData>().ReqUpdateCatDes(nowselectCatID, 1, Showing(), [this, work = Work()](const Json&) { SetUnLockType(); });
}

// --- how it grows ---

void CatPageMenu::SetRight() {
    const GameObject& side = Need(right);
    side.Need<Text>("Values/Eng/Val").SetText(std::to_string(CatClosenessManager::GetEngVal(nowselectCatID, -1)));
    // The nodes are named A to D, so i = 2 fills Values/C/Val.
    for (int i = 0; i < 4; ++i)
        side.Need<Text>(std::string("Values/") + static_cast<char>('A' + i) + "/Val").SetText(std::to_string(CatClosenessManager::GetAtkVal(nowselectCatID, i, -1)));
    SetClonessSlider();
    // The closed list is left alone; its toggle loads it on opening.
    for (const char* list : {"ClonessRwdList", "SkillList"})
        if (side.Need(list).ActiveSelf()) side.Need<CatPageTab>(list).LoadRwd(*catBaseInfo);
    SetCatStar();
    side.Need<Text>("More/Birthday/Text").SetText("生日 " + std::to_string(catBaseInfo->birthdayMonth) + "月" + std::to_string(catBaseInfo->birthdayDay) + "日");
}

void CatPageMenu::SetClonessSlider() {
    const ACatTempData& record = Data<PlayerCatsData>().GetCatTempData(nowselectCatID);
    const GameObject &cloness = Need(std::string(right) + "/Cloness"), &more = Need(std::string(right) + "/More");
    const int need = CatClosenessManager::GetClosenessLvUpValue(record.closenessLv);
    // A need of zero or less counts as the top level, which also keeps the division for the slider
    // away from zero.
    const bool isMax = need <= 0 || record.closenessLv >= Table<CatsExcelLoader>().GetCatMaxLevel(nowselectCatID);
    // A page only to look at draws the bar full as well, but MaxLevelWord stays for a real
    // maximum.
    const bool isFull = isMax || closeBtnGift;
    cloness.Need<Text>("Heart/Text").SetText(std::to_string(record.closenessLv));
    cloness.Need("Word").SetActive(!isFull);
    cloness.Need("MaxLevelWord").SetActive(isMax);
    cloness.Need("ValNum").SetActive(!isFull);
    // The text tells what is still missing, while the bar shows what is reached: with 30 of 100 it
    // reads "70 / 100" and is filled to 0.3.
    if (!isFull) cloness.Need<Text>("ValNum").SetText(std::to_string(need - static_cast<int>(record.closeness)) + " / " + std::to_string(need));
    cloness.Need<Image>("ClosenessSlider/Fill").fillAmount = isFull ? 1 : record.closeness / static_cast<float>(need);
    cloness.Need("BtnGigt").SetActive(!isFull && CanGive());

    const bool canDress = !closeBtnGift && Data<PlayerCatsData>().IsCatHaveDeco(nowselectCatID);
    // One of the two buttons is always there, so a tap either opens the dress room or brings the
    // hint. The red dot is a child of the first and shows only with it.
    more.Need("BtnLockerRoom").SetActive(canDress);
    more.Need("CloseLockerRoom").SetActive(!canDress);
    more.Need("BtnLockerRoom/RD").SetActive(Data<PlayerCatsData>().IsHaveNewDeco(nowselectCatID));
}

void CatPageMenu::SetCatStar() {
    const GameObject& area = Need(std::string(right) + "/Star");
    const int star = Data<PlayerCatsData>().GetCatTempData(nowselectCatID).catStar, pieces = Data<PlayerCatsData>().GetPiecesCount(nowselectCatID);
    // Three states follow: the top star, ready to rise, or a tip on what is lacking.
    const bool isMax = star >= PlayerCatsData::MaxStar, canStarUp = Data<PlayerCatsData>().IsCatCanStarUp(nowselectCatID);
    area.Need<Text>("Icon/StarLevel").SetText(std::to_string(star));
    area.Need("MaxStar").SetActive(isMax);
    area.Need("Ready").SetActive(canStarUp);
    area.Need("StarUpNode").SetActive(canStarUp);
    area.Need("TipNode").SetActive(!isMax && !canStarUp);
    area.Need<Image>("TipNode/CatHead").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(nowselectCatID)));
    const int missing = PlayerCatsData::Pieces_StarUpReq - pieces;
    // Enough pieces without being able to rise gets the second text, which asks to invite the cat
    // first. Were 10 required and 7 held, the first would name 3.
    area.Need<Text>("TipNode/Tip").SetText(missing > 0 ? "收集 " + std::to_string(missing) + " 个\n后可升星" : "先请进旅馆来，\n再一起升星吧~");
    // The jump is stopped before the scale is reset, or it would go on changing it; without this,
    // each redraw would also start one more on the same button.
    pulse_.Kill();
    GameObject& button = area.Need("StarUpNode");
    button.SetLocalScale(1);
    if (!canStarUp) return;
    pulse_ = CommonAnimation::GetLoopJumpAni(button);
    pulse_.Play();
}
void CatPageMenu::OnClickStarUpBtn() {
    Data<PlayerCatsData>().ReqUpCatStar(nowselectCatID, Showing(), [this, work = Work()](const Json& reply) {
        SetCatStar();
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatStarUp, {nowselectCatID, reply});
    });
}

// --- the secret file ---

void CatPageMenu::AskSecrets() {
    Data<PlayerCatsData>().ReqCatSocial(nowselectCatID, Showing(), [this, work = Work()](const Json& reply) {
        // The content is hidden only once the file has come, so waiting or a refusal never leaves
        // the page empty.
        Need("Page/Content").SetActive(false);
        Secrets().InitPanel(*catBaseInfo, reply["catInfo"].str());
    }, [this](const Json&) {
        GoContentPanel();
        PopUp<UINewsBox>().DoShowNews("猫咪秘密信息未解锁！");
    });
}
void CatPageMenu::GoContentPanel() {
    // Both panels are switched together here and in AskSecrets, because TurnTo takes the active
    // state of Page/Content as the sign of which one is open.
    Secrets().SetActive(false);
    Need("Page/Content").SetActive(true);
}
