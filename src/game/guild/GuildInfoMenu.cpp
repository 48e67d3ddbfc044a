/*
 * Shows a guild's card with either the tab boards of the player's own guild or the member list of
 * another below it. DoOnEntering chooses by its first argument: the own card is redrawn from
 * guildState on each event that may change it, the other one from OnShowOtherGuild, which must be
 * filled before the screen opens. The boards draw what GuildPlayerData already holds, ask for the
 * first page and redraw when it comes. Changes made in the settings go out as requests, and the
 * icon and door shown are read back from guildState. Listeners are bound to Showing(), so they
 * belong to one showing of the screen or board.
 */
#include "game/guild/GuildInfoMenu.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/texts/TextCheckApi.h"
#include "lib/Utf8.h"
#include "ui/lists/LoopScroll.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *head = "Content/Head", *tabs = "Content/Board", *others = "Content/OtherMembers";
GuildPlayerData& Mine() { return Data<GuildPlayerData>(); }
const GuildState& Guild() { return Mine().guildState; }
std::string Of(int count, int most) { return std::to_string(count) + "/" + std::to_string(most); }
// For listeners that read everything from the guild's data anew: what the event carries is
// dropped.
void Hear(int event, const Owner& owner, std::function<void()> redraw) {
    QEventSystem::GetInstance().Register(event, owner, [redraw = std::move(redraw)](int, const Json&) { redraw(); });
}
}  // namespace

void GuildInfoMenu::InitData() {
    Need<Button>(std::string(head) + "/CopyId").OnClick(this, [this] {
        // Copies the text on the card, so it works for the own guild and for another alike.
        CommonUtils::Copy(Need<Text>(std::string(head) + "/GuildId").GetText());
        SceneManager::ShowCommonLineTip("已复制到剪贴板");
    });
    OnTap(std::string(head) + "/Apply", [this] { OnClickApply(); });
    Need<BaseTagMenu>(tabs).InitData();
}

void GuildInfoMenu::DoOnEntering(const Args& args) {
    // A missing or different first argument means the player's own guild.
    const bool isOther = Arg<int>(args, 0).value_or(0) == 1;
    Need(others).SetActive(isOther);
    Need(tabs).SetActive(!isOther);
    // Nobody can apply to the own guild, nor to another while being in one.
    Need(std::string(head) + "/Apply").SetActive(isOther && !Guild().IsJoin());
    if (isOther) {
        Hear(ClientMessageConst::OnGuildInfoLoaded, Showing(), [this] { Need(std::string(head) + "/Apply").SetActive(false); });  // the player is in one now
        // Leaves before the listeners below are set, so news of the own guild never redraws
        // another's card.
        return ShowOther();
    }
    SetView_Info();
    // Each of these may change the card's texts, the member count or the player's rank, and the
    // rank decides about the applications tab.
    for (const int event : {ClientMessageConst::OnGuildInfoLoaded, ClientMessageConst::OnGuildInfoModefied, ClientMessageConst::OnGuildApplicationChanged, ClientMessageConst::OnGuildApplyNewMember,
                            ClientMessageConst::Key_5398_On_BeModify_Position})
        Hear(event, Showing(), [this] { SetView_Info(); });
    for (const int event : {ClientMessageConst::Key_5397_On_BeRemove, ClientMessageConst::OnRecommendedGuildLoaded}) Hear(event, Showing(), [this] { DoExit(); });  // the player is out of it
    // {0, 1} opens the applications; without a second argument, or with one that isn't a number,
    // the members are shown.
    const int tab = args.size() > 1 ? Arg<int>(args, 1).value_or(Members) : Members;
    // Comes after SetView_Info, which has settled whether the applications tab may be used.
    Need<BaseTagMenu>(tabs).DoOnEntering(tab);
}
void GuildInfoMenu::DoOnExiting() { Need<BaseTagMenu>(tabs).DoOnExiting(); }

void GuildInfoMenu::SetView_Info() {
    GameObject& card = Need(head);
    card.Need<Text>("GuildId").SetText(std::to_string(Guild().guildId));
    card.Need<Text>("Name").SetText(Guild().guildName);
    card.Need<Text>("Introduction").SetText(Guild().introduction);
    card.Need<Image>("Icon").SetSprite(ResManager::GetSprite_GuildIcon(Guild().icon));
    card.Need<Text>("WeekContribution").SetText(std::to_string(Guild().weekContribution));
    card.Need<Text>("MemberCount").SetText(Of(Guild().memberCount, Table<GuildLoader>().GetConst().maxMember));
    auto& tagMenu = Need<BaseTagMenu>(tabs);
    tagMenu.SetTagActive(Applications, Guild().IsOfficer());
    // An officer who loses the rank while looking at the applications is moved to the members,
    // since that tab has just been taken away.
    if (!Guild().IsOfficer() && tagMenu.CurrentShowType() == Applications) tagMenu.SwitchMode(Members);
}

