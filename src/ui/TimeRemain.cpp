#include "ui/TimeRemain.h"

#include "engine/Text.h"
#include "lib/Log.h"

void TimeRemain::Fields(FieldVisitor& field) {
    field("text", text);
    field("countMode", countMode);
}

void TimeRemain::SetRemain(std::int64_t time, std::string format, RemainMode mode) {
    time_ = time;
    textFormat = std::move(format);
    remainMode = mode;
    isTimeOver = false;
    shown_ = -1;
    Show();
}

void TimeRemain::OnFrame() {
    if (!isTimeOver) Show();
}

// Worked out from the clock each time, so that nothing adds up.
void TimeRemain::Show() {
    const std::int64_t now = DateUtils::GetNowTimeUnix(), span = remainMode == RemainMode::Remaining ? time_ - now : now - time_;
    if (span == shown_) return;
    shown_ = span;
    isTimeOver = remainMode == RemainMode::Remaining && span <= 0;
    std::string shown = isTimeOver ? "已结束" : textFormat;
    if (!isTimeOver) {
        const std::string counted = DayTimeConfig::GetTimeStr(span, countMode);
        const std::size_t mark = shown.find('@');
        mark == std::string::npos ? shown.append(counted) : shown.replace(mark, 1, counted);
    }
    if (Text* label = text ? text.Get() : Get<Text>()) label->SetText(shown);
    if (isTimeOver && OnTimeOver) Guard("TimeRemain", OnTimeOver);
}
