#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/enum.h"
#include "ui/controls/input_blocker.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace sdk {
class IDeviceInfoService;
}

namespace ui {

ENUM(InternetState, Idle = 0, AwaitingServerResponse = 1, ServerResponseSuccess = 2, ServerResponseFail = 3,
     AwaitingServerResponse2 = 4);

class IInternetDependentController : public virtual base::Object {
 public:
  virtual void SetStateIdle() = 0;
  // Both kinds of waiting block all input.
  virtual void SetStateAwaitingServerResponse() = 0;
  virtual void SetStateAwaitingServerResponse2() = 0;
  virtual void SetStateServerResponseSuccess() = 0;
  // Shows a message; the owner hears of the failure once the player has closed it.
  virtual void SetStateServerResponseFail(std::string_view errorTitleKey, std::string_view errorDescriptionKey) = 0;
  virtual void ShowNoInternetMessage(std::function<void()> onMessageClosed) = 0;
  // Offline it shows that message instead.
  virtual void PerformActionIfConnected(const std::function<void()>& action) = 0;
};

// Where a screen's request to the server stands. Only its owner moves it on.
// Field: stateObjects, the nodes that each state shows: stateObjects={Idle=[List] AwaitingServerResponse=[Spinner]}.
class InternetDependentController : public UiControl, public IInternetDependentController {
 public:
  using State = InternetState;

  static void Describe(base::Describing<InternetDependentController>& type);

  std::function<void()> OnInternetDependentControllerIdle;
  std::function<void()> OnInternetDependentControllerAwaitingServerResponse;
  std::function<void()> OnInternetDependentControllerAwaitingServerResponse2;
  std::function<void()> OnInternetDependentControllerServerResponseSuccess;
  std::function<void()> OnInternetDependentControllerServerResponseFail;
  std::function<void()> OnInternetDependentControllerNoInternetConnection;

  // It watches the connection from here until it is switched off.
  void Init(framework::IEventBus& eventBus, sdk::IDeviceInfoService& deviceInfo);
  State CurrentState() const { return state; }
  void BlockInput();
  void UnblockInput() { inputBlocker.reset(); }

  void SetStateIdle() override;
  void SetStateAwaitingServerResponse() override;
  void SetStateAwaitingServerResponse2() override;
  void SetStateServerResponseSuccess() override;
  void SetStateServerResponseFail(std::string_view errorTitleKey, std::string_view errorDescriptionKey) override;
  void ShowNoInternetMessage(std::function<void()> onMessageClosed) override;
  void PerformActionIfConnected(const std::function<void()>& action) override;

 protected:
  // A subclass that overrides these calls them.
  void OnDisabled() override { Disable(); }
  void OnDestroyed() override { Disable(); }

 private:
  void SetState(State next, std::function<void()> callback);
  void ShowMessage(std::string_view titleKey, std::string_view descriptionKey, std::function<void()> onClosed);
  void CheckInternetConnection();
  void Disable();

  std::map<State, std::vector<engine::Ref<engine::SceneObject>>> stateObjects;
  State state = State::Idle;
  sdk::IDeviceInfoService* deviceInfoService = nullptr;
  base::Subscription connectionWatch;
  std::unique_ptr<InputBlocker> inputBlocker;
};

// A popup with such a controller on its node, whose callbacks come to the hooks below.
class PellarDuvedodozInternetDependentPopupController : public OstrelPopupController,
                                                        public IInternetDependentController {
 public:
  static void Describe(base::Describing<PellarDuvedodozInternetDependentPopupController>& type);

  // The hooks hear nothing of what happens inside this call.
  void Init(framework::IEventBus& eventBus, sdk::IDeviceInfoService& deviceInfo);
  void BlockInput() { internet->BlockInput(); }
  void UnblockInput() { internet->UnblockInput(); }

  void SetStateIdle() override { internet->SetStateIdle(); }
  void SetStateAwaitingServerResponse() override { internet->SetStateAwaitingServerResponse(); }
  void SetStateAwaitingServerResponse2() override { internet->SetStateAwaitingServerResponse2(); }
  void SetStateServerResponseSuccess() override { internet->SetStateServerResponseSuccess(); }
  void SetStateServerResponseFail(std::string_view errorTitleKey, std::string_view errorDescriptionKey) override {
    internet->SetStateServerResponseFail(errorTitleKey, errorDescriptionKey);
  }
  void ShowNoInternetMessage(std::function<void()> onMessageClosed) override {
    internet->ShowNoInternetMessage(std::move(onMessageClosed));
  }
  void PerformActionIfConnected(const std::function<void()>& action) override {
    internet->PerformActionIfConnected(action);
  }

 protected:
  virtual void OnPopupControllerIdle() {}
  virtual void OnPopupControllerAwaitingServerResponse() {}
  virtual void OnPopupControllerAwaitingServerResponse2() {}
  virtual void OnPopupControllerServerResponseSuccess() {}
  virtual void OnPopupControllerServerResponseFail() {}
  virtual void OnPopupControllerNoInternetConnection() {}

 private:
  engine::Ref<InternetDependentController> internet;
};

using InternetDependentPopup = PellarDuvedodozInternetDependentPopupController;

}  // namespace ui
