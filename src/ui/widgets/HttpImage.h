// An image whose picture comes from the web. A copy stays with the player: it shows while the server has nothing newer, or no answer.
#pragma once
#include <functional>
#include <string>

#include "engine/Graphic.h"

class HttpImage : public Component {
public:
    using Call = std::function<void()>;
    std::string url;                             // of the picture server
    std::string ExtraFolder = "/Image/ActPic";   // there and here
    std::string fileName = "ActPic_6.png";
    bool nativeSize = false;                     // the element takes the picture's size
    void Fields(FieldVisitor& field) override;
    void OnCreate() override { Hide(); }
    void OnDisable() override { download_.Renew(); }

    void SetImage(Call showNewCall = nullptr, Call showExitCall = nullptr, Call failCall = nullptr);  // exactly one runs
    void Hide() { Need<Image>("").SetEnabled(false); }
    void UnHide() { Need<Image>("").SetEnabled(true); }

private:
    std::string LocalPath() const;
    void ShowImage(SpritePtr sprite);
    Life download_;
};
