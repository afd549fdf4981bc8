#include "backend/social/SocialPicker.h"

#include "backend/social/FacebookHandler.h"

/// Shows the test accounts of the social network. `onPicked` gets the id of the one that the player chooses.
SocialPicker::SocialPicker(const std::vector<SocialProfile>& testAccounts, Reply<std::string> onPicked)
    : PopupAnimation("SocialPicker", Show_Time, Layer::Advert), onPicked(std::move(onPicked)) {
    for (auto& [id, name] : testAccounts) {
        auto& row = accounts.add();
        row.nameText = name;
        facebook().Download_Friend_FB_Pic(id, row.picture);
        row.pickBtn.onClick = [this, id = id] {
            chosenId = id; // `destroyed` passes it to `onPicked`
            HideAnim();
        };
    }
    closeBtn.onClick = [this] { ClosePopup(); };
    app().pauseTime(this); // pauses a running match until the popup is closed
}

void SocialPicker::destroyed() {
    PopupAnimation::destroyed();
    onPicked(chosenId);
}