// From a search its introduction and points aren't known yet: the ranking's record has them.
void GuildInfoMenu::ShowOther() {
    // Read anew on each call, so the second call, after the answer below, draws the completed
    // record.
    const GuildRankBarDataRef& guild = Mine().OnShowOtherGuild;
    GameObject& card = Need(head);
    card.Need<Text>("GuildId").SetText(std::to_string(guild.guildId));
    card.Need<Text>("Name").SetText(guild.guildName);
    card.Need<Text>("Introduction").SetText(guild.introduction);
    card.Need<Image>("Icon").SetSprite(ResManager::GetSprite_GuildIcon(guild.icon));
    card.Need<Text>("WeekContribution").SetText(std::to_string(guild.weekContribution));
    card.Need<Text>("MemberCount").SetText(Of(guild.memberCount, Table<GuildLoader>().GetConst().maxMember));
    // The card is drawn with what is known and once more after the answer. The second test
    // matters: if the answer brought no introduction either, ShowOther would ask again, and so on
    // without end.
    if (guild.introduction.empty()) Mine().Req_OtherGuild({Showing(), [this](const Json&) {
        if (!Mine().OnShowOtherGuild.introduction.empty()) ShowOther();
    }});
    auto& members = Mine()._spm_OtherGridleMember;
    auto& list = Need<LoopScroll>(std::string(others) + "/List");
    // Members already held are shown at once, while the first page is being asked for.
    list.Refresh(members.DataCount());
    // Set and not Add, as ShowOther can run twice in one showing and one handler is enough.
    members.onFilled.Set(Showing(), [&list] { list.RefreshCells(); });
    members.LoadFirstPage(Showing(), [this, &members, &list] {
        // The list's own count replaces the record's only once the list is known; before that it
        // could show too few.
        if (members.IsListed()) Need<Text>(std::string(head) + "/MemberCount").SetText(Of(members.DataCount(), Table<GuildLoader>().GetConst().maxMember));
        // The list must know its new length before it is filled again from the top.
        list.totalCount = members.DataCount();
        list.RefillCells();
    });
}

void GuildInfoMenu::OnClickApply() {
    // Guild ids start at 1, so a lower one means that no guild was chosen; no request is sent.
    if (Mine().OnShowOtherGuild.guildId < 1) return SceneManager::ShowCommonLineTip("发送入会申请失败");
    // Holding work in the callback keeps Apply busy until the answer, so a second tap doesn't send
    // a second application.
    Mine().Req_Send_JoinApplication(Mine().OnShowOtherGuild.guildId, {Showing(), [work = Work()](const Json&) { SceneManager::ShowCommonLineTip("发送入会申请成功"); }});
}

// --- members, and who would like to be one ---

void GuildInfoBoard_Member::DoOnShow() {
    auto& members = Mine()._spm_GridleMember;
    const auto redraw = [this] { ShowRows(); };
    // Set before the load at the end, so no page can arrive unheard.
    members.onFilled.Set(Showing(), redraw);
    for (const int event : {ClientMessageConst::OnGuildApplyNewMember, ClientMessageConst::OnGuildApplicationChanged}) Hear(event, Showing(), redraw);
    // A changed rank or reloaded guild needs the first page again, not just a redraw as for the
    // events above.
    for (const int event : {ClientMessageConst::Key_5398_On_BeModify_Position, ClientMessageConst::OnGuildInfoLoaded})  // the list may be an older one now
        Hear(event, Showing(), [this, redraw, &members] { members.LoadFirstPage(Showing(), redraw); });
    // Back to the top first; ShowRows then sets the present length, and the load brings it up to
    // date.
    Need<LoopScroll>("List").RefillCells();
    ShowRows();
    members.LoadFirstPage(Showing(), redraw);
}
void GuildInfoBoard_Member::ShowRows() {
    const int count = Mine()._spm_GridleMember.DataCount();
    Need<Text>("Count").SetText(Of(count, Table<GuildLoader>().GetConst().maxMember));
    // Refreshing leaves the list where the player has scrolled to, which matters as this runs on
    // each page and event.
    Need<LoopScroll>("List").Refresh(count);
}

