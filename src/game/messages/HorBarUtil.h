// The bar that slides in to announce something, and away again. One for the whole run, above every scene. So far only hints are
// announced that way: other messages of the bar stay where they are.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/Tween.h"
#include "game/messages/BaseClientMessage.h"

class HorBarUtil : public Component {
public:
    static HorBarUtil& Open();                   // made by the first call
    static inline std::function<bool()> gardenPlays = [] { return false; };  // a game with a cat: it mustn't be disturbed
    void OnCreate() override;
    void OnFrame() override;
    void InitHorBar(std::unique_ptr<HorizontalMessageData> message);  // in place of the one that is shown

private:
    void ReceveMsg(const std::string& messageKey);
    bool CheckHorBarList(const HorMsgCommonRef& wanted) const;  // it waits, or is shown
    bool InitHint();
    void InitText() const;
    void InitStars() const;
    void DoAnim();

    std::vector<std::unique_ptr<HorizontalMessageData>> horizontalMessageDataStack;  // the last one comes next
    std::unique_ptr<HorizontalMessageData> shown;
    Sequence BarAnim;
    Vec2 hidePos;
};
