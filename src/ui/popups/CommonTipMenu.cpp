#include "ui/popups/CommonTipMenu.h"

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
    CommonUtils::SetScrollText(Need<ScrollView>("Content/TextScrollView"), tip->GetAllTipDes());
}
