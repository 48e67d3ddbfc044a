/*
 * Checks the loaded cat house tables against each other and against the pictures, animations and
 * other tables they refer to. Check runs one group of tests after another, and each failed test is
 * logged through Expect with the table, the id and the reason. Nothing is repaired or stopped, so
 * one run reports many faults in the data. Many tests guard what the game code relies on without
 * asking, such as a list that must not be empty before something is drawn from it.
 */
#include <algorithm>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/FigureData.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using enum CHbuff;

namespace {
void Expect(bool holds, const std::string& where, int id, const std::string& what) {
    if (!holds) Log::Error("CatHouse, " + where + " " + std::to_string(id) + ": " + what);
}
void Animation(const std::string& where, int id, const std::string& name) {
    // Loaded at the first call and kept. This one figure stands for all cats, so an animation that
    // only another figure has is reported.
    static const FigurePtr cat = ResManager::GetSpines(SpineResType::CatSpine, 1);
    Expect(cat->file->Find(name), where, id, "cats have no animation " + name);
}
}  // namespace

void CatHouseLoader::Check(const ContentCheck& check) const {
    CheckHouse(check);
    CheckFood(check);
    CheckDiary();
    CheckCats(check);
    CheckStories();
    CheckTrips(check);
}

void CatHouseLoader::CheckHouse(const ContentCheck& check) const {
    for (const CHactionType kind : {CHactionType::水碗, CHactionType::饭碗, CHactionType::猫砂}) {
        const auto* stock = StateValueInfoDic.Find(kind);
        // Looked up with Find rather than At, so that a missing row is reported like any other
        // fault.
        Expect(stock && stock->AutoTriSecs > 0 && !stock->InvMax.empty(), "stock", static_cast<int>(kind), "it is never used up, or has no bowl");
    }
    // A new CHbuff needs to be added to this list by hand, or its missing row goes unnoticed.
    for (const CHbuff kind : {陶醉, 元气满满, 满怀期待, 干净卫生, 心动, 心满意足, 治疗中, 已关灯, 生病, 恶心, 饥饿, 口渴, 孤独, 寂寞, 离家出走, 遍地猫毛,
                              陶醉间隔, 心满意足间隔, 干净卫生间隔, 想如厕, 想看电视, 无聊, 太幸福啦, 可喂药, 断粮, 断水, 厕所已满, 睡眠时间})
        Expect(BuffInfoDic.Contains(kind), "state", static_cast<int>(kind), "no row");
    // The pause must be strictly longer than its state: 60 against 60 is reported, 60 against 61
    // is not.
    for (const auto& [state, pause] : {std::pair{陶醉, 陶醉间隔}, {心满意足, 心满意足间隔}, {干净卫生, 干净卫生间隔}})
        Expect(BuffInfoDic.At(state).duration < BuffInfoDic.At(pause).duration, "state", static_cast<int>(state), "it begins anew before its end");
    for (int lv = 1; lv <= kizunaLvMax; ++lv) Expect(KizunaInfoDic.contains(lv), "bond level", lv, "no row");
    for (int house = 1; house <= buildMax; ++house) Expect(BuildInfoDic.contains(house), "house", house, "no price");
    // Whole moods from 0 to 100 are tried, both ends included. A band excludes its upper end, so
    // the top one must reach beyond 100: a band from 80 to 100 leaves mood 100 without a row. The
    // idle list must not be empty, because RandomIdleAni draws from it.
    for (int mood = 0; mood <= 100; ++mood) {
        const MoodInfo* band = GetMoodInfo(mood);
        Expect(band && band->range.x <= mood && mood < band->range.y && !band->ani_idle.empty(), "mood", mood, "no band");
    }
    for (const auto& [name, band] : MoodInfoDic) {
        for (const std::string& animation : band.ani_idle) Animation("mood " + name, band.iconId, animation);
        Animation("mood " + name, band.iconId, band.ani_walk);
    }
    // Finding some row is not enough; it must also carry the state that was asked for.
    for (const SleepStates state : {SleepStates::清醒, SleepStates::想睡觉, SleepStates::睡觉})
        Expect(GetSleepInfo(state) && GetSleepInfo(state)->state == state, "sleep", static_cast<int>(state), "no row");
    for (const SpEventRwd& event : spEventRwdList) check.CatToMeet("CatHouse, achievement " + event.id, event.catId);
}

