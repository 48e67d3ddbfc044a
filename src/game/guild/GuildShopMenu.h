// What a guild's members buy with the coins that their offerings bring.
#pragma once
#include <string>

#include "ui/menus/UIBase.h"

struct GuildShopDataRef;

class GuildShopMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;

private:
    void ShowCard(GameObject& card, const GuildShopDataRef& goods);
    void OnClickExchange(const std::string& refId);
};
