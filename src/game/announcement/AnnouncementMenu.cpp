/*
 * Shows the announcements as rows beside the page of the chosen one. ShowAll copies the manager's
 * list into `shown`, and rows and pages then work with indices into that copy, so a new list in
 * the manager cannot shift them. Choosing a page also marks it as read through the manager, which
 * is why the rows have to be drawn or refreshed after the choice.
 */
#include "game/announcement/AnnouncementMenu.h"

#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *list = "ContentNode/PageView/PageScrollView", *pages = "ContentNode/ContentViewList";

// Throws instead of returning null, so callers can use the reference without a test.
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

// At the first start nobody has asked for them yet.
void AnnouncementMenu::DoOnEntering(const Args&) {
    ShowAll();
    // A request goes out only when the manager had nothing to show; its success runs ShowAll a
    // second time.
    if (shown.empty())
        AnnouncementManager::GetInstance().ReqGetNewAnnouncement(
            Showing(), [this] { ShowAll(); }, [](const std::string&) { SceneManager::ShowCommonLineTip("公告还没送到，过会儿再来看看吧~"); });
}

void AnnouncementMenu::ShowAll() {
    AnnouncementManager& announcements = AnnouncementManager::GetInstance();
    announcements.SaveAllShowAnnouncement();
    shown.clear();
    for (const auto& [id, announcement] : announcements.allAnnouncementDic) shown.push_back(announcement);
    Clear(Need(pages));
    Need("ContentNode/Empty").SetActive(shown.empty());
    // Comes before the rows are built, so the first row appears highlighted and already without
    // its dot. An empty list is kept out because `shown.at(0)` would throw.
    if (!shown.empty()) DoSelectPage(0);
    Need<LoopScroll>(list).Show(static_cast<int>(shown.size()), Showing(), [this](GameObject& row, int index) { ShowRow(row, static_cast<std::size_t>(index)); });
}

void AnnouncementMenu::ShowRow(GameObject& row, std::size_t index) {
    constexpr const char* tags[] = {"ui/notice_1", "ui/notice_2", "ui/notice_3", "ui/notice_4"};
    const AnnouncementRef& announcement = shown.at(index);
    // The tags count from 1, the pictures from 0. A tag of 0 wraps round to the largest size_t, so
    // the single test against the array's size hides the tag for values too low as well as too
    // high.
    const auto tag = static_cast<std::size_t>(announcement.tagType) - 1;
    row.Need<Image>("BG").SetSprite(Pictures::Find(index == selected ? "ui/page_on" : "ui/page"));
    Text& title = row.Need<Text>("Title");
    title.SetText(announcement.pageTitle);
    title.color = Color::Hex(index == selected ? 0xffe8bb : 0xab6717);
    row.Need("Tag").SetActive(tag < std::size(tags));
    if (tag < std::size(tags)) row.Need<Image>("Tag/Image").SetSprite(Pictures::Find(tags[tag]));
    row.Need("RD").SetActive(!AnnouncementManager::GetInstance().CheckHasRead(announcement.announcementID));
    // The choice has to come before RefreshCells, since the rows are redrawn from `selected` and
    // the read marks. Tapping the row already chosen does not rebuild its page.
    row.Need<Button>().OnClick(Showing(), [this, &row, index] {
        CommonAnimation::DoJumpAni(row);
        if (index != selected) DoSelectPage(index);
        Need<LoopScroll>(list).RefreshCells();
    });
}

void AnnouncementMenu::DoSelectPage(std::size_t index) {
    selected = index;
    const AnnouncementRef& announcement = shown.at(index);
    AnnouncementManager& announcements = AnnouncementManager::GetInstance();
    const std::string& id = announcement.announcementID;
    // The manager may have taken in a new list since `shown` was copied. An id that is gone from
    // it can still be looked at here, but AddHasReadAnnouncement would log an error for it.
    if (!announcements.CheckHasRead(id) && announcements.allAnnouncementDic.Contains(id)) announcements.AddHasReadAnnouncement(id);
    Clear(Need(pages));
    ScrollView& view = Create("Announcement/AnnouncementContentView", Need(pages)).Need<ScrollView>("ContentScrollView");
    FillPage(*view.content, announcement);
    view.SetNormalized({0, 1});
}
