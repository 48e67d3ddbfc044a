// The picture of a furnished room: nine parts, each placed as the layout of its piece's suit says. In the hall, what has changed since
// the last look pops into place.
//
// Its first child holds the images "1" to "9"; the furniture among them has stars below it, "SklStar", where changes are shown. A child
// "FurnAnim" is what the lively balcony adds.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/Tween.h"

class Image;

class RoomResLoader : public Component {
public:
    void LoadRoomImgOfRoom(const std::string& roomId);
    void SetRoomPart(const std::vector<std::string>& pieces);  // "6_23": part 3 of suit 2
    void SetRoomPart(const std::vector<int>& numbers);
    static std::vector<int> checkResId(const std::vector<std::string>& pieces);

private:
    void ShowView(Image& window, int number);
    void DoDecoPartChangedAnim();
    void PopIn(Image& part, float start);
    void Shine(Image& part, float secondFrames);
    std::array<Ref<Image>, 9> decoPartDic;             // those that have a place
    Sequence changes_;
};