void CatHouseLoader::CheckFood(const ContentCheck& check) const {
    // The two 人形 bowls have food lists of their own, from which residents that are no cats are
    // fed.
    for (const CHactionType kind : {CHactionType::水碗, CHactionType::饭碗, CHactionType::猫砂, CHactionType::水碗_人形, CHactionType::饭碗_人形}) {
        const auto& list = GetFeedList(kind);
        Expect(!list.empty(), "food", static_cast<int>(kind), "there is none for that bowl");
        for (std::size_t i = 0; i < list.size(); ++i) {
            // Food ids have to equal their position in the list, starting at 0. With ids 0, 1, 3
            // the fault shows at position 2.
            Expect(list[i]->foodId == static_cast<int>(i), "food " + list[i]->id, static_cast<int>(i), "a gap before it");
            // The bowl is measured by the first entry of InvMax. If that is 100, amounts from 1 to
            // 100 pass, while 0 and 101 are reported.
            const int room = GetStateInfo(kind).InvMax.front();
            Expect(list[i]->amountAdd > 0 && list[i]->amountAdd <= room, "food " + list[i]->id, list[i]->amountAdd, "so much doesn't fit a bowl");
            check.Picture("CatHouse, food " + list[i]->id, "CatHouseFood/" + std::to_string(list[i]->resId));
        }
    }
}

void CatHouseLoader::CheckDiary() const {
    for (const auto& [id, think] : id2ThinkDic) {
        // The same index picks a comment and its answer, so both lists need one length:
        // AllAnswered counts the comments, GetAnswer reads the answers. GetSay takes the first
        // line of say_1 without asking whether there is one.
        const bool isWhole = !think.say_1.empty() && !think.comment.empty() && think.comment.size() == think.answer_1.size();
        Expect(isWhole, "note", id, "not one comment for each answer");
        for (const auto* secrets : {&think.secretSay, &think.secretAns})
            for (const int secret : *secrets) Expect(secret == 0 || id2SecretDic.contains(secret), "note", id, "no secret " + std::to_string(secret));
    }
    for (const auto& [id, event] : id2EventDic) {
        // RandomPlace and RandomThink draw from these two lists, so neither may be empty.
        Expect(!event.places.empty() && !event.thinkId.empty(), "event", id, "it has no place, or no note");
        for (const int place : event.places) Expect(id2PlaceDic.contains(place), "event", id, "no place " + std::to_string(place));
        for (const int think : event.thinkId) Expect(id2ThinkDic.contains(think), "event", id, "no note " + std::to_string(think));
    }
    for (const auto& [id, daily] : id2DailyDic) {
        const auto* event = id2EventDic.Find(daily.eventId);
        // An event without catReq suits anyone. One that asks for certain cats needs a daily row
        // that names one of them, so a daily catId of 0 fails there.
        const bool fits = event && (event->catReq.empty() || (daily.catId != 0 && event->Suits(daily.catId)));
        Expect(fits, "daily event", id, "its event is none for that cat");
    }
}

void CatHouseLoader::CheckCats(const ContentCheck& check) const {
    const auto& cats = Table<CatsInfoLoader>();
    // Goes from the general cat table to this one, and so finds the cats that were added there but
    // have no row here.
    for (const auto& [id, cat] : cats.GetGetBaseInfoDic()) Expect(id2CatDic.Contains(id), "cat", id, "no row");
    const auto* clothes = FindTable<CatDressLoader>();
    for (const auto& [id, cat] : id2CatDic) {
        check.Cat("CatHouseKizuna, cat", id);
        Expect(cat.inviteSecretId != 0, "cat", id, "its first note leads to no secret, so it comes again each day");
        Expect(catId2photoList.contains(id) && catId2tripAniList.contains(id), "cat", id, "no photos");
        for (const int set : cat.wantDressSet) Expect(clothes->id2DecoSetDic.Contains(set), "cat", id, "no set of clothes " + std::to_string(set));
        // A 0 says that the cat has no favourite piece, and passes.
        Expect(!cat.like_cloth || clothes->id2decoItemDic.Contains(cat.like_cloth), "cat", id, "its favourite piece of clothing is none");
        const auto offers = [&](CHactionType bowl, CHtaste taste) {
            // Residents that are no cats are served from the 人形 lists, so their taste has to be
            // offered there.
            const auto& list = GetFeedList(CatsInfoLoader::IsCat(id) ? bowl : bowl == CHactionType::水碗 ? CHactionType::水碗_人形 : CHactionType::饭碗_人形);
            return std::any_of(list.begin(), list.end(), [&](const FoodInfo* food) { return food->type == taste; });
        };
        // One food of the right taste is enough, but water and food are both needed.
        Expect(offers(CHactionType::水碗, cat.like_water) && offers(CHactionType::饭碗, cat.like_food), "cat", id, "nobody sells its favourite");
    }
    for (const auto& [id, secret] : id2SecretDic) {
        Animation("secret", id, secret.titleAni);
        const std::string where = "CatHouseKizuna, secret " + std::to_string(id);
        check.Picture(where, "CatSecretBg/" + std::to_string(secret.titleBg));
        // The reward picture is optional, the title picture above is not.
        if (!secret.rwdImg.empty()) check.Picture(where, "CatSecretRwdItem/CDSM_S_" + secret.rwdImg);
        // A secret can be reached through a note, by its line or one of its answers. Any note
        // counts, whichever cat it belongs to.
        const bool isFound = std::any_of(id2ThinkDic.begin(), id2ThinkDic.end(), [&, secretId = id](const auto& think) {
            const auto leads = [&](const std::vector<int>& secrets) { return std::find(secrets.begin(), secrets.end(), secretId) != secrets.end(); };
            return leads(think.second.secretSay) || leads(think.second.secretAns);
        });
        const auto* cat = id2CatDic.Find(secret.catId);
        // The other way is the secret tied to the favourite clothes of the cat that owns it.
        Expect(isFound || (cat && cat->like_cloth_sId == id), "secret", id, "nothing leads to it");
    }
}

