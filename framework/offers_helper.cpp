/*
 * Passes each call on to the Java method of the same name in one Java class. Nothing is kept here,
 * and the method names are plain texts, so a renamed Java method must be renamed here too.
 */
#include "framework/offers_helper.h"

#include "source/pelora/core/java_call.h"

namespace {

// Result is void unless the caller asks for more, as the two counts of login days do with int.
template <class Result = void>
Result callOffers(const char* method, engine::java::Arguments arguments = {}) {
  return pelora::callJava<Result>("com/quimbel/game/Offers", method, arguments);
}

}  // namespace

void OffersHelper::openDialogWeb(const std::string& url) { callOffers("openDialogWeb", {url}); }
void OffersHelper::openActivityDialog() { callOffers("openActivityDialog"); }
void OffersHelper::openHeadlineDialog() { callOffers("openHeadlineDialog"); }
void OffersHelper::openRankDialog() { callOffers("openRankDialog"); }
void OffersHelper::openUserAgreement() { callOffers("openUserAgreement"); }
int OffersHelper::getContiousLoginDays() { return callOffers<int>("getContiousLoginDays"); }
int OffersHelper::getAddupLoginDays() { return callOffers<int>("getAddupLoginDays"); }
void OffersHelper::postLevelData(int first, int second, int third, int fourth) {
  callOffers("postLevelData", {first, second, third, fourth});
}
