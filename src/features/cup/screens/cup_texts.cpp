/*
 * Works out the cup's texts from the current stage and the subject that a screen hands over.
 * InitAllBelow gives each text under a root its subject and refreshes it, and Refresh lets TextFor
 * choose the wording by key. Texts that show a time also refresh themselves from OnUpdate as the
 * seconds pass.
 */
#include "features/cup/screens/cup_texts.h"

#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "features/cup/cup_model.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/time_format.h"

namespace cup {
namespace {

using ui::Localization;

std::string Fill(std::string_view key, const std::string& value) {
  return Localization::Get(key).WithParameter("0", value);
}

std::string TextOfStage(const CupStage& stage, const std::string& ending) {
  // A stage of another kind has no name, so its name, sub name and full name all come out empty.
  if (stage.Kind != CupStageKind::Stage) return {};
  return Localization::Get("Meta.Tournament." + stage.Name + ending);
}

// A name "Final" with the sub name "Group A" gives "Final – Group A". A sub name of nothing but
// blanks is trimmed away, and the dash goes with it.
std::string FullNameOf(const CupStage& stage) {
  const std::string subName(base::Trim(TextOfStage(stage, ".SubName")));
  return TextOfStage(stage, ".Name") + (subName.empty() ? "" : " – " + subName);
}

std::string TimeUntil(base::DateTime moment) {
  const base::TimeSpan timeLeft = moment - Services::TimeProvider().UtcNow();
  // A moment that has passed counts as zero time left, not as a negative span.
  return ui::TimeSpanUtilities::LocalizeAsRemainingTime(std::max(timeLeft, base::TimeSpan::Zero()));
}

std::string AmountText(int32_t tokens) {
  return ui::LocalizationUtilities::CurrencyAmountToNumericString(tokens);
}

std::string RankText(const CupStage& stage, Id participant) {
  const CupParticipant* listed = stage.Participants.Find(participant);
  // A participant who is not in the list gets a dash, which the hashtag form turns into "#–".
  return listed ? std::to_string(listed->Rank) : "–";
}

std::string TextFor(LocKey key, const TextSubject& subject, const CupStage& current) {
  const teams::IDuvedodozUsers& users = Services::DuvedodozUsers();
  const teams::DuvedodozUser player = users.CurrentUser();
  const Id participant = subject.participant.value_or(player.Id);
  // Names, the wait for the next start and the title of an ended stage follow the subject's stage.
  // Rank, tokens, qualifying limit and remaining time are read from the current stage, even when
  // the subject names another.
  const CupStage& stage = subject.stage ? *subject.stage : current;
  switch (key) {
    case LocKey::CupStageName:
      return TextOfStage(stage, ".Name");
    case LocKey::CupStageSubName:
      return TextOfStage(stage, ".SubName");
    case LocKey::CupStageFullName:
      return FullNameOf(stage);
    case LocKey::PlayerName:
      return participant == player.Id ? player.Name : users.User(participant).Name;
    case LocKey::PlayerRank:
      return RankText(current, participant);
    case LocKey::PlayerRankHashtag:
      return "#" + RankText(current, participant);
    case LocKey::PlayerTokenCount:
      return AmountText(current.Participants.Value(participant));
    case LocKey::QualifyLimitDescription:
      return Fill("Meta.Tournament.MainScreen.StatusInfo", std::to_string(current.WinningRankSpan.EndRank));
    case LocKey::CupStageRemainingTime:
      return Fill("Meta.Tournament.MainScreen.Timer", TimeUntil(current.ActivePeriod.End));
    case LocKey::CupStageTokensToAvoidElimination:
      return AmountText(current.TokensToQualify());
    case LocKey::TimeUntilNextCupStage:
      return Fill("Meta.Tournament.2ndChance.TimerNotStarted", TimeUntil(stage.ActivePeriod.Start));
    case LocKey::RoundsCount:
      // Only 1 takes the singular. A count of 0 goes into the plural text as "0".
      if (subject.rounds == 1) return Localization::Get("Meta.Tournament.Rounds.Singular");
      return Fill("Meta.Tournament.Rounds.Plural", std::to_string(subject.rounds));
    case LocKey::StageEndedTitle:
      return Fill("Meta.Stickers.EndPopup.Title", FullNameOf(stage));
  }
  // The cases above cover each key of the enum, so this is reached only by a value outside it. A
  // new key needs its own case, or its text stays empty.
  return {};
}

}  // namespace

DESCRIBE(RavUriroTournamentLocalization) {
  type.From<ui::Localized>().FIELD(ravUriroKey);
}
COMPONENT(RavUriroTournamentLocalization);

void RavUriroTournamentLocalization::InitAllBelow(const engine::SceneObject& root, const TextSubject& subject) {
  for (const auto& text : root.Below<RavUriroTournamentLocalization>(engine::Which::All)) {
    // Each text keeps its own copy. A later call replaces it, so calling again without a subject
    // puts the text back to the current stage and the player.
    text->subject = subject;
    text->Refresh();
  }
}

void RavUriroTournamentLocalization::OnUpdate(float /*seconds*/) {
  // These two keys alone change by the clock. They are worked out again when the second differs
  // from that of the last refresh, not at each update.
  const bool showsATime = ravUriroKey == LocKey::CupStageRemainingTime || ravUriroKey == LocKey::TimeUntilNextCupStage;
  if (showsATime && Services::TimeProvider().GetUnixTimeInSeconds() != secondOfRefresh) Refresh();
}

void RavUriroTournamentLocalization::Refresh() {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  // Returns before the second is noted, so a time text tries again at the next update until there
  // is something to show.
  if (!subject || !model || !model->Cup().CurrentStage()) return;
  secondOfRefresh = Services::TimeProvider().GetUnixTimeInSeconds();
  const std::string text = TextFor(ravUriroKey, *subject, *model->Cup().CurrentStage());
  if (text != TextComponent().Text()) SetText(text);
}

}  // namespace cup
