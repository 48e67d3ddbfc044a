// A player's face in its frame, wherever other players are shown: <Template use="Social/PlayerHead"/>, of any size.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"
#include "engine/Sprite.h"

class PlayerHead : public Component {
public:
    void OnCreate() override;
    // Without a callback it can't be touched. What is unknown here, as a newer version's, shows as the first face or frame.
    void InitView(const std::string& avatarId, const std::string& frameId, std::function<void()> onClick = nullptr);
    void SetView(const std::string& avatarId, const std::string& frameId);
    void SetOnClickEvent(std::function<void()> onClick);
    void SetMaterialGrey(bool grey);               // it isn't the player's yet

    static SpritePtr Avatar(const std::string& avatarId);
    static SpritePtr Frame(const std::string& frameId);
};

// The player's own, on the main screens: it follows what is chosen. Whoever shows it says where a tap leads.
class MyHead : public PlayerHead {
public:
    void OnEnable() override;
    void OnDisable() override { shown_.End(); }

private:
    void Refresh();
    Life shown_;
};
// Shines until the player has looked at who stands on the own card.
class IdleCatDot : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { shown_.End(); }

private:
    Life shown_;
};

// The badge of a title, and its name where the template has a text below it. None: hidden.
void ShowPlayerTitle(GameObject& title, const std::string& titleId);
