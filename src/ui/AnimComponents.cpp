#include "ui/AnimComponents.h"

#include <algorithm>
#include <cmath>

#include "engine/Time.h"

void DoShowHideAnimUtil::Fields(FieldVisitor& field) {
    field("IsHorizontal", IsHorizontal);
    field("HideAnchorPos", HideAnchorPos);
    field("ShowAnchorPos", ShowAnchorPos);
    field("AnimSpeed", AnimSpeed);
}
Vec2 DoShowHideAnimUtil::Place(bool isShow) const {
    const Vec2 now = Object().AnchoredPosition();
    const float wanted = isShow ? ShowAnchorPos : HideAnchorPos;
    return IsHorizontal ? Vec2{wanted, now.y} : Vec2{now.x, wanted};
}
void DoShowHideAnimUtil::QuickHideOrShow(bool isShow) { Object().SetAnchoredPosition(Place(isShow)); }
void DoShowHideAnimUtil::DOUIShowOrHide(bool isShow) {
    Seq.Kill(true);
    Seq = Sequence(this);
    Seq.RealTime().Append(Tween::Move(Object(), Place(isShow), AnimSpeed * 0.2f));
}

void DoSerieAnim::Fields(FieldVisitor& field) {
    field("MyAnimType", MyAnimType);
    field("anim", anim);
    field("speed", speed);
    field("PauseAnim", PauseAnim);
}
void DoSerieAnim::Show(int index) {
    const int last = static_cast<int>(anim.size()) - 1;
    if (Image* image = Get<Image>(); image && last >= 0) image->SetSprite(anim[static_cast<std::size_t>(std::clamp(index, 0, last))]);
}
void DoSerieAnim::StartOneTime() {
    MyAnimType = AnimType::OneTime;
    curNum = 0;
    PauseAnim = false;
}
void DoSerieAnim::ResetOneTime() {
    StartOneTime();
    PauseAnim = true;
    Show(0);
}
void DoSerieAnim::OnFrame() {
    if (anim.empty() || PauseAnim) return;
    const auto count = static_cast<float>(anim.size());
    curNum += Time::UnscaledDelta() * speed;
    if (MyAnimType == AnimType::Yoyo) return Show(static_cast<int>(std::abs(std::sin(curNum)) * count));
    if (MyAnimType == AnimType::Restart) return Show(static_cast<int>(std::fmod(curNum, count)));
    Show(static_cast<int>(curNum));
    PauseAnim = curNum >= count - 1;
}

void LightAnim::OnEnable() {
    Graphic* graphic = Get<Graphic>();
    if (!graphic) return;
    constexpr float half = 41 / 20.0f;
    graphic->SetAlpha(1);
    sequence = Sequence(this);
    sequence.Append(Tween::Alpha(*graphic, 0.5f, half).With(Ease::OutCubic)).Append(Tween::Alpha(*graphic, 1, half).With(Ease::InCubic)).Loops(-1);
}

void IconRotate::OnFrame() { Object().SetRotation(std::fmod(Object().Rotation() + rotSpeed * Time::Delta() * 60, 360.0f)); }

void SimpleMovementUtil::Fields(FieldVisitor& field) {
    field("StartAnchorPos", StartAnchorPos);
    field("EndAnchorPos", EndAnchorPos);
    field("duration", duration);
}
void SimpleMovementUtil::OnStart() {
    Sequence(this).Append(Tween::Value(this, 0, 1, duration, [this](float part) {
        Object().SetAnchoredPosition(StartAnchorPos + (EndAnchorPos - StartAnchorPos) * part);
    })).Loops(-1);
}
