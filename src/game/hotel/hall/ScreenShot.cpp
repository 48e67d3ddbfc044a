/*
 * Takes a picture of the area around a seated cat and offers it for saving. TakePhoto places the
 * frame and starts a routine, which hides the photo button and the cats' words just for the
 * capture and then opens the menu with the bitmap. The menu keeps its own picture until it is
 * saved or closed.
 */
#include "game/hotel/hall/ScreenShot.h"

#include <algorithm>

#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Routine.h"
#include "game/hotel/UIIndoor.h"
#include "game/sharing/ShareUtils.h"
#include "lib/Log.h"
#include "sdk/SDKManager.h"

namespace {
// All that isn't the hall, while somebody holds this.
class OnlyTheHall {
public:
    explicit OnlyTheHall(UIIndoor& hall) : hall_(&hall) { Show(false); }
    OnlyTheHall(const OnlyTheHall&) = delete;
    ~OnlyTheHall() {
        if (hall_) Show(true);
    }

private:
    void Show(bool active) const {
        // The button comes back only if photo mode is still on when the capture ends.
        hall_->Need("PhotoBtn").SetActive(active && hall_->indoorButtonsAndMsg.PhotoMode());
        if (active) hall_->catWordManager->StartAllCatWord();
        else hall_->catWordManager->StopAllCatWord();
    }
    Ref<UIIndoor> hall_;
};

// Around the cat, and not beyond the screen.
void Frame(GameObject& area, const IndoorSpawn& seat) {
    const Vec2 middle = seat.Object().ToWorld()(seat.Object().GetRect().Center()), room = (Screen::CanvasSize() - area.Size()) * 0.5f;
    // Keeps the whole area on the canvas, whose middle is the origin. With a canvas 1920 wide and
    // an area of 600, room.x is 660, so a cat at 800 is framed around 660.
    area.SetWorldPosition({std::clamp(middle.x, -room.x, room.x), std::clamp(middle.y, -room.y, room.y)});
}

Routine Photo(Ref<UIIndoor> hall, int cat) {
    Bitmap picture;
    {
        // The inner block ends before the menu opens, so the hall is complete again behind it.
        const OnlyTheHall alone(*hall);
        picture = co_await ShareUtils::CaptureTextureByUI(&hall->Need("PhotoArea"));
    }
    // The hall may have gone during the wait, hence the second look at the Ref.
    if (hall && !picture.rgba.empty()) SceneManager::GetInstance().PushUIPanel("SaveImageOrNotMenu", {picture, cat});
}
}  // namespace

void ScreenShot::TakePhoto(UIIndoor& hall, const IndoorSpawn& seat) {
    if (!seat.CurrentCatId) return SceneManager::ShowCommonLineTip("位置上没有猫咪哦！");
    Frame(hall.Need("PhotoArea"), seat);
    Routines::Start(&hall, Photo(&hall, seat.CurrentCatId));
}

void SaveImageOrNotMenu::InitData() {
    OnTap("Content/Save", [this] { SaveToFile(); });
}
void SaveImageOrNotMenu::DoOnEntering(const Args& args) {
    screenShotData = Arg<Bitmap>(args, 0).value_or(Bitmap());
    ChoosenCat = Arg<int>(args, 1).value_or(0);
    if (screenShotData.rgba.empty()) return DoExit();
    Need<Image>("Content/Photo").SetSprite(Pictures::FromBitmap(screenShotData, "photo"));
}

// The album finds a free name where this one is taken.
void SaveImageOrNotMenu::SaveToFile() {
    SDKManager::GetInstance().SaveToAlbum(std::to_string(ChoosenCat) + "_1.png", EncodePng(screenShotData), {Showing(), [this, work = Work()](BaseSDK::Saved saved) {
        if (saved == BaseSDK::Saved::No) Log::Warning("保存图失败！");
        // Indexed by the value of Saved, so the order must follow that enum. After a failure the
        // menu stays open for another try.
        constexpr const char* tips[] = {"已保存到相册", "保存到相册失败，请检查是否授权存储权限", "保存到相册失败，请检查手机的存储空间"};
        SceneManager::ShowCommonLineTip(tips[static_cast<int>(saved)]);
        if (saved == BaseSDK::Saved::Yes) DoExit();
    }});
}
