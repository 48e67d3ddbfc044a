/*
 * Shows the message board of one player, where the player can write and the owner can pin and
 * delete. DoOnEntering takes the owner's id and name and calls Read, which fetches the messages;
 * ShowMessages sorts them and fills the rows. Writing goes from GoWrite through the editor to
 * Send; the tools go from OpenTools, which keeps the message in chosen, to Edit. Rows, limits and
 * pins all rest on messageList, so it changes only after the server has answered or when the board
 * is read anew.
 */
#include "game/social/LeavingMessageMenu.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/social/PlayerHead.h"
#include "game/social/SocialPlayerData.h"
#include "game/texts/TextCheckApi.h"
#include "lib/Utf8.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr std::size_t msgCharaMax = 20, setTopMax = 3, msgAmountMax = 30;
constexpr std::int64_t OneDatGap = DateUtils::Day, FreqGap = 3 * DateUtils::Minute;
constexpr const char *list = "Content/Board/List", *editor = "Content/Edit", *input = "Content/Edit/InputField", *tools = "Content/Tools", *hash = "@Hash@";
constexpr const char* lastTime = Const::Player_Prefab_MessageBoardLastMsgTime;

int MyId() { return Data<GamePlayerData>().GetPlayerID_Int(); }
std::string TimeOf(std::int64_t time) {
    const GameDate date = DateUtils::UnixToDataTime(time);
    char text[64];
    std::snprintf(text, sizeof text, "%d年%02d月%02d日 %02d:%02d", date.year, date.month, date.day, date.hour, date.minute);
    return text;
}
}  // namespace

// A record has eight fields parted by '#'. With fewer, at() throws.
LeavingMessageMenu::Message::Message(const std::string& record) {
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    index = MyJsonUtils::ParseInt(fields.at(0));
    messageInfo = fields.at(1);
    // Only after the split, or a '#' in the text would move all later fields by one. "No.@Hash@1"
    // becomes "No.#1"; Send does the reverse.
    MyStringUtil::ReplaceAll(messageInfo, hash, "#");
    editTime = std::stoll(fields.at(2));
    fromPlayerId = MyJsonUtils::ParseInt(fields.at(3));
    fromPlayerName = fields.at(4);
    avatar = fields.at(5);
    avatarFrame = fields.at(6);
    isTop = fields.at(7) == "1";
}

void LeavingMessageMenu::InitData() {
    for (const char* write : {"Content/Board/Write", "Content/Board/NoMsg/Write"}) OnTap(write, [this] { GoWrite(); });
    const auto closeEditor = [this] { CommonAnimation::HidePanel(Need(editor), {Showing(), [this] { Need("Content/EditMask").SetActive(false); }}); };
    OnTap("Content/Edit/Cancel", closeEditor);
    Need<Button>("Content/EditMask").OnClick(this, closeEditor);
    OnTap("Content/Edit/Clear", [this] { Need<InputField>(input).SetText(""); });
    OnTap("Content/Edit/Send", [this] { Send(); });
    Need<InputField>(input).onChange.Add(this, [this](const std::string& text) { OnEdit(text); });
    Need<Button>(tools).OnClick(this, [this] { Need(tools).SetActive(false); });
    // OpenTools fills chosen before it shows the panel, so there is a message to take.
    OnTap("Content/Tools/Panel/Delete", [this] { Edit(remove, chosen.at(0), "删除留言成功！", "删除留言时发生错误！"); });
    OnTap("Content/Tools/Panel/SetTop", [this] {
        // A copy is changed, so the list keeps the old pin until the server has agreed and Edit
        // writes the new one into it.
        Message message = chosen.at(0);
        const auto pinned = std::count_if(messageList.begin(), messageList.end(), [](const Message& one) { return one.isTop; });
        // Counts only when a pin is to be set: with three pinned a fourth is refused, but each of
        // the three can still be unpinned.
        if (!message.isTop && pinned >= static_cast<std::ptrdiff_t>(setTopMax)) return SceneManager::ShowCommonLineTip("最多只能置顶" + std::to_string(setTopMax) + "条消息！");
        message.isTop = !message.isTop;
        Edit(edit, message, message.isTop ? "置顶成功！" : "取消置顶成功！", "置顶留言时发生错误！");
    });
}

void LeavingMessageMenu::DoOnEntering(const Args& args) {
    boardBelongPlayerId = Arg<std::string>(args, 0).value_or("");
    ownerName = Arg<std::string>(args, 1).value_or("");
    // The menu may have been left with the editor or the tools open.
    for (const char* part : {editor, "Content/EditMask", tools}) Need(part).SetActive(false);
    Need<Text>("Content/Edit/Title").SetText(IsMyBoard() ? "正在为 自己 写留言..." : "正在为 " + ownerName + " 写留言...");
    messageList.clear();
    Read();
}
bool LeavingMessageMenu::IsMyBoard() const { return boardBelongPlayerId == std::to_string(MyId()); }

