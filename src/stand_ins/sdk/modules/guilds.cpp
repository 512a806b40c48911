#include "native/modules/social.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using base::JsonValue;
using enum GuildsResultCode;

// The server has guilds of one kind only.
constexpr char guildContext[] = "Teams";
constexpr char guildRealm[] = "PellarDravikDuvedodoz";
constexpr char iconProperty[] = "icon";

JsonValue Parameters(std::initializer_list<JsonValue> values) {
  JsonValue parameters = JsonValue::Array();
  for (const JsonValue& value : values) parameters.Append(value);
  return parameters;
}

JsonValue DetailsOf(const GuildsCreationParams& wishes) {
  JsonValue details = JsonValue::Object();
  details.Set("name", wishes.Name.value_or(""));
  details.Set("description", wishes.Description.value_or(""));
  details.Set("icon", "0");
  for (const GuildsProperty& property : wishes.Properties) {
    if (property.Name == iconProperty) details.Set("icon", property.Value.value_or(""));
  }
  return details;
}

// What a guild and a search result have in common.
template <class Record>
Record Described(const JsonValue& json) {
  Record guild;
  guild.GuildId = json["id"].AsInteger();
  guild.Context = guildContext;
  guild.Realm = guildRealm;
  guild.Name = json["name"].AsText();
  guild.Description = json["description"].AsText();
  guild.MaxNumMembers = static_cast<int32_t>(json["maxMembers"].AsInteger());
  guild.Properties = {
      {iconProperty, json["icon"].AsText(), GuildsPropertyType::YSTRA_GUILDS_PROPERTY_COMMON},
      {"chatId", std::to_string(json["chatId"].AsInteger()), GuildsPropertyType::YSTRA_GUILDS_PROPERTY_COMPUTED}};
  return guild;
}

GuildsGuild ToGuild(const JsonValue& json) {
  auto guild = Described<GuildsGuild>(json);
  for (const JsonValue& member : json["members"].Items()) {
    const auto status = static_cast<GuildsMemberStatusType>(member["status"].AsInteger());
    guild.Members.push_back({member["coreUserId"].AsInteger(), status, {}});
  }
  return guild;
}

GuildsGuild ToOnlyGuild(const JsonValue& list) {
  if (list.Items().empty()) throw RpcError(static_cast<int32_t>(YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND), "No guild");
  return ToGuild(list[0]);
}

GuildsGuildList ToGuilds(const JsonValue& list) {
  GuildsGuildList guilds;
  for (const JsonValue& json : list.Items()) guilds.Guilds.push_back(ToGuild(json));
  return guilds;
}

GuildsGuildSearchResultList ToResults(const JsonValue& list) {
  GuildsGuildSearchResultList results;
  for (const JsonValue& json : list.Items()) {
    auto result = Described<GuildsGuildSearchResult>(json);
    result.NumMembers = static_cast<int32_t>(json["members"].Items().size());
    results.GuildSearchResults.push_back(std::move(result));
  }
  return results;
}

GuildsMinMaxConstraints ToRange(const JsonValue& json) {
  return {static_cast<int32_t>(json[0].AsInteger()), static_cast<int32_t>(json[1].AsInteger())};
}

// Every request is one call of the embedded server: see server/teams/guilds.cpp.
class Guilds : public Module {
 public:
  using Api = GuildsApi;

  void Start(const GuildsConfig&) {
    ServeMembership();
    ServeAdministration();
    ServeQuestions();
    Serve(Api::get_common_guild_settings, [this] { return lastSettings; });
    ServeRelease(Api::discard_common_guild_settings);
    Serve(Api::unsubscribe_callback, [this](int64_t handle) { requests.Remove(handle); });
  }

 private:
  using OnGuild = Api::OnGuild;
  using OnFailure = Api::OnFailure;
  using Reply = std::function<void()>;
  using ReplyTo = std::function<Reply(const JsonValue& result)>;

  template <class OnSuccess, class Convert>
  static ReplyTo Tell(OnSuccess onSuccess, Convert convert) {
    return
        [=](const JsonValue& result) -> Reply { return [onSuccess, record = convert(result)] { onSuccess(record); }; };
  }

