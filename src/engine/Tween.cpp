/*
 * Changes values over time. A Tween describes one change and doesn't run by itself: a Sequence
 * holds tweens, callbacks and other sequences at their start times. A new sequence enters the
 * shared list `playing`, which Tweens::Frame goes through; Advance deals with delay and loops, and
 * Apply brings the items to one moment. A tween reads its start value when first applied, not when
 * made, so in a chain each sets out from where the one before it ended. Callbacks may restart or
 * end the sequence that runs them, so the code checks after them whether the same run goes on.
 */
#include "engine/Tween.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Graphic.h"
#include "engine/Time.h"
#include "lib/Log.h"

namespace {
constexpr float pi = 3.14159265f;

// The first half plays `in` at double speed and half height, the second is the same turned about
// the middle. With Quad, 0.25 gives 0.5 * 0.5 / 2 = 0.125, and 0.75 gives 0.875.
float InOut(float part, float (*in)(float)) { return part < 0.5f ? in(part * 2) / 2 : 1 - in(2 - part * 2) / 2; }
float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Sine(float t) { return 1 - std::cos(t * pi / 2); }
// The power alone gives about 0.001 at 0, and a tween would begin with a small jump.
float Expo(float t) { return t <= 0 ? 0 : std::pow(2.0f, 10 * (t - 1)); }
float Circ(float t) { return 1 - std::sqrt(std::max(0.0f, 1 - t * t)); }
// Goes below 0 first, to about -0.088 at 0.5, and OutBack passes 1 likewise. Whoever takes eased
// values can't count on 0 to 1.
float Back(float t) { return t * t * (2.70158f * t - 1.70158f); }
}  // namespace

float Eased(Ease ease, float t) {
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::InQuad: return Quad(t);
        case Ease::OutQuad: return 1 - Quad(1 - t);
        case Ease::InOutQuad: return InOut(t, Quad);
        case Ease::InCubic: return Cubic(t);
        case Ease::OutCubic: return 1 - Cubic(1 - t);
        case Ease::InOutCubic: return InOut(t, Cubic);
        case Ease::InSine: return Sine(t);
        case Ease::OutSine: return 1 - Sine(1 - t);
        case Ease::InOutSine: return InOut(t, Sine);
        case Ease::InExpo: return Expo(t);
        case Ease::OutExpo: return 1 - Expo(1 - t);
        case Ease::InOutExpo: return InOut(t, Expo);
        case Ease::InCirc: return Circ(t);
        case Ease::OutCirc: return 1 - Circ(1 - t);
        case Ease::InOutCirc: return InOut(t, Circ);
        case Ease::InBack: return Back(t);
        case Ease::OutBack: return 1 - Back(1 - t);
        case Ease::InOutBack: return InOut(t, Back);
    }
    return t;
}

// The points must be in order of x. Outside them the first or last value holds, and an empty curve
// returns the part itself. Between (0, 0) and (1, 10), a part of 0.25 gives about 1.46.
float ValueOf(const Curve& curve, float part) {
    if (curve.empty()) return part;
    // Strictly beyond the part, so the division below never meets a width of 0. Where two points
    // share an x, the value jumps to the later one's.
    const auto next = std::find_if(curve.begin(), curve.end(), [&](Vec2 point) { return point.x > part; });
    if (next == curve.begin()) return next->y;
    const Vec2 from = *std::prev(next);
    return next == curve.end() ? from.y : from.y + (next->y - from.y) * Eased(Ease::InOutSine, (part - from.x) / (next->x - from.x));
}

// `begin` reads the start value and gives the step that writes the value at a part of the way.
struct Tween::State {
    std::function<std::function<void(float)>()> begin;
    Owner target;
    Ref<GameObject> object;  // what it changes, for Tweens::Kill
    float seconds = 0;
    Ease ease = Ease::OutQuad;
    int loops = 1;
    bool thereAndBack = false;
    std::function<void(float)> step;
    int turn = 0;

    void Apply(float time) {  // seconds since its own beginning; infinite: to the end of this loop
        // The steps made below hold plain pointers to what they change, so none may run once the
        // target is gone.
        if (!target.Alive()) return;
        if (!step) step = begin();
        const float turns = seconds > 0 ? time / seconds : std::numeric_limits<float>::infinity();
        const bool over = std::isinf(turns) || (loops >= 0 && turns >= static_cast<float>(loops));
        float part = over ? 1 : turns - std::floor(turns);
        // With 0.5 seconds and three loops, a time of 0.8 makes 1.6 turns: turn 1, part 0.6. At
        // the end the last turn counts, so an even number of loops there and back ends at the
        // start value.
        if (!over) turn = static_cast<int>(turns);
        else if (loops > 0) turn = loops - 1;
        part = Eased(ease, part);
        step(thereAndBack && turn % 2 ? 1 - part : part);
    }
};

