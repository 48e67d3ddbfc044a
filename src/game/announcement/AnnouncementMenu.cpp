#include "game/announcement/AnnouncementMenu.h"

#include <utility>

#include "engine/Controls.h"
#include "engine/Template.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *pageList = "ContentNode/PageView/PageScrollView/Viewport/Content", *pages = "ContentNode/ContentViewList";

GameObject& Create(const char* path, GameObject& parent) {
    if (GameObject* object = Templates::Instantiate(path, &parent)) return *object;
    throw std::runtime_error(std::string("no template ") + path);
}
void Clear(GameObject& parent) {
    for (GameObject* child : parent.Children()) child->DestroyNow();
}

void FillPage(GameObject& content, const AnnouncementRef& announcement) {
    content.Need("ContentImgNode").SetActive(!announcement.contentImgID.empty());
    CommonUtils::SetSprite(content.Need<Image>("ContentImgNode/ContentImg"), ResType::AnnouncementPic, announcement.contentImgID);
    content.Need<Text>("TitleNode/Title").SetText(announcement.title);
    for (const auto& block : announcement.allContentDic) ShowContentBlock(block, content.Need("ContentNode"));
}
}  // namespace

void AnnouncementMenu::InitData() {
    Need<Button>("BlackBG").OnClick(this, [this] { DoExit(); });
}

void AnnouncementMenu::DoOnEntering(const Args& args) {
    UIBase::DoOnEntering(args);
    AnnouncementManager& announcements = AnnouncementManager::GetInstance();
    announcements.SaveAllShowAnnouncement();
    Clear(Need(pageList));
    Clear(Need(pages));
    allPageItemDic.clear();
    lastSelectAnnouncementID.clear();
    shown = announcements.allAnnouncementDic;
    for (const auto& entry : shown) {
        const std::string id = entry.first;
        GameObject& item = Create("Announcement/AnnouncementPageItem", Need(pageList));
        item.Need<Button>().OnClick(this, [this, id, &item] {
            CommonAnimation::DoJumpAni(item);
            DoSelectPage(id);
        });
        allPageItemDic[id] = &item;
        RefreshItem(id);
    }
    if (!shown.Empty()) DoSelectPage(shown.begin()->first);
}

void AnnouncementMenu::DoSelectPage(const std::string& id) {
    if (id == lastSelectAnnouncementID) return;
    if (!allPageItemDic.contains(id)) return Log::Error("想要跳转的公告按钮不存在！无法进行跳转");
    AnnouncementManager& announcements = AnnouncementManager::GetInstance();
    if (!announcements.CheckHasRead(id) && announcements.allAnnouncementDic.Contains(id)) announcements.AddHasReadAnnouncement(id);
    const std::string former = std::exchange(lastSelectAnnouncementID, id);
    if (!former.empty()) RefreshItem(former);
    RefreshItem(id);
    Clear(Need(pages));
    ScrollView& view = Create("Announcement/AnnouncementContentView", Need(pages)).Need<ScrollView>("ContentScrollView");
    FillPage(*view.content, shown.At(id));
    view.SetNormalized({0, 1});
}

void AnnouncementMenu::RefreshItem(const std::string& id) {
    constexpr const char* tags[] = {"ui/notice_1", "ui/notice_2", "ui/notice_3", "ui/notice_4"};
    const AnnouncementRef& announcement = shown.At(id);
    const GameObject& item = *allPageItemDic.at(id);
    const bool selected = id == lastSelectAnnouncementID;
    const auto tag = static_cast<std::size_t>(announcement.tagType) - 1;
    item.Need<Image>("BG").SetSprite(Pictures::Find(selected ? "ui/page_on" : "ui/page"));
    Text& title = item.Need<Text>("Title");
    title.SetText(announcement.pageTitle);
    title.color = Color::Hex(selected ? 0xffe8bb : 0xab6717);
    item.Need("Tag").SetActive(tag < std::size(tags));
    if (tag < std::size(tags)) item.Need<Image>("Tag/Image").SetSprite(Pictures::Find(tags[tag]));
    item.Need("RD").SetActive(!AnnouncementManager::GetInstance().CheckHasRead(id));
}
