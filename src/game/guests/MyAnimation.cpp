/*
 * Plays a customer's figure by swapping the sprite of its Image. InitData finds the picture set,
 * SetAnimation chooses a row and starts it from its first picture, and OnFrame moves along that
 * row as time passes. The type, index and round counter are shared by them all, and Show draws
 * whatever these point at.
 */
#include "game/guests/MyAnimation.h"

#include <sstream>

#include "engine/Graphic.h"
#include "engine/Time.h"
#include "game/guests/CustomLoader.h"
#include "lib/Log.h"
#include "ui/widgets/UITools.h"

void FieldKind<MyAniTimeUtils>::Read(MyAniTimeUtils& value, const std::string& text, FieldContext&) {
    std::istringstream in(text);
    in >> value.aniTime >> value.aniIndex;
    // The stream fails if either number is missing or malformed; text after the second one is
    // ignored.
    if (!in) throw std::runtime_error("\"" + text + "\" is no picture of a figure");
}
void MyAnimation::Fields(FieldVisitor& field) {
    field("shortIdleAniList", shortIdleAniList);
    field("idleAniList", idleAniList);
    field("happyAniList", happyAniList);
    field("walkAniList", walkAniList);
}
void MyAnimation::InitData(MyAniTypeEnum type, int customTypeEnum) {
    const CustomData* customer = CustomLoader::Find(customTypeEnum);
    if (!customer) Log::Error("there is no customer " + std::to_string(customTypeEnum));
    // With 0, Show draws nothing, though the row and its rounds still run.
    resID = customer ? customer->resID : 0;
    SetAnimation(type);
}
void MyAnimation::SetAnimation(MyAniTypeEnum type, int loopTime, CommonAnimation::Done call) {
    if (call) callBack = std::move(call);
    aniTypeEnum = type;
    loopCounter = loopTime;
    nowAniTime = 0;
    nowAniIndex = 0;
    Show();
}
void MyAnimation::Clear() {
    nowAniIndex = 0;
    callBack = nullptr;
}
const std::vector<MyAniTimeUtils>& MyAnimation::List() const {
    switch (aniTypeEnum) {
        case MyAniTypeEnum::ShortIdle: return shortIdleAniList;
        case MyAniTypeEnum::Happy: return happyAniList;
        case MyAniTypeEnum::Walk: return walkAniList;
        default: return idleAniList;
    }
}
std::string MyAnimation::GetSpriteName() const {
    // ShortIdle has its own timing but shares the "Idle_" pictures.
    const char* kind = aniTypeEnum == MyAniTypeEnum::Happy ? "Happy_" : aniTypeEnum == MyAniTypeEnum::Walk ? "Walk_" : "Idle_";
    return "C" + std::to_string(resID) + "_" + kind + std::to_string(List().at(nowAniIndex).aniIndex);
}
void MyAnimation::Show() {
    if (resID && nowAniIndex < List().size()) CommonUtils::SetSprite(Need<Image>(""), ResType::Customer, GetSpriteName());
}
void MyAnimation::OnFrame() {
    // An empty row ends here: its rounds aren't counted and no callback comes.
    if (nowAniIndex >= List().size()) return;
    nowAniTime += Time::Delta();
    // Times count from the start of the row, so nowAniTime isn't reset between pictures: "0.2 1"
    // and "0.5 2" show the second for 0.3 seconds.
    if (nowAniTime < List()[nowAniIndex].aniTime) return;
    if (++nowAniIndex < List().size()) return Show();
    nowAniTime = 0;
    nowAniIndex = 0;
    // From 2 the counter goes to 1, then 0, and the row is over. From -1 it moves away from 0,
    // hence endless.
    const bool over = --loopCounter == 0;
    if (over) aniTypeEnum = MyAniTypeEnum::Idle;
    Show();
    // Called last and through a copy, since the callback may itself call SetAnimation or Clear and
    // so replace callBack while it runs.
    if (const CommonAnimation::Done call = callBack; over) call();
}
