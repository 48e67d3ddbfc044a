// The hall's cats dance in their own room, below a disco ball. One only watches, and gets something for it.
#pragma once
#include <string>
#include <vector>

#include "game/minigame/DiscoLoader.h"
#include "ui/menus/UIBase.h"

class SkeletonGraphic;

class DiscoCat : public Component {
public:
    void SetCat(int catID);                        // 0: the place stays empty
    void GoTo(GameObject& layer, int light);       // -1: without light
    void DoDiscoData(const DiscoMusic& music, const DiscoTimeData& step);
    bool HasCat() const { return nowCatID > 0; }

private:
    std::string GetRandomAni(const DiscoMusic& music, std::vector<int> dances) const;
    int nowCatID = 0;
    std::string playAniName;
};

class DiscoMenu : public UIBase {
public:
    static constexpr const char* souvenir = "7_3";  // of every show; whoever takes the ball gives it with the same batch
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the room, which is copied
    void OnFrame() override;

private:
    void SetCloneRoom(const GameObject* room);
    void SetCat();
    void CloseMenu();
    DiscoCat& Cat(int seat) const { return *seats_.at(seat); }
    const DiscoMusic* discoMusic = nullptr;
    float nowMusicTime = 0;
    std::size_t discoStep = 0;
    std::vector<Ref<DiscoCat>> seats_;
    Ref<GameObject> cloneRoom;
};
