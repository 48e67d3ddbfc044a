// The phone around the game, played by this machine: every login succeeds, a purchase asks on a card, an advert lasts five seconds, a
// text message slides in from above.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "sdk/BaseSDK.h"

class GameServer;

class Platform : public BaseSDK {
public:
    explicit Platform(GameServer& game);
    void doSDKAPI(const std::string& request) override;
    bool doIsHasVideoAds(const std::string&) override { return videos_ > 0; }
    void Poll();                                      // each frame: the answers to the last one's requests
    void ShowMessage(const std::string& text);        // as a phone shows one that arrives

private:
    void Answer(Json answer) { answers_.push_back(std::move(answer)); }
    void Login(const Json& request);
    void PayCard(const Json& order);
    void Advert(const Json& request);
    void SavePicture(const Json& request);
    void Note(const Json& event) const;
    GameObject& Card(const std::string& name);        // on top of everything, whatever scene is loaded

    GameServer& game_;
    std::vector<Json> answers_;
    Ref<GameObject> canvas_;
    int videos_ = 3;                                  // that the advertisers have for this player
    std::string role_;                                // who plays, as the game has reported
};
