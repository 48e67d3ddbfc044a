// A patch is there: what it brings and how large it is, then how far its download has come.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"

class UIStart;

class HotFixDownLoadMenu : public Component {
public:
    void InitData(UIStart& uIStart);
    void DoShowTip_1(const std::string& version, const std::string& patchSet, const std::string& notes, float megabytes, std::function<void()> doneCall);
    void DoShowTip_2(float part, float speed);  // kilobytes a second
    void DoHide() { SetActive(false); }

private:
    void OnClickBtn();
    void OnClickSpine();
    std::function<void()> doneCall_;
    int curState = 0;  // 1: it downloads
    bool aning = false;
};
