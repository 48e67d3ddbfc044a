#include "ui/UITools.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/cats/PlayerCatsData.h"
#include "lib/Log.h"
#include "lib/Utf8.h"
#include "ui/ScreenFit.h"

namespace {
Vec2 Chosen(Vec2 now, Vec2 wanted, bool width, bool height) { return {width ? wanted.x : now.x, height ? wanted.y : now.y}; }
void Scale(GameObject& element, Vec2 to, bool width, bool height) { element.SetLocalScale(Chosen(element.LocalScale(), to, width, height)); }
void Size(GameObject& element, Vec2 to, bool width, bool height) { element.SetSize(Chosen(element.Size(), to, width, height)); }

PlayerCatsData* Cats() {
    const auto* players = GameManager::GetInstance().GetBaseManager<PlayerDataManager>(BaseManagerKind::PlayerData);
    return players ? players->GetPlayerData<PlayerCatsData>(PlayerDataKind::Cats) : nullptr;
}

void DressSoon(SkeletonGraphic& graphic, int catID) {
    const PlayerCatsData* cats = Cats();
    if (!cats || !cats->CatSkins.contains(catID)) return;
    // Callers still choose a skin and build the figure again after this: clothes go on last.
    TimeUtils::GetInstance().AddOnceInterval(&graphic, [&graphic, catID] {
        if (PlayerCatsData* now = Cats()) now->CatDress(graphic, catID);
    }, 0);
}
}  // namespace

void CommonUtils::SetPivot(GameObject& element, Vec2 pivot) {
    const Vec2 corner = element.GetRect().Size() * (pivot - element.Pivot());
    const Vec2 place = element.ToParent()(corner);  // where the new pivot lies now
    element.SetPivot(pivot);
    element.SetLocalPosition(place);
}

void CommonUtils::SetPivotUnMove(Vec2 worldPoint, GameObject& element) {
    const Rect rect = element.GetRect();
    if (rect.width <= 0 || rect.height <= 0) return;
    const Vec2 point = element.ToWorld().Inverse()(worldPoint);
    SetPivot(element, {(point.x - rect.x) / rect.width, (point.y - rect.y) / rect.height});
}

Vec2 CommonUtils::Clear_Pivot_Offset(const GameObject& element) { return element.ToWorld()(element.GetRect().Center()); }

void CommonUtils::SetCanvasFade(GameObject& element, float fade) { element.GetOrAdd<CanvasGroup>().alpha = std::clamp(fade, 0.0f, 1.0f); }
void CommonUtils::SetCanvasInteract(GameObject& element, bool flag) { element.GetOrAdd<CanvasGroup>().interactable = flag; }
void CommonUtils::SetCanvasShow(GameObject& element, bool show) { Show(element.GetOrAdd<CanvasGroup>(), show); }
void CommonUtils::Show(CanvasGroup& group, bool show) {
    group.alpha = show ? 1 : 0;
    group.interactable = group.blocksRays = show;
}

void CommonUtils::SetTextSize(GameObject& bubble, const std::string& talkStr) {
    constexpr std::size_t oneLine = 11;
    constexpr float wrapped = 220;
    Text& label = bubble.Need<Text>("Text");
    label.SetText(talkStr);
    const bool wraps = Utf8::Decode(talkStr).size() > oneLine;
    const Vec2 size = wraps ? Vec2{wrapped, label.PreferredHeight(wrapped)} : label.PreferredSize();
    label.Object().SetSize(size);
    for (GameObject* ground : {&bubble, &bubble.Need("BG_1")}) ground->SetSize(size + Vec2{60, 40});
}

void CommonUtils::SetScrollText(ScrollView& view, const std::string& text) {
    Text& label = view.Need<Text>("Viewport/Content");
    label.SetText(text);
    const Vec2 window = view.viewport->Size();
    label.Object().SetSize({window.x, std::max(window.y, label.PreferredHeight(window.x))});
    view.SetNormalized({0, 1});
}

void CommonUtils::SetSprite(GameObject& element, SpritePtr sprite) {
    if (Image* image = element.Get<Image>()) image->SetSprite(std::move(sprite));
    else Log::Warning("该物体不存在Image组件 name:" + element.name);
}
void CommonUtils::SetSprite(GameObject& element, ResType type, const std::string& key) {
    if (Image* image = element.Get<Image>()) SetSprite(*image, type, key);
    else Log::Error("该物体不存在Image组件 name:" + element.name);
}
void CommonUtils::SetSprite(Image& image, ResType type, const std::string& key) { image.SetSprite(ResManager::GetSprite(type, key)); }

