// Lines of a story: two speak from the left and from the right, and a voice tells from the middle, perhaps with a picture.
#pragma once
#include <map>

#include "engine/Tween.h"
#include "game/hotelevents/HotelEventMenu.h"

class HotelEventScene_Talk : public HotelEventScene_Base {
public:
    void OnUpdateScene(const HotelEventProcessRef& process, bool isEnter) override;
    void OnClickNext() override;

private:
    struct Role {
        std::string spineName, loopAnim;                   // nobody: empty
    };
    void SetImage(int align, int imageId);
    void SetContent(const HotelEventProcessRef& process, const std::string& talkName);
    void OnShowDilogCommpleteCall();                       // the line is there
    void SetARole(int align, const std::string& spineName, const HotelEventProcessData& step);

    bool isAnim = false;                                   // the line is still coming
    int oldImageId = 0;                                    // 0: the frame is empty
    std::map<int, Role> roles_;                            // by side, -1 and 1
    Ref<GameObject> oldActiveContent;
    Sequence shaking_, hint_;
};
