// The message box: a title, a scrolling text, a choice of buttons.
#pragma once
#include <string>
#include <vector>

#include "ui/menus/CommonMenu.h"

enum class MSGBtnType { Center = 1 };

// The options of one message box. What its buttons do belongs to the owner.
struct BaseCommonMSGType {
    explicit BaseCommonMSGType(const Owner& owner) : owner(owner) {}
    // A question: yes does this, no leaves all as it is.
    BaseCommonMSGType(const Owner& owner, std::function<void()> yes) : owner(owner), successCall(std::move(yes)), cancleCall([] {}), bgCall([] {}) {}
    Owner owner;
    MSGBtnType msgBtnType = MSGBtnType::Center;
    std::function<void()> successCall = [] {};
    std::function<void()> cancleCall = nullptr, bgCall = nullptr;
    std::string yes = "确定", no = "取消";        // say what they do where "取消" could be taken for a yes
    bool autoClose = true;
    bool useCatHead = true;
    // A question that time can answer: asked in each frame, and once more before "yes". No longer true, the box closes by itself.
    std::function<bool()> stillTrue = nullptr;
    std::function<void()> reportCall = nullptr;  // after the report page, which its button opens
};

class CommonMSGBox : public CommonMenu {
public:
    static constexpr PopUpKind kind{"CommonMSGBox", true, Layer::Boxes};
    void InitData() override;
    // A second call while it is open replaces texts and options.
    void ShowView(const std::string& title, const std::string& content, const BaseCommonMSGType& options);
    void ShowView(const std::string& title, const std::string& content) { ShowView(title, content, BaseCommonMSGType(this)); }
    void HideView();
    void OnFrame() override;

private:
    void SetBtnType();
    void Press(std::function<void()> BaseCommonMSGType::*action);
    double shownAt_ = 0;
    std::vector<GameObject*> btnTypeList;
    BaseCommonMSGType nowShowCommonMSGType{this};
};
