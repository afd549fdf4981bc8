#include "backend/social/SocialPicker.h"

#include "backend/social/FacebookHandler.h"

SocialPicker::SocialPicker(const std::vector<SocialProfile>& offered, Reply<std::string> picked)
    : PopupAnimation("SocialPicker"), picked(std::move(picked)) {
    for (auto& [id, name] : offered) {
        auto& row = accounts.add();
        row.nameText = name;
        facebook().Download_Friend_FB_Pic(id, row.picture);
        row.pickBtn.onClick = [this, id = id] {
            chosen = id;
            HideAnim();
        };
    }
    closeBtn.onClick = [this] { ClosePopup(); };
    app().hold(this);
}

void SocialPicker::destroyed() {
    PopupAnimation::destroyed();
    picked(chosen);
}
