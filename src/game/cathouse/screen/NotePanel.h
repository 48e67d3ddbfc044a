// The cat's diary: three days of notes. The player answers, the cat answers back, and here and there a secret slips out.
#pragma once
#include <set>

#include "engine/Routine.h"
#include "game/cathouse/screen/CatHouseMenu.h"

class NotePanel : public CatHousePanel {
public:
    void Open(const Args& args) override;

private:
    enum class Line { note, mine, cat, option, answered };
    void ShowCard(const CatHouseData& house);
    void RevealFavourite(const CatHouseData& house, CHactionType kind, const char* label);
    void RefreshDiary();
    void ShowNote(NoteEvent& event, int index);
    GameObject& AddLine(Line kind, const std::string& text, int secretId = 0);
    void AddPhoto(const CatHouseLoader::ThinkInfo& think, std::int64_t time);
    void Answer(NoteEvent& event, int option);
    Routine CatTyping(int day, int index);
    void Switch(int days);
    int nowDiaryIndex = 0;                               // 0 is today
    int selecting_ = -1;                                 // the note whose answers are open
    bool showAllDiary = false;
    std::set<int> noteNowNew;                            // answers that were given for the first time just now
};
