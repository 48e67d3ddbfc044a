// The cat in its house tells something, line by line, and the player answers.
#pragma once
#include <string>
#include <vector>

#include "game/cathouse/CatHouseLoader.h"
#include "game/garden/GardenMenu.h"

class GardenStoryPanel : public GardenPanel {
public:
    using Story = CatHouseLoader::CatStoryInfo;
    void Init() override;
    void OnLateFrame() override;                   // its words stay over its head
    void Tell(const Story& story);

private:
    void Next();
    void Say(const std::string& line);
    void PlaceAnswers();
    void ShowButton(std::size_t index, int sticker, const std::string& text);
    void HideButtons();
    void OfferAnswers();
    bool CanGive() const;                          // what the cat has asked for
    void Tapped(std::size_t index);
    void ShowWanted();
    void ShowTaste(bool isWater);
    void End();

    const Story* story_ = nullptr;
    const Story::Choice* answer_ = nullptr;        // null: not yet
    std::vector<std::string> lines_;
    std::size_t line_ = 0;
};
