// Between the server's address and the login: bundles are brought up to date, then the tables; then the start screen goes on.
//
// Each step ends in the next one or in a screen on which the player can do something. Outside the start scene there is no such screen: the
// game goes on with what it has.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"
#include "engine/Routine.h"

class UIHotfix;

class HotfixManager : public Component {
public:
    static HotfixManager& GetInstance();
    void InitData(std::function<void()> completeCall);
    void Again() { InitData(completeCall_); }

private:
    void CheckHotfix();
    void HotFix();
    void CheckVersion();
    void OnClickStartDownLoad();
    void StartDownLoad();
    void Start1();
    void StartAgain();
    void ShowProgress(float seconds);
    void StartOnFinish();
    void ServerInfoError(const std::string& error);
    void ItemError(const std::string& names);
    void Fail(int code, const std::string& text, std::function<void()> again);
    void CloseProgress();
    Routine StartGame();

    std::function<void()> completeCall_;
    Ref<UIHotfix> uiHotfix;
    std::string downLoadTimeKey;
    int failedDownloads = 0;  // of this start
};
