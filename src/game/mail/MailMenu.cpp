/*
 * Shows the letters of MailPlayerData as a list and one of them as a page, and turns taps into
 * requests. RefrashBaseInfo takes the ids over into shown_ and settles which letter is chosen;
 * Refresh redraws rows, page and claim panel from the current data without touching that order.
 * Choosing an unread letter first asks the server to mark it, so selectMailId can run ahead of
 * openMailId, the letter on the page. Letters are looked up by id each time, because the data
 * rebuilds its map whenever it sorts.
 */
#include "game/mail/MailMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/menus/RewardItemGO.h"
#include "game/mail/MailPlayerData.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *list = "Panel/Content/LeftContent/MailList", *letter = "Panel/Content/RightContent", *claimAll = "Panel/Content/LeftContent/Type_0";

void Clear(GameObject& parent) {
    for (GameObject* child : parent.Children()) child->DestroyNow();
}
// A cat's face doesn't tell everybody who it is.
void ShowReward(GameObject& cell, const RewardItem& reward) {
    cell.Need<RewardItemGO>().InitData(reward);
    // Pieces of a cat that the table knows get its name as a label; other rewards keep what
    // InitData wrote.
    const auto* cat = reward.rewardType == RewardType::CatPiece ? Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(reward.GetCatId()) : nullptr;
    if (!cat) return;
    constexpr float beside = 20;
    auto& label = cell.Need<Text>("ItemNum");
    label.SetText(cat->name + (reward.IsWholeCat() ? "" : "线索x" + std::to_string(reward.rewardItemNum)));
    // The cell only ever widens: at 90 wide, a label of 100 makes it 120, while one of 60 leaves
    // it at 90.
    cell.SetSize({std::max(cell.Size().x, label.PreferredSize().x + beside), cell.Size().y});
}
}  // namespace

void MailMenu::InitData() {
    // The buttons act on openMailId, the letter the player sees, and not on selectMailId, which
    // may already name one that waits for the server.
    OnTap(std::string(letter) + "/GetRewardBtn", [this] { Data<MailPlayerData>().ReqGetMailReward(openMailId, {Showing(), [this, work = Work()](const Json&) { Refresh(); }}); });
    // No Refresh is needed here: OnRemoveMail raises OnSortSuccess, and that rebuilds the list.
    OnTap(std::string(letter) + "/RemoveBtn", [this] { Data<MailPlayerData>().ReqRemoveMail({openMailId}, {Showing(), [work = Work()](const Json&) {}}); });
    OnTap(std::string(claimAll) + "/Btn", [this] { Data<MailPlayerData>().ReqAllMailReward({Showing(), [this, work = Work()](const Json&) { Refresh(); }}); });
    SkeletonGraphic& chest = Need<SkeletonGraphic>(std::string(claimAll) + "/Spine");
    chest.Object().Need<Button>().OnClick(this, [&chest] {
        chest.Play(0, "Tap", false);
        chest.Queue(0, "Play", true);
    });
}

void MailMenu::DoOnEntering(const Args&) {
    Data<MailPlayerData>().OnSortSuccess.Add(Showing(), [this] { RefrashBaseInfo(false); });
    // This only sends a request; ended letters stay in the list below until the server's answer
    // takes them out.
    Data<MailPlayerData>().RemoveOver();
    RefrashBaseInfo(true);
}

void MailMenu::RefrashBaseInfo(bool isChangeSelect) {
    shown_.clear();
    for (const auto& [id, mail] : Data<MailPlayerData>().MailDic()) shown_.push_back(id);
    const bool isNone = shown_.empty();
    Need("Panel/Content").SetActive(!isNone);
    Need("Panel/NoneContent").SetActive(isNone);
    // The player keeps the chosen letter as long as it exists. If b of a, b, c is removed, the
    // choice falls back to a, the first.
    const bool stays = !isChangeSelect && std::ranges::count(shown_, selectMailId) > 0;
    if (!stays) selectMailId = isNone ? "" : shown_.front();
    auto& rows = Need<LoopScroll>(list);
    // The row looks its id up in shown_ when it is filled, so the later Refresh with a new count
    // needs no new function.
    const auto fill = [this](GameObject& row, int index) { ShowRow(row, shown_.at(index)); };
    if (stays) rows.Refresh(static_cast<int>(shown_.size()));
    else rows.Show(static_cast<int>(shown_.size()), Showing(), fill);
    if (stays || isNone) return Refresh();
    RefreshBtnState();
    // Hides the page first: if the first letter is unread, nothing is open until the server has
    // answered.
    ShowLetter(nullptr);
    OnChangeSelectItem(selectMailId);
}

