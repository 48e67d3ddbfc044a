/*
 * Fills the page with a title and its lines and fits the board's height to the text. Without a
 * CommonTip as the first argument the page leaves at once.
 */
#include "ui/popups/CommonTipMenu.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "core/TextMarks.h"
#include "engine/Controls.h"
#include "ui/widgets/UITools.h"

CommonTip::CommonTip(const Json& row) : tipTitle(CommonUtils::readString(row, "title")), tipList(CommonUtils::ReadStringList(row, "content")) {}

std::string CommonTip::GetAllTipDes() const {
    std::string lines;
    for (const std::string& line : tipList) lines += (&line == &tipList.front() ? "" : "\n") + line;
    return CommonUtils::TurnContent(lines, 0);
}

void CommonTipMenu::DoOnEntering(const Args& args) {
    const auto tip = Arg<CommonTip>(args, 0);
    if (!tip) return DoExit();
    Need<Text>("Content/Title").SetText(tip->tipTitle);
    constexpr float lowest = 240, tallest = 430;  // the board is as high as its words
    auto& view = Need<ScrollView>("Content/TextScrollView");
    Text& words = view.content->Need<Text>();
    words.SetText(tip->GetAllTipDes());
    GameObject& board = Need("Content");
    const Vec2 window = view.viewport->Size();
    // The words must be set before they are measured. The board keeps its margins around the
    // window: a board of 300 with a window of 200 and words of 250 becomes 300 - 200 + 250 = 350.
    board.SetSize({board.Size().x, std::clamp(board.Size().y - window.y + words.PreferredHeight(window.x), lowest, tallest)});
    CommonUtils::SetScrollText(view, tip->GetAllTipDes());
}
