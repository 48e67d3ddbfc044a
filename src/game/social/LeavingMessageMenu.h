// The message board of a garden: visitors write on it, its owner pins and removes.
//
//     PushUIPanel(UIConstant::UI_Menu_LeavingMessage, {ownerId, ownerName});
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "lib/Lock.h"
#include "ui/menus/UIBase.h"

class LeavingMessageMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

    struct Message {
        int index = 0;                             // its number on the board
        std::string messageInfo;
        std::int64_t editTime = 0;
        int fromPlayerId = 0;
        std::string fromPlayerName, avatar, avatarFrame;
        bool isTop = false;
        explicit Message(const std::string& record);  // as the server writes it; throws
    };

private:
    enum EditType { add = 1, remove = 2, edit = 3 };
    bool IsMyBoard() const;
    void Read();
    void Sort();
    void ShowMessages();
    void ShowMessage(GameObject& row, int place);
    void GoWrite();
    const char* WhyNotWrite() const;               // null: go on
    void OnEdit(const std::string& text);
    void Send();
    void Edit(EditType type, const Message& message, const char* done, const char* failed);
    void OpenTools(GameObject& row, const Message& message);

    std::string boardBelongPlayerId, ownerName;
    std::vector<Message> messageList;
    std::vector<Message> chosen;                   // whose tools are open; none or one
};