namespace {
// `target` decides how long the tween may write; `object` only lets Tweens::Kill find it, and may
// be null.
Tween Make(const Owner& target, GameObject* object, float seconds, std::function<std::function<void(float)>()> begin) {
    Tween tween;
    tween.state = std::make_shared<Tween::State>(Tween::State{std::move(begin), target, object, seconds, Ease::OutQuad, 1, false, nullptr});
    return tween;
}

// From the value that the object has when the tween begins.
template <class T, class Read, class Write>
Tween To(GameObject& object, float seconds, T to, Read read, Write write) {
    GameObject* target = &object;  // alive whenever this runs: the tween is dropped with it
    return Make(&object, target, seconds, [=] {
        const T from = read(*target);
        return [=](float part) { write(*target, from + (to - from) * part); };
    });
}
}  // namespace

Tween Tween::Scale(GameObject& object, Vec2 to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.LocalScale(); }, [](GameObject& o, Vec2 v) { o.SetLocalScale(v); });
}
Tween Tween::ScaleX(GameObject& object, float to, float seconds) {
    // The other axis is read at each write, not at the beginning, so ScaleX and ScaleY can run
    // side by side. The moves along one axis do the same.
    return To(object, seconds, to, [](GameObject& o) { return o.LocalScale().x; }, [](GameObject& o, float v) { o.SetLocalScale({v, o.LocalScale().y}); });
}
Tween Tween::ScaleY(GameObject& object, float to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.LocalScale().y; }, [](GameObject& o, float v) { o.SetLocalScale({o.LocalScale().x, v}); });
}
Tween Tween::Move(GameObject& object, Vec2 to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.AnchoredPosition(); }, [](GameObject& o, Vec2 v) { o.SetAnchoredPosition(v); });
}
Tween Tween::MoveX(GameObject& object, float to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.AnchoredPosition().x; },
              [](GameObject& o, float v) { o.SetAnchoredPosition({v, o.AnchoredPosition().y}); });
}
Tween Tween::MoveY(GameObject& object, float to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.AnchoredPosition().y; },
              [](GameObject& o, float v) { o.SetAnchoredPosition({o.AnchoredPosition().x, v}); });
}
Tween Tween::LocalMove(GameObject& object, Vec2 to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.LocalPosition(); }, [](GameObject& o, Vec2 v) { o.SetLocalPosition(v); });
}
Tween Tween::LocalMoveX(GameObject& object, float to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.LocalPosition().x; },
              [](GameObject& o, float v) { o.SetLocalPosition({v, o.LocalPosition().y}); });
}
Tween Tween::LocalMoveY(GameObject& object, float to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.LocalPosition().y; },
              [](GameObject& o, float v) { o.SetLocalPosition({o.LocalPosition().x, v}); });
}
Tween Tween::WorldMove(GameObject& object, Vec2 to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.WorldPosition(); }, [](GameObject& o, Vec2 v) { o.SetWorldPosition(v); });
}
Tween Tween::MoveBy(GameObject& object, Vec2 offset, float seconds) {
    GameObject* target = &object;
    return Make(&object, target, seconds, [=] {
        return [=, done = 0.0f](float part) mutable {  // only the difference, so that others can move it too
            target->SetAnchoredPosition(target->AnchoredPosition() + offset * (part - done));
            // Parts 0.3 and 0.5 of an offset of 100 add 30 and then 20. Going back to part 0 takes
            // away just what this tween has added.
            done = part;
        };
    });
}
Tween Tween::Jump(GameObject& object, Vec2 to, float power, int jumps, float seconds) {
    GameObject* target = &object;
    return Make(&object, target, seconds, [=] {
        const Vec2 from = target->LocalPosition();
        return [=](float part) {
            // Each hop is a parabola that reaches `power` at its middle: with two jumps, part 0.25
            // is hop 0.5 and the height 4 * power * 0.25. From the end on, the height is 0, also
            // for an ease that overshoots.
            const float hop = part * static_cast<float>(std::max(jumps, 1)), within = hop - std::floor(hop);
            const float height = part >= 1 ? 0 : 4 * power * within * (1 - within);
            target->SetLocalPosition(from + (to - from) * part + Vec2{0, height});
        };
    });
}
Tween Tween::Rotate(GameObject& object, float to, float seconds) {
    GameObject* target = &object;
    return Make(&object, target, seconds, [=] {
        // The shorter way round: from 350 to 10 it turns by 20 and ends at 370, the same direction
        // but not the same number.
        const float from = target->Rotation(), way = std::remainder(to - from, 360.0f);
        return [=](float part) { target->SetRotation(from + way * part); };
    });
}
Tween Tween::RotateBy(GameObject& object, float degrees, float seconds) {
    GameObject* target = &object;
    return Make(&object, target, seconds, [=] {
        const float from = target->Rotation();
        return [=](float part) { target->SetRotation(from + degrees * part); };
    });
}
Tween Tween::Size(GameObject& object, Vec2 to, float seconds) {
    return To(object, seconds, to, [](GameObject& o) { return o.SizeDelta(); }, [](GameObject& o, Vec2 v) { o.SetSizeDelta(v); });
}
Tween Tween::Alpha(CanvasGroup& group, float to, float seconds) {
    CanvasGroup* target = &group;
    // The component is the target, so the tween stops with it, while Tweens::Kill looks for the
    // object that carries it.
    return Make(&group, &group.Object(), seconds, [=] {
        const float from = target->alpha;
        return [=](float part) { target->alpha = from + (to - from) * part; };
    });
}
Tween Tween::Alpha(Graphic& graphic, float to, float seconds) {
    Graphic* target = &graphic;
    return Make(&graphic, &graphic.Object(), seconds, [=] {
        const float from = target->color.a;
        return [=](float part) { target->color.a = from + (to - from) * part; };
    });
}
Tween Tween::Colour(Graphic& graphic, Color to, float seconds) {
    Graphic* target = &graphic;
    return Make(&graphic, &graphic.Object(), seconds, [=] {
        const Color from = target->color;
        return [=](float part) {
            const auto mix = [&](float a, float b) { return a + (b - a) * part; };
            target->color = {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
        };
    });
}
Tween Tween::Value(const Owner& owner, float from, float to, float seconds, std::function<void(float)> step) {
    // Without an object, Tweens::Kill doesn't find it by this tween; it ends with its owner or its
    // sequence.
    return Make(owner, nullptr, seconds, [=] { return [=](float part) { step(from + (to - from) * part); }; });
}

Tween&& Tween::With(Ease ease) && {
    state->ease = ease;
    return std::move(*this);
}
Tween&& Tween::Loops(int count, bool thereAndBack) && {
    state->loops = count;
    state->thereAndBack = thereAndBack;
    return std::move(*this);
}
float Tween::Duration() const { return state->loops < 0 ? std::numeric_limits<float>::infinity() : state->seconds * static_cast<float>(state->loops); }

// --- sequences ---

struct Sequence::State : std::enable_shared_from_this<Sequence::State> {
    explicit State(const Owner& who) : owner(who) {}

    struct Item {
        float at;
        Tween tween;                      // or
        std::function<void()> callback;   // or
        std::shared_ptr<State> nested;
        bool done = false;
        float written = -1;               // where a tween that plays there and back last was
        float Length() const { return nested ? nested->delay + nested->TotalLength() : tween.state ? tween.Duration() : 0; }
    };

    Owner owner;
    std::vector<Item> items;
    std::function<void()> onComplete, onLoop;
    // Append places the next item at `length`, the end of all so far; Join places it at `lastAt`,
    // the start of the item added last.
    float length = 0, lastAt = 0, delay = 0;
    float time = 0;            // since the start, delay excluded
    float waited = 0;
    int loops = 1, loop = 0;
    bool thereAndBack = false, realTime = false, keep = false;
    bool paused = false, complete = false, killed = false, standing = false;  // standing: part of another sequence
    Ease ease = Ease::Linear;
    int plays = 0;             // grows with each restart: a callback may restart its own sequence

    float LoopEnd() const { return Back() ? 0 : length; }
    float TotalLength() const { return loops < 0 ? std::numeric_limits<float>::infinity() : length * static_cast<float>(loops); }

    // The item's length is read once, here, so the loops of a tween or of a nested sequence must
    // be set before it is added. After the end this logs an error and still adds the item.
    void Add(float at, Item item) {
        if (killed || (complete && !keep)) Log::Error("Sequence: it has ended, and never plays what is added");
        item.at = at;
        lastAt = at;
        length = std::max(length, at + item.Length());
        items.push_back(std::move(item));
    }

    // Between loops the tweens keep their steps and with them the first start values; a fresh
    // start makes them read the values anew. Nested sequences start afresh in both cases.
    void Reset(bool freshStart) {
        for (Item& item : items) {
            item.done = false;
            if (item.nested) item.nested->Rewind();
            if (!freshStart) continue;
            item.written = -1;
            if (item.tween.state) item.tween.state->step = nullptr;
        }
    }
    // The last change first, so that each target ends with the value that it had before all of them.
    void GiveBack() {
        std::vector<Item*> order;
        for (Item& item : items) order.push_back(&item);
        // After moves from 0 to 10 and from 10 to 20, the later one gives back 10 and then the
        // earlier one 0; the other way round 10 would remain. Tweens that never began have no step
        // and are passed over.
        std::sort(order.begin(), order.end(), [](const Item* a, const Item* b) { return a->at != b->at ? a->at > b->at : a > b; });
        for (const Item* item : order) {
            if (item->nested) item->nested->GiveBack();
            const auto tween = item->tween.state;
            if (tween && tween->step && tween->target.Alive()) Guard("Tween", [&] { tween->step(0); });
        }
    }
    void Rewind() {
        time = waited = 0;
        loop = 0;
        complete = paused = false;
        ++plays;
        Reset(true);
    }

    // False once a callback has ended or restarted it, or its owner is gone.
    bool GoesOn(int play) const { return !killed && !complete && plays == play && owner.Alive(); }
    bool Changes(const GameObject& object) const {
        return std::any_of(items.begin(), items.end(), [&](const Item& item) {
            return item.nested ? item.nested->Changes(object) : item.tween.state && item.tween.state->object == &object;
        });
    }

    bool Back() const { return thereAndBack && loop % 2; }
    // On the way back callbacks come in reverse; one at a turning point belongs to the way that leads there.
    bool Due(const Item& item, float now) const {
        // With length 2, a callback at 2 is called at the end of loop 0 and not again in loop 1.
        // One at 0 is called at the start of loop 0 and the end of loop 1, and left out in loop 2.
        if (item.callback && Back()) return now <= item.at && item.at < length;
        if (item.callback && thereAndBack && loop > 0 && item.at <= 0) return false;
        // A tween that has begun stays due before its own start, so that the way back brings it
        // down to exactly its beginning.
        return now >= item.at || (thereAndBack && item.tween.state && item.tween.state->step);
    }

    void Call(const std::function<void()>& callback) {
        const auto copy = callback;  // it may replace itself
        if (copy) Guard("Sequence", copy);
    }

    // Brings every item to where it is at `now` within this loop, in the order of their times. False when a callback ended or restarted it.
    bool Apply(float now) {
        const int play = plays;
        // The ease bends the time of the whole sequence: with length 2 and InQuad, after 1 second
        // the items stand at 0.25 * 2 = 0.5.
        const float shaped = ease == Ease::Linear || length <= 0 || std::isinf(length) ? now : Eased(ease, std::clamp(now / length, 0.0f, 1.0f)) * length;
        // Indices rather than pointers, since a callback may add items and so move the vector's
        // storage.
        std::vector<std::size_t> order(items.size());
        for (std::size_t i = 0; i < order.size(); ++i) order[i] = i;
        std::sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) { return items[a].at != items[b].at ? items[a].at < items[b].at : a < b; });
        if (Back()) std::reverse(order.begin(), order.end());
        for (const std::size_t i : order) {
            const bool returns = thereAndBack && items[i].tween.state;  // plays backwards too, down to its beginning
            if (items[i].done || !Due(items[i], shaped)) continue;
            float own = std::max(0.0f, shaped - items[i].at);
            if (shaped >= items[i].at + items[i].Length()) own = std::max(own, items[i].Length());  // rounding left it a hair short
            if (returns) {  // one that stands still leaves the value to the others
                own = std::min(own, items[i].Length());
                // A tween from 1 to 2 in a sequence of length 3 has `own` = 1 all through the last
                // second and writes it once, so another tween can move the same value meanwhile.
                if (std::exchange(items[i].written, own) == own) continue;
            }
            // Set before the call, or a callback that completes its own sequence would be called
            // again. Tweens there and back are never done, since the next loop needs them.
            items[i].done = own >= items[i].Length() && !returns;
            if (items[i].callback) Call(items[i].callback);
            else if (items[i].nested) items[i].nested->AdvanceTo(own, items[i].done);
            else if (items[i].tween.state) Guard("Tween", [&, tween = items[i].tween.state] { tween->Apply(own); });
            if (!GoesOn(play)) return false;
        }
        return true;
    }

    // As a part of another sequence. Kept alive, since a callback may let go of that one.
    void AdvanceTo(float own, bool toEnd) {
        const auto self = shared_from_this();
        if (!GoesOn(plays)) return;
        if (std::isinf(own)) return JumpToEnd();
        // `own` includes the delay, and waited + time is what has passed already. With a delay of
        // 0.5, 0.3 waited and `own` = 0.8, Advance gets 0.5: 0.2 ends the delay and 0.3 plays.
        Advance(own - waited - time + (toEnd ? 0.0001f : 0));  // a little more, so that rounding doesn't withhold its end
    }
    void JumpToEnd() {
        // Goes straight to the last loop, so that two loops there and back end at the start. The
        // loops left out call nothing, not even onLoop. An endless sequence ends with its present
        // loop.
        if (loops >= 0) loop = std::max(loop, loops - 1);
        if (Apply(LoopEnd())) Finish();
    }

    void Advance(float seconds) {
        if (waited < delay) {
            waited += seconds;
            if (waited < delay) return;
            // What the delay leaves of the frame is played: two frames of 0.3 over a delay of 0.5
            // leave 0.1.
            seconds = waited - delay;
            waited = delay;
        }
        time += seconds;
        const int play = plays;
        // An empty or endless one of no length must not spin.
        while (!complete && length > 0 && time >= length * static_cast<float>(loop + 1)) {
            // A long frame finishes each loop in turn, so that no callback is lost: with length 1,
            // 2.5 seconds end two loops and then stand at 0.5 in the third.
            if (!Apply(LoopEnd())) return;
            if (loops >= 0 && loop + 1 >= loops) return Finish();
            ++loop;
            Reset(false);
            Call(onLoop);
            if (!GoesOn(play)) return;
        }
        // Without a length everything happens at once, whatever the number of loops.
        if (length <= 0) {
            if (Apply(0)) Finish();
            return;
        }
        const float within = loop ? time - length * static_cast<float>(loop) : time;  // the length may be infinite
        // The way back is mirrored: with length 2, a time of 2.5 is 0.5 into loop 1 and stands at
        // 1.5.
        Apply(Back() ? length - within : within);
    }

    void Finish() {
        // Set before the call, or a restart from within onComplete would be undone.
        complete = true;
        Call(onComplete);
    }
    bool Ended() const { return killed || complete || !owner.Alive(); }
};

