/*
 * Fills the rows of the guild lists and carries out what is tapped in them. The shared GuildBars
 * functions write the pictures and texts, and the row classes fetch their entry by index and
 * attach the buttons. Lists and requests belong to GuildPlayerData, so rows hold little of their
 * own. A row can be loaded again for another person at any time, which is why handlers keep copied
 * ids, and why questions and requests that change a member belong to the player data instead of
 * the row.
 */
#include "game/guild/GuildBars.h"

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/social/PlayerHead.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
GuildPlayerData& Mine() { return Data<GuildPlayerData>(); }

void Apply(int guildId, const Owner& owner) {
    // An id below 1 is no guild, so the player gets the failure tip and nothing is sent.
    if (guildId < 1) return SceneManager::ShowCommonLineTip("发送入会申请失败");
    Mine().Req_Send_JoinApplication(guildId, {owner, [](const Json&) { SceneManager::ShowCommonLineTip("发送入会申请成功"); }});
}
}  // namespace

void GuildBars::OpenCard(int userId) { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_UserDetail, {userId}); }

void GuildBars::ShowGuild(GameObject& row, const GuildInfoBarDataRef& guild, const Owner& owner) {
    row.Need<Image>("Icon").SetSprite(ResManager::GetSprite_GuildIcon(guild.icon));
    row.Need<Text>("Name").SetText(guild.guildName);
    row.Need<Text>("Level").SetText("等级 " + std::to_string(guild.lv));
    row.Need<Text>("Member").SetText(std::to_string(guild.memberCount) + "/" + std::to_string(Table<GuildLoader>().GetConst().maxMember));
    row.Need("QuickJoin").SetActive(guild.isPublic);
    row.Need("Apply").SetActive(!guild.isPublic);
    // Both buttons send the same application; isPublic only decides which of them is visible.
    for (const char* button : {"QuickJoin", "Apply"}) row.Need<Button>(button).OnClick(owner, [id = guild.id, owner] { Apply(id, owner); });
    row.Need<Button>().OnClick(owner, [guild] {
        // The guild has to be handed over before the panel that shows it is opened.
        Mine().ShowOther(guild.ToGuildRankBarDataRef());
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_GuildInfo, {1});
    });
}

void GuildBars::ShowPlayer(const GameObject& row, const GuildMemberData& player) {
    row.Need<PlayerHead>("Head").InitView(player.avatar, player.frame, [id = player.userId] { OpenCard(id); });
    row.Need<Text>("Name").SetText(player.HotelName());
    ShowPlayerTitle(row.Need("Title"), player.title);
}
void GuildBars::ShowMember(const GameObject& row, const GuildMemberData& member) {
    ShowPlayer(row, member);
    // The number picks the picture: 0 for the president, 1 for the vice president, 99 for everyone
    // else.
    const int sign = member.pos == GuildPosition::President ? 0 : member.pos == GuildPosition::Vice ? 1 : 99;
    row.Need<Text>("Position/Text").SetText(GuildLoader::GetPosDesc(member.pos));
    row.Need<Image>("Position").SetSprite(Pictures::Find("guild/position_" + std::to_string(sign)));
    row.Need<Text>("WeekContribution").SetText(std::to_string(member.weekContribution));
}

// --- a member of the player's guild ---

void GuildBar_Member::LoadPrefabWithIdx(int idx) {
    Mine()._spm_GridleMember.Reach(idx);
    const auto member = Mine()._spm_GridleMember.GetDataAt(idx);
    // Without an entry at this index only the content is hidden; the row itself stays in the list.
    Need("Content").SetActive(member != nullptr);
    if (!member) return;
    // A copy, because taps and confirmations read it long after this call.
    shown_ = *member;
    GuildBars::ShowMember(Need("Content"), shown_);
    // The row may have been left with its panel open for the member it showed before.
    Reset();
    const bool isMember = shown_.pos == GuildPosition::Member;
    Need("Content/Op/Rise").SetActive(isMember);
    Need("Content/Op/Down").SetActive(!isMember);
    const auto on = [this](const char* button, void (GuildBar_Member::*act)()) {
        Need<Button>(button).OnClick(this, [this, act] {
            // Ignores taps while the panel slides, so it cannot be turned round halfway or act
            // while closing. The info button below is not held back.
            if (!sliding_.Busy()) (this->*act)();
        });
    };
    on("Content/Bar", &GuildBar_Member::OnClickBar);
    on("Content/Op/Rise", &GuildBar_Member::OnClickRise);
    on("Content/Op/Down", &GuildBar_Member::OnClickDown);
    on("Content/Op/Remove", &GuildBar_Member::OnClickRemove);
    Need<Button>("Content/Op/Info").OnClick(this, [this] { GuildBars::OpenCard(shown_.userId); });
}

void GuildBar_Member::Reset() {
    showOp_ = false;
    sliding_.Renew();
    Need("Content/Op").SetActive(false);
}

