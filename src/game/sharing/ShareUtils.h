// Pictures of the screen: a part of it is shared through the platform, or kept in the phone's album.
//
// Whoever asks may be gone before the picture is taken: it goes on, and whatever was hidden for it comes back.
#pragma once
#include <string>

#include "engine/Renderer.h"
#include "engine/Routine.h"
#include "lib/OwnedCall.h"
#include "ui/menus/CommonMenu.h"

class GameObject;

namespace ShareUtils {
struct Offer {
    std::string refId, title, text, downloadUrl;
};
void ReqShare(const Offer& offer, GameObject& area, OwnedCall<> done = {});  // `done`: the platform has it; its answer is not awaited
void ReqShareWithoutTapEffect(const Offer& offer, GameObject& area, OwnedCall<> done = {});
void ReqSavePNG_FromUI(GameObject& area, OwnedCall<bool> done = {}, const std::string& fileName = "");  // true: it is in the album
Task<Bitmap> CaptureTextureByUI(Ref<GameObject> area);                       // once the frame is drawn; empty when the area has gone
}  // namespace ShareUtils

// The page around what is shared: it says who plays, and on which server.
class SharePageMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/SharePage"};
    void InitData() override;
    void ReqShare(const ShareUtils::Offer& offer, OwnedCall<> done = {});
};
