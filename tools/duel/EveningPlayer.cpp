#include "duel/EveningPlayer.h"

#include "backend/hub/FirebaseHelper.h"
#include "drive/WayHome.h"
#include "match/GameManager.h"
#include "match/computer/ComputerPlayer.h"
#include "match/roles.h"
#include "match/striker/StrikerDragger.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"
#include "shared/services/SocialNetwork.h"
#include "social/requests/BuddyRequestPopup.h"

#include <regex>

namespace {

/// How much players like buttons, by the end of their paths. All others have a weight of 1. So players play
/// matches instead of reading settings all evening.
constexpr std::pair<std::string_view, double> Likings[] = {
    {".OnlineMatchBtn", 10}, {".PracticeBtn", 5},  {".LevelMatchBtn", 5}, {".PrivateMatchBtn", 5},
    {".TeamUpModeBtn", 2},   {".CarromBWBtn", 60}, {".FreeStyleBtn", 5},  {".DiscPoolBtn", 5},
    {"rooms[0].betBtn", 60}, {".betBtn", 3},       {".StartBtn", 40},     {".startBtn", 30},
    {".ChallengeBtn", 15},   {".actionBtn", 20},   {".BTN_invite", 10},   {".createBtn", 20},
    {".playBtn", 30},        {".PlayBtn", 30},     {".ShareBtn", 5},      {".Accept", 60},
    {".AcceptBtn", 60},      {".ReplayBtn", 10},   {".HomeBtn", 5},       {".ChestsTab", 3},
    {".RewardTab", 3},       {".FriendsTab", 3},   {".finishBtn", 40},    {".buyBtn", 10},
    {".BackBtn", 0.5},       {".closeBtn", 3},     {".infoBtn", 0.2},     {".ExitBtn", 0.3},
    {".LeaveBtn", 0.3},      {".SettingBtn", 0.2}, {".ProfileBtn", 0.3},  {".CoinShopBtn", 0.5},
    {".GemShopBtn", 0.5},    {".ShopBtn", 0.3},    {".card", 0.3},        {".ContinueSearch", 10},
    {".LoginBtn", 0.3},      {".FbButton", 0.3},
};

/// How probable it is that a player acts in the next moment, by the topmost screen. Otherwise the player
/// watches, waits, or has put the phone on the table.
constexpr std::pair<std::string_view, double> Eagerness[] = {
    {"GameMultiplayerUI", 0.02},   {"CallAppUi", 0.02},     {"GameUI", 0.02},     {"PreGameUI", 0.03},
    {"PrivateRoomConnecter", 0.2}, {"TestStorePage", 0.05}, {"TestAdvert", 0.05},
};

} // namespace

EveningPlayer::EveningPlayer(Games& games, int number, int person, uint64_t seed, bool printsStory)
    : name("player " + std::to_string(person) + (number == person ? "" : "'s second device")), number(number),
      person(person), games(games), random(seed), printsStory(printsStory) {}

std::string EveningPlayer::uid() const {
    App::Enter in(app());
    return hub().getCurrentUserId();
}

void EveningPlayer::note(const std::string& event) {
    constexpr size_t MostEvents = 25;
    char time[20];
    std::snprintf(time, sizeof time, "%8.1f s  ", double(driver().utc() % 86'400'000) / 1000);
    story.push_back(time + event);
    if (printsStory) std::printf("%s %s\n", name.c_str(), story.back().c_str());
    if (story.size() > MostEvents) story.pop_front();
}

// --- What the player sees

std::string EveningPlayer::screens() const {
    auto names = app().scenes().active();
    for (auto* screen : app().screens())
        if (screen->isAwake() && !screen->isDestroyed()) names += std::string(" ") + screen->name();
    return names;
}

std::map<std::string, std::string> EveningPlayer::textsAtHome() const {
    static const std::regex countdown("[0-9]+:[0-9][0-9]|[0-9]+ ?(s|m|h|d|min|sec|days?|hours?)\\b");
    App::Enter in(app()); // because texts are translated
    std::map<std::string, std::string> texts;
    for (auto* screen : app().screens())
        if (std::string_view(screen->name()) == "MainMenuUI")
            for (auto* text : findObjects<Text>(*screen))
                if (text->isAwake() && !std::regex_search(text->text(), countdown))
                    texts[text->path()] = text->text();
    return texts;
}

