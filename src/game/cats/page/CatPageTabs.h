// The two rows of cards on a cat's page: what its closeness brings by level, and its skills by star. A tap on a card opens a note that
// tells more. The note goes when the row moves, when another card is asked, and with the tab.
#pragma once
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "ui/lists/LoopScroll.h"

class CatPageMenu;
struct CatInfo_BaseInfo;
struct CatInfo_DevelopInfo;
struct CatInfo_RwdItem;

class CatPageTab : public Component {
public:
    void InitData(CatPageMenu& page);
    virtual void LoadRwd(const CatInfo_BaseInfo& cat) = 0;
    void DoHideAni();

protected:
    void Show(int cards);
    virtual void Fill(GameObject& card, int index) = 0;
    void DoShowAni(const GameObject& card, int index, const std::string& title, const std::string& text);  // again: it goes
    static void SetLock(const GameObject& card, int number, bool isLock);
    CatPageMenu* catPageMenu = nullptr;

private:
    int described_ = -1;                           // the card that the note belongs to
    Sequence aniing;                               // it takes no taps meanwhile
};

class CatPageRewards : public CatPageTab {
public:
    void LoadRwd(const CatInfo_BaseInfo& cat) override;
    static std::string GetRwdItemToDes(const CatInfo_RwdItem& reward);

private:
    void Fill(GameObject& card, int index) override;
    void SetReward(const GameObject& slot, const CatInfo_RwdItem& reward, bool isLock, const std::function<void()>& explain);
    void Explain(const GameObject& card, int index);
    int closenessLv = 0;
    std::vector<const CatInfo_DevelopInfo*> levels_;
};

class CatPageSkills : public CatPageTab {
public:
    void LoadRwd(const CatInfo_BaseInfo& cat) override;

private:
    void Fill(GameObject& card, int index) override;
    void Explain(const GameObject& card, int star, const std::string& skillID);
    const CatInfo_BaseInfo* catBaseInfo = nullptr;
};
