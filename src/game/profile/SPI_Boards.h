// The pages of SetPlayerIconMenu: all decorations of a kind, the player's own first, and beside them how the touched one would look.
#pragma once
#include <string>
#include <vector>

#include "core/ItemType.h"
#include "lib/OwnedCall.h"
#include "ui/menus/BaseTagMenu.h"

// The template of its pages says how many stand on one.
class SPI_BaseBoard : public BaseBoard {
public:
    void DoOnShow() override;
    void DoOnHide() override {}
    void Refresh();                                      // something else has come into use

protected:
    virtual ItemType Kind() const = 0;
    virtual std::string OnUsed() const = 0;              // "": none
    virtual void ReqUse(const std::string& id, OwnedCall<> done) = 0;
    virtual void InitBlock(GameObject& block, const std::string& id, bool isUnlock) const;
    virtual void ShowPreViewInfo(const std::string& id, bool isUnlock) = 0;

private:
    void LoadBlock(GameObject& block, const std::string& id);
    void SwitchForcsToBlock(const std::string& id);      // the same again, or "": back to what is in use
    std::vector<std::string> _List_BlockIds;
    std::string _onForcsBlockId;
};

class SPI_AvatarBoard : public SPI_BaseBoard {
    ItemType Kind() const override { return ItemType::Avatar; }
    std::string OnUsed() const override;
    void ReqUse(const std::string& id, OwnedCall<> done) override;
    void InitBlock(GameObject& block, const std::string& id, bool isUnlock) const override;
    void ShowPreViewInfo(const std::string& id, bool isUnlock) override;
};
class SPI_FrameBoard : public SPI_BaseBoard {
    ItemType Kind() const override { return ItemType::AvatarFrame; }
    std::string OnUsed() const override;
    void ReqUse(const std::string& id, OwnedCall<> done) override;
    void InitBlock(GameObject& block, const std::string& id, bool isUnlock) const override;
    void ShowPreViewInfo(const std::string& id, bool isUnlock) override;
};
class SPI_TitleBoard : public SPI_BaseBoard {
    ItemType Kind() const override { return ItemType::PlayerTitle; }
    std::string OnUsed() const override;
    void ReqUse(const std::string& id, OwnedCall<> done) override;
    void ShowPreViewInfo(const std::string& id, bool isUnlock) override;
};
class SPI_TapEffectBoard : public SPI_BaseBoard {
    ItemType Kind() const override { return ItemType::TapEffect; }
    std::string OnUsed() const override;
    void ReqUse(const std::string& id, OwnedCall<> done) override;
    void ShowPreViewInfo(const std::string& id, bool isUnlock) override;
};
