/*
 * Shows the patch's notes once in InitData, then the progress and the average speed on each frame
 * while HotPatchManager is downloading. Frames outside a download don't count towards the time.
 */
#include "game/hotfix/UIHotfix.h"

#include <cstdio>

#include "data/HotPatchManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "ui/widgets/UITools.h"

void UIHotfix::InitData() {
    const HotPatchManager& patches = HotPatchManager::GetInstance();
    // Without a patch the version reads 0 and the notes stay empty.
    const Pathces* current = patches.NewPatches();
    CommonUtils::SetScrollText(Need<ScrollView>("Info/Scroll View"), "当前版本为" + patches.CurVersion() + ",需要更新的补丁包" +
                                                                         std::to_string(current ? current->Version : 0) + "\n更新内容如下:\n" + (current ? current->Des : ""));
}

void UIHotfix::OnFrame() {
    const HotPatchManager& patches = HotPatchManager::GetInstance();
    if (!patches.IsDownloading()) return;
    m_SumTime += Time::UnscaledDelta();
    Need<Slider>("BG/ImageSlider").SetSilently(patches.GetProgress());
    char speed[48];
    // Kilobytes become megabytes, then are divided by the summed seconds: 3072 after 2 seconds is
    // 1.50.
    std::snprintf(speed, sizeof speed, "%.2f M/S", static_cast<double>(patches.GetLoadSize() / 1024 / m_SumTime));
    Need<Text>("BG/SliderTopText").SetText(speed);
}
