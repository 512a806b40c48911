/*
 * Keeps the screen in step with the sheet and the banner that the sdk has in front. On each update
 * it compares their ids with those on show, sends away a view whose id has changed and creates one
 * for the new id. Answers and dismissals travel back to the sdk under the id that the view was
 * created for.
 */
#include "contracts/services.h"
#include "device/screens/sheet_view.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "engine/templates/template.h"
#include "engine/window/attention.h"
#include "sdk/sheet_door.h"
#include "ui/localization/localization_service.h"

namespace device {

// Shows the sheet and the banner that are in front at the library's door, in every scene and above all else.
class DeviceScreens final : public engine::Component {
 public:
  static void Describe(base::Describing<DeviceScreens>& type);

 protected:
  void OnCreated() override { Owner().SurviveSceneLoads(); }
  void OnUpdate(float seconds) override;

 private:
  template <class View>
  struct Showing {
    // Sends away what is no longer in front. Answers whether there is something else to show.
    bool MakesWayFor(int64_t frontId) {
      // The same id keeps its view, and so does 0 while nothing is shown.
      if (frontId == id) return false;
      if (view) view->Leave();
      // The view destroys itself once it has faded or slid out, so the reference can be dropped at
      // once and a successor may appear meanwhile.
      view = nullptr;
      id = frontId;
      return id != 0;
    }

    int64_t id = 0;
    engine::Ref<View> view;
  };

  void FollowSheet();
  void FollowBanner();

  engine::Ref<SheetView> sheetTemplet;
  engine::Ref<BannerView> bannerTemplet;
  engine::Ref<engine::SceneObject> sheets;
  engine::Ref<engine::SceneObject> banners;
  Showing<SheetView> sheet;
  Showing<BannerView> banner;
};

DESCRIBE(DeviceScreens) {
  type.FIELD(sheetTemplet).FIELD(bannerTemplet).FIELD(sheets).FIELD(banners);
}
COMPONENT(DeviceScreens);

void DeviceScreens::OnUpdate(float) {
  // A restart begins without words.
  const auto* texts = Services::TryGetService<ui::LocalizationService>();
  if (!texts || !texts->IsInitialized()) return;
  FollowSheet();
  FollowBanner();
}

void DeviceScreens::FollowSheet() {
  const auto* front = sdk::Sheets().FrontSheet();
  if (sheet.MakesWayFor(front ? front->id : 0)) {
    sheet.view = engine::Instantiate(sheetTemplet, sheets);
    sheet.view->Owner().SetName("Sheet");
    // The id is captured by value: an answer from a sheet that is already leaving must not count
    // for the one that follows.
    sheet.view->Answered.Subscribe([id = sheet.id](const auto& answer) { sdk::Sheets().Answer(id, answer); }).Detach();
  }
  // Called on every update, so that new content under the same id reaches the open view. SheetView
  // returns early when nothing has changed.
  if (front) sheet.view->Show(front->content);
}

void DeviceScreens::FollowBanner() {
  const auto* front = sdk::Sheets().FrontBanner();
  // Unlike a sheet, a banner is filled only once, when it appears. Its sound and the call for
  // attention therefore come once per banner.
  if (!banner.MakesWayFor(front ? front->id : 0)) return;
  banner.view = engine::Instantiate(bannerTemplet, banners);
  banner.view->Ended.Subscribe([id = banner.id](bool wasTapped) { sdk::Sheets().Dismiss(id, wasTapped); }).Detach();
  banner.view->Show(front->content);
  if (!engine::App::HasFocus()) engine::AskForAttention();
}

}  // namespace device
