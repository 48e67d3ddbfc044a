/*
 * Switches the menu between the profile card and the list of one kind, and opens the settings. The
 * two pages do their own drawing and call back into DoShowHomeContent and DoShowDetailContent,
 * which leave one of them active and the other not. DoClose and DoOnResuming go by which one that
 * is.
 */
#include "game/achievements/AchievementMenu.h"

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/account/AchievementSettingContent.h"
#include "game/achievements/AchievementDetailContent.h"
#include "game/achievements/AchievementHomeContent.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/messages/MessageManager.h"
#include "ui/animation/CommonAnimation.h"

AchievementHomeContent& AchievementMenu::Home() const { return Need<AchievementHomeContent>("HomeContent"); }
AchievementSettingContent& AchievementMenu::Settings() const { return Need<AchievementSettingContent>("SettingContent"); }
AchievementDetailContent& AchievementMenu::Detail() const { return Need<AchievementDetailContent>("DetailContent"); }

void AchievementMenu::InitData() {
    Home().InitData(*this);
    Detail().InitData(*this);
    Settings().InitData({this, [this] { DoExit(); }});
    OnTap("HomeContent/BtnList/Setting", [this] { Settings().DoShow(false); });
    for (const char* button : {"BG", "Close"}) Need<Button>(button).OnClick(this, [this] { DoClose(); });
}
void AchievementMenu::DoOnEntering(const Args& args) {
    DoShowHomeContent();
    if (!args.empty() && Arg<bool>(args, 0).value_or(false)) Settings().DoShow(true);
    else Settings().DoClose();
    MessageManager::GetInstance().SendMessage();
}
void AchievementMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // A panel opened from the card can change the names on it, so the card is filled again; an
    // open list is left as it was.
    if (Home().Object().ActiveSelf()) Home().SetBaseInfo();
}
void AchievementMenu::DoOnExiting() { Data<AchievementPlayerData>().CheckRD(); }

// The card grows from nothing past its size and settles: 3 frames to 1.02, 2 back to 0.96 and 3 to
// 1, eight in all. onComplete runs after the last.
void AchievementMenu::DoEnteringAnimation(std::function<void()> onComplete) {
    constexpr float frame = 1 / CommonAnimation::frameRate;
    GameObject& card = Home().Object();
    card.SetLocalScale(0);
    Sequence(&card).Append(Tween::Scale(card, 1.02f, 3 * frame).With(Ease::OutCubic)).Append(Tween::Scale(card, 0.96f, 2 * frame).With(Ease::OutCubic))
        .Append(Tween::Scale(card, 1, 3 * frame)).OnComplete(std::move(onComplete));
}

void AchievementMenu::DoClose() { Detail().Object().ActiveSelf() ? DoShowHomeContent() : DoExit(); }
void AchievementMenu::ShowPaw(const char* skin) const {
    auto& paw = Need<SkeletonGraphic>("CatHand");
    // startSkin is only a field, so Rebuild has to follow it, and the loop is started last, on the
    // rebuilt figure.
    paw.startSkin = skin;
    paw.Rebuild();
    paw.Play(0, "Play", true);
}
void AchievementMenu::DoShowHomeContent() {
    Detail().SetActive(false);
    Home().SetActive(true);
    Home().SetBaseInfo();
    ShowPaw("catfeet1");
}
void AchievementMenu::DoShowDetailContent(AchievementType type) {
    Home().SetActive(false);
    Detail().SetActive(true);
    Detail().DoShow(type);
    ShowPaw("catfeet2");
}
