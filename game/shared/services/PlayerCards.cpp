#include "shared/services/PlayerCards.h"

#include "platform/App.h"
#include "platform/Record.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/SocialPrefs.h"

namespace {

struct Blocking {
    Event<const std::string&, bool> onChange;
};

/// Returns the time at which each blocked user was blocked. The keys are user ids.
TextMap<std::string> blockTimes() {
    auto stored = readRecordText<TextMap<std::string>>(Prefs::BlockedUserDetails.get());
    return stored ? *stored : TextMap<std::string>();
}

} // namespace

bool isBlocked(const std::string& uid) {
    return !uid.empty() && ("," + Prefs::BlockedUserId.get()).find("," + uid + ",") != std::string::npos;
}

/// Blocks another user, or unblocks them if `on` is false.
void block(const std::string& uid, bool on) {
    if (uid.empty() || on == isBlocked(uid)) return;
    auto times = blockTimes();
    auto blockedIds = Prefs::BlockedUserId.get();
    if (on) {
        blockedIds += uid + ",";
        times[uid] = CommonUtill::getCurrentDateTime();
    } else {
        // With a comma in front, the position of ",<uid>," is that of "<uid>," in `blockedIds`.
        auto position = ("," + blockedIds).find("," + uid + ",");
        blockedIds.erase(position, uid.size() + 1);
        times.erase(uid);
    }
    Prefs::BlockedUserId = blockedIds;
    Prefs::BlockedUserDetails = recordText(times);
    onBlockChange()(uid, on); // notifies the listeners
}

Event<const std::string&, bool>& onBlockChange() { return app().singleton<Blocking>().onChange; }

bool canUnblock(const std::string& uid) {
    constexpr std::chrono::minutes MinBlockTime{2};
    auto times = blockTimes();
    auto* text = times.find(uid);
    auto blockedAt = text ? CommonUtill::ReadDateTime(*text) : std::nullopt;
    // If the device's clock was set back, `passed` can be negative. The user can then be unblocked
    // immediately.
    auto passed = blockedAt ? CommonUtill::getLocalTime() - *blockedAt : MinBlockTime;
    return isBlocked(uid) && (passed >= MinBlockTime || passed < passed.zero());
}
