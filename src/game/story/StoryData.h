// The stories' records: an act, its steps, and the functions of the game that stories unlock.
//
// Acts are written in `content/stories`, a file a section of the plot; the first fitting one starts, in the order in which they stand there:
//
//     <Act refId="50_2" trigger="1" triggerType="1#50_1">
//       <talk role="Cat_1" emo="Happy" bars="in">早上好！@的第一天！</talk>
//       <select role="c_1" label="ask">要开门吗？<answer to="yes">开！</answer><answer to="no">再睡会儿</answer></select>
//       <talk role="me" label="no">……</talk>
//       <jump to="ask"/>
//       <talk role="Cat_1" label="yes">欢迎光临！</talk>
//     </Act>
//
// An element is a step, its name the kind of step, its text what is shown ("@" is the hotel, "$" the player, "[cr]" and its siblings are
// mark-up). Attributes are fields of the record; a step with a `label` can be jumped to, in place of the next one.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Fields.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

class ContentCheck;

enum class ProgressType {
    Ani = 0, Text = 1, Talk = 2, Select = 3, Hint = 4, Pic = 5, Awd = 6, Pause = 7, Tutorial = 8, Jump = 9, Msg = 10, NewTutorial = 11,
    UnlockFunc = 12, NewPic = 13, OpenTask = 14, CompleteTask = 15
};

template <>
struct FieldKind<RewardItem> {
    static void Read(RewardItem& value, const std::string& text, FieldContext&) { value = RewardItem(text); }
    static void Copy(RewardItem& to, const RewardItem& from, FieldContext&) { to = from; }
};

struct SelectItem {
    std::string content;
    int nextStep = 0;
    std::string unlockReq;                       // see GetTaleLock in CatStories.h
};

// One step. Each kind of page reads what concerns it.
struct ProgressData {
    std::string refId;                           // "50_1_3"
    int step = 0;                                // from 1
    ProgressType type{};
    std::string content;                         // the text

    std::string BGM, SFX;                        // "0" or empty: the music stays
    std::string topBar, downBar;                 // black bars: "in", "out"; empty: as they are. `bars` says it for both
    float aniTime = 0.15f;

    std::string role;                            // talk: "Cat_5", "me", "npc_3", "u_5" (nobody knows that cat yet), "aside". select: "c_5" for cats
    std::string emo, ani;                        // the icon beside the face; the face itself, in a choice the animation
    std::string effect;                          // "shock…": a jagged box; "shock_1": large letters, too
    std::string contentType;                     // "left", "middle", else right. Unless it says so, the player speaks on the right, the others on the left
    std::string imageID;                         // a picture; "0" or empty: none
    std::vector<SelectItem> contentList;

    std::string aniData, aniName, textColor;     // a cut-scene
    float preTime = 0;                           // so long before its end the text comes

    std::vector<RewardItem> rewardList;
    float pauseTime = 0;                         // 0: until the player has done what the story asks for
    int nextStep = 0;
    std::string msgData, msgRemark;
    std::string funcKey;
    bool isTryDoUnlockAni = true, isTryDoFlyAni = true;
    int taskID = 0;
    bool doHideAni = false;

    std::string tutorialType;
    std::vector<std::string> speakTipList, emoSpriteList;  // a line and its face for each stage
    std::string GetEmoSprite(int index) const { return index >= 0 && index < static_cast<int>(emoSpriteList.size()) ? emoSpriteList[index] : ""; }

    void Fields(FieldVisitor& field);
};
using ProgressList = std::map<int, ProgressData>;

// How a cat's tale may end. `<ending refId="A" title="…" firstPassRwd="…" othersPassRwd="…"/>` stands in the act; the step `msgData="end#A"` reaches it.
struct CatStoryEndData {
    std::string refId, title;
    std::vector<RewardItem> firstPassRwd, othersPassRwd;
    void Fields(FieldVisitor& field);
};

// An act.
struct NewStory {
    std::string refId;                           // "50_1"
    std::string trigger;                         // what a screen reports when it starts
    std::string triggerType = "0";               // and under which condition: see NewStoryManager
    std::string nextRefId;                       // the act that follows at once
    ProgressList steps;

    std::string title;                           // side stories are chosen by their titles
    int fameLevel = 0;                           // and need this much fame
    std::vector<RewardItem> needs, cost;         // what must be in the bag; what a cat wants for its tale
    std::string unlockReq;                       // and what has to come before: see GetTaleLock in CatStories.h
    std::vector<CatStoryEndData> endings;

    void Fields(FieldVisitor& field);
};
using Acts = OrderedMap<std::string, NewStory>;

// All acts of a folder of the content: "stories", "branchstories", "catstories", "tutorials".
Acts ReadStories(const std::string& folder);
// What is wrong in them: ids that lead nowhere, and steps from which no way leads to the end.
void CheckStories(const ContentCheck& check, const std::string& folder, const Acts& acts);

// A function that players don't have from the start.
struct NewStoryUnlockFuncData {
    std::string refId;                           // "1_14": page 1 is the hotel's main screen, 2 the hall, 3 the garden
    std::string name, iconRes;
    std::string path;                            // of its button on that page; "GoConvenient": it stands in the quick menu
    std::string showType;                        // empty: unlocked by a step of a story; "1" always there; "0" never; else by an act

    std::string Page() const { return refId.substr(0, refId.find('_')); }
    bool isActiveBtn() const;
    bool IsInConvenientMenu() const { return path.find("Convenient") != std::string::npos; }
    std::string ButtonPath() const;              // from the canvas; empty without a button there
    GameObject* TryGetButton() const;            // also a hidden one; null when its page isn't open, or a later version brings its menu
};
