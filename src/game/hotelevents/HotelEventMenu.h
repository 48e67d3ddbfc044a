// Plays one event: line by line, through the choices, to an ending. Each kind of step has a scene of its own.
//
//     PushUIPanel(UI_Menu_HotelEvent, {poolId})            what that pool has drawn
//     PushUIPanel(UI_Menu_HotelEvent, {true, eventId})     any event
#pragma once
#include <string>

#include "engine/Figure.h"
#include "game/hotelevents/HotelEventLoader.h"
#include "ui/menus/UIBase.h"

class HotelEventScene_Base;

class HotelEventMenu : public UIBase {
public:
    void Fields(FieldVisitor& field) override;
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override;

    // For the scenes.
    void OnEndScene(int select = 0);                       // done; of a choice its option, from 1
    void OnReqComplate() const;                            // the event is over, whatever follows
    const HotelEventData& Event() const { return *_eventData; }

private:
    void BreakOff(const std::string& news);                // there is nothing to play
    void DoEnterAnim(const HotelEventProcessRef& first);
    void SetBGImage(const HotelEventProcessRef& process);
    void SetOnShowScene(const HotelEventProcessRef* process);
    void OnClickSkip();

    Color NightMask, RawColor_Day, RawColor_Night;
    std::string poolId;                                    // empty: the event belongs to none
    const HotelEventData* _eventData = nullptr;
    const HotelEventProcessRef* _onShpwProcess = nullptr;
    Ref<HotelEventScene_Base> _onShowScene;
    int oldBGId = 0;
    float _y_Title = 0;
};

// Who speaks: "Cat_12", "CatUn_12", "NPC_3_邮差", "aside".
struct HotelEventSpeaker {
    explicit HotelEventSpeaker(const std::string& role);
    std::string name, spineName;                           // the second is empty for a voice without a figure
};

class HotelEventScene_Base : public Component {
public:
    void UpdateScene(const HotelEventProcessRef& process, bool isEnter);
    void DoHide() { SetActive(false); }
    virtual void OnUpdateScene(const HotelEventProcessRef& process, bool isEnter) = 0;  // isEnter: it was not seen before
    virtual void OnClickNext() = 0;

protected:
    HotelEventMenu& Menu() const { return *Object().GetInParents<HotelEventMenu>(); }
    static std::string TextOf(const HotelEventProcessRef& process);
    static void ShowRole(SkeletonGraphic& graphic, const std::string& spineName, bool mirrored, const std::string& loopAnim, const std::string& oneShotAnim);
};
