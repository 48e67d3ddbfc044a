// A label that counts down to a moment, or up from one.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "core/DateUtils.h"
#include "engine/GameObject.h"

class Text;

class TimeRemain : public Component {
public:
    enum class RemainMode { Remaining = 0, Elapsed = 1 };
    std::function<void()> OnTimeOver;
    CountMode countMode = CountMode::Padded;
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    // "@" in the format is the time; without one it follows the text.
    void SetRemain(std::int64_t time, std::string textFormat = "", RemainMode mode = RemainMode::Remaining);
    bool IsTimeOver() const { return isTimeOver; }

private:
    void Show();
    void Write(const std::string& shown);
    Ref<Text> text, text_tmp;     // without either, the label on its own object
    std::int64_t time_ = 0;
    std::optional<std::int64_t> shown_;
    std::string textFormat;
    RemainMode remainMode = RemainMode::Remaining;
    bool isTimeOver = true;
};
