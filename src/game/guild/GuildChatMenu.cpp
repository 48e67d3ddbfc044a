/*
 * Slides the guild's talk in and out over the hall and sends what the player writes or picks.
 * Opening renews open_, loads the talk from GuildPlayerData, then shows the board and binds its
 * listeners to open_; closing slides it out and ends in SetHide, which ends open_ again. busy_ is
 * shared by the slides, the first load and the sending, so one of them shuts out the others. Rows
 * are drawn by GuildBar_Msg, which reads the same talk by index. InitData has to run first, as it
 * measures where the board rests.
 */
#include "game/guild/GuildChatMenu.h"

#include <algorithm>
#include <cstdlib>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/clipart/StickerLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/social/PlayerHead.h"
#include "game/texts/TextCheckApi.h"
#include "lib/Utf8.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *board = "Board", *list = "Board/List", *stickers = "Board/Stickers", *input = "Board/Input";
GuildPlayerData& Mine() { return Data<GuildPlayerData>(); }
}  // namespace

void GuildChatMenu::InitData() {
    // The layout's own place counts as shown, and hidden is one board width and 40 more to the
    // right: a board at x 100 and 600 wide hides at 740.
    shownAt_ = Need(board).AnchoredPosition().x;
    hiddenAt_ = shownAt_ + Need(board).Size().x + 40;
    // One handler serves all three buttons: isOpen_ decides the direction, and a press during a
    // slide or a request is dropped.
    const auto toggle = [this] {
        if (busy_.Busy()) return;
        if (isOpen_) DoHide();
        else DoShow();
    };
    Need<Button>("Open").OnClick(this, toggle);
    Need<Button>("Mask").OnClick(this, toggle);
    Need<Button>("Board/Close").OnClick(this, toggle);
    Need<Button>("Board/OpenStickers").OnClick(this, [this] { OnClickExpandStickers(); });
    Need<Button>("Board/Send").OnClick(this, [this] { OnClickSendMsg(); });
    Need<InputField>(input).limit = 0;             // too long: the player is told, and shortens it
}

void GuildChatMenu::DoOnEnter() {
    // Comes first, so a board left open on an earlier visit is put away with its listeners before
    // the new visit begins.
    SetHide();
    Need(stickers).SetActive(false);
    Need<InputField>(input).SetText("");
    ShowOnline();
}
void GuildChatMenu::ShowOnline() { Need<Text>("Board/OnlineCount").SetText(std::to_string(Mine().guildState.onlineCount) + "名成员在线"); }

// --- it comes and goes ---

void GuildChatMenu::SetHide() {
    isOpen_ = false;
    open_.End();
    // Starts the lock afresh, so a hold kept by a load or slide that was cut off can't block the
    // next press.
    busy_.Renew();
    Need("Mask").SetActive(false);
    Need("Open").SetActive(true);
    Need(board).SetActive(false);
}

void GuildChatMenu::DoShow() {
    // Has to precede all that follows, since each listener, load and slide of this opening is
    // bound to open_.
    open_.Renew();
    QEventSystem::GetInstance().Register(ClientMessageConst::OnGuildInfoLoaded, open_, [this](int, const Json&) {  // after a cut connection, all is asked again
        if (!Mine()._spm_GuildMsg.IsListed()) Mine().LoadTalk(open_, [this] { ShowMessages(true); });
    });
    // The hold is captured here and again by the slide's callback, so busy_ stays taken from the
    // request until the board has come to rest. isOpen_ turns true only once the talk is there.
    Mine().LoadTalk(open_, [this, hold = busy_.Take()] {
        isOpen_ = true;
        Need("Mask").SetActive(true);
        Need("Open").SetActive(false);
        GameObject& panel = Need(board);
        panel.SetActive(true);
        // Put at the hidden place before the slide starts, with its height kept; otherwise the
        // board would move from wherever it last stood.
        panel.SetAnchoredPosition({hiddenAt_, panel.AnchoredPosition().y});
        ShowMessages(true);
        Mine().ClearUnReadMsgCount();
        // Pages that arrive later redraw the rows in place, without moving the list.
        Mine()._spm_GuildMsg.onFilled.Add(open_, [this] { Need<LoopScroll>(list).RefreshCells(); });
        Need<LoopScroll>(list).onScroll.Add(open_, [this](Vec2) { HearNewest(); });
        QEventSystem::GetInstance().Register(ClientMessageConst::Key_5396_On_AddGuildMsg, open_, [this](int, const Json&) {
            ShowMessages(false);
            HearNewest();
        });
        QEventSystem::GetInstance().Register(ClientMessageConst::Key_5395_On_AddGuildMsg, open_, [this](int, const Json&) { OnOwnMessage(); });
        // DoHide switched the board's input off; it comes back only when the slide in is over.
        CommonAnimation::DoShowMoveX(panel, shownAt_, {open_, [this, hold] { CommonUtils::SetCanvasInteract(Need(board), true); }});
    });
}
void GuildChatMenu::DoHide() {
    // Off at once, so nothing on the board can be pressed while it leaves. The hold lasts until
    // SetHide has run.
    CommonUtils::SetCanvasInteract(Need(board), false);
    Need("Mask").SetActive(false);
    CommonAnimation::DoHideMoveX(Need(board), hiddenAt_, false, {open_, [this, hold = busy_.Take()] { SetHide(); }});
}

// --- what was said ---

