/*
 * Runs a gallery screen in three steps: a section yields groups, a group yields items or one whole
 * page, and a page of items becomes a grid of cells. ShowSection, ShowGroup and ShowPage fill
 * groups_, then items_ and whole_, then page_, and the first two end by calling the next with 0,
 * so a change higher up starts the lower levels afresh. Pressing a cell runs its item's own
 * function, which may call back into the gallery to open a preview, play a sound or jump to
 * another group.
 */
#include "game/gallery/GalleryMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/GameDataManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/gallery/Trials.h"
#include "game/gallery/WidgetSamples.h"
#include "lib/Log.h"

void InstallGallery() {
    Templates::Register<GalleryMenu>("GalleryMenu");
    RegisterWidgetSamples();
    RegisterTrials();
}

void GalleryMenu::InitData() {
    const auto sections = GallerySections();
    for (std::size_t i = 0; i < sections.size(); ++i) {
        GameObject& button = GameObject::Clone(Need("Sections/Section"), &Need("Sections"));
        button.name = sections[i].name;
        button.Need<Text>("Text").SetText(sections[i].title);
        button.SetActive(true);
        button.Need<Button>().OnClick(this, [this, i] { ShowSection(i); });
    }
    // The parameter at is bound to the member itself, so a click counts from the group or page
    // shown at that moment, not from the one at setup.
    const auto turn = [this](const char* path, int& at, int by, void (GalleryMenu::*show)(int)) {
        Need<Button>(path).OnClick(this, [this, &at, by, show] { (this->*show)(at + by); });
    };
    turn("Head/Before", group_, -1, &GalleryMenu::ShowGroup);
    turn("Head/After", group_, 1, &GalleryMenu::ShowGroup);
    turn("Foot/Before", page_, -1, &GalleryMenu::ShowPage);
    turn("Foot/After", page_, 1, &GalleryMenu::ShowPage);
    Need<Button>("Head/Name").OnClick(this, [this] { ShowGroups(); });
    Need<Button>("Preview/Close").OnClick(this, [this] { ClosePreview(); });
}

void GalleryMenu::DoOnEntering(const Args&) {
    // Before the login nobody has read the tables.
    auto* tables = FindManager<GameDataManager>();
    if (tables && !tables->GetLoader<CommonLoader>(LoaderType::AdvBonus)) tables->LoadAll();
    ClosePreview();
    ShowSection(0);
}
void GalleryMenu::DoOnExiting() {
    Object().GetOrAdd<FMODSoundPlayer>().StopAllSound();
    Object().GetOrAdd<FMODSoundPlayer>().ReleaseAllMusic();
}
// A new size can change how many cells fit on a page, so the old page number would point at other
// items.
void GalleryMenu::OnResize() { ShowPage(0); }

void GalleryMenu::ShowSection(std::size_t section) {
    const GallerySection& shown = GallerySections()[section];
    groups_ = shown.groups();
    for (GameObject* button : Need("Sections").Children()) button->Need<Image>().color = button->name == shown.name ? Color::Hex(0xffffff) : Color::Hex(0xf2dcc0);
    ShowGroup(0);
}

void GalleryMenu::ShowGroup(int group) {
    const int count = GroupCount();
    if (!count) return;
    // Adding count first keeps a step back from 0 in range: with 5 groups, -1 gives 4 and 5 gives
    // 0.
    group_ = (group + count) % count;
    const GalleryGroup& shown = groups_[group_];
    items_ = shown.items ? shown.items() : std::vector<GalleryItem>();
    whole_ = shown.page;
    Need<Text>("Head/Name/Text").SetText(shown.name + "  " + std::to_string(group_ + 1) + "/" + std::to_string(count));
    ShowPage(0);
}

void GalleryMenu::ShowGroups() {
    items_.clear();
    whole_.clear();
    Need<Text>("Head/Name/Text").SetText("全部");
    for (int i = 0; i < GroupCount(); ++i) {
        const GalleryGroup& group = groups_[i];
        // A group with a page in place of items leaves its stage empty here, yet its press still
        // opens it.
        items_.push_back({group.name, [&group](GameObject& stage) {
                              const auto items = group.items ? group.items() : std::vector<GalleryItem>();
                              if (!items.empty()) items.front().show(stage);
                          }, [i](GalleryMenu& gallery, GameObject&) { gallery.ShowGroup(i); }});
    }
    ShowPage(0);
}

void GalleryMenu::ShowPage(int page) {
    GameObject& cells = Need("Cells");
    for (GameObject* old : cells.Children()) old->Destroy();
    Need("Foot").SetActive(whole_.empty());
    if (!whole_.empty()) {
        Templates::Instantiate(whole_, &cells);
        return;
    }
    const Vec2 cell = Need("Cell").Size() + Vec2{8, 8}, room = cells.Size();
    // The 8 is the gap between cells, added to the room because the last cell needs none after it:
    // cells 100 wide in a room of 532 give 540 / 108 = 5 columns. At least one column and one row
    // keep capacity above zero for the division below.
    const int columns = std::max(1, static_cast<int>((room.x + 8) / cell.x)), rows = std::max(1, static_cast<int>((room.y + 8) / cell.y));
    const int count = static_cast<int>(items_.size()), capacity = columns * rows, pages = std::max(1, (count + capacity - 1) / capacity);
    page_ = (page + pages) % pages;
    Need<Text>("Foot/Page").SetText(std::to_string(page_ + 1) + " / " + std::to_string(pages));
    for (int i = page_ * capacity; i < std::min(count, (page_ + 1) * capacity); ++i) {
        // With 3 columns and 2 rows, item 10 is slot 4 of the second page, so column 1, row 1.
        // Rows go down, hence the negative y.
        const int column = i % capacity % columns, row = i % capacity / columns;
        AddCell(items_[i], {static_cast<float>(column) * cell.x, static_cast<float>(-row) * cell.y});
    }
}

void GalleryMenu::AddCell(const GalleryItem& item, Vec2 place) {
    GameObject& cell = GameObject::Clone(Need("Cell"), &Need("Cells"));
    cell.name = item.name;
    std::replace(cell.name.begin(), cell.name.end(), '/', '.');  // it is part of a path
    cell.SetAnchoredPosition(cell.AnchoredPosition() + place);
    cell.SetActive(true);
    cell.Need<Text>("Name").SetText(item.name);
    GameObject& stage = cell.Need("Stage");
    Guard("gallery, " + item.name, [&] { item.show(stage); });
    Button& button = cell.Need<Button>();
    button.interactable = item.press != nullptr;
    // The press is copied because it may call ShowGroup, which replaces items_ while it is still
    // running.
    button.OnClick(&cell, [this, &stage, press = item.press] { press(*this, stage); });
}

GameObject& GalleryMenu::Look(const std::string& path) {
    ClosePreview();
    Need("Preview").SetActive(true);
    GameObject* shown = Templates::Instantiate(path, &Need("Preview/Screen"));
    if (!shown) throw std::runtime_error("no template " + path);
    return *shown;
}
void GalleryMenu::ClosePreview() {
    for (GameObject* old : Need("Preview/Screen").Children()) old->Destroy();
    Need("Preview").SetActive(false);
}

void GalleryMenu::Play(const std::string& sound) {
    auto& player = Object().GetOrAdd<FMODSoundPlayer>();
    player.StopAllSound();
    player.Init({sound});
    player.PlaySound(sound);
}