void CommonUtils::SetSizeWithScale(GameObject& element, bool width, bool height) { Scale(element, element.LocalScale() * Vec2{ScreenFit::widthScale(), ScreenFit::heightScale()}, width, height); }
void CommonUtils::UnSetSizeWithScale(GameObject& element, bool width, bool height) { Scale(element, element.LocalScale() * Vec2{1 / ScreenFit::widthScale(), 1 / ScreenFit::heightScale()}, width, height); }
void CommonUtils::SetScaleWithWidthScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * ScreenFit::widthScale(), width, height); }
void CommonUtils::UnSetScaleWithWidthScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * (1 / ScreenFit::widthScale()), width, height); }
void CommonUtils::SetScaleWithHeightScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * ScreenFit::heightScale(), width, height); }
void CommonUtils::UnSetScaleWithHeightScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * (1 / ScreenFit::heightScale()), width, height); }
void CommonUtils::SetScaleWithScalePower(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * ScreenFit::ScalePower(), width, height); }
void CommonUtils::UnSetScaleWithScalePower(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * (1 / ScreenFit::ScalePower()), width, height); }
void CommonUtils::SetSizeWithWidthScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * ScreenFit::widthScale(), width, height); }
void CommonUtils::UnSetSizeWithWidthScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * (1 / ScreenFit::widthScale()), width, height); }
void CommonUtils::SetSizeWithHeightScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * ScreenFit::heightScale(), width, height); }
void CommonUtils::UnSetSizeWithHeightScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * (1 / ScreenFit::heightScale()), width, height); }
void CommonUtils::SetSizeWithScalePower(GameObject& element, bool width, bool height) { Size(element, element.Size() * ScreenFit::ScalePower(), width, height); }
void CommonUtils::UnSetSizeWithScalePower(GameObject& element, bool width, bool height) { Size(element, element.Size() * (1 / ScreenFit::ScalePower()), width, height); }
void CommonUtils::SetSizeWithBase(GameObject& element, Vec2 baseSize, bool width, bool height) {
    Size(element, element.Size() * Vec2{baseSize.x / Design::Width, baseSize.y / Design::Height}, width, height);
}
void CommonUtils::SetSizeWithBase(GameObject& element, const GameObject& base, bool width, bool height) {
    element.SetLocalScale(1);
    Size(element, base.Size() * base.LocalScale(), width, height);
}

float CommonUtils::GetSpineAniTime(const SkeletonGraphic& graphic, const std::string& aniName) { return graphic.Length(aniName); }

void CommonUtils::SetCatSpine(SkeletonGraphic& graphic, int catID, bool SetDress) {
    graphic.skeleton = ResManager::GetSpines(SpineResType::CatSpine, catID);
    graphic.startSkin = "Face_1_1";
    graphic.Rebuild();
    if (SetDress) DressSoon(graphic, catID);
}

void CommonUtils::DoClearSpineAniState(SkeletonGraphic& graphic, int catID) {
    graphic.SetSlotsToSetupPose();
    graphic.ClearTracks();
    if (catID != -1) DressSoon(graphic, catID);
}

std::vector<std::string> CommonUtils::LoadCatUnLockAni(int catID) {
    static constexpr std::pair<int, const char*> known[] = {
        {0, "Bored"},  {0, "Idle_1"}, {0, "Idle_2"}, {0, "Shit_1"},    {0, "Shit_2"}, {1, "Spy"},    {2, "Eat_1"}, {2, "Eat_2"},  {3, "Rest_1"},
        {3, "Rest_2"}, {4, "Idle_3"}, {5, "Contact_2"}, {6, "Dese"}, {7, "Play_2"}, {8, "Lie"}, {9, "Play_1"}, {10, "Walk_Stand2"}};
    const PlayerCatsData* cats = Cats();
    const ACatTempData* cat = cats ? cats->GetCatTempData(catID) : nullptr;
    std::vector<std::string> names;
    for (const auto& [level, name] : known)
        if (level <= (cat ? cat->closenessLv : 0)) names.emplace_back(name);
    return names;
}
