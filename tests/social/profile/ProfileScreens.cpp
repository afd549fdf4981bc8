#include "Game.h"
#include "ReplaceService.h"
#include "app/ScreenRows.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/services/SocialNetwork.h"
#include "shell/developer/DeveloperAccess.h"
#include "social/profile/CountryPicker.h"
#include "social/profile/ProfileEditor.h"
#include "social/profile/ProfileUi.h"

namespace {

struct OpenNetwork : Object, SocialNetwork {
    OpenNetwork() { replaceService<SocialNetwork>(*this); }
    bool isUserFbLoggedIn() const override { return false; }
    bool isFbLoggedIn() const override { return false; }
    void loginWithFacebook(Reply<bool>) override {}
    void Invite_Friend(const std::string&, const std::string&) override {}
};

ProfileUi& openProfile() {
    installServer(app(), "server/data");
    app().make<OpenNetwork>();
    developerAccess().code = "abc123";
    Prefs::PlayerInfo = R"({"a":"4","n":"Wolfeschlegelsteinhausen","c":"GB","p":"0"})";
    app().scenes().load("EditProfile");
    for (int i = 0; i < 15; ++i) app().tick(0.1, 0);
    return dynamic_cast<ProfileUi&>(*app().screens().front());
}

const ScreenRows profileScreens{
    {"ProfileUi", [] { openProfile(); }},
    {"ProfileUi/Developer", [] { openProfile().DebugInputField.show(); }},
    {"ProfileEditor", [] { openProfile().EditBtn_OnClick(); }},
    {"CountryPicker",
     [] {
         openProfile();
         app().make<CountryPicker>("IN", Reply<std::string>());
     }},
};

} // namespace
