/*
 * Shows the album as one row per cat, and fills a row's cells when scrolling brings it near. Open
 * creates the rows empty but at full height, in the order given by RowOrder; BuildSeenRows then
 * picks those to fill, and BuildRow makes their cells. A click on a kept photo leads to ShowLarge,
 * which uses the Detail overlay.
 */
#include "game/cathouse/screen/AlbumPanel.h"

#include <algorithm>
#include <cmath>

#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/cathouse/screen/CatPhotoView.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"

// The resident comes first if it has photos, then the other cats by rising id, as the map is
// sorted, and the landscapes last. Resident 5 with keys 0, 2, 5 and 9 gives 5, 2, 9, 0.
std::vector<int> AlbumPanel::RowOrder(int residentId, const std::map<int, std::vector<int>>& photos) {
    std::vector<int> cats;
    if (residentId > 0 && photos.contains(residentId)) cats.push_back(residentId);
    for (const auto& [cat, list] : photos)
        if (cat > 0 && cat != residentId) cats.push_back(cat);
    if (photos.contains(0)) cats.push_back(0);
    return cats;
}

void AlbumPanel::Open(const Args&) {
    const auto& photos = Table<CatHouseLoader>().catId2photoList;
    const CatHouseData* house = Houses().NowCatHouseData();
    for (const int cat : RowOrder(house ? house->catId : 0, photos)) AddRow(cat, photos.at(cat).size());
    // At least 1, so an empty table doesn't divide by zero. 7 photos of 30 show as 23%.
    const auto all = static_cast<double>(std::max<std::size_t>(1, Table<CatHouseLoader>().id2catPhotoDic.size()));
    Need<Text>("Progress").SetText("已收集 " + std::to_string(std::lround(static_cast<double>(Houses().id2photoDic.size()) * 100 / all)) + "%");
    Need("Detail").SetActive(false);
    Need<Button>("Detail").OnClick(this, [this] { Need("Detail").SetActive(false); });
    Need<Button>("Btn_back").OnClick(this, [this] { LeavesByBackdrop(); });
    Need<ScrollView>("List").onScroll.Add(this, [this](Vec2) { BuildSeenRows(); });
    // Nothing has been scrolled yet, so the first rows are filled by hand.
    BuildSeenRows();
}
bool AlbumPanel::LeavesByBackdrop() {
    Menu().SetPanel({CatHouseMenu::Panel::secret, false, 0});
    return false;
}

void AlbumPanel::AddRow(int catId, std::size_t photos) const {
    constexpr std::size_t inALine = 4;
    constexpr float title = 70, line = 148;
    GameObject& row = *Templates::Instantiate("CatHouse/AlbumRow", Need<ScrollView>("List").content.Get());
    // The name carries the cat's id: BuildSeenRows reads it back to know whose photos to build.
    row.name = std::to_string(catId);
    // Rounds up to whole lines: 5 photos need (5 + 3) / 4 = 2, so the height is 70 + 2 * 148 =
    // 366. It is set before there are cells, because BuildSeenRows judges by it.
    row.SetSize({row.Size().x, title + line * static_cast<float>((photos + inALine - 1) / inALine)});
    const auto* cat = catId ? Table<CatsInfoLoader>().GetBaseInfo(catId) : nullptr;
    row.Need<Image>("Head").SetSprite(cat ? ItemPictures::GetCatFaceByCatId(row.name) : Pictures::Find("garden/tab_background"));
    row.Need<Text>("Title").SetText(cat ? cat->name + "的高光时刻" : "风景照");
}

// A hundred rows are cheap as long as nobody looks at them.
void AlbumPanel::BuildSeenRows() const {
    const auto& list = Need<ScrollView>("List");
    constexpr float ahead = 200;
    const float lower = list.viewport->GetRect().y - ahead;
    const Affine inView = list.viewport->ToWorld().Inverse();
    // Fills an empty row once its upper edge is above the lower limit. With the viewport's rect at
    // y -400 the limit is -600; a row 366 high at -700 reaches up to -517 and is built. Rows that
    // already have cells are skipped.
    for (GameObject* row : list.content->Children())
        if (row->Need("Photos").ChildCount() == 0 && inView(row->WorldPosition()).y + row->Size().y / 2 > lower) BuildRow(*row, std::atoi(row->name.c_str()));
}
void AlbumPanel::BuildRow(GameObject& row, int catId) const {
    for (const int id : Table<CatHouseLoader>().catId2photoList.at(catId)) {
        // The click handler below keeps this reference, so the table's entry must outlive the
        // cell.
        const CatHouseLoader::CatPhoto& photo = Table<CatHouseLoader>().id2catPhotoDic.at(id);
        const auto kept = Houses().id2photoDic.find(id);
        const bool isKept = kept != Houses().id2photoDic.end();
        GameObject& cell = *Templates::Instantiate(isKept ? "CatHouse/AlbumPhoto" : "CatHouse/AlbumNone", &row.Need("Photos"));
        if (!isKept) {
            cell.Need<Text>("Title").SetText(photo.title);
            continue;
        }
        cell.Need<CatPhotoView>("Photo").Show(photo, kept->second);
        // Must stay ahead of RemovePhotoRD, so that the badge shows the state before that call.
        // Rows not yet reached keep theirs.
        cell.Need("New").SetActive(Houses().IsNewPhoto(id));
        Houses().RemovePhotoRD(id);
        cell.Need<Button>().OnClick(&cell, [this, &photo] { ShowLarge(photo); });
    }
}
void AlbumPanel::ShowLarge(const CatHouseLoader::CatPhoto& photo) const {
    FMODSoundPlayer::JustPlayOneShot("event:/Common/tapButton");
    Need("Detail").SetActive(true);
    // at() relies on the photo being kept; BuildRow gives a click handler to no other cell.
    Need<CatPhotoView>("Detail/Photo").Show(photo, Houses().id2photoDic.at(photo.id));
    CommonAnimation::DoShowEx(Need("Detail"));
}