void GuildChatMenu::ShowMessages(bool fromEnd) {
    auto& rows = Need<LoopScroll>(list);
    const int count = Mine()._spm_GuildMsg.DataCount();
    Need("Board/Empty").SetActive(count == 0);
    // The count must be set before the list is drawn, as both ways of drawing rely on it.
    rows.totalCount = count;
    if (fromEnd) rows.RefillCells(count);
    else rows.RefreshCells();
}
// It is heard once its row is seen: the list stays where the player reads.
void GuildChatMenu::HearNewest() {
    const auto& rows = Need<LoopScroll>(list);
    // A row scrolled far away has no cell, hence the null check; a cell may also exist just
    // outside the view, hence the test of its position.
    const GameObject* newest = rows.CellAt(rows.totalCount - 1);
    if (newest && rows.viewport->ContainsWorldPoint(newest->WorldPosition())) Mine().ClearUnReadMsgCount();
}
void GuildChatMenu::OnOwnMessage() {
    constexpr float speedARow = 300;
    auto& rows = Need<LoopScroll>(list);
    ShowMessages(false);
    // The speed grows with the distance, so a far jump takes about as long as a near one: with 20
    // rows and ShownEnd at 15 it is 6 times 300, or 1800. The floor of 1 keeps it above zero.
    rows.ScrollToCell(rows.totalCount - 1, speedARow * static_cast<float>(std::max(1, rows.totalCount - rows.ShownEnd() + 1)));
    Mine().ClearUnReadMsgCount();
}

void GuildBar_Msg::LoadPrefabWithIdx(int idx) {
    auto& talk = Mine()._spm_GuildMsg;
    // Tells the talk which row is wanted before it is read; onFilled redraws the rows when more
    // has come.
    talk.Reach(idx);
    const GuildMsgRef message = talk.GetDataAt(idx);
    const bool isMe = message.msgUser == Data<GamePlayerData>().GetPlayerID_Int();
    // Rows are reused, so both sides are set each time: for one's own message R goes on and L off.
    for (const char* side : {"L", "R"}) Need(side).SetActive(isMe == (*side == 'R'));
    GameObject& said = Need(isMe ? "R" : "L");
    said.Need<PlayerHead>("Head").InitView(message.avatar, message.frame, [id = message.msgUser] {
        if (id > 0) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_UserDetail, {id});
    });
    ShowPlayerTitle(said.Need("Title"), message.title);
    said.Need<Text>("Name").SetText(message.Name());
    // A sticker travels as ordinary text: the header, then its index, as TrySendSticker builds it.
    // Header and "12" give index 12.
    const std::string header = GuildPlayerData::encodeHeader_Sticker;
    const bool isSticker = message.msg.starts_with(header);
    said.Need("Content").SetActive(!isSticker);
    said.Need("Sticker").SetActive(isSticker);
    if (isSticker) CommonUtils::SetSprite(said.Need<Image>("Sticker"), ResType::ChatStickersDir, Table<StickerLoader>().GetChatStickerResId(std::atoi(message.msg.c_str() + header.size())));
    else said.Need<Text>("Content/Text").SetText(message.msg);
}

// --- the player speaks ---

void GuildChatMenu::OnClickExpandStickers() {
    GameObject& sheet = Need(stickers);
    sheet.SetActive(!sheet.ActiveSelf());
    // The list is filled only when the sheet opens; the same button closes it.
    if (!sheet.ActiveSelf()) return;
    const auto& all = Table<StickerLoader>().GetChatStickerConfigs();
    sheet.Need<LoopScroll>("List").Show(static_cast<int>(all.size()), open_, [this](GameObject& cell, int index) {
        CommonUtils::SetSprite(cell.Need<Image>("Image"), ResType::ChatStickersDir, Table<StickerLoader>().GetChatStickerResId(index));
        cell.Need<Button>().OnClick(this, [this, index] { TrySendSticker(index); });
    });
}
void GuildChatMenu::TrySendSticker(int index) {
    // The hold goes along with the request, so further picks, and the toggle too, do nothing until
    // the answer is dealt with.
    const Lock::Hold hold = busy_.TryTake();
    if (!hold) return;
    Mine().Req_SendMsg(GuildPlayerData::encodeHeader_Sticker + std::to_string(index), {open_, [this, hold](const Json&) { Need(stickers).SetActive(false); }});
}

void GuildChatMenu::OnClickSendMsg() {
    const std::string text = Need<InputField>(input).GetText();
    if (text.empty()) return;
    // Counted in characters and not in bytes: a Chinese character takes three bytes in UTF-8 but
    // counts as one.
    if (Utf8::Decode(text).size() > static_cast<std::size_t>(GuildPlayerData::MessageLength)) return SceneManager::ShowCommonLineTip("输入内容超出30字符限制");
    // The lock is taken only after the check has passed. The copy that was checked is the one
    // sent, whatever is typed meanwhile, and the field is emptied only by the answer, so a refused
    // text stays for correction.
    TextCheckApi::TextCheck_Async(text, [this, text] {
        const Lock::Hold hold = busy_.TryTake();
        if (!hold) return;
        Mine().Req_SendMsg(text, {open_, [this, hold](const Json&) { Need<InputField>(input).SetText(""); }});
    }, [](TextCheckApi::RequestCall why) {
        using enum TextCheckApi::RequestCall;
        SceneManager::ShowCommonLineTip(why == fail ? "检测到输入存在敏感内容！请确认后重新输入！" : why == error ? "检测输入时发生错误！" : "与喵星连接失败！");
    });
}
