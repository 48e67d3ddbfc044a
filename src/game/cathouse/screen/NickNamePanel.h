// The cat asks what it may call the player: all cats the same name, or one that only the two of them know.
#pragma once
#include <vector>

#include "game/cathouse/screen/CatHouseMenu.h"

class NickNamePanel : public CatHousePanel {
public:
    enum class NickNameEnterType { defaultNickName = 0, specialNickName = 1 };
    void Open(const Args& args) override;

private:
    void ShowPage(const char* page, const std::string& question);
    void ShowPair();
    void Confirm(const std::string& name);
    void ConfirmSetNickName();
    void Propose();
    void End(const std::string& words, const std::vector<std::string>& animations);
    std::vector<int> nameIdList;
    std::size_t nowNameIndex = 0;
    std::string nowEditingName;
};