  void ServeMembership() {
    Serve(Api::auto_join_guild, [this](const auto&, const auto&, OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.joinAny", {}, Tell(onGuild, ToGuild), onFailure);
    });
    Serve(Api::join_guild, [this](int64_t guildId, OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.join", {guildId}, Tell(onGuild, ToGuild), onFailure);
    });
    Serve(Api::create_guild, [this](const auto&, const auto&, const auto&, const GuildsCreationParams& wishes,
                                    OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.create", {DetailsOf(wishes)}, Tell(onGuild, ToGuild), onFailure);
    });
    Serve(Api::leave_guild, [this](int64_t guildId, Api::OnDone onDone, OnFailure onFailure) {
      return Call("Guilds.leave", {guildId}, [=](const JsonValue&) -> Reply { return onDone; }, onFailure);
    });
  }

  void ServeAdministration() {
    Serve(Api::update_guild, [this](int64_t guildId, const auto& wishes, OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.update", {guildId, DetailsOf(wishes)}, Tell(onGuild, ToGuild), onFailure);
    });
    Serve(Api::kick_member, [this](int64_t guildId, int64_t member, OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.kick", {guildId, member}, Tell(onGuild, ToGuild), onFailure);
    });
    Serve(Api::change_member_status,
          [this](int64_t guildId, int64_t member, GuildsMemberStatusType status, OnGuild onGuild, OnFailure onFailure) {
            const auto number = static_cast<int32_t>(status);
            return Call("Guilds.changeStatus", {guildId, member, number}, Tell(onGuild, ToGuild), onFailure);
          });
    Serve(Api::transfer_ownership, [this](int64_t guildId, int64_t heir, OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.transferOwnership", {guildId, heir}, Tell(onGuild, ToGuild), onFailure);
    });
  }

  void ServeQuestions() {
    Serve(Api::request_guild, [this](int64_t guildId, OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.get", {guildId}, Tell(onGuild, ToGuild), onFailure);
    });
    Serve(Api::request_my_guild, [this](const auto&, OnGuild onGuild, OnFailure onFailure) {
      return Call("Guilds.getMine", {}, Tell(onGuild, ToOnlyGuild), onFailure);
    });
    Serve(Api::request_my_guilds, [this](Api::OnGuildList onList, OnFailure onFailure) {
      return Call("Guilds.getMine", {}, Tell(onList, ToGuilds), onFailure);
    });
    Serve(Api::search_guilds, [this](const GuildsSearchParams& search, Api::OnFound onFound, OnFailure onFailure) {
      const std::string query = search.SearchString.value_or("");
      return Call("Guilds.search", {query, search.CanIncludeOwnGuild}, Tell(onFound, ToResults), onFailure);
    });
    Serve(Api::suggest_guilds, [this](const GuildsSuggestParams& wish, Api::OnFound onFound, OnFailure onFailure) {
      return Call("Guilds.suggest", {wish.CanIncludeOwnGuild}, Tell(onFound, ToResults), onFailure);
    });
    Serve(Api::request_common_guild_settings, [this](Api::OnSettings onSettings, OnFailure onFailure) {
      const auto keep = [this](const JsonValue& json) {
        return lastSettings = GuildsCommonGuildSettings{ToRange(json["name"]), ToRange(json["description"]), {}};
      };
      return Call("Guilds.getSettings", {}, Tell(onSettings, keep), onFailure);
    });
  }

  // Answers the request's handle, by which the game can call the reply off.
  int64_t Call(const std::string& method, std::initializer_list<JsonValue> values, const ReplyTo& replyTo,
               OnFailure onFailure) {
    const int64_t handle = requests.Add(AskTheServer(method, Parameters(values), replyTo, onFailure));
    requests.NotifyOne(handle);
    return handle;
  }

  Reply AskTheServer(const std::string& method, const JsonValue& parameters, const ReplyTo& replyTo,
                     OnFailure onFailure) {
    const auto fail = [onFailure](GuildsResultCode code) -> Reply { return [=] { onFailure(code); }; };
    if (Failing() || world->IsOffline()) return fail(YSTRA_GUILDS_RESULT_CODE_RPC_ERROR);
    try {
      return replyTo(JsonValue::Parse(world->CallServer(method, parameters.ToString())));
    } catch (const RpcError& error) {
      return fail(error.code > 0 ? static_cast<GuildsResultCode>(error.code) : YSTRA_GUILDS_RESULT_CODE_RPC_ERROR);
    } catch (const base::Error&) {
      base::ReportError(std::current_exception());
      return fail(YSTRA_GUILDS_RESULT_CODE_ERROR);
    }
  }

  Subscribers<Reply> requests{*this};
  std::optional<GuildsCommonGuildSettings> lastSettings;
};

}  // namespace

EXPORT_MODULE(Guilds, guilds)

}  // namespace stand_ins
