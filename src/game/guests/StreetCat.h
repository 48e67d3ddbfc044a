// Who walks in the street: guests on their way to the hotel's door, and others who only pass by.
#pragma once
#include "engine/GameObject.h"

class CanvasGroup;
class StreetView;

class StreetCat : public Component {
public:
    // With so many seconds left of the way: it may have begun before anybody looked.
    void InitData(StreetView& street, int customType, bool isCustom, float secondsLeft);
    void OnFrame() override;

private:
    void GoIn();
    void Leave();
    Ref<StreetView> street_;
    Ref<CanvasGroup> look_;
    bool isCustom_ = false, faceRight_ = false;
    float left_ = 0, shown_ = 0, nowY_ = 0;   // seconds left, seconds shown, height in the street
};

// The street before the hotel. Its middle is the door; who stands lower is nearer, and in front.
class StreetView : public Component {
public:
    static constexpr float customTime = 5, passTime = 10;  // seconds of the way
    float leftX = -240, midX = 0, rightX = 240, minY = -30, maxY = 0;
    float endY = 35, fadeY = 20;                   // a guest who goes in: so high up, fading from there on
    void Fields(FieldVisitor& field) override;
    void OnEnable() override;                      // as if it had been alive all the time
    void OnDisable() override;
    void OnFrame() override;
    static bool IsActiveTime();                    // from 5:00 to 23:29; then the street sleeps

private:
    void Add(int customType, bool isCustom, float secondsLeft);
    void AddPasser(float secondsLeft);
    float nextPasser_ = 0, nextGuest_ = 0;         // seconds until; for a guest, until the door is free of the last one
};