void LeavingMessageMenu::Read() {
    for (const char* part : {list, "Content/Board/NoMsg", "Content/Board/Write"}) Need(part).SetActive(false);
    Need("Content/Board/Loading").SetActive(true);
    Data<SocialPlayerData>().Req_ReadLeavingMessage(boardBelongPlayerId, {Showing(), [this](const Json& reply) {
        messageList.clear();
        MyJsonUtils::EachRecord(reply["messageList"], [this](const Json& record) { messageList.emplace_back(record.str()); });
        // Must come before ShowMessages, whose sorting would put another message last. What is
        // kept is the index of the last record, not how many there are; an empty board keeps 0.
        if (IsMyBoard()) PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_MessageBoardLastMsgAmount, messageList.empty() ? 0 : messageList.back().index);
        ShowMessages();
    }}, {Showing(), [this] {
        // After a failure the board is shown as an empty one, so that the loading sign doesn't
        // stay.
        messageList.clear();
        ShowMessages();
    }});
}

// Pinned ones first, in the order in which they were written; then the newest.
void LeavingMessageMenu::Sort() {
    // Pinned at 100 and 200, others at 150 and 300: the order becomes 100, 200, 300, 150.
    std::sort(messageList.begin(), messageList.end(), [](const Message& a, const Message& b) {
        if (a.isTop != b.isTop) return a.isTop;
        return a.isTop ? a.editTime < b.editTime : a.editTime > b.editTime;
    });
}
void LeavingMessageMenu::ShowMessages() {
    Sort();
    Need("Content/Board/Loading").SetActive(false);
    // This button goes with the list; an empty board has its own one inside NoMsg.
    for (const char* part : {list, "Content/Board/Write"}) Need(part).SetActive(!messageList.empty());
    Need("Content/Board/NoMsg").SetActive(messageList.empty());
    Need<LoopScroll>(list).Show(static_cast<int>(messageList.size()), Showing(), [this](GameObject& row, int place) { ShowMessage(row, place); });
}
void LeavingMessageMenu::ShowMessage(GameObject& row, int place) {
    const Message& message = messageList.at(place);
    row.Need<PlayerHead>("Head").InitView(message.avatar, message.avatarFrame, [id = message.fromPlayerId] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_UserDetail, {id}); });
    row.Need<Text>("Name").SetText(message.fromPlayerName);
    row.Need<Text>("Time").SetText(TimeOf(message.editTime));
    row.Need<Text>("Msg").SetText(message.messageInfo);
    row.Need("TopSign").SetActive(message.isTop);
    row.Need("ToolBtn").SetActive(IsMyBoard());
    // The tap keeps its own copy of the message, because messageList may be sorted or read anew
    // while the row is there, and a place or reference would then mean another message.
    row.Need<Button>("ToolBtn").OnClick(UseOf(row), [this, &row, message] { OpenTools(row, message); });
}

// --- to write ---

