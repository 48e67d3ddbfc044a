/*
 * Writes the span between a moment and the clock onto a label, but only when the number has
 * changed. SetRemain starts it and shows the first value at once; until then, and after a
 * countdown has ended, OnFrame rests. Counting up doesn't end.
 */
#include "ui/widgets/TimeRemain.h"

#include "core/MyStringUtil.h"
#include "engine/Text.h"
#include "lib/Log.h"

void TimeRemain::Fields(FieldVisitor& field) {
    field("text", text);
    field("text_tmp", text_tmp);
    field("countMode", countMode);
}

void TimeRemain::SetRemain(std::int64_t time, std::string format, RemainMode mode) {
    time_ = time;
    textFormat = std::move(format);
    remainMode = mode;
    isTimeOver = false;
    // An empty value equals no span, so a new format is written even if the number is the same.
    shown_.reset();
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
    // Set before OnTimeOver is called, because that may call SetRemain, which clears it for the
    // next countdown.
    isTimeOver = remainMode == RemainMode::Remaining && span <= 0;
    if (isTimeOver) {
        Write("已结束");
        if (const auto call = OnTimeOver) Guard("TimeRemain", call);  // a copy: the call may set another
        return;
    }
    const std::string counted = DayTimeConfig::GetTimeStr(span, countMode);
    std::string shown = textFormat;
    if (shown.find('@') == std::string::npos) shown += counted;
    else MyStringUtil::ReplaceAll(shown, "@", counted);
    Write(shown);
}

void TimeRemain::Write(const std::string& shown) {
    if (text) text->SetText(shown);
    if (text_tmp) text_tmp->SetText(shown);
    if (Text* own = text || text_tmp ? nullptr : Get<Text>()) own->SetText(shown);
}
