// The speech bubbles of the hall's cats. Now and then one of them says something by itself, one at a time; what happens to a cat makes
// it speak at once.
#pragma once
#include <list>
#include <map>
#include <string>
#include <vector>

#include "engine/GameObject.h"

class IndoorSpawn;
class UIIndoor;

class CatWordsManager : public Component {
public:
    void Init(UIIndoor& view) { uIIndoor = &view; }
    void ReloadRoom();                             // a bubble for each cat that sits here now
    void ClearAllCatWord();
    void StopAllCatWord();                         // until they may start again
    void StartAllCatWord();
    void DoSpecialSpeak(const IndoorSpawn& seat, const std::string& word, float time);
    bool IsSpeaking(int seat) const;
    bool AnyCatSpecialSpeak() const;               // any bubble can be seen
    void OnLateFrame() override;

private:
    struct CatWord {
        Ref<GameObject> bubble;
        int seat = 0;
        int talkCount = 0;                         // the more it has said, the rarer it speaks
        bool isSpeakTime = false;
        Life waits;                                // for its next turn, or for the end of this one
    };
    void StartTime(CatWord& word);
    void CheckAndSpeak(CatWord& word);
    void Speak(CatWord& word, const std::string& text, float time);
    void Hush(CatWord& word);
    void Place(const CatWord& word) const;
    Ref<UIIndoor> uIIndoor;
    std::map<int, int> cats_;                      // whose bubbles these are, and where they sit
    std::list<CatWord> catWordList;
};
