#include "text_rendering.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>

#include "log.h"

namespace {
constexpr auto letterFile = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
constexpr auto titleFile = "/usr/share/fonts/truetype/reggae/ReggaeOne-Regular.ttf";
constexpr auto thaiFile = "/usr/share/fonts/opentype/tlwg/Loma-Bold.otf";
constexpr auto emojiFile = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
constexpr float maxFontSize = 400;        // font size in pixels
constexpr int emojiSize = 109;            // pixels; the font has no other size
constexpr std::size_t maxOpenSizes = 12;  // of a font that are open at once
constexpr float middle = 0.78f;           // centre of the letters, from the top of their line, in font sizes
constexpr std::size_t maxBytes = 20'000;  // bytes that are laid out: more than anybody reads
constexpr std::size_t maxLines = 500;     // lines that are laid out; a server may send millions

// An open font takes 2.5 MB, so only a few sizes stay open: the longest unused one takes on the new size.
TTF_Font* font(const char* file, int size) {
    struct Open {
        TTF_Font* font = nullptr;
        int size = 0;
        std::uint64_t used = 0;
    };
    static auto& files = *new std::map<const char*, std::vector<Open>>;  // never freed
    static std::uint64_t uses = 0;
    auto& all = files[file];
    auto found = std::ranges::find(all, size, &Open::size);
    if (found == all.end() && all.size() == maxOpenSizes) {
        found = std::ranges::min_element(all, {}, &Open::used);
        if (found->font) TTF_SetFontSize(found->font, size);
        found->size = size;
    } else if (found == all.end()) {
        if (!TTF_WasInit()) TTF_Init();
        found = all.insert(found, {TTF_OpenFont(file, size), size});
        if (found->font)
            TTF_SetFontHinting(found->font, TTF_HINTING_LIGHT_SUBPIXEL);
        else
            Log::error("the font {} can't be opened: {}", file, TTF_GetError());
    }
    found->used = ++uses;
    return found->font;
}
TTF_Font* letterFont(float fontSize, const char* file = letterFile) {
    return font(file, int(std::clamp(fontSize, 4.f, maxFontSize) + 0.5f));
}

// Returns the code point at a position and moves on to the next one. Invalid bytes count as code points.
char32_t nextCodePoint(std::string_view text, std::size_t& at) {
    const auto first = static_cast<unsigned char>(text[at++]);
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t code = more ? first & (0x3F >> more) : first;
    for (int i = 0; i < more && at < text.size() && (text[at] & 0xC0) == 0x80; ++i)
        code = code << 6 | (text[at++] & 0x3F);
    return code;
}

bool isWide(char32_t c) {
    return (c >= 0x2E80 && c < 0xFFDD && !(c >= 0xD800 && c < 0xF900)) || (c >= 0x20000 && c < 0x40000);
}
bool isOneOf(std::u32string_view signs, char32_t c) { return signs.find(c) != signs.npos; }
// A line can't begin with a closing character, nor end with an opening one.
bool isClosing(char32_t c) { return isOneOf(U"、。，．・：；？！）］｝」』】〉》〕’”…‥!?,.:;)]}%", c); }
bool cannotBeginLine(char32_t c) {
    return isClosing(c) || isOneOf(U"ーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ々", c);
}
bool isOpening(char32_t c) { return isOneOf(U"（［｛「『【〈《〔‘“([{", c); }

// Returns whether a phrase begins at a letter. Japanese has no spaces: phrases mostly begin after hiragana,
// "だんだん|大きく", but not within "受け取る" and "お客".
bool beginsPhrase(char32_t before, char32_t letter, char32_t after) {
    auto hiragana = [](char32_t c) { return c >= 0x3041 && c < 0x30A0; };
    auto katakana = [](char32_t c) { return c >= 0x30A0 && c < 0x3100; };
    auto kanji = [](char32_t c) { return c >= 0x3400 && c < 0xA000; };
    if ((isClosing(before) && before != '%') || isOpening(letter)) return true;
    if (isOneOf(U"おご", letter)) return kanji(after);
    if (hiragana(before)) return !hiragana(letter) && !isOneOf(U"おごきぎしじちびみりえけげせべめれ", before);
    return (kanji(before) && katakana(letter)) || (katakana(before) && letter >= '0' && letter <= '9');
}

// Returns the length of the colour code at the start of the text, "[FF7D42]" or "[-]", or 0 if there is none.
std::size_t colourCode(std::string_view text, std::optional<Colour>& colour) {
    if (text.starts_with("[-]")) {
        colour.reset();
        return 3;
    }
    if (text.size() < 8 || text[0] != '[' || text[7] != ']') return 0;
    std::uint32_t value = 0;
    for (char c : text.substr(1, 6)) {
        if (!std::isxdigit(static_cast<unsigned char>(c))) return 0;
        value = value << 4 | (c <= '9' ? c - '0' : (c | 32) - 'a' + 10);
    }
    colour = Colour::hex(value);
    return 8;
}

// Letters of one colour and font that stay together on a line.
struct Piece {
    std::string text;
    Colour ink;
    const char* face = letterFile;
    bool emoji = false, blank = false, newLine = false;
    bool mayBreak = false;  // a line may begin with this piece
    bool phrase = false;    // a phrase begins with this piece, so that a line break before it reads well
    float width = 0, x = 0;
};
using Line = std::vector<Piece>;

// Titles use a decorative font if it has all their letters. Numbers always use the plain one, to look the same
// everywhere and line up in columns.
const char* faceOf(std::string_view text, bool title) {
    auto* drawn = title ? letterFont(24, titleFile) : nullptr;
    bool words = false;
    std::optional<Colour> colour;
    for (std::size_t at = 0; drawn && at < std::min(text.size(), maxBytes);) {
        if (const auto code = colourCode(text.substr(at), colour)) {
            at += code;
            continue;
        }
        const auto emoji = TextRendering::emojiAt(text.substr(at));
        const auto letter = emoji ? U' ' : nextCodePoint(text, at);
        at += emoji;
        if (letter > ' ' && !TTF_GlyphIsProvided32(drawn, letter)) drawn = nullptr;
        words = words || (letter > '@' && !isOneOf(U"×|", letter));
    }
    return drawn && words ? titleFile : letterFile;
}

Colour soften(Colour named) {
    const bool strongRed = named.r > 200 && named.g < 72 && named.b < 64;
    const bool strongGreen = named.g > 200 && named.r < 64 && named.b < 64;
    return strongRed ? Colour::hex(0xFF8575) : strongGreen ? Colour::hex(0xB9F27C) : named;
}

std::vector<Piece> pieces(std::string_view text, Colour ink, bool title = false, bool onDark = false) {
    const char* usual = faceOf(text, title);
    std::vector<Piece> all;
    std::vector<Colour> inks{onDark ? soften(ink) : ink};
    char32_t before = 0;
    for (std::size_t at = 0; at < std::min(text.size(), maxBytes);) {
        std::optional<Colour> colour;
        if (const auto code = colourCode(text.substr(at), colour)) {
            if (colour)
                inks.push_back(onDark ? soften(*colour) : *colour);
            else if (inks.size() > 1)
                inks.pop_back();
            at += code;
            continue;
        }
        const auto from = at;
        const auto emoji = TextRendering::emojiAt(text.substr(at));
        char32_t letter = nextCodePoint(text, at);
        if (emoji) {
            at = from + emoji;
            letter = 0x3042;  // breaks lines like any wide letter
        }
        if (letter == '\r' || letter == 0x2060) continue;  // see literal()
        const bool blank = letter == ' ' || letter == 0x3000, newLine = letter == '\n';
        const char* face = letter >= 0x0E00 && letter < 0x0E80 ? thaiFile : usual;
        const bool mayBreak = before && !blank &&
                              (before == ' ' || before == 0x3000 ||
                               ((isWide(before) || isWide(letter)) && !cannotBeginLine(letter) && !isOpening(before)));
        auto following = at;
        const bool phrase =
            mayBreak && (before == ' ' || before == 0x3000 ||
                         beginsPhrase(before, letter, at < text.size() ? nextCodePoint(text, following) : 0));
        if (all.empty() || mayBreak || emoji || newLine || blank != all.back().blank || all.back().emoji ||
            all.back().newLine || face != all.back().face || !(all.back().ink == inks.back()) ||
            all.back().text.size() > 1000)  // short pieces: breaking a long one measures the rest again for each line
            all.push_back({"", inks.back(), face, emoji > 0, blank, newLine, mayBreak, phrase});
        all.back().text += text.substr(from, at - from);
        before = newLine ? 0 : letter;
    }
    return all;
}

float widthOf(const Piece& piece, float fontSize) {
    if (piece.newLine) return 0;
    if (piece.emoji) return std::round(fontSize * TextRendering::emoji(piece.text).width / emojiSize);
    auto* font = letterFont(fontSize, piece.face);
    if (!font || piece.text.empty()) return 0;
    int w = 0;
    std::size_t end = 0;
    // TTF_SizeUTF8 would add a pixel to each of the many single letters of a Japanese line.
    if (const auto first = nextCodePoint(piece.text, end); isWide(first) && end == piece.text.size())
        TTF_GlyphMetrics32(font, first, nullptr, nullptr, nullptr, nullptr, &w);
    else
        TTF_SizeUTF8(font, piece.text.c_str(), &w, nullptr);
    return float(w);
}

// Forbids line breaks within phrases that fit on one line.
std::vector<Piece> keepPhrasesTogether(std::vector<Piece> all, float width) {
    for (std::size_t from = 0, to; from < all.size(); from = to) {
        float whole = all[from].width;
        for (to = from + 1; to < all.size() && !all[to].phrase && !all[to].blank && !all[to].newLine; ++to)
            whole += all[to].width;
        if (whole <= width)
            for (auto i = from + 1; i < to; ++i) all[i].mayBreak = false;
    }
    return all;
}

// Returns how many bytes of a word still fit on a line that is full up to x. An empty line takes at least one letter.
std::size_t bytesThatFit(const Piece& word, float fontSize, float x, float width) {
    std::size_t end = 0;
    for (auto part = word; end < word.text.size();) {
        auto after = end;
        nextCodePoint(word.text, after);
        part.text = word.text.substr(0, after);
        if ((end || x > 0) && x + widthOf(part, fontSize) > width) break;
        end = after;
    }
    return end;
}

// Breaks a text into lines that are no wider than `width`. tooWide is set if a word had to be broken.
std::vector<Line> breakLines(std::vector<Piece> all, float fontSize, float width, bool& tooWide) {
    std::vector<Line> made(1);
    float x = 0;
    for (std::size_t i = 0; i < all.size() && made.size() < maxLines; ++i) {
        if (all[i].newLine) {
            made.emplace_back();
            x = 0;
            continue;
        }
        float whole = all[i].blank ? 0 : all[i].width;  // width up to the next possible end of the line
        for (std::size_t k = i + 1; k < all.size() && !all[k].mayBreak && !all[k].blank && !all[k].newLine; ++k)
            whole += all[k].width;
        if (width > 0 && all[i].mayBreak && x > 0 && x + whole > width + 0.5f) {
            made.emplace_back();
            x = 0;
        }
        if (width > 0 && !all[i].blank && x + all[i].width > width + 0.5f) {
            tooWide = true;
            const auto end = bytesThatFit(all[i], fontSize, x, width);
            if (end < all[i].text.size() && !all[i].emoji) {  // the rest of the word continues on the next line
                auto rest = all[i];
                rest.text = all[i].text.substr(end);
                rest.width = widthOf(rest, fontSize);
                all[i].text.resize(end);
                all[i].width = widthOf(all[i], fontSize);
                all.insert(all.begin() + i + 1, {{"\n", rest.ink, rest.face, false, false, true}, rest});
                if (!end) continue;
            }
        }
        if (all[i].blank && x == 0 && made.size() > 1 && i && !all[i - 1].newLine) continue;
        all[i].x = x;
        x += all[i].width;
        auto& line = made.back();
        if (!line.empty() && !line.back().emoji && !all[i].emoji && line.back().ink == all[i].ink &&
            line.back().face == all[i].face) {
            line.back().text += all[i].text;
            line.back().width += all[i].width;
        } else
            line.push_back(all[i]);
    }
    return made;
}

struct Block {
    std::vector<Line> lines;
    float fontSize = 0, width = 0, height = 0;
    bool fits = true;
};
float widthOf(const Line& line) { return line.empty() ? 0 : line.back().x + line.back().width; }

// Makes centred lines about equally long. Other sentences only avoid ending in a line with a single short word.
void balanceLines(Block& block, const std::vector<Piece>& words, std::string_view text,
                  const TextRendering::Style& style) {
    if (!style.width || !block.fits || block.lines.size() < 2) return;
    const auto uneven = [&] {
        return style.align == Align::centre || (isOneOf(U".!?", text.back()) && text.find('\n') == text.npos &&
                                                widthOf(block.lines.back()) < 6 * block.fontSize);
    };
    // Searches for the smallest width that needs no more lines.
    for (float low = 0, high = float(style.width); uneven() && high - low > block.fontSize / 2;) {
        const float width = (low + high) / 2;
        bool tooWide = false;
        auto narrower = breakLines(words, block.fontSize, width, tooWide);
        if (tooWide || narrower.size() > block.lines.size())
            low = width;
        else {
            high = width;
            block.lines = std::move(narrower);
        }
    }
}

// Lays a text out in the largest size that fits its box, if possible without breaking phrases.
Block layOut(std::string_view text, const TextRendering::Style& style) {
    auto all = pieces(text, style.ink, style.title, style.onDark);
    std::vector<Piece> words;
    Block block;
    auto fill = [&](std::vector<Piece> with) {
        bool tooWide = false;
        words = std::move(with);
        block.lines = breakLines(words, block.fontSize, float(style.width), tooWide);
        block.height = block.fontSize * (1 + TextRendering::lineHeight * (block.lines.size() - 1));
        return block.fits = !tooWide && (!style.height || block.height <= style.height + 1);
    };
    for (block.fontSize = std::round(std::clamp(style.fontSize, 1.f, maxFontSize));; --block.fontSize) {
        for (auto& piece : all) piece.width = widthOf(piece, block.fontSize);
        if (fill(keepPhrasesTogether(all, float(style.width))) || fill(all)) break;
        if (block.fontSize - 1 < std::max(std::floor(style.smallest + 0.01f), 1.f) || !style.smallest) break;
    }
    balanceLines(block, words, text, style);
    // Words that are drawn together can be wider than the sum of their widths. The last pixel fits into the margin.
    for (auto& line : block.lines) {
        float x = 0;
        for (auto& piece : line) {
            piece.x = x;
            x += piece.width = std::max(piece.width, widthOf(piece, block.fontSize) - 1);
        }
        block.width = std::max(block.width, x);
    }
    return block;
}

// Returns the visible part of a piece, and reduces the number of letters left to show. Spaces don't count, since the
// end of a line may swallow them.
std::string visiblePart(const Piece& piece, std::size_t& letters) {
    for (std::size_t at = 0, from = 0; at < piece.text.size(); from = at)
        if (const auto letter = nextCodePoint(piece.text, at); letter != ' ' && letter != 0x3000 && !letters--) {
            letters = 0;
            return piece.text.substr(0, piece.emoji ? 0 : from);
        }
    return piece.text;
}
std::size_t countLetters(std::string_view text) {
    std::size_t rest = text.size();
    for (auto& piece : pieces(text, {}))
        if (!piece.newLine) visiblePart(piece, rest);
    return text.size() - rest;
}

Image toImage(SDL_Surface* surface) {
    if (!surface) return {};
    Image image(surface->w, surface->h);
    for (int y = 0; y < surface->h; ++y)
        std::memcpy(&image.at(0, y), static_cast<char*>(surface->pixels) + y * surface->pitch, surface->w * 4u);
    SDL_FreeSurface(surface);
    return image;
}

// Divides the colours of an emoji by their alpha: the font has them premultiplied, which would give emoji a dark rim.
Image withStraightAlpha(Image image) {
    for (auto& pixel : image.pixels) {
        const auto alpha = pixel >> 24;
        if (!alpha || alpha == 255) continue;
        const auto full = [&](int shift) { return std::min(255u, (pixel >> shift & 255) * 255 / alpha) << shift; };
        pixel = alpha << 24 | full(16) | full(8) | full(0);
    }
    return image;
}

// Draws the visible letters of a piece. x: their left end; y: the centre of their line.
void drawLetters(Image& image, const std::string& letters, const Piece& piece, float fontSize, int x, float y) {
    if (piece.emoji) {
        const auto& emoji = TextRendering::emoji(letters);
        const int high = int(emoji.height * fontSize / emojiSize);
        image.blend(emoji.scaled(int(piece.width), high), x, int(std::round(y - high / 2.f)));
    } else if (auto* font = letterFont(fontSize, piece.face)) {
        auto* usual = letterFont(fontSize);  // all fonts share its base line
        const int lower = usual ? TTF_FontAscent(usual) - TTF_FontAscent(font) : 0;
        const SDL_Color ink{piece.ink.r, piece.ink.g, piece.ink.b, piece.ink.a};
        image.blend(toImage(TTF_RenderUTF8_Blended(font, letters.c_str(), ink)), x,
                    int(std::round(y - fontSize * middle)) + lower);
    }
}

// Adds an outline around the letters and a short shadow below them.
Image withHalo(const Image& type, Colour halo, int thickness, int drop) {
    Image made(type.width, type.height);
    const std::uint32_t colour = halo.r << 16 | halo.g << 8 | halo.b;
    std::vector<std::pair<int, int>> reach;
    for (int y = -thickness; y <= thickness + drop; ++y)
        for (int x = -thickness; x <= thickness; ++x)
            if (x * x + std::min(y * y, std::abs(y - drop) * std::abs(y - drop)) <= thickness * thickness + 1 ||
                (y >= 0 && y <= drop && std::abs(x) <= thickness))
                reach.emplace_back(x, y);
    // Pixels inside of a letter need no outline: those at its edge reach further.
    const auto within = [&](int x, int y) {
        return x > 0 && y > 0 && x + 1 < type.width && y + 1 < type.height &&
               (type.at(x - 1, y) & type.at(x + 1, y) & type.at(x, y - 1) & type.at(x, y + 1)) >> 24 == 255;
    };
    for (int y = 0; y < type.height; ++y)
        for (int x = 0; x < type.width; ++x) {
            const std::uint32_t alpha = type.at(x, y) >> 24;
            if (!alpha || (alpha == 255 && within(x, y))) continue;
            for (auto [dx, dy] : reach)
                if (x + dx >= 0 && x + dx < made.width && y + dy >= 0 && y + dy < made.height) {
                    auto& to = made.at(x + dx, y + dy);
                    to = std::max(to >> 24, alpha * halo.a / 255) << 24 | colour;
                }
        }
    made.blend(type, 0, 0);
    return made;
}
}

