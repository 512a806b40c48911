/*
 * Tests the reading of SVG and PNG, the border of a bitmap, the software rasteriser and the choice
 * of rasters by an artwork. Broken files must be refused with an error, and a rasteriser that runs
 * on is held against a fresh one, which has no earlier frame to build on. The artwork tests play
 * frames by calling EndFrame themselves, since wishes and idle times are counted in those.
 */
#include "engine/raster/raster.h"

#include <gmock/gmock.h>

#include <numeric>
#include <set>
#include <thread>

#include "base/errors.h"
#include "base/random.h"
#include "engine/raster/software_rasteriser.h"
#include "engine/raster/svg.h"

namespace engine {
namespace {

using ::testing::HasSubstr;
using ::testing::ThrowsMessage;

const std::string head = "<svg viewBox=\"0 0 10 10\">\n";

std::string Repeated(std::string_view piece, int times) {
  std::string text;
  for (int i = 0; i < times; ++i) {
    text += piece;
  }
  return text;
}

Quad Plain(std::array<Corner, 4> corners, Pixel tint) {
  return {corners, nullptr, tint, {0, 0, 600, 100}};
}

TEST(Svg, ABrokenFileNamesItsLineAndWhatWasExpected) {
  const std::pair<std::string, std::string> cases[] = {
      {"", "a.svg:1: expected <svg>"},
      {"<html></html>", "a.svg:1: expected <svg>"},
      {"<svg></svg>", "a.svg:1: expected a viewBox"},
      {head + "<g>\n</svg>", "a.svg:3: expected </g>"},
      {head + "<path d=M0/></svg>", "a.svg:2: expected a value in quotes"},
      {head + "<circle r=\"1e30\"/></svg>", "a.svg:2: expected numbers up to"},
      {head + "<path stroke-dasharray=\"0.00001\"/></svg>", "a.svg:2: expected dashes"},
      {head + Repeated("<g>", 100'000), "a.svg:2: expected at most 64 nested"},
  };
  for (const auto& broken : cases) {
    EXPECT_THAT([&] { Svg(broken.first, "a.svg"); }, ThrowsMessage<base::FormatError>(HasSubstr(broken.second)));
  }
}

TEST(Svg, IsRefusedWhereverItIsCutOff) {
  const std::string whole = head + "<!-- a --><g fill='#f00'><rect width=\"10\" height=\"5\"/></g></svg>";
  // Every shorter piece must be refused, even the one that lacks only the last character.
  for (size_t length = 0; length < whole.size(); ++length) {
    EXPECT_THROW(Svg(whole.substr(0, length), "a.svg"), base::FormatError) << length;
  }
  // The picture is stretched each way by itself: 5 of 10 units in height are 10 of 20 rows, so row
  // 9 is red and row 10 clear.
  const Bitmap picture = Svg(whole, "a.svg").Rasterise(40, 20);
  EXPECT_EQ(picture.At(39, 9), 0xFFFF0000);
  EXPECT_EQ(picture.At(39, 10), 0U);
}

TEST(Svg, ALargePictureShowsNoSeamsBetweenItsBands) {
  const Svg fade(head + R"svg(<linearGradient id="g" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="10">
      <stop offset="0" stop-color="#000"/>
      <stop offset="1" stop-color="#00f"/></linearGradient><rect width="10" height="10" fill="url(#g)"/></svg>)svg",
                 "a.svg");
  const Bitmap picture = fade.Rasterise(1001, 1001);
  for (int y = 0; y < 1001; ++y) {
    // Without the opaque black only blue is left, which for row 500 should be about 127.5.
    ASSERT_NEAR(picture.At(500, y) - 0xFF000000, y * 255.0 / 1000, 3) << y;
  }
}

TEST(Png, ABrokenFileIsAnErrorThatNamesIt) {
  // The length is given because the text holds zero bytes, where it would otherwise end. The
  // filler after it reads as a huge size in one case and as zero in the other.
  const std::string start("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
  for (const std::string& bytes : {std::string("GIF"), start + std::string(40, '\x7f'), start + std::string(40, 0)}) {
    EXPECT_THAT([&] { Bitmap::FromPng(bytes, "b.png"); }, ThrowsMessage<base::FormatError>(HasSubstr("b.png")));
  }
}

TEST(Bitmap, ABorderIsClearAndLeavesThePictureAsItIs) {
  Bitmap picture(2, 3);
  std::iota(picture.Row(0), picture.Row(3), 1);
  picture.AddBorder();
  // The border turns 2 by 3 into 4 by 5, and Row(5) points just past the last pixel.
  const std::vector<Pixel> expected = {0, 0, 0, 0, 0, 1, 2, 0, 0, 3, 4, 0, 0, 5, 6, 0, 0, 0, 0, 0};
  EXPECT_EQ(std::vector<Pixel>(picture.Row(0), picture.Row(5)), expected);
}

TEST(SoftwareRasteriser, NeighboursShareNoPixelAndLeaveNoneOut) {
  const Corner upper{17.3f, 0};
  const Corner lower{570.8f, 100};
  // Both quads are half clear, so a pixel on the slanted edge would come out denser if drawn
  // twice, and would keep the ground of 0 if left out.
  const DrawList list{600,
                      100,
                      0,
                      {Plain({{{0, 0}, upper, lower, {0, 100}}}, 0x80800000),
                       Plain({{upper, {600, 0}, {600, 100}, lower}}, 0x80800000)}};
  SoftwareRasteriser rasteriser;
  rasteriser.Draw(list);
  EXPECT_TRUE(rasteriser.Picture() == Bitmap(600, 100, 0x80800000));
}

TEST(SoftwareRasteriser, RedrawsOnlyWhatChangedAndLeavesNoTrail) {
  const auto squareAt = [](float x) {
    return DrawList{600, 100, 0xFF000000, {Plain({{{x, 5}, {x + 9, 5}, {x + 9, 14}, {x, 14}}}, 0xFFFFFFFF)}};
  };
  SoftwareRasteriser running;
  running.Draw(squareAt(10));
  EXPECT_TRUE(running.Draw(squareAt(10)).empty());
  // One part where the square was, and one where it is now.
  EXPECT_EQ(running.Draw(squareAt(300)).size(), 2U);
  SoftwareRasteriser fresh;
  fresh.Draw(squareAt(300));
  EXPECT_TRUE(running.Picture() == fresh.Picture());
}

// Squares come, go and move at every height of the pile, some of them behind one of two masks.
TEST(SoftwareRasteriser, PutsNewThingsOnWhatLastsAsIfAllWereNew) {
  // The seed is fixed, so that a failure comes back at the same frame.
  base::Random random(3);
  const auto square = [&](int stencil) {
    const auto x = static_cast<float>(random.Next(280));
    Quad quad = Plain({{{x, 5}, {x + 90, 5}, {x + 90, 60}, {x, 60}}}, 0x80400000 + random.Next(64));
    quad.stencil = stencil;
    return quad;
  };
  // The second mask has a square that is itself behind the first.
  DrawList list{300, 100, 0xFF000000, {}, {{square(noStencil)}, {square(noStencil), square(0)}}};
  SoftwareRasteriser running;
  for (int frame = 0; frame < 400; ++frame) {
    const auto place = list.quads.begin() + random.Next(static_cast<int>(list.quads.size()) + 1);
    // A ninth quad makes the next round take one away, so the pile never grows beyond nine.
    if (list.quads.size() > 8) {
      list.quads.erase(list.quads.begin() + random.Next(8));
    } else if (place != list.quads.end() && random.Next(2) == 0) {
      *place = square(place->stencil);
    } else {
      list.quads.insert(place, square(random.Next(3) - 1));
    }
    if (frame % 50 == 49) list.ground ^= 0x70;
    running.Draw(list);
    SoftwareRasteriser fresh;
    fresh.Draw(list);
    ASSERT_TRUE(running.Picture() == fresh.Picture()) << frame;
  }
}

// Shows a picture at a lasting size until it has a raster of just that size, and answers that raster's width.
int WidthAfterAWhile(Artwork& artwork, int size) {
  // The limit of 5000 frames lets the test fail, not run on, if the raster never comes. The sleep
  // gives the workers time.
  for (int frame = 0; frame < 5000 && artwork.At(size, size, Artwork::Need::Soon)->width != size; ++frame) {
    Artwork::EndFrame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return artwork.At(size, size, Artwork::Need::Soon)->width;
}

TEST(Artwork, AnAnimatedSizeMakesFewRastersAndALastingOneItsOwn) {
  Artwork artwork([](int width, int height) { return Bitmap(width, height); });
  std::set<uint64_t> shown;
  for (int size = 100; size < 200; ++size) {
    const auto raster = artwork.At(size, size, Artwork::Need::Soon);
    raster->Pixels();
    shown.insert(raster->id);
    Artwork::EndFrame();
  }
  // The first raster is 78 wide. Size 101 begins one of 151, which is good enough up to 167, and
  // if that was ready in time, 168 begins one of 252.
  EXPECT_LE(shown.size(), 3U);
  EXPECT_EQ(WidthAfterAWhile(artwork, 200), 200);
}

TEST(Artwork, AFrameWaitsOnlyForACoarseRasterOfALargePicture) {
  Artwork artwork([](int width, int height) { return Bitmap(width, height); });
  // A tenth of 1000 is 100. The width is known before any pixels are made, so nothing waits here.
  EXPECT_LT(artwork.At(1000, 1000, Artwork::Need::Soon)->width, 500);
  EXPECT_EQ(WidthAfterAWhile(artwork, 1000), 1000);
}

}  // namespace
}  // namespace engine
