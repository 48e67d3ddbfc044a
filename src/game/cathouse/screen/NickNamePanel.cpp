/*
 * Settles what the cat calls the player, in one of two ways. For the general name, Open shuffles
 * the ready-made pairs, and a pick or a typed and checked name goes through Confirm to a request,
 * whose reply leads to End. For the special name, Propose makes one up from the general name, and
 * a yes saves it and goes to End directly. nowEditingName carries the candidate through the steps,
 * so it has to be set before the confirming, special or final page acts on it.
 */
#include "game/cathouse/screen/NickNamePanel.h"

#include <algorithm>
#include <map>

#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Fonts.h"
#include "engine/Random.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/texts/TextCheckApi.h"
#include "lib/Utf8.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

namespace {
const std::pair<const char*, const char*> pairs[] = {{"妈妈", "爸爸"}, {"主人", "宝贝"}, {"宝宝", "笨蛋"}, {"妈咪", "爸比"}, {"娘亲", "阿爹"}, {"阿姨", "叔叔"}, {"喂！", "人类"}, {"喵喵", "汪汪"}, {"美女", "靓仔"}, {"？？", "铲屎的"}};
// Index of the pair that is shown first, counted from 0: 妈咪 and 爸比.
constexpr int first = 3, all = static_cast<int>(std::size(pairs));
const char* openings[] = {"我们是时候拥有更加亲近的昵称了~", "我昨晚突然想到一个特别适合你的昵称~ ", "我想给你取一个只属于你和我的昵称~ "};

// What the cat says to it, and how it moves: the last one goes on.
std::string AnswerTo(const std::string& name) {
    // The format is the words, then the animations in order, parted by '#'. A repeated animation
    // is played that many times.
    const char *taste = "你的品位\n果然非同凡响！#Dese", *sweet = "这样的称呼\n只配最可爱的你~#Success#Contact_1";
    static const std::map<std::string, const char*> answers = {
        {"喂！", taste}, {"人类", taste}, {"笨蛋", taste}, {"铲屎的", taste}, {"美女", sweet}, {"靓仔", sweet}, {"宝贝", sweet}, {"宝宝", sweet},
        {"主人", "我将随时随地\n听从主人的吩咐~#Success#emo_confident"}, {"喵喵", "好好的人类\n为什么要学我们说话呀？~#emo_nervous"},
        {"汪汪", "你该不会是\n狗狗党派来的间谍吧？#Shock#Shock#Shock#Shock#Shock#Shock#emo_shock"}, {"？？", "你该不会是\n做了什么见不得喵的事吧？#Shock#Shock#Shock#Shock#Shock#Shock#emo_shock"}};
    const auto found = answers.find(name);
    return found == answers.end() ? "这样的称呼\n感觉变得更亲近了~#Success#Contact_1" : found->second;
}
}  // namespace

void NickNamePanel::Open(const Args& args) {
    const CatHouseData* house = Houses().NowCatHouseData();
    if (!house) return;
    auto& cat = Need<SkeletonGraphic>("CatChara");
    CommonUtils::SetCatSpine(cat, house->catId, true);
    cat.Play(0, "Shake", true);
    const auto on = [this](const char* button, std::function<void()> act) { Need<Button>(button).OnClick(this, std::move(act)); };
    // The name is read from the label at the moment of the press, so it fits whichever pair is
    // showing by then.
    for (const char* side : {"Names/Left", "Names/Right"}) on(side, [this, side] { Confirm(Need<Text>(std::string(side) + "/Text").text); });
    on("Names/Btn_Random", [this] {
        if (++nowNameIndex == nameIdList.size()) nowNameIndex = 0;
        ShowPair();
    });
    on("Names/Btn_Diy", [this] { ShowPage("Diy", "我们应该怎样称呼你呢？"); });
    on("Diy/Btn_CancleDiy", [this] { ShowPage("Names", "我们应该怎样称呼你呢？"); });
    on("Diy/Btn_ConfirmDiy", [this] {
        const std::string name = Need<InputField>("Diy/Input").GetText();
        if (name.empty()) return SceneManager::ShowCommonLineTip("昵称不能为空哦~");
        // Only a typed name goes through the text check; the ready-made ones skip it. It reaches
        // Confirm when the check passes, otherwise the page stays and a tip tells why.
        TextCheckApi::TextCheck_Async(name, [this, name] { Confirm(name); }, [](TextCheckApi::RequestCall state) {
            SceneManager::ShowCommonLineTip(state == TextCheckApi::RequestCall::fail ? "检测到敏感内容！请确认后重新输入！" : state == TextCheckApi::RequestCall::netError ? "文本内容与喵星连接失败！" : "文本内容检测时发生错误！");
        });
    });
    on("Confirm/Btn_Cancle", [this, &cat] {
        cat.Play(0, "Shake", true);
        ShowPage("Names", "我们应该怎样称呼你呢？");
    });
    on("Btn_Close", [this] { Menu().Close(); });
    on("Confirm/Btn_Confirm", [this] { ConfirmSetNickName(); });
    on("Special/Btn_SpNo", [this] { Menu().Close(); });
    on("Special/Btn_SpYes", [this] {
        // Unlike the general name, this one goes to its ending without waiting for a reply.
        Houses().ReqLocal_SaveSpNickName(nowEditingName);
        End("好耶！爱你~" + nowEditingName, {"Success", "Contact_1"});
    });
    on("Final/Btn_FinalEnd", [this] {
        SceneManager::ShowCommonLineTip("设置猫咪昵称成功！");
        Menu().Close();
    });
    // Leaves before the pairs are shuffled, as the special name doesn't use them.
    if (Arg<NickNameEnterType>(args, 1).value_or(NickNameEnterType::defaultNickName) == NickNameEnterType::specialNickName) return Propose();
    for (int i = 0; i < all; ++i) nameIdList.push_back(i);
    // Shuffles from the back, each place swapping with one at or before it. Then the fixed first
    // pair trades places with whatever came out in front: 7, 3, 1 becomes 3, 7, 1. Each pair thus
    // appears once before the list starts over.
    for (int i = all - 1; i > 0; --i) std::swap(nameIdList[i], nameIdList[Random::Range(0, i + 1)]);
    std::iter_swap(nameIdList.begin(), std::ranges::find(nameIdList, first));
    ShowPair();
    ShowPage("Names", "我们应该怎样称呼你呢？");
}