std::size_t TextRendering::emojiAt(std::string_view text) {
    std::size_t at = 0;
    const char32_t first = text.empty() ? 0 : nextCodePoint(text, at);
    auto follows = [&](char32_t low, char32_t high) {
        std::size_t after = at;
        if (at >= text.size()) return false;
        const auto code = nextCodePoint(text, after);
        if (code < low || code > high) return false;
        at = after;
        return true;
    };
    const bool flag = first >= 0x1F1E6 && first <= 0x1F1FF;
    bool is = first >= 0x1F000 && first < 0x1FB00;
    if (!is && first >= 0x203C && first < 0x3300)  // older symbols are emoji only if the letters lack them
        is = first >= 0x2300 && first < 0x2C00 && letterFont(24) && !TTF_GlyphIsProvided32(letterFont(24), first);
    if (follows(0xFE0F, 0xFE0F)) is = true;
    if (!is) return 0;
    if (flag) follows(0x1F1E6, 0x1F1FF);
    while (follows(0x1F3FB, 0x1F3FF) || follows(0xFE0F, 0xFE0F) || follows(0x20E3, 0x20E3) || follows(0xE0020, 0xE007F))
        ;
    if (follows(0x200D, 0x200D) && at < text.size()) {
        const auto joined = emojiAt(text.substr(at));
        if (joined)
            at += joined;
        else {
            nextCodePoint(text, at);
            follows(0xFE0F, 0xFE0F);
        }
    }
    return at;
}

