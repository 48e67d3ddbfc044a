// Once a day the player invites a kind of guest: one of three. A game of timing decides how many of them come.
#pragma once
#include <array>
#include <string>

#include "lib/Json.h"
#include "ui/menus/UIBase.h"

class CustomerInviteMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;
    void DoOnNewData() override { AskInvite(); }

private:
    struct CustomItem {                            // on offer
        int id = 0, winAmount = 0;
        bool operator==(const CustomItem&) const = default;
    };
    void AskInvite();
    void ReadInvite(const Json& reply);
    void ShowViews();
    void ShowInvited();                            // once the game above has closed
    void ShowCard(GameObject& card, int customType);
    void ShowResult(const std::string& invited);   // "main#sub"
    void ShowChances();

    void OnClickInvite(std::size_t index);
    void PlayGame(bool isTryPlay);
    void QuickInvite();
    void SendResult(int customType, int grade, bool quick);

    void OnClickRefresh(std::size_t index);
    void ReplaceCandidate();

    std::array<CustomItem, 3> offered_;
    std::size_t selected_ = 0;
    bool hasInvited_ = false;
    int challengeChance = 0, refreshChance = 0, inviteState = 0;  // the last one: how well today's went, 0: nobody is invited
};