void GuildInfoBoard_Application::DoOnShow() {
    auto& applicants = Mine()._spm_GridleApplication;
    const auto redraw = [this] { ShowRows(); };
    applicants.onFilled.Set(Showing(), redraw);
    Hear(ClientMessageConst::OnGuildApplicationChanged, Showing(), redraw);
    // After these the applicants held may be out of date, so they are asked for again; a plain
    // change of the applications only needs a redraw.
    for (const int event : {ClientMessageConst::Key_5398_On_BeModify_Position, ClientMessageConst::OnGuildInfoLoaded})
        Hear(event, Showing(), [this, redraw, &applicants] { applicants.LoadFirstPage(Showing(), redraw); });
    Need<LoopScroll>("List").RefillCells();
    ShowRows();
    applicants.LoadFirstPage(Showing(), redraw);
}
void GuildInfoBoard_Application::ShowRows() {
    const auto& applicants = Mine()._spm_GridleApplication;
    Need<Text>("Count").SetText(Of(applicants.DataCount(), Table<GuildLoader>().GetConst().maxApply));
    // Says that nobody applied only when the list is known to be empty, not while it is still
    // loading.
    Need("Empty").SetActive(applicants.IsListed() && applicants.DataCount() == 0);
    Need<LoopScroll>("List").Refresh(applicants.DataCount());
}

// --- settings ---

void GuildInfoBoard_Setting::InitData() {
    // Shows a Save button only while its text is filled and differs from the guild's. The pointer
    // to member lets one handler serve both fields and reads the present value at each change.
    // field and button point to string literals, so they stay valid after InitData.
    const auto watch = [this](const char* field, const char* button, std::string GuildState::*value) {
        Need<InputField>(field).onChange.Set(this, [this, field, button, value](const std::string&) {
            const std::string text = Need<InputField>(field).GetText();
            Need(button).SetActive(!text.empty() && text != Guild().*value);
        });
    };
    watch("Scroll/Viewport/Content/Name/Input", "Scroll/Viewport/Content/Name/Save", &GuildState::guildName);
    watch("Scroll/Viewport/Content/Introduction/Input", "Scroll/Viewport/Content/Introduction/Save", &GuildState::introduction);
    Need<Button>("Scroll/Viewport/Content/Name/Save").OnClick(this, [this] { Save(true); });
    Need<Button>("Scroll/Viewport/Content/Introduction/Save").OnClick(this, [this] { Save(false); });
    // The toggle means that joining needs an answer, the opposite of isPublic: switched on, it
    // sends false. If the request is refused, ShowChosen puts the toggle back to what the guild
    // has.
    Need<Toggle>("Scroll/Viewport/Content/Public/Toggle").onChange.Set(this, [this](bool needsAnswer) {
        const Owner showing = Showing();
        Mine().Edit_GuildInfo_IsPublic(!needsAnswer, {showing, [needsAnswer](const Json&) { SceneManager::ShowCommonLineTip(std::string("已将公会设置为") + (needsAnswer ? "非公开" : "公开")); }},
                                       {showing, [this](const Json&) { ShowChosen(); }});
    });
    const std::vector<GameObject*> icons = Need("Scroll/Viewport/Content/Icon/List").Children();
    for (std::size_t i = 0; i < icons.size(); ++i) {
        icons[i]->Need<Image>("Image").SetSprite(ResManager::GetSprite_GuildIcon(static_cast<int>(i) + 1));
        icons[i]->Need<Button>().OnClick(this, [this, icon = static_cast<int>(i) + 1] { SetSelectIcon(icon); });
    }
    Need<Button>("Exit").OnClick(this, [this] { OnClickExit(); });
    Need<Button>("Resign").OnClick(this, [this] { OnClickResign(); });
}

void GuildInfoBoard_Setting::DoOnShow() {
    Need<ScrollView>("Scroll").SetNormalized({0, 1});
    ShowValues();
    // Drawn at once from what is known, then again when the members have come, as the rights
    // depend on the rank and the member count.
    ShowRights();
    Mine()._spm_GridleMember.LoadFirstPage(Showing(), [this] { ShowRights(); });
    for (const int event : {ClientMessageConst::OnGuildApplyNewMember, ClientMessageConst::Key_5398_On_BeModify_Position}) Hear(event, Showing(), [this] { ShowRights(); });
}

void GuildInfoBoard_Setting::ShowValues() {
    GameObject& content = Need("Scroll/Viewport/Content");
    // Set silently, so filling the fields doesn't count as typing; the Save buttons are therefore
    // hidden by hand below.
    content.Need<InputField>("Name/Input").SetSilently(Guild().guildName);
    content.Need<InputField>("Introduction/Input").SetSilently(Guild().introduction);
    content.Need("Name/Save").SetActive(false);
    content.Need("Introduction/Save").SetActive(false);
    ShowChosen();
}
void GuildInfoBoard_Setting::ShowChosen() {
    GameObject& content = Need("Scroll/Viewport/Content");
    // Must be silent: the toggle's handler sends a request, so merely showing the value would try
    // to change the guild.
    content.Need<Toggle>("Public/Toggle").SetSilently(!Guild().isPublic);
    const std::vector<GameObject*> icons = content.Need("Icon/List").Children();
    // The mark follows the guild's icon, not the last tap, so it moves only when the change has
    // been accepted.
    for (std::size_t i = 0; i < icons.size(); ++i) icons[i]->Need("Chosen").SetActive(static_cast<int>(i) + 1 == Guild().icon);
}

