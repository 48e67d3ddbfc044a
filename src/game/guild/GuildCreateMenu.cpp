/*
 * Takes a name, an introduction and an icon from the player and asks GuildPlayerData to found a
 * guild with them. Each entry resets the form, and the chosen icon is kept in onSelectIcon until
 * the request. OnClickCreate goes through its checks in order, tells the player of the first that
 * fails, and closes the form once the request is answered.
 */
#include "game/guild/GuildCreateMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/texts/TextCheckApi.h"
#include "lib/Utf8.h"

namespace {
constexpr const char *form = "Content/Form/Viewport/Content", *name = "Content/Form/Viewport/Content/Name/Input", *introduction = "Content/Form/Viewport/Content/Introduction/Input";
// Only the first entry of the cost is shown and compared; at() throws if the table has none.
const RewardItem& Cost() { return Table<GuildLoader>().GetConst().createCost.at(0); }

// Says what is wrong with it.
bool Passes(const std::string& text, const std::string& what) {
    // Needs the check to call back before TextCheck_Async returns, as both callbacks refer to
    // locals of this call. Without a passing answer the result stays false.
    bool passes = false;
    TextCheckApi::TextCheck_Async(text, [&passes] { passes = true; }, [&what](TextCheckApi::RequestCall why) {
        using enum TextCheckApi::RequestCall;
        SceneManager::ShowCommonLineTip(what + (why == fail ? "检测到敏感内容！请确认后重新输入！" : why == error ? "检测时发生错误！" : "与喵星连接失败！"));
    });
    return passes;
}
bool IsLonger(const std::string& text, int most) { return Utf8::Decode(text).size() > static_cast<std::size_t>(most); }
}  // namespace

void GuildCreateMenu::InitData() {
    const std::vector<GameObject*> icons = Need(std::string(form) + "/Icon/List").Children();
    for (std::size_t i = 0; i < icons.size(); ++i) {
        // Icons are numbered from 1 but children from 0, so the first child shows and selects icon
        // 1.
        icons[i]->Need<Image>("Image").SetSprite(ResManager::GetSprite_GuildIcon(static_cast<int>(i) + 1));
        icons[i]->Need<Button>().OnClick(this, [this, icon = static_cast<int>(i) + 1] { SetSelectIcon(icon); });
    }
    Need<Button>("Content/Cancel").OnClick(this, [this] { DoExit(); });
    OnTap("Content/Create", [this] { OnClickCreate(); });
}

void GuildCreateMenu::DoOnEntering(const Args&) {
    // A vertical position of 1 is the top of the form.
    Need<ScrollView>("Content/Form").SetNormalized({0, 1});
    Need<InputField>(name).SetText("");
    Need<InputField>(introduction).SetText("");
    SetSelectIcon(1);
    Need<Text>("Content/Cost/Num").SetText(Cost().GetRwdItemNumStr());
    Need<Image>("Content/Cost/Icon").SetSprite(Cost().GetRwdItemSprite());
}

void GuildCreateMenu::SetSelectIcon(int icon) {
    // Kept apart from the marks, because OnClickCreate sends this number and doesn't look at the
    // list.
    onSelectIcon = icon;
    const std::vector<GameObject*> icons = Need(std::string(form) + "/Icon/List").Children();
    for (std::size_t i = 0; i < icons.size(); ++i) icons[i]->Need("Chosen").SetActive(static_cast<int>(i) + 1 == icon);
}

void GuildCreateMenu::OnClickCreate() {
    const std::string title = Need<InputField>(name).GetText(), words = Need<InputField>(introduction).GetText();
    const auto say = [](const char* why) { SceneManager::ShowCommonLineTip(why); };
    // Price, emptiness and length can be judged here, so they come before the text check.
    if (Data<ItemPlayerData>().GetItemAmount(Cost().rewardItemID) < Cost().rewardItemNum) return say("创建公会所需货币不足");
    if (title.empty()) return say("请输入公会名称");
    if (words.empty()) return say("请输入公会简介");
    if (IsLonger(title, GuildPlayerData::NameLength)) return say("公会名称超出字符限制");
    if (IsLonger(words, GuildPlayerData::IntroductionLength)) return say("公会简介超出30字符限制");
    // Stops at the first text that fails: the introduction isn't checked after a bad name, and the
    // player sees one tip.
    if (!Passes(title, "公会名称") || !Passes(words, "公会简介")) return;
    // The callback doesn't use work but keeps it alive until the answer, so Create counts as busy
    // that long.
    Data<GuildPlayerData>().Create_Guild(title, words, onSelectIcon, {Showing(), [this, work = Work()](const Json&) { DoExit(); }});
}
