// A short game with the cat under the ball: stone, scissors, paper, or a tune to repeat. Once it runs it is played to its end; the server pays.
#pragma once
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "ui/menus/UIBase.h"

class MiniGameMenu;
class SkeletonGraphic;

class BaseMiniGamePage : public Component {
public:
    void InitData(MiniGameMenu& menu);
    virtual void InitPage() = 0;                   // a new game

protected:
    virtual void Bind() = 0;                       // once
    MiniGameMenu& Menu() const { return *menu_; }

private:
    Ref<MiniGameMenu> menu_;
};

class RpsMiniGamePage : public BaseMiniGamePage {
public:
    enum Sign { Scissors = 1, Rock, Paper };
    static MiniGamePlayerData::Result Judge(int player, int cat);
    void InitPage() override;

protected:
    void Bind() override;

private:
    Routine Reveal(int player);                      // three seconds, and both show their paws
    void ShowCards(const std::string& mine, const std::string& cats) const;
};

class MemoryMiniGamePage : public BaseMiniGamePage {
public:
    void InitPage() override;
    const std::vector<int>& Tune() const { return memoryList; }
    void OnFocus(bool hasFocus) override;          // who was called away meanwhile is shown it once more

protected:
    void Bind() override;

private:
    void ShowTune();                               // from its beginning
    Routine Play();
    void ClickStartBtn();
    void ClickBtn(int key);
    void SuccessShow(int key);
    void ShowCat(int light);
    void HideCat();
    void SetAllBtn(bool usable);
    void End(bool won);
    GameObject& Key(int key) const { return Need("BtnList/Btn_" + std::to_string(key)); }
    std::vector<int> memoryList;
    std::size_t nowShowIndex = 0;                  // the next one to press
    Routines::Id showing_ = 0;
    bool isMissed_ = false;
    Life lit_;
};

class MiniGameMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the cat, and a MiniGameType
    void DoExit() override;                        // not while the game runs

    SkeletonGraphic& Cat() const { return *cat_; }
    void PutCat(GameObject& place);
    void PlayCat(const char* animation, bool loop = true);
    void DoShowTalk(const std::string& text);
    void DoHideTalk();
    void Begin();                                  // there is no way back from here
    void SetResult(MiniGamePlayerData::Result result, const std::string& title, const std::string& line);
    GameObject& BackCat() const { return Need("BackCat"); }

private:
    void Report();
    void ShowRewards(const Json& reply, const Lock::Hold& work);
    Routine ShowGains(std::vector<std::string> gains, Lock::Hold work);
    Ref<SkeletonGraphic> cat_;
    int selectCatID = 0;
    bool running_ = false;
    MiniGamePlayerData::Result ResultState{};
};