// --- What the player presses

void EveningPlayer::act() {
    App::Enter in(app());
    if (!app().scenes().root() || random.uniform() >= eagerness()) return;
    constexpr double BackRate = 0.08;
    if (random.uniform() >= BackRate) return pressAny();
    note("goes back");
    app().back();
}

double EveningPlayer::eagerness() const {
    std::string_view top;
    for (auto* screen : app().screens())
        if (screen->isAwake() && !screen->isDestroyed() && screen->takesTouches()) top = screen->name();
    auto* found = std::ranges::find(Eagerness, top, &std::pair<std::string_view, double>::first);
    return found == std::end(Eagerness) ? 1 : found->second;
}

double EveningPlayer::likingOf(const Control& control) const {
    auto path = control.path();
    if (path.starts_with("SocialPicker.accounts")) return path == ownSocialAccount();
    if (path.ends_with(favourite)) return 100;
    auto* found = std::ranges::find_if(Likings, [&](auto& liking) { return path.ends_with(liking.first); });
    return found == std::end(Likings) ? 1 : found->second;
}

void EveningPlayer::pressAny() {
    auto controls = findObjects<Control>(*app().scenes().root()->parent(), [](Control& control) {
        return control.canTouch() && (dynamic_cast<Button*>(&control) || dynamic_cast<Toggle*>(&control));
    });
    double sum = 0;
    for (auto* control : controls) sum += likingOf(*control);
    double choice = random.between(0, sum);
    for (auto* control : controls)
        if ((choice -= likingOf(*control)) < 0) return void(press(control->path()));
}

bool EveningPlayer::press(const std::string& button) {
    App::Enter in(app());
    std::string challenger;
    for (auto* card : findObjects<BuddyRequestPopup>(*app().scenes().root()->parent()))
        if (button == card->Accept.path() && card->notification.kind == FriendNotification::Kind::Challenge)
            challenger = card->notification.uid;
    bool isPressed = driver().run("press " + button)["ok"] == true;
    if (!isPressed) return false;
    note("presses " + button);
    if (!challenger.empty()) acceptedFriend = challenger;
    return true;
}

std::string EveningPlayer::ownSocialAccount() const {
    return "SocialPicker.accounts[" + std::to_string(person - 1) + "].pickBtn";
}

void EveningPlayer::signIn() {
    App::Enter in(app());
    find<SocialNetwork>()->loginWithFacebook({});
}

// --- How the player shoots

void EveningPlayer::play(bool isInHand) {
    if (app().scenes().active().empty() || driver().isAsleep()) return;
    // Each start of the game has another seed, and needs the command again.
    auto wanted = isInHand && !shootsByHand ? app().options().seed : 0;
    if (wanted != startWithComputer)
        driver().run("auto " + std::string(wanted ? nameOf(AITier(1 + number % 4)) : "off"));
    startWithComputer = wanted;
    bool isInMatch = app().find<ComputerPlayer>() != nullptr; // each match has one
    if (!isInMatch || !isInHand || !shootsByHand) return;
    App::Enter in(app());
    for (auto* match : findObjects<GameManager>(*app().scenes().root())) aim(*match);
}

// Each call is a frame of the finger's movement.
void EveningPlayer::aim(GameManager& match) {
    constexpr int Moves = 8;
    int seat = match.currentPlayerTurn();
    auto* shooter = match.dragger(seat);
    auto* link = app().find<MatchLink>(); // null in matches on one device
    if (!shooter || !match.isLocalPlayer(seat) || (link && !link->isOwnTurn())) return;
    if (aimFrame == 0) {
        if (!shooter->striker.ready) return;
        aimStart = shooter->striker.position();
        float yaw = BoardSheet::seatYaw(seat) + float(random.between(-25, 25));
        pull = directionOf(yaw) * -float(random.between(0.6, 1.5));
    }
    auto phase = aimFrame == 0 ? Surface::Press : aimFrame < Moves ? Surface::Move : Surface::Release;
    Vec2 finger = aimStart + pull * (float(aimFrame) / Moves);
    bool isTaken = match.board.field.touch(phase, finger.x, finger.z);
    aimFrame = isTaken && phase != Surface::Release ? aimFrame + 1 : 0;
}