// A president leaves only as the last one; else the office goes to somebody first.
void GuildInfoBoard_Setting::ShowRights() {
    const bool isPresident = Guild().IsPresident(), isAlone = Guild().memberCount <= 1;
    // Others than the president still see these values but can't change them.
    for (const char* section : {"Name", "Introduction", "Public", "Icon"}) CommonUtils::SetCanvasInteract(Need(std::string("Scroll/Viewport/Content/") + section), isPresident);
    // Exactly one of the two buttons shows. A president among 5 members gets Resign, a president
    // alone gets Exit, and so does everybody else.
    Need("Exit").SetActive(!isPresident || isAlone);
    Need("Resign").SetActive(isPresident && !isAlone);
}

void GuildInfoBoard_Setting::Save(bool isName) {
    const std::string text = Need<InputField>(isName ? "Scroll/Viewport/Content/Name/Input" : "Scroll/Viewport/Content/Introduction/Input").GetText();
    const std::string what = isName ? "公会名称" : "公会简介";
    const int most = isName ? GuildPlayerData::NameLength : GuildPlayerData::IntroductionLength;
    // Tested again although the button was hidden for such texts, because the guild's value may
    // have changed since the last keystroke.
    if (text.empty() || text == (isName ? Guild().guildName : Guild().introduction)) return;
    // Counts characters and not bytes, so a name of 4 Chinese characters counts as 4 and not as
    // 12.
    if (Utf8::Decode(text).size() > static_cast<std::size_t>(most)) return SceneManager::ShowCommonLineTip(what + "超出" + std::to_string(most) + "字符限制");
    TextCheckApi::TextCheck_Async(text, [this, isName, text, what] {
        // One answer serves both requests. It hides the button that was pressed, as the saved text
        // no longer differs from the guild's.
        const GuildPlayerData::Heard saved(Showing(), [this, isName, what](const Json&) {
            Need(isName ? "Scroll/Viewport/Content/Name/Save" : "Scroll/Viewport/Content/Introduction/Save").SetActive(false);
            SceneManager::ShowCommonLineTip("修改" + what + "成功");
        });
        if (isName) Mine().Edit_GuildInfo_Name(text, saved);
        else Mine().Edit_GuildInfo_Introduction(text, saved);
    }, [what](TextCheckApi::RequestCall why) {
        using enum TextCheckApi::RequestCall;
        SceneManager::ShowCommonLineTip(what + (why == fail ? "检测到敏感内容！请确认后重新输入！" : why == error ? "检测时发生错误！" : "与喵星连接失败！"));
    });
}

void GuildInfoBoard_Setting::SetSelectIcon(int icon) {
    // Tapping the icon the guild already has sends nothing.
    if (icon == Guild().icon) return;
    Mine().Edit_GuildInfo_Icon(icon, {Showing(), [this](const Json&) {
        ShowChosen();
        SceneManager::ShowCommonLineTip("已设置公会头像");
    }});
}

void GuildInfoBoard_Setting::OnClickExit() {
    // A president who leaves as the last member must first make the guild one that needs an
    // application; until then only this notice appears.
    if (Guild().IsPresident() && Guild().isPublic)
        return SceneManager::ShowCommonMSGBox("无法退出公会", "会长退出公会前请将公会权限设置为【需要申请才能加入 √ 】");
    // The board is just a part of the screen, so the answer closes the whole screen through its
    // parent.
    BaseCommonMSGType asked(Showing(), [this] { Mine().Quite_Guild({Showing(), [this](const Json&) { Object().GetInParents<UIBase>()->DoExit(); }}); });
    // The question only makes sense while the player is in a guild, and that can end while the box
    // is open.
    asked.stillTrue = [] { return Guild().IsJoin(); };
    SceneManager::ShowCommonMSGBox("退出公会", "是否确认退出公会？", asked);
}
void GuildInfoBoard_Setting::OnClickResign() {
    // Nothing is sent until the player confirms; then the answer closes the screen, as after
    // leaving.
    BaseCommonMSGType asked(Showing(), [this] { Mine().Dismiss_President({Showing(), [this](const Json&) { Object().GetInParents<UIBase>()->DoExit(); }}); });
    // The office may pass to somebody else while the box waits, and then there is nothing left to
    // resign.
    asked.stillTrue = [] { return Guild().IsPresident(); };
    SceneManager::ShowCommonMSGBox("辞退会长职位", "是否确认辞退会长职位？", asked);
}
