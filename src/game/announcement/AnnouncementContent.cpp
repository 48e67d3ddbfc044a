/*
 * Turns one block of operator-written text into data, and that data into an object on the screen.
 * The constructor does all the splitting and checking, so ShowContentBlock only has to look at the
 * kind to choose a template and, for a link, to wire its button.
 */
#include "game/announcement/AnnouncementContent.h"

#include <stdexcept>

#include "core/MyStringUtil.h"
#include "core/TextMarks.h"
#include "engine/Controls.h"
#include "engine/Device.h"
#include "engine/Template.h"
#include "lib/Log.h"

BaseAnnouncementContentTypeData::BaseAnnouncementContentTypeData(const std::string& source) : sourceStr(source) {
    const std::vector<std::string> fields = MyStringUtil::Split(source, '#');
    const bool isLink = fields[0] == "2";
    if (!isLink && fields[0] != "1") throw std::runtime_error("未知公告内容文本类型！");
    announcementContentType = isLink ? AnnouncementContentType::LinkText : AnnouncementContentType::NormalText;
    if (fields.size() > 1) contentText = CommonUtils::TurnContent(fields[1], 0);
    if (!isLink) return;
    if (fields.size() > 2) link = fields[2];
    // A link that has no colour of its own gets this blue; a colour mark already in the text is
    // kept.
    if (contentText.find("<color") == std::string::npos) contentText = "<color=#617CEA>" + contentText + "</color>";
}

GameObject& ShowContentBlock(const BaseAnnouncementContentTypeData& data, GameObject& parent) {
    const bool isLink = data.announcementContentType == AnnouncementContentType::LinkText;
    GameObject* block = Templates::Instantiate(isLink ? "Announcement/LinkText" : "Announcement/NormalText", &parent);
    if (!block) throw std::runtime_error("no block for a text");
    block->Need<Text>().SetText(data.contentText);
    // The handler holds its own copy of the link, as the data may be gone by the time of the tap.
    // An empty link is logged but opens nothing.
    if (isLink)
        block->Need<Button>().OnClick(block, [link = data.link] {
            Log::Info("announcement link: " + link);
            if (!link.empty()) Device::OpenUrl(link);
        });
    return *block;
}