void CatHouseLoader::CheckStories() const {
    // Walks the enum by number from 0, so 决定后续 has to stay its last value and the numbers must
    // have no gaps.
    for (int type = 0; type <= static_cast<int>(CHstoryType::决定后续); ++type)
        Expect(storyType2StoryList.contains(static_cast<CHstoryType>(type)), "story type", type, "there is none");
    // GetCatFavorStory falls back on the first two when a cat has no story of its own.
    for (const int id : {DefaultFavor_WaterStory, DefaultFavor_FoodStory, DefaultDressStory})
        Expect(GetStory(id), "story", id, "one for all residents is missing");
    for (const auto& [id, story] : id2StoryDic) {
        Expect(story.id == id && !story.say.empty() && !story.choices.empty(), "story", id, "another id, no line or no answer");
        // Both the quest and its sequel look up what is asked for by storyGiftId.
        const bool isQuest = story.storyType == CHstoryType::任务 || story.storyType == CHstoryType::任务后续;
        Expect(!isQuest || id2StoryReqDic.contains(story.storyGiftId), "story", id, "it asks for nothing");
        if (story.storyType == CHstoryType::穿衣) continue;  // there the number says whether the wardrobe opens
        for (const auto& choice : story.choices)
            Expect(choice.warpStoryId == 0 || GetStory(choice.warpStoryId), "story", id, "no story " + std::to_string(choice.warpStoryId));
    }
}

bool CatHouseLoader::IsTripStory(const std::string& hotelEvent) const {
    // Compares with each trip event in turn; an id that none of them uses gives false.
    return std::any_of(id2tripEventDic.begin(), id2tripEventDic.end(), [&](const auto& event) { return event.second.storyId == hotelEvent; });
}
void CatHouseLoader::CheckTrips(const ContentCheck& check) const {
    for (const auto& [place, info] : tripPlaceInfoDic)
        Expect(tripPlace2tripAniList.contains(place), "trip to", static_cast<int>(place), "no scenery");
    for (const auto& [id, action] : id2tripActionDic) {
        const auto photo = [&, where = id](int photoId) {
            Expect(id2catPhotoDic.contains(photoId), "trip action", where, "no photo " + std::to_string(photoId));
        };
        // Only an action that names no cat has to have a valid constPhotoId.
        if (action.catId == 0) photo(action.constPhotoId);
        for (const auto& step : action.steps) {
            Animation("trip action", id, step.ani);
            if (step.photoId != 0) photo(step.photoId);
        }
    }
    for (const auto& [id, event] : id2tripEventDic) {
        check.Cat("CatHouseKizuna, trip event", event.npcId);
        // A catId of 0 leaves the event open to any cat, so there is no cat to look up.
        if (event.catId != 0) check.Cat("CatHouseKizuna, trip event", event.catId);
        Animation("trip event", id, event.npcAni);
        // Compares the event with each action, whichever cat the action is for. Sharing the place
        // alone is fine; sharing both place and spot is reported, with the action's id.
        for (const auto& [act, action] : id2tripActionDic)
            Expect(action.place != event.tripPlace || action.spot != event.npcSpot, "trip event", id, "who passes by stands where a cat acts, see " + std::to_string(act));
    }
}