namespace {
// Shares ownership, so a sequence plays to its end even if nobody keeps its handle.
std::vector<std::shared_ptr<Sequence::State>> playing;
void Enlist(const std::shared_ptr<Sequence::State>& state) {
    // One that was listed twice would advance twice a frame.
    if (std::find(playing.begin(), playing.end(), state) == playing.end()) playing.push_back(state);
}
}  // namespace

Sequence::Sequence(const Owner& owner) : state_(std::make_shared<State>(owner)) { Enlist(state_); }

Sequence& Sequence::Append(Tween tween) {
    state_->Add(state_->length, {0, std::move(tween), nullptr, nullptr});
    return *this;
}
Sequence& Sequence::Append(Sequence sequence) {
    sequence.state_->standing = true;
    // From now on the outer sequence alone advances it; left in the list, it would get each
    // frame's time twice.
    std::erase(playing, sequence.state_);
    state_->Add(state_->length, {0, {}, nullptr, sequence.state_});
    return *this;
}
Sequence& Sequence::Join(Tween tween) {
    // After Append of 0.3 and of 0.5 seconds, a joined tween starts at 0.3, together with the
    // second.
    state_->Add(state_->lastAt, {0, std::move(tween), nullptr, nullptr});
    return *this;
}
Sequence& Sequence::Insert(float at, Tween tween) {
    state_->Add(at, {0, std::move(tween), nullptr, nullptr});
    return *this;
}
Sequence& Sequence::Wait(float seconds) {
    // Moves the end but not `lastAt`, so a Join after a Wait still starts with the last item.
    state_->length += seconds;
    return *this;
}
Sequence& Sequence::AppendCall(std::function<void()> callback) {
    state_->Add(state_->length, {0, {}, std::move(callback), nullptr});
    return *this;
}
Sequence& Sequence::InsertCall(float at, std::function<void()> callback) {
    state_->Add(at, {0, {}, std::move(callback), nullptr});
    return *this;
}
Sequence& Sequence::OnComplete(std::function<void()> callback) {
    state_->onComplete = std::move(callback);
    return *this;
}
Sequence& Sequence::OnLoop(std::function<void()> callback) {
    state_->onLoop = std::move(callback);
    return *this;
}
Sequence& Sequence::Loops(int count, bool thereAndBack) {
    // A negative count is endless. Each way is a loop of its own, so once there and back takes
    // two.
    state_->loops = count;
    state_->thereAndBack = thereAndBack;
    return *this;
}
Sequence& Sequence::With(Ease ease) {
    state_->ease = ease;
    return *this;
}
Sequence& Sequence::RealTime() {
    state_->realTime = true;
    return *this;
}
Sequence& Sequence::Delay(float seconds) {
    state_->delay = seconds;
    return *this;
}
Sequence& Sequence::Keep() {
    // Without this, Frame empties the sequence once it has ended, and a later Restart finds
    // nothing to play.
    state_->keep = true;
    return *this;
}

