/*
 * Lists what a cat gains by closeness and by stars, with an explanation panel that works alike in
 * both. LoadRwd prepares the data and calls Show, which resets the panel and hands Fill to the
 * scroll as the way to dress a card. A tap goes through Explain to DoShowAni, which places and
 * opens the panel, and scrolling closes it. described_ holds the card it speaks of, or -1 for
 * none, and aniing its running movement.
 */
#include "game/cats/page/CatPageTabs.h"

#include <algorithm>

#include "core/GameManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/page/CatPageMenu.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/RewardItem.h"
#include "ui/widgets/UITools.h"

namespace {
const ACatTempData& Record(int catId) { return Data<PlayerCatsData>().GetCatTempData(catId); }
constexpr const char* note = "Describe";
constexpr float showAniTime = 0.3f, hideAniTime = 0.3f;

// The pictures' names say it the other way round: "Lock" is what has been reached.
std::string PictureOf(const char* what, const std::string& index, bool isLock) { return std::string(isLock ? "Button_Unlock" : "Button_Lock") + what + "_" + index; }
std::string Quoted(const char* words, const std::string& name) { return std::string(words) + "“" + name + "”"; }
}  // namespace

// --- what both have ---

void CatPageTab::InitData(CatPageMenu& page) {
    catPageMenu = &page;
    // The panel is placed by a card but does not move along with it, so it closes as soon as the
    // list scrolls.
    Need<LoopScroll>("ItemView").onScroll.Add(this, [this](Vec2) { DoHideAni(); });
}
void CatPageTab::Show(int cards) {
    // A panel still growing would undo the zero scale below. The described card is forgotten too,
    // as the same number may now mean another cat's card.
    aniing.Kill();
    described_ = -1;
    Need(note).SetLocalScale(0);
    Need<LoopScroll>("ItemView").Show(cards, this, [this](GameObject& card, int index) { Fill(card, index); });
}
void CatPageTab::SetLock(const GameObject& card, int number, bool isLock) {
    card.Need("Locked").SetActive(isLock);
    card.Need("Reached").SetActive(!isLock);
    card.Need<Text>("Num").SetText(std::to_string(number));
}

void CatPageTab::DoShowAni(const GameObject& card, int index, const std::string& title, const std::string& text) {
    // Taps during any opening or closing are dropped; after that, a second tap on the described
    // card closes the panel.
    if (aniing.Active()) return;
    if (index == described_) return DoHideAni();
    described_ = index;
    GameObject& panel = Need(note);
    panel.Need<Text>("Title").SetText(title);
    panel.Need<Text>("Content").SetText(text);
    // The card's middle is brought into the tab's own coordinates and kept where the panel does
    // not stick out. With a tab 600 wide and a panel of 400, room is 100, so a card at 250 puts it
    // at 100 and one at -40 leaves it there. The panel must not be wider than the tab, or the
    // clamp's bounds would cross.
    const float middle = Object().ToWorld().Inverse()(CommonUtils::Clear_Pivot_Offset(card)).x, room = (Object().Size().x - panel.Size().x) / 2;
    panel.SetAnchoredPosition({std::clamp(middle, -room, room), panel.AnchoredPosition().y});
    panel.SetLocalScale(0);
    aniing = Sequence(this).Append(Tween::Scale(panel, 1, showAniTime).With(Ease::OutBack));
}
void CatPageTab::DoHideAni() {
    // Scrolling calls this again and again; without the return each call would start the shrinking
    // anew.
    if (described_ == -1) return;
    described_ = -1;
    // Unlike opening, closing does not wait: it breaks off a panel that is still growing.
    aniing.Kill();
    aniing = Sequence(this).Append(Tween::Scale(Need(note), 0, hideAniTime));
}

// --- closeness ---

void CatPageRewards::LoadRwd(const CatInfo_BaseInfo& cat) {
    // A copy that Fill compares with, so a new closeness level shows only after the next LoadRwd.
    closenessLv = Record(cat.catID).closenessLv;
    levels_.clear();
    const int top = Table<CatsExcelLoader>().GetCatMaxLevel(cat.catID);
    // Levels without data or with nothing to show are left out, so an index is not a level: if 1,
    // 3 and 4 remain, index 1 is level 3.
    for (int level = 1; level <= top; ++level)
        if (const auto* info = Table<CatsInfoLoader>().GetDevelopInfo(cat.catID, level); info && info->IsNeedShow()) levels_.push_back(info);
    Show(static_cast<int>(levels_.size()));
}

void CatPageRewards::Fill(GameObject& card, int index) {
    const CatInfo_DevelopInfo& level = *levels_[index];
    const bool isLock = closenessLv < level.catLoveLev;
    SetLock(card, level.catLoveLev, isLock);
    const auto explain = [this, &card, index] { Explain(card, index); };
    card.Need<Button>().OnClick(this, explain);
    const std::vector<GameObject*> slots = card.Need("ActionList").Children();
    std::size_t shown = 0;
    // Only animations and items get a slot; the other kinds appear in the explanation alone, and
    // what exceeds the slots is dropped. Ani, Des, Item with three slots fill 0 and 1, and slot 2
    // is hidden.
    for (const CatInfo_RwdItem& reward : level.rwdItemList)
        if (shown < slots.size() && (reward.rwdItemType == CatInfo_RwdItemType::Ani || reward.rwdItemType == CatInfo_RwdItemType::Item))
            SetReward(*slots[shown++], reward, isLock, explain);
    for (std::size_t i = 0; i < slots.size(); ++i) slots[i]->SetActive(i < shown);
}

