/*
 * Explains one state of the cat in the house on show, and flies between the state's icon and its
 * own place. Open fills the texts from the state's table row and starts a clock that renews the
 * time every second. The night is a special case: it shows the hours from SleepSchedule, without
 * mood or duration.
 */
#include "game/cathouse/screen/BuffHintPanel.h"

#include <cmath>

#include "core/DateUtils.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "ui/animation/SpineUtils.h"

void BuffHintPanel::Open(const Args& args) {
    // Without a buff among the arguments, the panel shows the night.
    const auto buff = Arg<CatHouseData::Buff>(args, 1).value_or(CatHouseData::Buff{CHbuff::睡眠时间, DateUtils::GetNowTimeUnix()});
    const CatHouseLoader::BuffInfo* row = Table<CatHouseLoader>().BuffInfoDic.Find(buff.buffType);
    const CatHouseData* house = Houses().NowCatHouseData();
    if (!row || !house) return;
    if (const auto icon = Arg<Vec2>(args, 2)) {
        // The icon comes in world coordinates, while the panel moves in its parent's; Fly scales
        // this point, 1 being the icon and 0 the panel's place.
        buffFromPos = Object().Parent()->ToWorld().Inverse()(*icon);
        Fly(1, 0);
    }
    auto& cat = Need<SkeletonGraphic>("CatChara");
    CommonUtils::SetCatSpine(cat, house->catId, true);
    // Falls back to Idle_1 if the row names no animation or this cat's skeleton lacks it.
    cat.Play(0, row->ani.empty() || !Figures::Has(*cat.skeleton, row->ani) ? "Idle_1" : row->ani, true);
    const bool isNight = buff.buffType == CHbuff::睡眠时间;
    Need<Text>("BuffName/Text").SetText(row->name);
    Need("Comment").SetActive(!row->infoComment.empty());
    Need<Text>("Comment/Text").SetText(row->infoComment);
    Need<Text>("BuffInfo/Title").SetText(isNight ? "睡眠时间表" : "造成状态的原因?");
    Need<Text>("BuffInfo/Desc").SetText(isNight ? SleepSchedule() : row->info);
    Need("Warnning").SetActive(isNight || !row->infoEnd.empty());
    Need<Text>("Warnning/titleText").SetText(isNight ? "关灯睡觉觉" : "解除状态?");
    // For the night, the row's info moves down here, as the schedule has taken its place above.
    Need<Text>("Warnning/Text").SetText(isNight ? row->info : row->infoEnd);
    const bool hasMood = !isNight && buff.buffType != CHbuff::治疗中 && row->moodPerHour != 0;
    Need("Mood").SetActive(hasMood);
    char mood[16];
    // The plus flag prints the sign of gains too: 2.5 becomes "+2.5".
    std::snprintf(mood, sizeof mood, "%+g", row->moodPerHour);
    Need<Text>("Mood").SetText(std::string("心情 每小时 ") + mood);
    Need("BuffDur").SetActive(!isNight && (row->duration > 0 || hasMood));
    // Runs on after Open has returned, so it holds copies of the buff and duration. Started at
    // 1000 and lasting 600, it has 400 left at 1200; with no duration it shows the 200 that have
    // passed.
    const auto tell = [this, buff, duration = row->duration] {
        const std::int64_t now = DateUtils::GetNowTimeUnix();
        Need<Text>("BuffDur").SetText(duration > 0 ? "剩余 " + DayTimeConfig::GetTimeStr(buff.startTime + duration - now) : "已持续 " + DayTimeConfig::GetTimeStr(now - buff.startTime));
    };
    tell();
    TimeUtils::GetInstance().AddInterval(this, [tell](int) { tell(); }, {.time = 1});
}

bool BuffHintPanel::LeavesByBackdrop() {
    Fly(0, 1);
    return true;
}
void BuffHintPanel::Fly(float from, float to) {
    constexpr float buffShowTime = 0.25f;
    const auto move = [this](float part) { Object().SetAnchoredPosition(buffFromPos * part); };
    // Puts the panel at its start at once, before the tween's first step.
    move(from);
    Sequence(this).Append(Tween::Value(this, from, to, buffShowTime, move));
}

std::string BuffHintPanel::SleepSchedule() const {
    std::string text;
    for (const auto& [state, name] : {std::pair(SleepStates::清醒, "清醒时间"), {SleepStates::想睡觉, "关灯时间"}, {SleepStates::睡觉, "睡觉时间"}}) {
        const CatHouseLoader::SleepInfo* row = Table<CatHouseLoader>().GetSleepInfo(state);
        if (!row) continue;
        char line[64];
        // The hours are stored in seconds: 79200 / 3600 gives 22:00. Parts of an hour are cut off,
        // so 81000 prints 22:00 as well.
        std::snprintf(line, sizeof line, "%s    %02d:00 - %02d:00", name, static_cast<int>(row->start / 3600), static_cast<int>(row->end / 3600));
        text += (text.empty() ? "" : "\n") + std::string(line);
    }
    return text;
}
