// What the gallery's pages of lists and paged views show; also how a screen uses each of them.
#pragma once
#include "ui/lists/LoopScroll.h"
#include "ui/lists/ScrollPage.h"

class WidgetSamples : public Component {
public:
    void OnStart() override;

private:
    void StartGrid();
    void StartBag();
};

class SampleRow : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;
};

class SampleItem : public BaseCommonUIScrollPageItem {
public:
    void _InitData() override;
    void _ResetData() override { _InitData(); }
};

void RegisterWidgetSamples();