// What was written far ahead was written on a wrong date.
const char* LeavingMessageMenu::WhyNotWrite() const {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    // The first reason that applies is given, and nullptr means that writing is allowed. The text
    // names 30 itself, so it must change together with msgAmountMax.
    if (messageList.size() >= msgAmountMax) return "最多只能留言30条消息！";
    // Looks only at this board, so the day's wait counts for each board apart. The player's own
    // message of 23 hours ago still blocks, one of 25 hours ago doesn't.
    if (std::any_of(messageList.begin(), messageList.end(), [now](const Message& one) { return one.fromPlayerId == MyId() && std::abs(now - one.editTime) < OneDatGap; })) return "需要间隔一天才能再次留言！";
    const std::string last = PlayerPrefabsUtil::GetPlayerData(lastTime);
    // This time is saved under one key for all boards, so the three minutes also hold after
    // writing on another one. Nothing saved means no wait.
    return !last.empty() && std::abs(now - std::atoll(last.c_str())) < FreqGap ? "留言太频繁啦~休息一会再留言吧~" : nullptr;
}
void LeavingMessageMenu::GoWrite() {
    // Asked first, because Send puts the nickname into the message.
    if (Data<SocialPlayerData>().nickName.empty()) {
        BaseCommonMSGType box(Showing());
        box.successCall = [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_SetNickName); };
        box.useCatHead = false;
        return SceneManager::ShowCommonMSGBox("留言提醒", "你还没有设置昵称哦，先去设置昵称吧！", box);
    }
    if (const char* why = WhyNotWrite()) return SceneManager::ShowCommonLineTip(why);
    Need<InputField>(input).SetText("");
    // Sets the count of characters left back to 20 for the emptied field.
    OnEdit("");
    Need("Content/EditMask").SetActive(true);
    CommonAnimation::ShowPanel(Need(editor));
}
// One line break may be in it.
void LeavingMessageMenu::OnEdit(const std::string& text) {
    // Counts characters and not bytes: two Chinese ones leave 18. The smaller of the two is taken
    // off, as the unsigned result would wrap for a text longer than 20.
    Need<Text>("Content/Edit/Left").SetText("还能写 " + std::to_string(msgCharaMax - std::min(msgCharaMax, Utf8::Decode(text).size())) + " 个字");
    // The place of the second line break, or npos when there are fewer than two. For a, b and c on
    // three lines it is 3, and the text is cut to the first two lines.
    const std::size_t first = text.find('\n'), second = first == std::string::npos ? first : text.find('\n', first + 1);
    if (second == std::string::npos) return;
    SceneManager::ShowCommonLineTip("最多只能编辑两行！");
    // The shortened text has one break left, so if setting it calls OnEdit again, that call
    // returns above.
    Need<InputField>(input).SetText(text.substr(0, second));
}
void LeavingMessageMenu::Send() {
    std::string text = Need<InputField>(input).GetText();
    if (text.empty()) return SceneManager::ShowCommonLineTip("留言内容不能为空！");
    bool fits = false;
    // The answer has to be there when this call returns: fits is a local that the call refers to,
    // and it is read right after.
    TextCheckApi::TextCheck_Async(text, [&fits] { fits = true; }, [](TextCheckApi::RequestCall why) {
        SceneManager::ShowCommonLineTip(why == TextCheckApi::RequestCall::fail     ? "检测到敏感内容！请确认后重新输入！"
                                        : why == TextCheckApi::RequestCall::error ? "文本内容检测时发生错误！"
                                                                                  : "文本内容与喵星连接失败！");
    });
    if (!fits) return;
    // After the check, so that the check sees what the player wrote. '#' parts the fields of a
    // record and can't stay in the text.
    MyStringUtil::ReplaceAll(text, "#", hash);
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    const std::string before = PlayerPrefabsUtil::GetPlayerData(lastTime);
    PlayerPrefabsUtil::SavePlayerData(lastTime, std::to_string(now));  // it may have arrived though nobody hears the answer
    const SocialPlayerData& writer = Data<SocialPlayerData>();
    // leaveInfo has name, avatar and frame in the order in which Message reads them after the
    // writer's id. The index is 0, as a new message has none yet.
    const Json change = Json::object({{"editType", add}, {"messageIndex", 0}, {"editTime", now}, {"message", text}, {"isTop", 0}, {"fromPlayerId", MyId()},
                                      {"leaveInfo", writer.nickName + "#" + writer.avatarIndex + "#" + writer.frameIndex}, {"toPlayerId", std::atoll(boardBelongPlayerId.c_str())}});
    Data<SocialPlayerData>().Req_EditLeavingMessage(change, {Showing(), [this, work = Work()] {
        SceneManager::ShowCommonLineTip("添加留言成功！");
        Need("Content/EditMask").SetActive(false);
        Need(editor).SetActive(false);
        // Read anew, because the index under which the message can be pinned or deleted comes with
        // the server's list.
        Read();
    }}, {Showing(), [before] {
        // The message wasn't taken, so the time from before comes back and the player can try
        // again without the three minutes' wait. If there was none, the empty text counts as none
        // again.
        PlayerPrefabsUtil::SavePlayerData(lastTime, before);
        SceneManager::ShowCommonLineTip("添加留言时发生错误！");
    }});
}

// --- the owner's tools ---

void LeavingMessageMenu::OpenTools(GameObject& row, const Message& message) {
    // A copy, so the tools keep their message even when the list changes under them.
    chosen = {message};
    Need(tools).SetActive(true);
    GameObject& panel = Need("Content/Tools/Panel");
    // The one panel serves all rows, so it is moved to the button that was tapped and its pin is
    // set for this message.
    panel.SetWorldPosition(row.Need("ToolBtn").WorldPosition());
    panel.Need("SetTop/Pin").SetActive(!message.isTop);
    panel.Need("SetTop/Unpin").SetActive(message.isTop);
    panel.Need<Text>("SetTop/Word").SetText(message.isTop ? "取消置顶" : "置顶");
    CommonAnimation::DoShowScaleY(panel);
}
void LeavingMessageMenu::Edit(EditType type, const Message& message, const char* done, const char* failed) {
    // The index tells which message is meant; time, text and leaveInfo go out empty. isTop carries
    // the wanted state, since the tap on the pin hands over its changed copy.
    const Json change = Json::object({{"editType", type}, {"messageIndex", message.index}, {"editTime", 0}, {"message", ""}, {"leaveInfo", ""}, {"isTop", message.isTop ? 1 : 0},
                                      {"fromPlayerId", message.fromPlayerId}, {"toPlayerId", std::atoll(boardBelongPlayerId.c_str())}});
    Data<SocialPlayerData>().Req_EditLeavingMessage(change, {Showing(), [this, type, message, done, work = Work()] {
        Need(tools).SetActive(false);
        SceneManager::ShowCommonLineTip(done);
        // A deletion reads the board again, which also renews the saved last index. For a pin one
        // flag has changed, so the list is put right and sorted here without another request.
        if (type == remove) return Read();
        for (Message& one : messageList)
            if (one.index == message.index) one.isTop = message.isTop;
        Sort();
        Need<LoopScroll>(list).Refresh(static_cast<int>(messageList.size()));
    }}, {Showing(), [failed] { SceneManager::ShowCommonLineTip(failed); }});
}