void Sequence::Pause() {
    if (state_) state_->paused = true;
}
void Sequence::Play() {
    if (state_) state_->paused = false;
}
void Sequence::Restart() {
    if (!state_ || state_->killed) return;
    // The tweens will read their start values again, from wherever the targets stand now.
    state_->Rewind();
    Enlist(state_);
}
void Sequence::Rewind() {
    if (!state_ || state_->killed || !state_->owner.Alive()) return;
    // Must come before Restart, which drops the steps that this needs. Pause must come last, since
    // restarting clears it.
    state_->GiveBack();
    Restart();
    Pause();
}
void Sequence::Complete() {
    if (!Active()) return;
    const auto state = state_;  // a callback may put another sequence into this handle
    state->JumpToEnd();
}
void Sequence::Kill(bool complete) {
    if (!Active()) return;
    const auto state = state_;  // as above
    if (complete) state->JumpToEnd();
    // Set after the jump, so that onComplete still runs. It is final: Restart refuses a killed
    // sequence.
    state->killed = true;
}
bool Sequence::Active() const { return state_ && !state_->killed && !state_->complete && state_->owner.Alive(); }
bool Sequence::Playing() const { return Active() && !state_->paused; }
float Sequence::Duration() const { return state_ ? state_->length : 0; }
float Sequence::Elapsed() const { return state_ ? state_->time : 0; }

