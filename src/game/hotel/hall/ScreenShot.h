// A photo of one of the hall's cats: cut out around it, without buttons and bubbles. The player looks at it, and keeps it or not.
#pragma once
#include <string>

#include "engine/Renderer.h"
#include "ui/menus/UIBase.h"

class IndoorSpawn;
class UIIndoor;

namespace ScreenShot {
void TakePhoto(UIIndoor& hall, const IndoorSpawn& seat);
}

class SaveImageOrNotMenu : public UIBase {         // opened with the picture and the cat's number
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void SaveToFile();
    Bitmap screenShotData;
    int ChoosenCat = 0;
};
