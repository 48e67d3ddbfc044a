/*
 * Takes a picture of one area of the screen and gives it to the platform for sharing, or to the
 * phone's album. The public calls start routines on GameManager and not on the menu that asked.
 * For sharing, the routines are nested: SharePage shows the page and awaits ShareWithoutTapEffect,
 * which hides the tap effect and awaits Share, which captures, writes the file and calls the
 * platform. Save captures in the same way and then waits for the album's answer.
 */
#include "game/sharing/ShareUtils.h"

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/Features.h"
#include "lib/Lock.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"
#include "ui/popups/CommonLineTip.h"

namespace {
constexpr float shownFor = 0.5f;  // seconds: the player sees what is shared

// The bursts under the finger are gone while somebody holds one of these.
class NoTapEffect {
public:
    NoTapEffect() : hold_(Busy().Take()) { Show(false); }
    NoTapEffect(NoTapEffect&&) = default;
    ~NoTapEffect() {
        // An object that was moved from has no hold left and must not bring the effect back.
        if (!hold_) return;
        // Let go before the question below, or the lock would still count this hold and the effect
        // would stay hidden. Holds may overlap, as ShareWithoutTapEffect and the capture inside it
        // each have one; the last to go shows the effect.
        hold_.reset();
        if (!Busy().Busy()) Show(true);
    }

private:
    static Lock& Busy() {
        static Lock busy;
        return busy;
    }
    static void Show(bool active) {
        if (GameObject* effect = GameObject::FindInScenes("TopCanvas/Effect", true)) effect->SetActive(active);
    }
    Lock::Hold hold_;
};

// From one pixel inside the corner, and two pixels smaller: no edge of what lies around gets in.
Rect PixelsOf(const GameObject& area) {
    const Rect rect = area.GetRect();
    const Vec2 low = Screen::FromWorld(area.ToWorld()({rect.x, rect.y})), high = Screen::FromWorld(area.ToWorld()({rect.x + rect.width, rect.y + rect.height}));
    const auto whole = [](float value) { return static_cast<float>(static_cast<int>(value)); };
    // Corners at 10.6 and 110.2 give a start of 11 and a width of 97: 99.6 is cut to 99, less 2.
    return {whole(low.x) + 1, whole(low.y) + 1, whole(high.x - low.x) - 2, whole(high.y - low.y) - 2};
}

// Messages and tips that pass above are no part of a picture.
int LayerOf(const GameObject& area) {
    const GameObject* root = &area;
    while (root->Parent()) root = root->Parent();
    // The order of the topmost parent's canvas is the limit up to which the screenshot is taken.
    return root->Need<Canvas>().order;
}

Routine Share(ShareUtils::Offer offer, Ref<GameObject> area, OwnedCall<> done) {
    const Bitmap picture = co_await ShareUtils::CaptureTextureByUI(area);
    const std::string path = Files::Persistent() + "vesparo.png";
    // The picture is empty when the area has gone. Then, as when the file can't be written, the
    // player gets a tip and the platform isn't called.
    if (!picture.rgba.empty() && SavePng(picture, path)) {
        co_await Seconds(shownFor);
        GameSDKManager::ReqShare(offer.refId, offer.title, offer.text, path, offer.downloadUrl, &GameManager::GetInstance(), [](const Json&) {});
    } else {
        PopUp<CommonLineTip>().DoShow("分享失败，请稍后再试");
    }
    // Runs after a failure too, so it tells that the sharing is over and not that it worked.
    done();
}
Routine ShareWithoutTapEffect(ShareUtils::Offer offer, Ref<GameObject> area, OwnedCall<> done) {
    // Lives as long as this routine, so the effect stays away after the capture too, while the
    // player looks at what is shared.
    const NoTapEffect hidden;
    co_await Share(std::move(offer), area, std::move(done));
}
Routine SharePage(ShareUtils::Offer offer, Ref<SharePageMenu> page, OwnedCall<> done) {
    struct Shown {
        Ref<SharePageMenu> page;
        // Hides the page on each way out, also when the routine is destroyed before its end. The
        // page itself may have gone by then.
        ~Shown() {
            if (!page) return;
            page->SetActive(false);
            page->DoOnHide();
        }
    } const shown{page};
    page->DoOnShow();
    page->SetActive(true);
    co_await ShareWithoutTapEffect(std::move(offer), &page->Object().Need("Rect"), std::move(done));
}

Routine Save(Ref<GameObject> area, OwnedCall<bool> done, std::string fileName) {
    const Bitmap picture = co_await ShareUtils::CaptureTextureByUI(area);
    if (picture.rgba.empty()) co_return done(false);
    BaseSDK::Saved saved = BaseSDK::Saved::No;
    bool answered = false;
    // Declared after saved and answered, and so destroyed before them: the answer is bound to it,
    // because the call writes into these locals of the routine.
    const Life waiting;
    SDKManager::GetInstance().SaveToAlbum(fileName, EncodePng(picture), {waiting, [&](BaseSDK::Saved answer) {
        saved = answer;
        answered = true;
    }});
    co_await Until([&] { return answered; });
    const char* const tips[] = {"已保存到相册", "保存到相册失败，请检查是否授权存储权限", "保存到相册失败，请检查手机的存储空间"};
    // The value of the answer picks the tip, so the tips must keep the order of BaseSDK::Saved.
    PopUp<CommonLineTip>().DoShow(tips[static_cast<int>(saved)]);
    done(saved == BaseSDK::Saved::Yes);
}
}  // namespace

Task<Bitmap> ShareUtils::CaptureTextureByUI(Ref<GameObject> area) {
    const NoTapEffect hidden;
    // The effect is hidden first, so the frame that is read has been drawn without it. The area is
    // tested only after the wait, as it may go meanwhile.
    co_await EndOfFrame();
    co_return area ? Cut(App::ScreenshotUpTo(LayerOf(*area)), PixelsOf(*area)) : Bitmap();
}
void ShareUtils::ReqShare(const Offer& offer, GameObject& area, OwnedCall<> done) {
    Routines::Start(&GameManager::GetInstance(), Share(offer, &area, std::move(done)));
}
void ShareUtils::ReqShareWithoutTapEffect(const Offer& offer, GameObject& area, OwnedCall<> done) {
    Routines::Start(&GameManager::GetInstance(), ShareWithoutTapEffect(offer, &area, std::move(done)));
}
void ShareUtils::ReqSavePNG_FromUI(GameObject& area, OwnedCall<bool> done, const std::string& fileName) {
    Routines::Start(&GameManager::GetInstance(), Save(&area, std::move(done), fileName.empty() ? "vesparo.png" : fileName));
}

void SharePageMenu::InitData() {
    Object().Need("Img/TencentShare").SetActive(GameSDKManager::IsSDKChannel(SDKChannel::Android_Tencent));
    SetActive(false);
}
void SharePageMenu::ReqShare(const ShareUtils::Offer& offer, OwnedCall<> done) {
    const auto* player = FindData<GamePlayerData>();
    // Without player data the id stays blank, and the page is shared all the same.
    Object().Need("Text").Need<Text>().SetText(player ? player->GetPlayerID() : "");
    Object().Need("ServerTip").Need<Text>().SetText("来自" + GamePlayerData::GetShortServerName(1));
    Routines::Start(&GameManager::GetInstance(), SharePage(offer, this, std::move(done)));
}

void InstallSharing() { Templates::Register<SharePageMenu>("SharePageMenu"); }
