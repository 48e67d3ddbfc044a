// Keys on which a cat plays a tune and the player repeats it: with a mark for each note, and hearts for what may go wrong.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "lib/Life.h"
#include "lib/Signal.h"

class TuneBoard : public Component {
public:
    static constexpr int keys = 5, hearts = 3;
    std::string sound = "miniGameKey";           // of a key, before its number
    Signal<bool> onKey;                          // one sounds, or has ended: whoever plays moves to it
    void Fields(FieldVisitor& field) override { field("sound", sound); }
    void OnCreate() override;

    static std::vector<int> Draw(int length);
    Routine Listen(std::vector<int> tune);       // the cat plays
    Task<bool> Repeat(std::vector<int> tune);    // the player does. False: a wrong key
    void ShowHearts(int left) const;
    void LoseHeart(int left);                    // the one after so many flickers and goes out
    void Clear();                                // nothing is played any more

private:
    enum class Hint { hold, now, right, wrong };
    void PlayKey(int key, bool isPlayer);
    void ShowHint(const char* text) const;       // "": it goes
    void ShowSteps(std::size_t done, std::size_t all) const;
    void SetStep(std::size_t step, Hint hint) const;
    GameObject& Key(int key) const { return Need("Keys").Child(key); }
    int pressed_ = -1;
    bool isAsked_ = false;                       // to hear it once more
    Life light_;
};
