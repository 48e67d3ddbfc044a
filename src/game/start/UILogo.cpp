/*
 * Plays the logo with its sound, fades one layer in and out, then destroys itself and tells
 * UIStart that the logo is over, which lets the start go on.
 */
#include "game/start/UILogo.h"

#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/start/UIStart.h"
#include "sdk/GameSDKManager.h"
#include "ui/widgets/GOExtentionUtil.h"

void UILogo::OnStart() {
    if (GameSDKManager::IsSDKChannel(SDKChannel::Android_Test_10)) Need<Text>("BG/Text").SetText("本游戏版本并非正式版本，仅作为测试使用");
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_vesparo});
    DoShowLayer();
}

void UILogo::DoShowLayer() {
    CanvasGroup& layer = Need<CanvasGroup>("Image/Layer_2");
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_vesparo);
    layer.alpha = 0;
    // Fade in, hold and fade out take 1 each, so 3 pass before DoOnExiting.
    Sequence(this).Append(Tween::Alpha(layer, 1, 1)).Wait(1).Append(Tween::Alpha(layer, 0, 1)).OnComplete([this] { DoOnExiting(); });
}

void UILogo::DoOnExiting() {
    Object().Destroy();
    // Done before UIStart hears of the end, since OnLogoOver may begin the whole start at once.
    GameSDKManager::GetInstance().SetDeepLinkEvent();
    if (UIStart* start = UIStart::Current()) start->OnLogoOver();
}
