/*
 * Runs the line of guests at the hotel's door. Each fixed step the manager counts up two timers,
 * lets a guest come to the rear place or opens the door for one, and updates all guests. A guest
 * is a state machine, driven by its own movement and by the callbacks of its tweens; it tells the
 * manager when it is halfway, inside or gone. The manager answers by moving up the one behind, so
 * a gap travels back through the line. A guest's place changes only when it arrives or comes out
 * again.
 */
#include "game/guests/CustomerQueueManager.h"

#include <algorithm>
#include <array>

#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/GuestFigure.h"
#include "game/guests/ShoppingManager.h"
#include "game/guests/StreetCat.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr int door = 0, lastPlace = 7, wayOut = -1, streetEnd = -2;
constexpr float fadeTime = 0.3f;

struct Pace {                              // by how popular the hotel is
    int longest = 0;                       // line
    float create = 99, enter = 10, speed = 100;  // seconds between two who come, and two who go in; units a second
};
// Levels 0 and 1 keep the default longest of 0, so nobody comes there. At level 4 the line holds
// up to 7, one comes about every 5 seconds, and they walk 250 units a second. The level is used as
// the index, so it must lie between 0 and 4.
constexpr std::array<Pace, 5> paces = {{{}, {}, {4, 10, 10, 100}, {7, 7, 7, 200}, {7, 5, 5, 250}}};

ShoppingManager& Shop() { return Manager<ShoppingManager>(); }
const Pace& Now() { return paces[static_cast<std::size_t>(Shop()._FaverLevel())]; }

// They buy nothing here, but have looked at the counter.
int MoodOf(int customType) {
    GuestData guest(customType, GameTimeManager::Now(), false);
    Shop().SetShoppingCatInfo_Buy(guest, true);
    return guest.grade;
}
}  // namespace

void StreetQueueCustomer::InitData(CustomerQueueManager& line, int place, int customType, float walkSpeed, int mood) {
    queue = &line;
    figure = &Need<SkeletonGraphic>("Skg");
    currPosId = nextPosId = place;
    speed = walkSpeed;
    grade = mood;
    isInside = false;
    size.Renew();
    // Neighbours of one trade are no copies: each second one has another coat and is smaller, and they stand differently.
    constexpr const char* poses[] = {"Idle_2", "Idle_1", "Talk", "Idle_3"};
    const int number = line.NextNumber();
    IdleAnim = poses[number % static_cast<int>(std::size(poses))];
    DressGuest(*figure, customType, number % 2 == 1);
    figure->Object().SetLocalScale(number % 2 == 1 ? 0.58f : 0.62f);
    // A view from the pool may still be at scale 0 from its last Leave, and the guests of Enabled
    // stand there at once without growing, so the size is put back here.
    Object().SetLocalScale(1);
    Object().SetAnchoredPosition({line.GetPosX_Queue(place), 0});
}

// It grows or shrinks whatever it does meanwhile: who has just come may have to move up at once.
void StreetQueueCustomer::Scale(Vec2 from, Vec2 to, std::function<void()> then) {
    size.Renew();
    Object().SetLocalScale(from);
    Sequence(size).Append(Tween::Scale(Object(), to, fadeTime).With(to.x > 0 ? Ease::OutCubic : Ease::InCubic)).AppendCall(std::move(then));
}

void StreetQueueCustomer::SetState(State next) {
    state = next;
    // step belongs to one state, so the wait begun in Stand ends when the guest is forced on. size
    // is not renewed here, which lets a newcomer go on growing while it walks.
    step.Renew();
    if (state == State::Create) {
        figure->Play(0, IdleAnim, true);
        Scale({0, 0}, {1, 1}, [this] {
            // The guest may have been moved on while it grew; then the state is no longer Create,
            // and it must not be started a second time.
            if (state == State::Create && !TryMove()) SetState(State::Stand);
        });
    } else if (state == State::Stand) {
        figure->Play(0, IdleAnim, true);
        Sequence(step).Wait(figure->Length(IdleAnim)).AppendCall([this] { AfterStanding(); });
    } else if (state == State::Move) {
        isCallOtherMove = false;
        startPosX = queue->GetPosX_Queue(currPosId);
        figure->Play(0, WalkAnimation(), true);
    } else if (state == State::Enter) {
        Scale({1, 1}, {0, 1}, [this] {
            isInside = true;
            indoorTime = Random::Range(15.0f, 30.0f);
            state = State::Indoor;
            queue->OnCustomerEnter();
        });
    } else if (state == State::Out) {
        currPosId = wayOut;
        Object().SetAnchoredPosition({queue->GetPosX_Queue(wayOut), 0});
        figure->Play(0, "Idle_2", true);
        Scale({0, 1}, {1, 1}, [this] { ForceMove(streetEnd); });
    } else if (state == State::Leave) {
        Scale({1, 1}, {0, 0}, [this] {
            state = State::UnCreate;
            queue->OnCustomerLeave(*this);
        });
    }
}

// A standing guest decides only at the end of its idle animation. If that takes 2 seconds and
// canEnter is set 0.5 seconds into it, the guest at the door goes in 1.5 seconds later.
void StreetQueueCustomer::AfterStanding() {
    if (currPosId == door) SetState(queue->canEnter ? State::Enter : State::Stand);
    else if (!TryMove()) SetState(State::Stand);
}

