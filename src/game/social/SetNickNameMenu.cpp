/*
 * Lets the player choose a nickname, with a random proposal to start from, and hands the choice to
 * SocialPlayerData. An empty nickname means that no name has been set: then the cost is hidden and
 * no ticket is needed, while a later change needs one. The data keeps the name; the menu reads it,
 * asks for the change and reports the answer.
 */
#include "game/social/SetNickNameMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "game/items/ItemPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "ui/menus/StoryHooks.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr const char* firstStrings[] = {
    "快乐的", "勇敢的", "机灵的", "自信的", "贪心的", "甜蜜的", "风趣的", "不思议", "了不起的", "可口的", "不可口的", "过期的", "惊天动地", "刚下班的",
    "爱做梦的", "改头换面", "起早贪黑", "完美无缺", "力大如牛", "智者", "先知", "吃多了的", "魅力四射", "不知疲惫", "异乡人", "月亮之上", "大山深处",
    "海洋之子", "水乡人家", "天赋异禀", "打小聪明", "天马行空", "脑洞大开", "科学家", "吃饱就困", "失眠的", "困顿的", "爱撒娇的", "傲娇的", "不服输的",
    "能屈能伸", "八面玲珑", "智多星", "软趴趴的", "Q弹弹的", "粉嘟嘟的", "笑嘻嘻的", "苦哈哈的", "乐呵呵的", "糯唧唧的", "香喷喷的", "滚来滚去", "憨憨的", "精致的"};
constexpr const char* secondStrings[] = {
    "二妮", "安妮", "玛丽", "靓女", "靓仔", "阿包", "虎子", "蛋仔", "查理", "石榴", "汤姆", "杰瑞", "马琳", "阿珍", "阿强", "阿星", "鱿鱼", "珍妮", "詹姆", "娜可", "鱼蛋", "鱼干", "菠萝",
    "小火", "阿贤", "姗姗", "珊迪", "小吉", "富贵", "阿诚", "阿慧", "阿伟", "阿莉", "阿洁", "茉莉", "百合", "玫瑰", "樱花", "榴莲", "樱桃", "蜜瓜", "苹果", "石榴", "葡萄", "柠檬"};
}  // namespace

void SetNickNameMenu::DoOnEntering(const Args& args) {
    NamingMenu::DoOnEntering(args);
    Need("Content/Board/Cost").SetActive(!Current().empty());
    Need<Text>("Content/Board/Cost/Text").SetText("改名需要一张改名券，还有 " + std::to_string(Data<ItemPlayerData>().GetItemAmount(Const::ReNameTicketId)) + " 张");
    if (Current().empty() || !storyHooks.isPlaying()) Propose();  // a story doesn't take a ticket from who has a name
}

std::string SetNickNameMenu::Current() const { return Data<SocialPlayerData>().nickName; }
// One word from each list, joined without a space: 快乐的 and 二妮 give 快乐的二妮.
std::string SetNickNameMenu::Proposal() const { return std::string(Random::Any(firstStrings)) + Random::Any(secondStrings); }
// Null means that nothing stands in the way; a text is the reason to refuse.
const char* SetNickNameMenu::WhyNot() const {
    return Current().empty() || Data<ItemPlayerData>().IsHaveItem(Const::ReNameTicketId) ? nullptr : "改名券用完了，去商店看看吧~";
}

void SetNickNameMenu::Rename(const std::string& name) {
    // Both callbacks carry a copy of the hold, so it outlasts this method and stays until the
    // answer has been dealt with.
    const Lock::Hold work = Work();
    Data<SocialPlayerData>().ReqSetNickName(name, {Showing(), [this, work] {
        SceneManager::ShowCommonLineTip("修改昵称成功");
        Rejoice();
    }}, {Showing(), [this, work] { PopUp<UINewsBox>().DoShow(Unfit()); }});
}