// What the cat has learned it shows at once; all else is explained.
void CatPageRewards::SetReward(const GameObject& slot, const CatInfo_RwdItem& reward, bool isLock, const std::function<void()>& explain) {
    const CatInfo_AniPack* pack = reward.rwdItemType == CatInfo_RwdItemType::Ani ? Table<CatsInfoLoader>().GetAniPack(reward.itemID) : nullptr;
    auto& icon = slot.Need<Image>("Icon");
    if (pack) CommonUtils::SetSprite(icon, ResType::CatInfoIconPack, PictureOf("Item", pack->aniIndex, isLock));
    else icon.SetSprite(ItemPictures::GetAdvBonusSpriteById(reward.itemID));
    // A locked item is dimmed, as it has just one picture. Animations have one for each state and
    // stay fully visible.
    icon.SetAlpha(!pack && isLock ? 0.45f : 1);
    slot.Need<Text>("Num").SetText(pack ? pack->describe : "x" + std::to_string(reward.itemNum));
    if (pack && !isLock) slot.Need<Button>().OnClick(this, [this, pack] { catPageMenu->DoChangeCatSpineAni(pack->aniName); });
    else slot.Need<Button>().OnClick(this, explain);
}

std::string CatPageRewards::GetRwdItemToDes(const CatInfo_RwdItem& reward) {
    // The packs are of different types but all have describe, hence the generic pointer. A missing
    // one gives an empty text, which Explain leaves out.
    const auto tell = [](const char* words, const auto* pack) { return pack ? Quoted(words, pack->describe) : std::string(); };
    switch (reward.rwdItemType) {
        case CatInfo_RwdItemType::Ani: return tell("猫咪学会", Table<CatsInfoLoader>().GetAniPack(reward.itemID));
        case CatInfo_RwdItemType::Des: return tell("解锁简介", Table<CatsInfoLoader>().GetDesPack(reward.itemID));
        case CatInfo_RwdItemType::Language: return tell("解锁语音气泡", Table<CatsInfoLoader>().GetLanguagePack(reward.itemID));
        case CatInfo_RwdItemType::Item:
            return Table<AdvBonusLoader>().GetAdvBItemName(reward.itemID) + "  +  " + std::to_string(reward.itemNum);
        case CatInfo_RwdItemType::Fame: return "人气值  +  " + std::to_string(reward.itemNum);
        default: return "";
    }
}
void CatPageRewards::Explain(const GameObject& card, int index) {
    constexpr std::size_t lines = 4;
    const CatInfo_DevelopInfo& level = *levels_[index];
    std::string text;
    // The limit counts rewards, not written lines: of five rewards the fifth is never looked at,
    // and an empty one among the first four leaves three lines.
    for (std::size_t i = 0; i < std::min(lines, level.rwdItemList.size()); ++i)
        if (const std::string line = GetRwdItemToDes(level.rwdItemList[i]); !line.empty()) text += (text.empty() ? "" : "\n") + line;
    DoShowAni(card, index, "好感度" + std::to_string(level.catLoveLev) + "级奖励", text);
}

// --- stars ---

void CatPageSkills::LoadRwd(const CatInfo_BaseInfo& cat) {
    // Fill and Explain run later and read through this pointer, so the record must outlive the
    // list.
    catBaseInfo = &cat;
    Show(CatSkillPack::MaxStar);
}

void CatPageSkills::Fill(GameObject& card, int index) {
    // Cards count from 0 and stars from 1, so the first card is locked for a cat with no star.
    const int star = index + 1;
    const bool isLock = Record(catBaseInfo->catID).catStar < star;
    SetLock(card, star, isLock);
    card.Need<Button>().OnClick(this, [this] { DoHideAni(); });
    const std::vector<GameObject*> icons = card.Need("SkillList").Children();
    std::size_t shown = 0;
    for (const CatSkillPack* skill : catBaseInfo->skillList) {
        // Skills that bring nothing at this star are passed over, as are those beyond the last
        // icon.
        if (!skill->At(star) || shown == icons.size()) continue;
        GameObject& icon = *icons[shown++];
        CommonUtils::SetSprite(icon, ResType::CatSkillPack, PictureOf("Skill", skill->skillIconIndex, isLock));
        CommonUtils::SetSprite(icon.Need<Image>("LevelMark"), ResType::Level_Left, static_cast<int>(catBaseInfo->level));
        // The id is copied into the handler and looked up again on the tap, so it has to belong to
        // the cat in catBaseInfo. LoadRwd keeps this true by filling the cards again for each cat.
        icon.Need<Button>().OnClick(this, [this, &card, star, id = skill->skillID] { Explain(card, star, id); });
    }
    for (std::size_t i = 0; i < icons.size(); ++i) icons[i]->SetActive(i < shown);
    card.Need("None").SetActive(shown == 0);
    card.Need<Text>("None").SetText(isLock ? "这一星\n没有新技能" : "这一星\n光顾着长个子");
}

void CatPageSkills::Explain(const GameObject& card, int star, const std::string& skillID) {
    const CatSkillPack& skill = *catBaseInfo->GetSkill(skillID);
    std::string text = "<color=#a8502a>" + skill.skillName + "</color>\n" + skill.GetSkillDes(star);
    // Not every star needs extra rewards; one without an entry just adds no lines.
    if (const auto rewards = catBaseInfo->allStarUpRewardItemDic.find(star); rewards != catBaseInfo->allStarUpRewardItemDic.end())
        for (const RewardItem& reward : rewards->second) text += "\n~" + reward.GetRwdItemName();
    // The star stands for the card here instead of the index. It starts at 1, so it cannot be
    // taken for the -1 that means no card.
    DoShowAni(card, star, "星级" + std::to_string(star) + "级奖励", text);
}
