#include "native/modules/social.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using enum GuildsResultCode;

// A world without guilds, in which none can be founded.
class Guilds : public Module {
 public:
  using Api = GuildsApi;

  void Start(const GuildsConfig&) {
    Refuse(Api::auto_join_guild, YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND);
    Refuse(Api::join_guild, YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND);
    Refuse(Api::request_guild, YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND);
    Refuse(Api::request_my_guild, YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND);
    Refuse(Api::create_guild, YSTRA_GUILDS_RESULT_CODE_NOT_AUTHORISED);
    Refuse(Api::update_guild, YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
    Refuse(Api::leave_guild, YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
    Refuse(Api::kick_member, YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
    Refuse(Api::change_member_status, YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
    Refuse(Api::transfer_ownership, YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
    Refuse(Api::request_common_guild_settings, YSTRA_GUILDS_RESULT_CODE_ERROR);
    Serve(Api::request_my_guilds,
          [this](auto onList, auto onFailure) { return Respond([=] { onList(GuildsGuildList{}); }, onFailure); });
    const auto findNothing = [this](const auto&, Api::OnFound onFound, Api::OnFailure onFailure) {
      return Respond([=] { onFound(GuildsGuildSearchResultList{}); }, onFailure);
    };
    Serve(Api::search_guilds, findNothing);
    Serve(Api::suggest_guilds, findNothing);
    Serve(Api::get_common_guild_settings, [] { return std::nullopt; });
    ServeRelease(Api::discard_common_guild_settings);
    Serve(Api::unsubscribe_callback, [this](int64_t handle) { requests.Remove(handle); });
  }

 private:
  template <class Slot>
  void Refuse(Slot slot, GuildsResultCode code) {
    Serve(slot, [this, code](const auto&... arguments) {
      const Api::OnFailure onFailure = std::get<const Api::OnFailure&>(std::tie(arguments...));
      return Respond([=] { onFailure(code); }, onFailure);
    });
  }

  // Answers the request's handle, by which the game can call the answer off.
  int64_t Respond(std::function<void()> answer, Api::OnFailure onFailure) {
    if (Failing() || world->IsOffline()) answer = [=] { onFailure(YSTRA_GUILDS_RESULT_CODE_RPC_ERROR); };
    const int64_t handle = requests.Add(std::move(answer));
    requests.NotifyOne(handle);
    return handle;
  }

  Subscribers<std::function<void()>> requests{*this};
};

}  // namespace

EXPORT_MODULE(Guilds, guilds)

}  // namespace stand_ins
