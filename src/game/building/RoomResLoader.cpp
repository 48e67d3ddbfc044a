/*
 * Turns the pieces of a room into placed images and then animates the changed ones. SetRoomPart
 * fills decoPartDic with the parts that have a layout, and DoDecoPartChangedAnim goes through it,
 * so the order in LoadRoomImgOfRoom matters. All animations share the sequence changes_, in which
 * each step has its own start time. Whoever calls SetRoomPart directly gets the picture without
 * animation, and the flags of changed parts are kept.
 */
#include "game/building/RoomResLoader.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "data/ResManager.h"
#include "engine/Figure.h"
#include "game/building/DayNightCycleManager.h"
#include "game/building/IndoorFurnAnim.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomPartJsonManager.h"
#include "game/building/RoomsData.h"
#include "ui/animation/CommonAnimation.h"

namespace {
// Indexes from 0, one less than the images' names. Parts 0 to 6 hop and have stars; from 7, the
// ground, they shine instead.
constexpr std::size_t balcony = 2, furnitureParts = 7, ground = 7;
constexpr int livelyBalcony = 283;                 // somebody lives behind it
constexpr float Frames(float count) { return count / CommonAnimation::frameRate; }
void SetWhite(Image& part, float alpha) { part.material.Set("_Color", Color(1, 1, 1, alpha)); }
}  // namespace

void RoomResLoader::LoadRoomImgOfRoom(const std::string& roomId) {
    SetRoomPart(Data<RoomsData>().GetDecorationInRoom(roomId));
    DoDecoPartChangedAnim();
}

std::vector<int> RoomResLoader::checkResId(const std::vector<std::string>& pieces) {
    std::vector<int> numbers;
    // "6_23" gives 23. Without an underscore npos + 1 wraps to 0, and the whole text is read.
    for (const std::string& piece : pieces) numbers.push_back(MyJsonUtils::ParseInt(piece.substr(piece.find('_') + 1)));
    return numbers;
}
void RoomResLoader::SetRoomPart(const std::vector<std::string>& pieces) { SetRoomPart(checkResId(pieces)); }

void RoomResLoader::SetRoomPart(const std::vector<int>& numbers) {
    changes_.Kill();                                   // a piece that still hops would stay where it is
    decoPartDic.fill(nullptr);
    auto& layouts = Manager<RoomPartJsonManager>();
    const GameObject& parts = Object().Child(0);
    for (std::size_t part = 0; part < std::min(numbers.size(), decoPartDic.size()); ++part) {
        const int number = numbers[part];
        Image& image = parts.Need<Image>(std::to_string(part + 1));
        if (part == balcony) ShowView(image, number);
        else image.SetSprite(ResManager::GetSprite(ResType::Part_Furniture, number));
        if (auto* lively = part == balcony ? Find<IndoorFurnAnim>("FurnAnim") : nullptr) lively->SetEnable(number == livelyBalcony);
        // The last digit is the part and the rest the suit: 23 / 10 = 2 asks for the layout of
        // suit 2, and the rectangle in it is "Part_23".
        const PhotoShopJsonModel* layout = layouts.GetRectData(number / 10);
        image.Object().SetActive(layout != nullptr);   // else it would stand where the last one did
        if (!layout) continue;
        CommonUtils::SetRect(image.Object(), layout->GetRect("Part_" + std::to_string(number)));
        decoPartDic[part] = &image;
    }
}

// What can be seen through the window follows the clock.
void RoomResLoader::ShowView(Image& window, int number) {
    const auto show = [&window, number] {
        window.SetSprite(ResManager::GetSprite(ResType::Part_Furniture, std::to_string(number) + (DayNightCycleManager::NeedLight() ? "_night" : "")));
    };
    show();
    // Drops the listener of the piece that was there before, which would put its own picture back
    // at the next change of light.
    QEventSystem::GetInstance().UnRegister(ClientMessageConst::DayNightStateChanged, this);
    QEventSystem::GetInstance().Register(ClientMessageConst::DayNightStateChanged, this, [show](int, const Json&) { show(); });
}

void RoomResLoader::DoDecoPartChangedAnim() {
    changes_ = Sequence(this);
    float start = 0;
    for (std::size_t part = 0; part < decoPartDic.size(); ++part) {
        if (!decoPartDic[part]) continue;
        Image& image = *decoPartDic[part];
        const bool changed = IndoorManager::IsFurnNeedRefresh(static_cast<int>(part));
        // An animation that was killed half way may have left the piece white or at size 0, so
        // both are reset even where nothing has changed.
        image.material = Material();
        image.Object().SetLocalScale(1);
        if (part < furnitureParts) image.Need("SklStar").SetActive(changed);
        if (!changed) continue;
        // Each changed piece of furniture starts 2 frames after the one before, at 0, 2, 4 and so
        // on; unchanged ones take no turn.
        if (part < furnitureParts) PopIn(image, std::exchange(start, start + Frames(2)));
        else Shine(image, part == ground ? 12 : 10);
    }
    IndoorManager::ClearFurnRefreshFlag();
}

// A white flash that becomes the piece, with a hop and stars.
void RoomResLoader::PopIn(Image& part, float start) {
    constexpr float flash = 0.76f;
    // Target and frames of each step. Both lists last 3 + 3 + 2 + 2 = 10 frames, and the hops add
    // up to 0, so the piece ends where its layout put it.
    constexpr std::pair<float, float> scales[] = {{1.1f, 3}, {0.95f, 3}, {1.03f, 2}, {1, 2}}, hops[] = {{33.13f, 3}, {-33.13f, 3}, {6.63f, 2}, {-6.63f, 2}};
    part.material = Material("Unlit/WhiteFor2dRect");
    SetWhite(part, flash);
    GameObject& piece = part.Object();
    // Keeps the piece out of sight until its turn comes at start.
    piece.SetLocalScale(0);
    changes_.InsertCall(start, [&part] { part.Need<SkeletonGraphic>("SklStar").Play(0, "Play", false); });
    float time = start;
    for (const auto& [scale, frames] : scales) changes_.Insert(std::exchange(time, time + Frames(frames)), Tween::Scale(piece, scale, Frames(frames)));
    time = start;
    for (const auto& [height, frames] : hops) changes_.Insert(std::exchange(time, time + Frames(frames)), Tween::MoveBy(piece, {0, height}, Frames(frames)));
    // The white holds for 6 frames and fades over the next 6, so it is gone 2 frames after the hop
    // ends.
    changes_.Insert(start + Frames(6), Tween::Value(&part, flash, 0, Frames(6), [&part](float alpha) { SetWhite(part, alpha); }));
}

// Two bands of light run over it, the second slower.
void RoomResLoader::Shine(Image& part, float secondFrames) {
    constexpr float from = -0.2f, to = 1.2f;           // from beyond one side to beyond the other
    part.material = Material("Unlit/UnlitShiny");
    part.material.Set("_Percent", from).Set("_Alpha", 0.65f);
    const auto sweep = [&part](float frames) {
        return Tween::Value(&part, from, to, Frames(frames), [&part](float percent) { part.material.Set("_Percent", percent); });
    };
    // The bands move the same _Percent and so must follow each other. For the ground they take
    // frames 0 to 5 and 5 to 17, after which the plain material returns.
    changes_.Insert(0, sweep(5)).Insert(Frames(5), sweep(secondFrames)).InsertCall(Frames(5 + secondFrames), [&part] { part.material = Material(); });
}
