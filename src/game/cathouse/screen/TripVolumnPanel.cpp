/*
 * Makes a row with a slider and a mute button for each sound of the trip under way. The slider is
 * the one way to a change: the mute button only moves it, and its onChange sets the sound and
 * draws the row from it.
 */
#include "game/cathouse/screen/TripVolumnPanel.h"

#include <cmath>

#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/garden/CatHouseTrip.h"
#include "ui/animation/CommonAnimation.h"

void TripVolumnPanel::Open(const Args&) {
    const Garden* world = Garden::Instance();
    // Without a garden, or outside a trip, the panel stays without rows.
    if (!world || !world->Trip().Info()) return;
    for (CatHouseTripSound* sound : world->Trip().Info()->Sounds()) AddRow(*sound);
}
void TripVolumnPanel::AddRow(CatHouseTripSound& sound) const {
    GameObject& row = *Templates::Instantiate("CatHouse/VolumnRow", &Need("Rows"));
    row.Need<Text>("Text").SetText(sound.name);
    auto& slider = row.Need<Slider>("Slider");
    const auto show = [&row, &sound] {
        // Rounded, so 0.678 shows as 68%. The icon goes by the value itself: 0.004 reads 0% but
        // still has the picture of a sound that is on.
        row.Need<Text>("Text_ps").SetText(std::to_string(std::lround(sound.volumn * 100)) + "%");
        row.Need<Image>("btn_mute/Icon").SetSprite(Pictures::Find(sound.volumn > 0 ? "garden/btn_sound" : "garden/btn_mute"));
    };
    // Set without a call of onChange, which would set the sound anew and mark the row as the one
    // last changed. That is why show has to be called by hand.
    slider.SetSilently(sound.volumn);
    show();
    slider.onChange.Add(&row, [this, &sound, &row, show](float value) {
        sound.SetVolumn(value);
        // After SetVolumn, as show reads the value from the sound and not from the slider.
        show();
        for (const GameObject* other : Need("Rows").Children()) other->Need("hover").SetActive(other == &row);
    });
    row.Need<Button>("btn_mute").OnClick(&row, [&slider, &row] {
        // Goes through the slider, so that sound, text, icon and mark follow by onChange. From 0.4
        // a tap leads to 0, and the next one to 1.
        slider.Set(slider.Value() > 0 ? 0 : 1);
        CommonAnimation::DoJumpAni(row.Need("btn_mute"));
    });
}
