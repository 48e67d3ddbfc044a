// The cat's diary: three days of notes. The player answers, the cat answers back, and here and there a secret slips out.
#pragma once
#include <map>
#include <optional>
#include <set>

#include "engine/Routine.h"
#include "game/cathouse/screen/CatHouseMenu.h"

class NotePanel : public CatHousePanel {
public:
    void Open(const Args& args) override;
    void Resume() override;

private:
    enum class Line { note, mine, cat, option, answered };
    struct NoteId {                                      // the house goes on under the open diary: notes come, go and change their places
        std::int64_t date = 0, time = 0;
        int thinkId = 0;
        friend auto operator<=>(const NoteId&, const NoteId&) = default;
    };
    static CatHouseData::Diary* PageOf(std::int64_t date);  // null: it is too old by now
    static NoteEvent* Find(const NoteId& id);            // null: it is gone
    void ForgetTyping();
    void FollowDays();
    void ShowCard(const CatHouseData& house);
    void RevealFavourite(const CatHouseData& house, CHactionType kind, const char* label);
    void RefreshDiary();
    void ShowNote(const NoteEvent& event, const NoteId& id);
    void ShowChoices();
    void ShowReply(const NoteEvent& event, const NoteId& id);
    GameObject& AddLine(Line kind, const std::string& text, int secretId = 0);
    void AddPhoto(const CatHouseLoader::ThinkInfo& think, std::int64_t time);
    static void SetWords(GameObject& line, const std::string& text);
    void Answer(const NoteId& id, int option);
    Routine CatTyping(NoteId id);
    void Switch(int days);
    int nowDiaryIndex = 0;                               // 0 is today
    std::int64_t shownDate_ = 0;
    std::optional<NoteId> selecting_;                    // the note whose answers are open
    Ref<GameObject> lastChoice_;
    std::map<NoteId, Ref<GameObject>> replies_;          // lines that the cat still writes, or has just written
    Life typing_;
    bool showAllDiary = false;
    std::set<int> noteNowNew;                            // answers that were given for the first time just now
};