const Image& TextRendering::emoji(std::string_view letters) {
    static std::map<std::string, Image, std::less<>> cache;
    if (const auto found = cache.find(letters); found != cache.end()) return found->second;
    if (cache.size() > 400) cache.clear();
    auto* type = font(emojiFile, emojiSize);
    const std::string text(letters);
    auto* surface = type ? TTF_RenderUTF8_Blended(type, text.c_str(), {255, 255, 255, 255}) : nullptr;
    return cache[text] = withStraightAlpha(toImage(surface));
}

Drawn TextRendering::draw(std::string_view text, const Style& style) {
    const auto block = ::layOut(text, style);
    const int rim = style.halo.a ? std::max(1, int(block.fontSize / 13 + 0.5f)) : 0,
              drop = rim ? std::max(1, int(block.fontSize / 14 + 0.5f)) : 0;
    const int edge = rim + 2, over = int(block.fontSize * 0.35f);  // letters reach beyond their line
    Drawn drawn;
    drawn.image = Image(int(block.width) + 2 * edge, int(block.height) + 2 * (edge + over) + drop);
    auto left = [&](float width, float box) {
        return style.align == Align::left ? 0 : style.align == Align::right ? box - width : (box - width) / 2;
    };
    auto remaining = style.typed < text.size() ? countLetters(text.substr(0, style.typed)) : text.size();
    for (std::size_t i = 0; i < block.lines.size(); ++i) {
        const float x = edge + left(widthOf(block.lines[i]), block.width);
        const float mid = edge + over + block.fontSize * (0.5f + TextRendering::lineHeight * i);
        for (auto& piece : block.lines[i]) {
            const auto letters = visiblePart(piece, remaining);
            if (!letters.empty())
                drawLetters(drawn.image, letters, piece, block.fontSize, int(std::round(x + piece.x)), mid);
        }
    }
    if (rim) drawn.image = withHalo(drawn.image, style.halo, rim, drop);
    drawn.left = edge - int(std::round(left(block.width, float(style.width))));
    drawn.top = edge + over - int(std::round((style.height - block.height) / 2));
    return drawn;
}

vec2 TextRendering::measure(std::string_view text, const Style& style) {
    const auto block = ::layOut(text, style);
    return {block.width, block.fontSize * TextRendering::lineHeight * block.lines.size()};
}

bool TextRendering::fits(std::string_view text, const Style& style) { return layOut(text, style).fits; }

std::string TextRendering::cut(std::string_view text, float fontSize, float width) {
    std::vector<std::size_t> ends;
    for (std::size_t at = 0; at < std::min(text.size(), maxBytes); ends.push_back(at)) {
        std::optional<Colour> colour;
        const auto code = colourCode(text.substr(at), colour);
        const auto emoji = code ? 0 : emojiAt(text.substr(at));
        if (code || emoji)
            at += code + emoji;
        else if (nextCodePoint(text, at) == '\n')
            break;
    }
    const auto tooWide = std::ranges::partition_point(
        ends, [&](auto end) { return measure(text.substr(0, end), {.fontSize = fontSize}).x <= width; });
    return std::string(text.substr(0, tooWide == ends.begin() ? 0 : tooWide[-1]));
}
