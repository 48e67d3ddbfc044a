#include "game/gallery/WidgetSamples.h"

#include "data/ResType.h"
#include "engine/Template.h"
#include "ui/lists/CarouselActor.h"
#include "ui/lists/CommonBookUtil.h"
#include "ui/lists/FilterBar.h"
#include "ui/lists/RecycleScroll.h"
#include "ui/lists/SnapScroll.h"

namespace {
SpritePtr Face(int index) { return Pictures::Find("Cat_Face/" + std::to_string(index % 12 + 1)); }
constexpr int cupboard = 50;  // entries
}  // namespace

void SampleRow::LoadPrefabWithIdx(int idx) {
    Need<Image>("Face").SetSprite(Face(idx));
    Need<Text>("Name").SetText("第" + std::to_string(idx + 1) + "间");
}
void SampleItem::_InitData() { Need<Text>("Text").SetText(std::to_string(indexID + 1)); }

void WidgetSamples::OnStart() {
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
    book.OnClose.Set(this, [&book] { book.InitBook(); });
    book.InitBook();
}

void WidgetSamples::StartBag() {
    auto& bag = Need<ScrollPagesUtil>("Bag/Pages");
    bag.OnLoadPage.Set(this, [&bag](int page, int object) {
        bag.PageObject(object).Need<Text>().SetText(page < 1 || page > 5 ? "" : "第" + std::to_string(page) + "页");
    });
    bag.Init(true, Need("Bag/Pages/Viewport/Content").Children(), 5, &Need<Text>("Bag/Page"));
    bag.InitSwitchPageButton(false, Need<Button>("Bag/Prev"), Need<Button>("Bag/Next"));
    bag.GoAim(0);
}

void WidgetSamples::StartGrid() {
    auto& grid = Need<RecycleScroll>("Cupboard/Grid");
    grid.InitLine(Need("Cupboard/More_1"), Need("Cupboard/More_2"));
    grid.OnChangIndex.Set(this, [this](int first) { FillGrid(first); });
    grid.ResetState();
    grid.InitWithAmount(cupboard);
    FillGrid(0);
}
void WidgetSamples::FillGrid(int first) {
    for (GameObject* cell : Need("Cupboard/Grid/Window/Cells").Children()) {
        const int index = first + cell->SiblingIndex();
        cell->SetActive(index < cupboard);
        cell->Need<Image>("Face").SetSprite(Face(index));
    }
}

void RegisterWidgetSamples() {
    Templates::Register<WidgetSamples>("WidgetSamples");
    Templates::Register<SampleRow>("SampleRow");
    Templates::Register<SampleItem>("SampleItem");
}
