/*
 * Fills the gallery's sample pages of lists and paged views with numbered texts and cat faces.
 * OnStart sees from the nodes present which of two layouts it is in, and hands each widget a count
 * and a callback that fills one element from its index. Indices start at 0, the numbers shown at
 * 1.
 */
#include "game/gallery/WidgetSamples.h"

#include "data/ResType.h"
#include "engine/Template.h"
#include "ui/lists/CarouselActor.h"
#include "ui/lists/CommonBookUtil.h"
#include "ui/lists/FilterBar.h"
#include "ui/lists/RecycleScroll.h"
#include "ui/lists/SnapScroll.h"

namespace {
// Twelve pictures in rotation: index 0 gives 1, 11 gives 12, and 12 gives 1 again.
SpritePtr Face(int index) { return Pictures::Find("Cat_Face/" + std::to_string(index % 12 + 1)); }
}  // namespace

void SampleRow::LoadPrefabWithIdx(int idx) {
    Need<Image>("Face").SetSprite(Face(idx));
    Need<Text>("Name").SetText("第" + std::to_string(idx + 1) + "间");
}
void SampleItem::_InitData() { Need<Text>("Text").SetText(std::to_string(indexID + 1)); }

void WidgetSamples::OnStart() {
    // The same component serves both layouts; the one with a "Cupboard" has none of the widgets
    // below.
    if (Find("Cupboard")) return StartGrid();
    StartBag();
    auto& album = Need<PagesScrollUtil>("Album/Pages");
    album.Init(true, &Need("Album/Dots"));
    auto& shelf = Need<CommonUIScrollPage>("Shelf/Pages");
    shelf.InitData();
    shelf.CreateItems(10);
    Need<FilterBar>("Filter").InitFilterBar(0, this, [&shelf](int value) { shelf.GoPage(value, true); });
    Need<CarouselActor>("Boards").InitData(Need("Boards/View").Children(), true);
    auto& book = Need<CommonBookUtil>("Book");
    // Closing the book starts it afresh, so the sample can be leafed through again.
    book.OnClose.Set(this, [&book] { book.InitBook(); });
    book.InitBook();
}

void WidgetSamples::StartBag() {
    auto& bag = Need<ScrollPagesUtil>("Bag/Pages");
    bag.Show(5, this, [](GameObject& page, int i) { page.Need<Text>().SetText("第" + std::to_string(i + 1) + "页"); }, &Need<Text>("Bag/Page"));
    bag.InitSwitchPageButton(false, Need<Button>("Bag/Prev"), Need<Button>("Bag/Next"));
}

void WidgetSamples::StartGrid() {
    auto& grid = Need<RecycleScroll>("Cupboard/Grid");
    grid.InitLine(Need("Cupboard/More_1"), Need("Cupboard/More_2"));
    // The face depends on the index alone, so a cell can be filled again for another index.
    grid.Show(50, this, [](GameObject& cell, int i) { cell.Need<Image>("Face").SetSprite(Face(i)); });
    Need<LoopScroll>("Cards").Show(60, this, [](GameObject& card, int i) {
        card.Need<Image>("Face").SetSprite(Face(i));
        card.Need<Text>("Name").SetText(std::to_string(i + 1) + "号猫咪");
    });
}

void RegisterWidgetSamples() {
    Templates::Register<WidgetSamples>("WidgetSamples");
    Templates::Register<SampleRow>("SampleRow");
    Templates::Register<SampleItem>("SampleItem");
}