// Who leaves shows how it was, unless the hotel is known for that anyway.
std::string StreetQueueCustomer::WalkAnimation() const {
    if (nextPosId != streetEnd) return "Walk";
    if (grade < 0 && grade + Shop().CurrentGrade() <= 5) return "Anger";
    return grade > 0 && grade + Shop().CurrentGrade() >= 6 ? "Fever" : "Walk";
}

// Goes one place only, and only when nobody in the line counts as being there; a walking guest
// still holds its old place until Arrive.
bool StreetQueueCustomer::TryMove() {
    if (currPosId <= door || !queue->CheckPosEmpty(currPosId - 1)) return false;
    ForceMove(currPosId - 1);
    return true;
}
void StreetQueueCustomer::ForceMove(int place) {
    nextPosId = place;
    SetState(State::Move);
}

void StreetQueueCustomer::UpdateData(float seconds) {
    if (state == State::Move) DoMove(seconds);
    else if (state == State::Indoor && (indoorTime -= seconds) <= 0) SetState(State::Out);
}

// Works to the right only, since the step is cut off at the goal. Going from x 100 to 200, the
// guest calls the one behind it once, at 150, and that one starts while this one still walks, so
// the line closes up without waiting for each arrival.
void StreetQueueCustomer::DoMove(float seconds) {
    const float end = queue->GetPosX_Queue(nextPosId), x = std::min(end, Object().AnchoredPosition().x + speed * seconds);
    Object().SetAnchoredPosition({x, 0});
    if (!isCallOtherMove && end - x <= (end - startPosX) / 2) {
        isCallOtherMove = true;
        queue->OnCustomerMove(currPosId);
    }
    if (x >= end) Arrive();
}
void StreetQueueCustomer::Arrive() {
    currPosId = nextPosId;
    if (currPosId == streetEnd) SetState(State::Leave);
    else if (!TryMove()) SetState(State::Stand);
}

float CustomerQueueManager::GetPosX_Queue(int place) const {
    const GameObject* node = Find("PosList/" + std::to_string(place));
    return node ? node->AnchoredPosition().x : 0;
}
StreetQueueCustomer* CustomerQueueManager::At(int place) const {
    const auto found = std::find_if(customers.begin(), customers.end(), [place](const auto& guest) { return guest->InLine() && guest->CurrPosId() == place; });
    return found == customers.end() ? nullptr : found->Get();
}
int CustomerQueueManager::GetCurrentQueueLenth() const {
    return static_cast<int>(std::count_if(customers.begin(), customers.end(), [](const auto& guest) { return guest->InLine(); }));
}

void CustomerQueueManager::Enabled() {
    if (GetCurrentQueueLenth() > 0 || !StreetView::IsActiveTime()) return;
    // One fewer than the line can hold: with longest 7, places 0 to 5 are filled and a seventh
    // guest can still come.
    for (int place = 0; place < Now().longest - 1; ++place)
        if (StreetQueueCustomer* guest = CreateCustomer(place)) guest->SetState(State_StreetQueueCustomer::Stand);
}

void CustomerQueueManager::OnFixedStep() {
    timer_Create += Time::FixedStep;
    timer_Enter += Time::FixedStep;
    if (timer_Create > Now().create) TryCreateCustomer();
    if (timer_Enter >= Now().enter) canEnter = true;
    for (const auto& guest : std::vector(customers)) guest->UpdateData(Time::FixedStep);
}

void CustomerQueueManager::TryCreateCustomer() {
    // Set back before the checks, so a full line costs a whole further interval instead of a new
    // try at the next step.
    timer_Create = 0;
    if (!StreetView::IsActiveTime() || GetCurrentQueueLenth() >= Now().longest || !CheckPosEmpty(lastPlace)) return;
    if (StreetQueueCustomer* guest = CreateCustomer(lastPlace)) guest->SetState(State_StreetQueueCustomer::Create);
}

StreetQueueCustomer* CustomerQueueManager::CreateCustomer(int place) {
    const auto* day = FindData<DailyEventPlayerData>();
    const int type = day ? day->GetRandomCustomType() : 0;
    if (type == 0) return nullptr;         // nobody comes today
    GameObject& view = ObjectPool::Instance().SpawnUnder(Object(), "/Hotel", "StreetQueueCustomer");
    StreetQueueCustomer& guest = view.Need<StreetQueueCustomer>();
    guest.InitData(*this, place, type, Now().speed, MoodOf(type));
    customers.emplace_back(&guest);
    return &guest;
}

void CustomerQueueManager::OnCustomerMove(int place) {
    // From place 0 or below nobody is called: OnCustomerEnter calls the one behind the door, and
    // those going out have no line behind them. ForceMove is needed because the one ahead holds
    // its place until it arrives, so TryMove would refuse.
    if (StreetQueueCustomer* next = place >= 1 ? At(place + 1) : nullptr) next->ForceMove(place);
}
void CustomerQueueManager::OnCustomerEnter() {
    canEnter = false;
    timer_Enter = 0;
    if (StreetQueueCustomer* next = At(door + 1)) next->ForceMove(door);
}
void CustomerQueueManager::OnCustomerLeave(StreetQueueCustomer& guest) {
    std::erase_if(customers, [&](const auto& other) { return other == &guest; });
    ObjectPool::Instance().Unspawn(&guest.Object());
}
