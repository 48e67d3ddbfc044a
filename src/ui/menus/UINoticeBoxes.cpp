/*
 * Two boxes that hold the player until the game can go on. The network box swings between two
 * looks: a text that asks for patience, and after a wait a text with a button, which starts the
 * wait over. In the error box both ways out meet in Cancle, which closes the box before it asks
 * for the new login.
 */
#include "ui/menus/UINoticeBoxes.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "ui/popups/BugView.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float patience = 10;
}

void UINetwordBox::DoOnEntering(const Args&) {
    Need<Button>("Board/YesBtn").OnClick(this, [this] { ShowFirstProcess(); });
    ShowFirstProcess();
}
void UINetwordBox::ShowFirstProcess() {
    setText("喵呜！~网络断开了，正在重新连接…", false);
    TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { ShowSecondProcess(); }, patience);
}
void UINetwordBox::ShowSecondProcess() { setText("请检查网络连接是否通畅,确认网络连接无异常后，请点击“重试”按钮哦~", true); }
void UINetwordBox::setText(const char* line, bool withButton) {
    Need<Text>("Board/Text").SetText(line);
    Need("Board/YesBtn").SetActive(withButton);
}

void UIErrorBox::InitData() {
    Need<BugView>("BugView").InitData();
    for (const char* button : {"BG", "BtnList/CancleBtn"}) Need<Button>(button).OnClick(this, [this] { Cancle(); });
    Need<Button>("BtnList/DonneBtn").OnClick(this, [this] { Done(); });
}
void UIErrorBox::DoOnEntering(const Args& args) {
    Object().SetAsLastSibling();
    CommonUtils::SetScrollText(Need<ScrollView>("Content/ContentView"), Arg<std::string>(args, 0).value_or(""));
}
void UIErrorBox::Cancle() {
    DoExit();
    GameManager::GetInstance().Relogin();
}
// The login waits for the report page: QuickUp runs Cancle when the player closes that page, after
// a failed upload as well as a good one.
void UIErrorBox::Done() {
    Need<BugView>("BugView").QuickUp([this] { Cancle(); }, "");
}