void NickNamePanel::ShowPage(const char* page, const std::string& question) {
    // Made a string so that the text is compared and not the pointers. The page must be one of
    // these five, or all of them are hidden.
    for (const char* other : {"Names", "Diy", "Confirm", "Special", "Final"}) Need(other).SetActive(other == std::string(page));
    Need<Text>("Hint/Text").SetText(question);
    CommonAnimation::DoShowEx(Need(page));
}
void NickNamePanel::ShowPair() {
    const auto& [left, right] = pairs[nameIdList[nowNameIndex]];
    Need<Text>("Names/Left/Text").SetText(left);
    Need<Text>("Names/Right/Text").SetText(right);
    for (const char* side : {"Names/Left", "Names/Right"}) CommonAnimation::DoSmallJumpAni(Need(side));
}
void NickNamePanel::Confirm(const std::string& name) {
    nowEditingName = name;
    Need<Text>("Confirm/Name").SetText(name + "?");
    Need<SkeletonGraphic>("CatChara").Play(0, CatsInfoLoader::IsCat(Houses().NowCatHouseData()->catId) ? "Lie" : "Contact_2", true);
    ShowPage("Confirm", "确定是这样称呼你吗？");
}
void NickNamePanel::ConfirmSetNickName() {
    Houses().Req_SaveDefaultNickName(nowEditingName, Menu().Showing(), [this, work = Menu().Work()](const Json&) {
        // The first part is what the cat says, the rest are animations: an answer with a single
        // '#' gives End just one.
        std::vector<std::string> answer = MyStringUtil::Split(AnswerTo(nowEditingName), '#');
        End(answer.front(), {answer.begin() + 1, answer.end()});
    });
}
void NickNamePanel::Propose() {
    // Decoded first, so that a whole character is drawn and not one byte of it. Spaces and unseen
    // characters are dropped, and if nothing remains, 主子 stands in.
    std::u32string letters = Utf8::Decode(Houses().defaultNickName);
    std::erase_if(letters, [](char32_t letter) { return letter == U' ' || Fonts::Unseen(letter); });
    if (letters.empty()) letters = U"主子";
    const std::string letter = Utf8::Encode(Random::Any(letters));
    const int way = Random::Range(0, 3);
    const bool isDouble = letters.size() > 1 && letters[0] == letters[1];  // it is called so already
    // From 小明 with 明 drawn come 小明, 阿明 or 明明. If the name starts with a doubled character, as 妈妈
    // does, doubling gives way to 阿妈.
    nowEditingName = way == 0 ? "小" + letter : way == 1 || isDouble ? "阿" + letter : letter + letter;
    Need<Text>("Special/Text").SetText("我可以叫你“" + nowEditingName + "”吗？");
    ShowPage("Special", Random::Any(openings));
}
void NickNamePanel::End(const std::string& words, const std::vector<std::string>& animations) {
    ShowPage("Final", words);
    Need<Text>("Final/Name").SetText("“" + nowEditingName + "”");
    auto& cat = Need<SkeletonGraphic>("CatChara");
    // The first animation starts at once and the others queue behind it; only the last one loops.
    // Those the figure lacks are skipped.
    for (std::size_t i = 0; i < animations.size(); ++i) {
        const bool isLast = i + 1 == animations.size();
        if (!Figures::Has(*cat.skeleton, animations[i])) continue;
        if (i == 0) cat.Play(0, animations[i], isLast);
        else cat.Queue(0, animations[i], isLast);
    }
}
