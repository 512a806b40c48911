// Turns a text into lines of items.
#include <fmt/core.h>

#include <algorithm>

#include "engine/templates/text.h"

namespace engine {
namespace {

// Both counts stop recursion before it can use up the stack. Indented lines and brackets are
// counted apart, so a bracket on a deeply indented line starts at 0 again.
constexpr int deepestNesting = 64;

class Parser {
 public:
  // The file's name is held once and shared by the locations copied from `where`. A byte order
  // mark is dropped, or it would become part of the first word.
  Parser(std::string_view source, std::string_view file) : rest(source), where{std::make_shared<std::string>(file), 1} {
    if (rest.starts_with("\xEF\xBB\xBF")) {
      rest.remove_prefix(3);
    }
  }

  // SeekLine has to run first, because ReadLevel takes its level from `indent`. The last check
  // catches a line further left than the first: indents 4 and then 2 end the top level with 2 left
  // over, which fails.
  std::vector<Line> ReadAll() {
    SeekLine();
    std::vector<Line> lines = ReadLevel(0);
    ExpectAlignment(-1);
    return lines;
  }

 private:
  // The end of the text looks like a line end, so loops that stop at one stop there too. A loop
  // that steps over line ends must test `rest` itself.
  char Peek() const { return rest.empty() ? '\n' : rest.front(); }

  char Take() {
    char letter = Peek();
    if (!rest.empty()) {
      // A line end that closes the text isn't counted, so errors at the end name the last line.
      rest.remove_prefix(1);
      where.line += letter == '\n' && !rest.empty() ? 1 : 0;
    }
    return letter;
  }

  static bool IsBlank(char letter) { return letter == ' ' || letter == '\t' || letter == '\r'; }

  static bool EndsWord(char letter) {
    return IsBlank(letter) || std::string_view("\n=\"[]{}").find(letter) != std::string_view::npos;
  }

  // A # directly before other letters begins a word, so #ff0000 is a value.
  bool AtComment() const { return Peek() == '#' && (rest.size() == 1 || IsBlank(rest[1]) || rest[1] == '\n'); }

  void SkipBlanks() {
    while (IsBlank(Peek())) {
      Take();
    }
    if (AtComment()) {
      rest.remove_prefix(std::min(rest.find('\n'), rest.size()));
    }
  }

  // Goes to the first item of the next line that has any, and notes its indentation.
  void SeekLine() {
    for (indent = -1; !rest.empty(); Take()) {
      size_t spaces = std::min(rest.find_first_not_of(' '), rest.size());
      bool hasTab = rest.substr(spaces).starts_with('\t');
      SkipBlanks();
      if (Peek() != '\n') {
        // Checked after the blanks are skipped, so a line with nothing but tabs or a comment
        // passes.
        if (hasTab) {
          where.Fail("expected spaces for indentation, found a tab");
        }
        indent = static_cast<long>(spaces);
        return;
      }
    }
  }

  void ExpectAlignment(long level) const {
    if (indent > level) {
      where.Fail("expected the line to be indented like one above it");
    }
  }

  void ExpectShallow(int depth) const {
    if (depth > deepestNesting) {
      where.Fail("expected at most 64 levels of nesting");
    }
  }

  std::vector<Line> ReadLevel(int depth) {
    ExpectShallow(depth);
    std::vector<Line> lines;
    // With indents 0, 4, 2 the line at 4 becomes a child of the first. Then 2 ends the children's
    // level but is deeper than 0, so ExpectAlignment fails.
    for (const long level = indent; indent == level && level >= 0;) {
      lines.push_back(ReadLine());
      if (indent > level) {
        lines.back().children = ReadLevel(depth + 1);
        ExpectAlignment(level);
      }
    }
    return lines;
  }

  Line ReadLine() {
    Line line{.items = {}, .children = {}, .where = where};
    for (; Peek() != '\n'; SkipBlanks()) {
      line.items.push_back(ReadItem(0));
    }
    Take();
    SeekLine();
    return line;
  }

  Item ReadItem(int depth) {
    Item item = ReadValue(depth);
    // A value directly after = belongs to the name. In a=b=c the second = starts a new item, and
    // ReadWord rejects it.
    if (Peek() != '=' || item.kind == Item::List || item.kind == Item::Record) {
      return item;
    }
    Take();
    Item value = ReadValue(depth);
    value.name = std::move(item.text);
    return value;
  }

  Item ReadValue(int depth) {
    ExpectShallow(depth);
    Item item;
    // Noted before reading, so an unclosed bracket is reported where it was opened.
    item.where = where;
    if (Peek() == '[' || Peek() == '{') {
      item.kind = Take() == '[' ? Item::List : Item::Record;
      ReadMembers(item, depth);
    } else if (Peek() == '"') {
      item.kind = Item::Quoted;
      item.text = ReadQuoted();
    } else {
      item.text = ReadWord();
    }
    return item;
  }

  void ReadMembers(Item& group, int depth) {
    const char closer = group.kind == Item::List ? ']' : '}';
    for (SkipBlanks(); Peek() != closer; SkipBlanks()) {
      // Without this test a missing closer would loop for ever on the line end that Peek makes up.
      if (rest.empty()) {
        group.where.Fail(fmt::format("expected a closing {}", closer));
      }
      if (Peek() == '\n') {
        Take();
      } else {
        group.items.push_back(ReadItem(depth + 1));
      }
    }
    Take();
  }

  std::string ReadWord() {
    std::string word;
    while (!EndsWord(Peek())) {
      word += Take();
    }
    // Words are never empty, which also guarantees that each round of the callers' loops moves on.
    if (word.empty()) {
      bool nothing = IsBlank(Peek()) || Peek() == '\n';
      where.Fail(nothing ? "expected a value after =" : std::string("expected a value, found ") + Peek());
    }
    return word;
  }

  std::string ReadQuoted() {
    std::string text;
    for (Take(); Peek() != '"';) {
      bool escaped = Peek() == '\\';
      if (escaped) {
        Take();
      }
      if (Peek() == '\n') {
        where.Fail("expected a closing quote");
      }
      char letter = Take();
      // Only \n has a meaning of its own; after a backslash any other letter stands for itself, as
      // in \" and \\.
      text += escaped && letter == 'n' ? '\n' : letter;
    }
    Take();
    return text;
  }

  std::string_view rest;
  Location where;
  // Of the line that comes next; -1 at the end of the text.
  long indent = -1;
};

}  // namespace

std::vector<Line> ParseLines(std::string_view text, std::string_view file) {
  return Parser(text, file).ReadAll();
}

}  // namespace engine
