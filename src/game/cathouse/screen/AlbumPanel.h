// All photos that there are, by cat: those taken, and what the others are called.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class AlbumPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;
    bool LeavesByBackdrop() override;                    // back to the secrets
    static std::vector<int> RowOrder(int residentId, const std::map<int, std::vector<int>>& photos);  // cats; 0 are landscapes

private:
    void AddRow(int catId, std::size_t photos) const;
    void BuildSeenRows() const;
    void BuildRow(GameObject& row, int catId) const;
    void ShowLarge(const CatHouseLoader::CatPhoto& photo) const;
};
