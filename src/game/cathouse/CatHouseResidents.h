// What the second table of the cat house holds: what its residents say, do, dream and hide, and where they travel.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/Const.h"
#include "game/cathouse/CatHouseKinds.h"
#include "lib/OrderedMap.h"

struct CatHouseResidents {
    struct CatKizunaBubbleInfo {
        enum Resident { Cat, RedBean, BlackBean };
        enum Mood { Bad, Normal, Happy };
        std::map<CHbubbleType, std::vector<std::string>> say[3][3];       // by resident and mood
        std::string GetRandomSay(int catId, double mood, CHbubbleType type) const;  // empty: nothing to say
    };
    struct ThinkInfo {                               // a note of the diary, with what the player may answer
        int id = 0;
        std::vector<std::string> say_1, answer_1, comment;
        std::vector<int> secretSay, secretAns;       // the secret that a line leads to; 0: none
        std::string photoBg, photoDeco;
        bool HasPhoto() const { return !photoBg.empty() || !photoDeco.empty(); }
        bool AllAnswered() const;
        bool AllSecretUnlocked() const;
        const std::string& GetSay(int& secretId) const;
        const std::string& GetAnswer(int index, int& secretId) const;
        const std::string& GetComment(int index) const { return comment.at(index); }
    };
    struct EventInfo {                               // what a cat did, where, and what it thinks of it
        int id = 0;
        std::vector<int> places, thinkId, catReq;    // cats: empty is every one
        std::string action;
        int RandomPlace() const;
        int RandomThink() const;
        bool Suits(int catId) const;
    };
    static bool IsFor(int wanted, int catId);        // wanted: 0 is every resident, -1 every one that is a cat
    struct DailyInfo {
        int id = 0;
        std::int64_t actTime = 0, costTime = 0;      // the first is the time of day
        int catId = 0, eventId = 0;
        std::vector<int> filterEvent;
        int lvReq = 0;
        int actTime_Day = -1;                        // 0 is Sunday; -1: every day
        bool RightCat(int cat) const { return IsFor(catId, cat); }
        bool RightDay(int weekDay) const { return actTime_Day == -1 || actTime_Day == weekDay; }
        bool RightLv(int lv) const { return lvReq == 0 || lv >= lvReq; }
    };
    struct CatInfo {
        int catId = 0, birthDay_month = 0, birthDay_day = 0;
        CHtaste like_water{}, like_food{};
        std::string houseImg;
        std::vector<int> wantDressSet, secrets;
        int like_cloth = 0, like_cloth_sId = 0;      // a piece of clothing, and the secret that it tells when it wears that; 0: none
        std::int64_t tryPlayTime = 0;                // until then it may be tried out
        int inviteThinkId = 0, inviteSecretId = 0;   // the note that it leaves on the first day
        std::vector<std::pair<std::string, std::string>> voice;  // what others say, and what it says in place of it; for "" it begins so
        std::string InItsVoice(std::string line) const;
        bool TryPlayble() const;
        int RandomWantDressSet() const;              // -1: it wishes for none
    };
    struct CatSecretInfo {
        int id = 0;
        std::string title, titleAni, titleImg;
        int titleBg = 0;
        std::string rwdImg, desc, desc_Hide;
        bool hide = false;
        int catId = 0, lvHint = 0;
    };
    struct CatStoryInfo {
        struct Choice {
            int iconId = 1;
            std::string choiceText;
            std::vector<std::string> choiceAnswer;   // lines said after it
            std::string choiceRwd;
            int warpStoryId = 0;                     // the story that follows; 0: none
            explicit Choice(const std::string& text);  // "3@好呀#谢谢#1_5#0"; throws
        };
        int id = 0;
        CHstoryTriggerType triggerType{};
        CHstoryType storyType{};
        int catId = 0;                               // as IsFor reads it
        int rank = 0;                                // the lowest goes first
        int lvReq = 0;
        std::vector<std::string> say;
        int storyGiftId = 0;                         // of id2StoryReqDic
        std::vector<Choice> choices;
    };
    struct CatPhoto {
        int id = 0, catId = 0, rank = 0;
        std::string title, bgResId, photoResId;
        bool reapeatable = false;
    };
    struct CatTripAction {
        struct AniWithPhoto {
            std::string ani;
            int times = 0, photoId = 0;              // the photo that can be taken of it
            bool faceRight = false;
        };
        int id = 0, catId = 0, spot = 0;
        TripPlace place{};
        int constPhotoId = 0;                        // of the place itself
        std::vector<AniWithPhoto> steps;
    };
    struct TripItem {
        int id = 0, rank = 0;
        std::string name, desc;
        TripEquipType equipType{};
        CurrencyKind costType{};
        int cost = 0;
    };
    struct TripEvent {
        int id = 0, catId = 0;
        TripPlace tripPlace{};
        int npcId = 0, npcSpot = 0;
        std::string npcAni;
        std::int64_t npcTime = 0;
        std::string storyId;
        std::vector<int> reqEvent, reqItems;
        std::vector<std::string> reqDress;
        int reqTripTimes = 0, reqLv = 0;
    };
    struct TripInfo {
        TripPlace tripPlace{};
        std::string name;
        int reqLv = 0;
    };

    CatKizunaBubbleInfo BubbleInfo;
    std::map<int, std::string> id2PlaceDic;
    std::map<int, ThinkInfo> id2ThinkDic;            // with the invite notes, see CatInviteNoteId
    int thinkIdMax = 0;                              // without them
    OrderedMap<int, EventInfo> id2EventDic;
    OrderedMap<int, DailyInfo> id2DailyDic;
    OrderedMap<int, CatInfo> id2CatDic;
    std::vector<int> tryPlayCatList;                 // that could be tried out when the table was read
    std::map<int, CatSecretInfo> id2SecretDic;
    OrderedMap<int, CatStoryInfo> id2StoryDic;
    std::map<CHstoryType, std::vector<int>> storyType2StoryList;
    std::map<CHstoryTriggerType, std::vector<int>> triggerType2StoryList;  // without greetings
    int SetDefaultNickNameStory = 0, SetSpecialNickNameStory = 0;          // stories; 0: none
    int DefaultFavor_WaterStory = 0, DefaultFavor_FoodStory = 0, DefaultDressStory = 0;
    std::map<int, CatPhoto> id2catPhotoDic;
    std::map<int, std::vector<int>> catId2photoList;
    std::map<int, CatTripAction> id2tripActionDic;
    std::map<int, std::vector<int>> catId2tripAniList;
    std::map<TripPlace, std::vector<int>> tripPlace2tripAniList;
    std::map<int, TripItem> id2tripItemDic;
    std::map<TripEquipType, std::vector<int>> type2tripItemDic;
    std::map<int, TripEvent> id2tripEventDic;
    std::map<int, std::vector<int>> catId2tripEventDic;  // 0: every cat
    std::map<TripPlace, TripInfo> tripPlaceInfoDic;
    int GraduateLv = 0;                              // bond level from which the mood stays high
    int DressEventRate_emptyCloth = 0, DressEventRate_lessCloth = 0;  // percent: who wears nothing, or little, wishes for clothes
};
