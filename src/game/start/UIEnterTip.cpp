/*
 * Shows the two legal documents in one panel that serves two purposes: asking for agreement before
 * the game goes on, or plain reading. CheckShow and Show both lead to Open, which picks the
 * buttons for the purpose and keeps the callback; Close destroys the panel and then runs it.
 * Unfold switches between the document texts and the bare panel.
 */
#include "game/start/UIEnterTip.h"

#include <utility>

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "game/start/UIStart.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "sdk/ServiceHost.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* SaveLocalEnterTipKey = "SaveLocalEnterTipKey";

struct Document {
    const char *view, *file, *address;  // the last is a setting; without it the page stands among the game's own services
};
constexpr Document userAgreement{"Content/UserTipView", "documents/user_agreement.txt", "CATHOTEL_USER_AGREEMENT_URL"};
constexpr Document privacyPolicy{"Content/PrivateTipView", "documents/privacy_policy.txt", "CATHOTEL_PRIVACY_POLICY_URL"};

void OpenPage(const Document& document) {
    SDKManager::GetInstance().OpenWebView(Setting(document.address, serviceHost + "/" + document.file));
}
}  // namespace

void UIEnterTip::OpenUserAgreement() { OpenPage(userAgreement); }
void UIEnterTip::OpenPrivacyPolicy() { OpenPage(privacyPolicy); }

void UIEnterTip::OnCreate() {
    const auto click = [this](const char* button, std::function<void()> then) { Need<Button>(button).OnClick(this, std::move(then)); };
    const auto read = [this](const Document& document) {
        if (GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel)) return OpenPage(document);  // the partners' stores want it read on the web
        Unfold(document.view);
        // A file that can't be read leaves the view open with empty text.
        CommonUtils::SetScrollText(Need(document.view).Need<ScrollView>("Words"), Files::ReadContent(document.file).value_or(""));
    };
    click("Content/UserBtn", [read] { read(userAgreement); });
    click("Content/PrivacyBtn", [read] { read(privacyPolicy); });
    for (const char* back : {"BlackBG", "BlackBG_1", "Content/UserTipView/Close", "Content/PrivateTipView/Close"}) click(back, [this] { Unfold(""); });
    click("Content/DoneBtn", [this] {
        // Saved before closing, so the next CheckShow passes at once. Only the key's presence is
        // tested there, not its value. The button for plain reading, DoneBtn_1, saves nothing.
        PlayerPrefabsUtil::SavePlayerData(SaveLocalEnterTipKey, "1", false);
        Close();
    });
    click("Content/DoneBtn_1", [this] { Close(); });
    click("Content/CancleBtn", [] {
        // Refusing only warns. The panel stays open and the callback doesn't run.
        if (UIStart* start = UIStart::Current()) start->SetCommonMSGBoxOnLogoEnd("警告", "不同意协议将无法顺利创建游戏账号哦~，请确定操作");
    });
    Unfold("");
}

void UIEnterTip::CheckShow(std::function<void()> agreed) {
    if (!PlayerPrefabsUtil::HasPlayerDataKey(SaveLocalEnterTipKey, false)) return Open(true, std::move(agreed));
    Object().Destroy();
    if (agreed) agreed();
}
void UIEnterTip::Show(std::function<void()> onClose) { Open(false, std::move(onClose)); }

void UIEnterTip::Open(bool asks, std::function<void()> then) {
    completeCall = std::move(then);
    // Two sets of the same parts: the first asks, the second only reads. Exactly one background is
    // active at a time.
    for (const char* part : {"Content/DoneBtn", "Content/CancleBtn", "BlackBG"}) Need(part).SetActive(asks);
    for (const char* part : {"Content/DoneBtn_1", "BlackBG_1"}) Need(part).SetActive(!asks);
}

void UIEnterTip::Unfold(std::string_view view) {
    for (const Document& document : {userAgreement, privacyPolicy}) Need(document.view).SetActive(view == document.view);
    // The background takes taps only while a text is unfolded, to fold it again. On the bare panel
    // a tap beside it can't get round the question.
    for (const char* beside : {"BlackBG", "BlackBG_1"}) Need<Button>(beside).interactable = !view.empty();
}

void UIEnterTip::Close() {
    Object().Destroy();  // made anew each time it is asked for
    // The callback is taken out of the member first, so it runs at most once.
    if (const auto call = std::exchange(completeCall, nullptr)) call();
}