void MailMenu::Refresh() {
    RefreshBtnState();
    Need<LoopScroll>(list).RefreshCells();
    ShowLetter(Data<MailPlayerData>().MailDic().Find(selectMailId));
}
void MailMenu::RefreshBtnState() {
    const auto& mails = Data<MailPlayerData>().MailDic();
    const bool any = std::any_of(mails.begin(), mails.end(), [](const auto& entry) { return entry.second.IsClaimable(); });
    Need(claimAll).SetActive(any);
    Need("Panel/Content/LeftContent/Type_1").SetActive(!any);
}

void MailMenu::ShowRow(GameObject& row, const std::string& id) {
    const MailRef* mail = Data<MailPlayerData>().MailDic().Find(id);
    // shown_ may still name a letter that the data has dropped; its row then stays in place, but
    // empty.
    row.Need("Content").SetActive(mail != nullptr);
    if (!mail) return;
    const bool chosen = id == selectMailId, claimed = mail->mailState == MailRef::Claimed;
    GameObject& card = row.Need("Content");
    // Being chosen outranks being claimed, here and in the ink below.
    CommonUtils::SetSprite(card.Need<Image>("BG"), ResType::MailPack, chosen ? "MailListBG_2" : claimed ? "MailListBG_3" : "MailListBG_1");
    card.Need("Icon_New").SetActive(mail->mailState == MailRef::Unread);
    card.Need("Icon_Get").SetActive(claimed);
    card.Need("Icon_Read").SetActive(mail->mailState == MailRef::Read);
    card.Need<Text>("Title").SetText(mail->title);
    card.Need<Text>("Time").SetText(MyStringUtil::TurnTimeToDay(mail->startTime));
    const Color ink = Color::Hex(claimed && !chosen ? 0x915e3f : 0x8d4b23);
    card.Need<Text>("Title").color = card.Need<Text>("Time").color = ink;
    row.Need<Button>().OnClick(this, [this, id] {
        if (id != selectMailId) OnChangeSelectItem(id);
    });
}

// An unread letter opens when the server knows that it is read.
void MailMenu::OnChangeSelectItem(const std::string& id) {
    selectMailId = id;
    const MailRef* mail = Data<MailPlayerData>().MailDic().Find(id);
    // A letter that is read, claimed or over opens at once; only an unread one that still counts
    // needs the request.
    if (!mail || mail->mailState != MailRef::Unread || mail->IsOver()) return Refresh();
    // Moves the highlight to the new row while the page still shows the former letter.
    Need<LoopScroll>(list).RefreshCells();
    Data<MailPlayerData>().ReqReadMail(id, {Showing(), [this, id](const Json&) {
        // By now the player may have chosen another letter, and this answer must not redraw for
        // the old one.
        if (id == selectMailId) Refresh();
    }}, {Showing(), [](const Json&) { Data<MailPlayerData>().ReqGetAllMailMsg(); }});  // it is gone, then: the list says what is left
}

void MailMenu::ShowLetter(const MailRef* mail) {
    GameObject& page = Need(letter);
    page.SetActive(mail != nullptr);
    if (!mail) return;
    Pointer::Renewed(page);
    openMailId = mail->mailID;
    if (mail->IsOver()) Data<MailPlayerData>().RemoveOver();
    page.Need<Text>("Title").SetText(mail->title);
    page.Need<Text>("Time").SetText(MyStringUtil::TurnTimeToDay(mail->startTime));
    const std::string left = MyStringUtil::GetLeftTimeByHour(mail->startTime, mail->vaildTime);
    // An empty text means that the time is up, and "0小时" is put as less than an hour; other texts
    // follow "还能保存 " as they are.
    page.Need<Text>("VaildTime").SetText(left.empty() ? "已过期" : "还能保存 " + (left == "0小时" ? "不到1小时" : left));
    page.Need("Mark").SetActive(mail->mailState == MailRef::Claimed);
    auto& view = page.Need<ScrollView>("ContentView");
    Clear(*view.content);
    for (const auto& block : mail->allContentDic) ShowContentBlock(block, *view.content);
    view.SetNormalized({0, 1});
    page.Need("RewardListView").SetActive(!mail->rewardList.empty());
    auto& gifts = page.Need<ScrollView>("RewardListView");
    Clear(*gifts.content);
    for (const RewardItem& reward : mail->rewardList)
        if (GameObject* cell = Templates::Instantiate("Mail/MailRewardItem", gifts.content.Get())) ShowReward(*cell, reward);
    CommonUtils::SetScrollRow(gifts);
    // Just one of the two buttons shows, so a letter with gifts offers removal only once they are
    // claimed.
    page.Need("GetRewardBtn").SetActive(mail->IsClaimable());
    page.Need("RemoveBtn").SetActive(!mail->IsClaimable());
}
