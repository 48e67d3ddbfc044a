#include "game/social/SetNickNameMenu.h"

#include <iterator>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Tween.h"
#include "game/items/ItemPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/texts/TextCheckApi.h"
#include "ui/animation/CommonAnimation.h"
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
constexpr const char *field = "Content/Board/InputField", *doneBtn = "Content/Board/BtnList/DoneBtn", *cat = "Content/CatSpine";
constexpr const char* unfit = "你的昵称不符合规则\n请修改再试";

template <std::size_t N>
std::string Any(const char* const (&words)[N]) { return words[Random::Range(0, static_cast<int>(N))]; }
}  // namespace

void SetNickNameMenu::InitData() {
    OnTap(doneBtn, [this] { ClickDoneBtn(); });
    OnTap("Content/Board/BtnList/CancleBtn", [this] {
        Need<InputField>(field).SetText("");
        Need<InputField>(field).Focus();
    });
    Need<Button>("Content/Board/BtnList/RandomBtn").OnClick(this, [this] { ClickRandomBtn(); });
    Need<InputField>(field).onChange.Add(this, [this](const std::string& name) { Need(doneBtn).SetActive(!name.empty()); });
}

void SetNickNameMenu::DoOnEntering(const Args&) {
    const auto* stories = GameManager::GetInstance().GetBaseManager<NewStoryManager>(BaseManagerKind::NewStory);
    Need("Content/Board/QuitBtn").SetActive(!stories || !stories->isPlayingStory);
    Need("Content/Board/Cost").SetActive(!Data<SocialPlayerData>().nickName.empty());
    Need<Text>("Content/Board/Cost/Text").SetText("改名需要一张改名券，还有 " + std::to_string(Data<ItemPlayerData>().GetItemAmount(Const::ReNameTicketId)) + " 张");
    ClickRandomBtn();
    SkeletonGraphic& glad = Need<SkeletonGraphic>(cat);
    glad.Play(0, "Start", false);
    glad.Queue(0, "Idle_1", true);
}

void SetNickNameMenu::ClickRandomBtn() {
    CommonAnimation::DoQuickJumpAni(Need("Content/Board/BtnList/RandomBtn"));
    InputField& name = Need<InputField>(field);
    std::string proposal;
    do proposal = Any(firstStrings) + Any(secondStrings);
    while (proposal == name.GetText());
    name.SetText(proposal);
}

void SetNickNameMenu::ClickDoneBtn() {
    const std::string name = Need<InputField>(field).GetText();
    if (name.empty()) return;
    if (name == Data<SocialPlayerData>().nickName) return Rejoice();  // it costs nothing
    if (!Data<SocialPlayerData>().nickName.empty() && !Data<ItemPlayerData>().IsHaveItem(Const::ReNameTicketId)) return SceneManager::ShowCommonLineTip("改名券不足，先去背包看看吧~");
    TextCheckApi::TextCheck_Async(name, [this, &name] { DoChange(name); }, [](TextCheckApi::RequestCall) { PopUp<UINewsBox>().DoShow(unfit); });
}
void SetNickNameMenu::DoChange(const std::string& name) {
    const Lock::Hold work = Work();
    Data<SocialPlayerData>().ReqSetNickName(name, {Showing(), [this, work] {
        SceneManager::ShowCommonLineTip("修改昵称成功");
        Rejoice();
    }}, {Showing(), [work] { PopUp<UINewsBox>().DoShow(unfit); }});
}
void SetNickNameMenu::Rejoice() {
    SkeletonGraphic& glad = Need<SkeletonGraphic>(cat);
    glad.Play(0, "Success", false);
    Sequence(Showing()).Wait(glad.Length("Success")).AppendCall([this, work = Work()] {
        DoExit_WithAction([] { QEventSystem::GetInstance().Send(ClientMessageConst::GoNextTutorial, Json::object()); });
    });
}