void Tweens::Kill(GameObject& object, bool complete) {
    // A copy, since callbacks may start sequences and so change the list. A sequence with one item
    // for the object is killed whole, along with its items for others.
    const auto current = playing;
    for (const auto& state : current) {
        if (state->killed || state->complete || !state->Changes(object)) continue;
        if (complete && state->owner.Alive()) state->JumpToEnd();
        state->killed = true;
    }
}
int Tweens::Running() {
    return static_cast<int>(std::count_if(playing.begin(), playing.end(), [](const auto& one) { return !one->Ended(); }));
}
void Tweens::Frame() {
    // The copy keeps each state alive through the loop, and what a callback starts waits for the
    // next frame. The flags are read just before each turn, since an earlier callback may have
    // ended a later sequence.
    const auto current = playing;
    for (const auto& state : current)
        if (!state->killed && !state->complete && !state->paused && !state->standing && state->owner.Alive())
            state->Advance(state->realTime ? Time::UnscaledDelta() : Time::Delta());
    std::erase_if(playing, [](const auto& one) { return one->Ended(); });
    // Whoever keeps the handle of one that won't play again keeps nothing alive with it. What its callbacks hold may start another.
    for (const auto& one : current) {
        if (!one->Ended() || (one->keep && !one->killed && one->owner.Alive())) continue;
        // Moved into locals, these are destroyed at the end of the round, when the state is
        // already empty.
        const auto items = std::exchange(one->items, {});
        const auto onComplete = std::exchange(one->onComplete, nullptr), onLoop = std::exchange(one->onLoop, nullptr);
    }
}
