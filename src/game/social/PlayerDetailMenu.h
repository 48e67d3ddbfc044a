// A player's card: who he is, his room with five of his cats, what he has collected. On the own one the cats are chosen; others can be
// liked, asked to be friends, and visited.
//
//     PushUIPanel(UIConstant::UI_Menu_UserDetail, {userId});
#pragma once
#include <vector>

#include "game/social/PlayerRecords.h"
#include "ui/menus/UIBase.h"

class PlayerDetailMenu : public UIBase {
public:
    enum class Style { normal = 0, monthCard = 1, yearCard = 2 };
    void InitData() override;
    // The player's id, without one the own card; and a Style, to see how the own card would look with it.
    void DoOnEntering(const Args& args) override;

private:
    bool IsOwn() const;
    void ShowAll();
    void SetStyle(Style style);
    void ShowButtons();
    void ShowTexts();
    void ShowCats(const std::vector<int>& changed = {});
    void DoLike();
    void DoSever();
    void VisitGarden();
    void ChooseCats();
    void OnCatsChosen(const std::vector<int>& cats);

    int currUserId = 0;
    Style previewForSubscribe = Style::normal;
    FriendDataRef friendDataRef;
};