void GuildBar_Member::OnClickBar() {
    const bool isOfficer = Mine().guildState.IsOfficer();
    // An officer's tap on their own row does nothing. Players without office get the card of
    // whoever they tap, and so does an officer who taps the president; only the remaining rows
    // open the panel.
    if (isOfficer && shown_.userId == Data<GamePlayerData>().GetPlayerID_Int()) return;
    if (!isOfficer || shown_.pos == GuildPosition::President) return GuildBars::OpenCard(shown_.userId);
    GameObject& panel = Need("Content/Op");
    showOp_ = !showOp_;
    // The lock lasts as long as some copy of the hold exists. The animation's callback carries
    // one, which is why even the empty callback for showing must capture it.
    const Lock::Hold hold = sliding_.Take();
    if (showOp_) {
        panel.SetActive(true);
        CommonAnimation::DoShowScaleX(panel, {this, [hold] {}});
    } else {
        CommonAnimation::DoHideScaleX(panel, {this, [&panel, hold] { panel.SetActive(false); }});
    }
}

// Meanwhile the member may go, or the player's own office.
void GuildBar_Member::Confirm(const std::string& title, const std::string& question, std::function<void()> yes) {
    // Owned by the player data, not by the row, so the question does not hang on a row that may
    // scroll away. The action passed in must therefore bring its own values and not read shown_
    // when it runs.
    BaseCommonMSGType asked(&Mine(), std::move(yes));
    asked.stillTrue = [id = shown_.userId] { return Mine().guildState.IsOfficer() && Mine()._spm_GridleMember.GetIdx_ById(id) >= 0; };
    SceneManager::ShowCommonMSGBox(title, question, asked);
}
void GuildBar_Member::SetPosition(const std::string& title, const std::string& question, int position) {
    // The list may be gone by the time the server answers, so it is held as a Ref and tested
    // before the refresh.
    Confirm(title, question, [id = shown_.userId, position, list = Ref<LoopScroll>(&List())] {
        Mine().Req_SetPosition_Member(id, position, {&Mine(), [list](const Json&) {
            if (list) list->RefreshCells();
        }});
    });
}
void GuildBar_Member::OnClickRise() {
    if (Mine().HasVicePresident()) return SceneManager::ShowCommonLineTip("当前已存在副会长，无法设置更多副会长");
    // The hotel name is chosen by a player; escaping keeps its characters from being read as
    // markup in the question.
    SetPosition("升职", "是否确认将【" + Text::Escape(shown_.HotelName()) + "】设为副会长职位？", GuildPosition::Vice);
}
void GuildBar_Member::OnClickDown() {
    // The button is active for everyone who is not a plain member, which includes the president,
    // so that case is refused here.
    if (shown_.pos == GuildPosition::President) return SceneManager::ShowCommonLineTip("无法对会长进行进行降职操作");
    SetPosition("降职", "是否确认免去【" + Text::Escape(shown_.HotelName()) + "】的副会长职位？", GuildPosition::Member);
}
void GuildBar_Member::OnClickRemove() {
    Confirm("移出公会", "是否确认将【" + Text::Escape(shown_.HotelName()) + "】移出公会？", [id = shown_.userId] { Mine().Req_Remove_Member(id); });
}

// --- of another one ---

void GuildBar_OtherMember::LoadPrefabWithIdx(int idx) {
    auto& members = Mine()._spm_OtherGridleMember;
    members.Reach(idx);
    const auto member = members.GetDataAt(idx);
    Need("Content").SetActive(member != nullptr);
    if (!member) return;
    GuildBars::ShowMember(Need("Content"), *member);
    // The tap only opens the card; there are no office actions for members of another guild.
    Need<Button>("Content/Bar").OnClick(this, [id = member->userId] { GuildBars::OpenCard(id); });
}

// --- somebody at the door ---

void GuildBar_Application::LoadPrefabWithIdx(int idx) {
    auto& applicants = Mine()._spm_GridleApplication;
    applicants.Reach(idx);
    const auto player = applicants.GetDataAt(idx);
    Need("Content").SetActive(player != nullptr);
    if (!player) return;
    GuildBars::ShowPlayer(Need("Content"), *player);
    // The id is copied, so the answer goes to the person shown when the button was set up.
    Need<Button>("Content/Accept").OnClick(this, [this, id = player->userId] { Answer(id, true); });
    Need<Button>("Content/Reject").OnClick(this, [this, id = player->userId] { Answer(id, false); });
}
void GuildBar_Application::Answer(int userId, bool accept) {
    // One lock serves both buttons, so accepting and rejecting cannot both be sent while a reply
    // is pending. Success and failure each carry the hold, so the row is released either way.
    if (const Lock::Hold hold = answering_.TryTake()) Mine().Apply_Join(userId, accept, {this, [hold](const Json&) {}}, {this, [hold](const Json&) {}});
}
