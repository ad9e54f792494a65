#include "tasks/MetaTask.h"

// Steps of the start-up that have nothing left to do. Graphs that name them go on.
namespace Korvane::MetaTasks {

ACTION(UpdateFacebookId, "Update FacebookId for SocialManager"){};
ACTION(InitializePurchaseManager, "Initialize PurchaseManager"){};
ACTION(AfterLoginInitializeVideoAdsController, "Initialize VideoAdsController (After Login)"){};
ACTION(OpenIDFAAllowPopup, "(Deprecated)Open IDFA Allow({0})", [[maybe_unused]] Text contextID){};
ACTION(RetentionLocalPush, "After login, delete/set local push for retention"){};
ACTION(SetSupportPageUrl, "Set Support Page Url"){};

}
