/** A symbol that \icon shows, in text as in formulas. */
export interface UnicodeIcon {
  symbol: string;
  unicodeHex: string;
  code: number;
  /** A second key; may be empty. */
  alias: string;
  name: string;
  /** "color_" and the key that a colour can stand in front of. */
  tags: string[];
  nameUnicode: string;
  /** How much wider than the symbol its box is in formulas. */
  width: string;
}

// One line for each: the symbol and its Unicode name, which is also the icon's name unless another follows "=", and a shorter
// key after ":". The first that fits a key wins, so the order counts.
const symbols = `
\ufffd REPLACEMENT CHARACTER = unknown
× MULTIPLICATION SIGN: times
• BULLET
※ REFERENCE MARK
← LEFTWARDS ARROW: left_arrow
↑ UPWARDS ARROW: up_arrow
→ RIGHTWARDS ARROW: right_arrow
↓ DOWNWARDS ARROW: down_arrow
① CIRCLED DIGIT ONE: circled_one
② CIRCLED DIGIT TWO: circled_two
③ CIRCLED DIGIT THREE: circled_three
④ CIRCLED DIGIT FOUR: circled_four
⑤ CIRCLED DIGIT FIVE: circled_five
⑥ CIRCLED DIGIT SIX: circled_six
⑦ CIRCLED DIGIT SEVEN: circled_seven
⑧ CIRCLED DIGIT EIGHT: circled_eight
⑨ CIRCLED DIGIT NINE: circled_nine
⓪ CIRCLED DIGIT ZERO: circled_zero
■ BLACK SQUARE
▲ BLACK UP-POINTING TRIANGLE: black_triangle
▼ BLACK DOWN-POINTING TRIANGLE: black_triangle_down
▶ BLACK RIGHT-POINTING TRIANGLE: black_triangle_right
◀ BLACK LEFT-POINTING TRIANGLE: black_triangle_left
△ WHITE UP-POINTING TRIANGLE: triangle
▽ WHITE DOWN-POINTING TRIANGLE: triangle_down
▷ WHITE RIGHT-POINTING TRIANGLE: triangle_right
◁ WHITE LEFT-POINTING TRIANGLE: triangle_left
○ WHITE CIRCLE: circle
● BLACK CIRCLE
◎ BULLSEYE
★ BLACK STAR
☆ WHITE STAR: star
☹ WHITE FROWNING FACE: sad_face
☺ WHITE SMILING FACE: smiley
☻ BLACK SMILING FACE: black_smiley
♡ WHITE HEART SUIT: heart
♥ BLACK HEART SUIT: black_heart
♨ HOT SPRINGS
⦾ CIRCLED WHITE BULLET
⦿ CIRCLED BULLET
〈 LEFT ANGLE BRACKET: left_angle
〉 RIGHT ANGLE BRACKET: right_angle
・ KATAKANA MIDDLE DOT: middle_dot
☀ BLACK SUN WITH RAYS: black_sun
☼ WHITE SUN WITH RAYS: sun
☁ CLOUD
☂ UMBRELLA
☃ SNOWMAN
☉ SUN: astro_sun
☽ FIRST QUARTER MOON: right_moon
☾ LAST QUARTER MOON: left_moon
☎ BLACK TELEPHONE
☏ WHITE TELEPHONE: telephone
☖ WHITE SHOGI PIECE: shogi
☗ BLACK SHOGI PIECE: black_shogi
☘ SHAMROCK
☚ BLACK LEFT POINTING INDEX: black_point_left
☜ WHITE LEFT POINTING INDEX: point_left
☛ BLACK RIGHT POINTING INDEX: black_point_right
☞ WHITE RIGHT POINTING INDEX: point_right
☝ WHITE UP POINTING INDEX: point_up
☟ WHITE DOWN POINTING INDEX: point_down
☠ SKULL AND CROSSBONES: skull
☡ CAUTION SIGN: caution
☢ RADIOACTIVE SIGN: radiation
☣ BIOHAZARD SIGN: biohazard
☯ YIN YANG
♀ FEMALE SIGN: female
♂ MALE SIGN: male
⚢ DOUBLED FEMALE SIGN: female_female
⚣ DOUBLED MALE SIGN: male_male
⚤ INTERLOCKED FEMALE AND MALE SIGN: female_male
⚥ MALE AND FEMALE SIGN: hermaphrodite
⚦ MALE WITH STROKE SIGN: male_stroke
⚧ MALE WITH STROKE AND MALE AND FEMALE SIGN: transgender
⚨ VERTICAL MALE WITH STROKE SIGN: male_stroke_v
⚩ HORIZONTAL MALE WITH STROKE SIGN: male_stroke_h
☿ MERCURY
♀ FEMALE SIGN = venus
♂ MALE SIGN = mars
♁ EARTH
♃ JUPITER
♄ SATURN
♅ URANUS
♆ NEPTUNE
♇ PLUTO
♔ WHITE CHESS KING: chess_king
♕ WHITE CHESS QUEEN: chess_queen
♖ WHITE CHESS ROOK: chess_rook
♗ WHITE CHESS BISHOP: chess_bishop
♘ WHITE CHESS KNIGHT: chess_knight
♙ WHITE CHESS PAWN: chess_pawn
♚ BLACK CHESS KING
♛ BLACK CHESS QUEEN
♜ BLACK CHESS ROOK
♝ BLACK CHESS BISHOP
♞ BLACK CHESS KNIGHT
♟ BLACK CHESS PAWN
♠ BLACK SPADE SUIT: black_spades
♤ WHITE SPADE SUIT: spades
♦ BLACK DIAMOND SUIT: black_diamonds
♢ WHITE DIAMOND SUIT: diamonds
♣ BLACK CLUB SUIT: black_clubs
♧ WHITE CLUB SUIT: clubs
♩ QUARTER NOTE
♪ EIGHTH NOTE
♫ BEAMED EIGHTH NOTES: two_notes
♬ BEAMED SIXTEENTH NOTES: sixteenth_notes
♭ MUSIC FLAT SIGN: flat
♮ MUSIC NATURAL SIGN: natural
♯ MUSIC SHARP SIGN: sharp
♰ WEST SYRIAC CROSS: west_cross
♱ EAST SYRIAC CROSS: east_cross
♲ UNIVERSAL RECYCLING SYMBOL: recycle
♳ RECYCLING SYMBOL FOR TYPE-1 PLASTICS: recycle_plastics_1
♴ RECYCLING SYMBOL FOR TYPE-2 PLASTICS: recycle_plastics_2
♵ RECYCLING SYMBOL FOR TYPE-3 PLASTICS: recycle_plastics_3
♶ RECYCLING SYMBOL FOR TYPE-4 PLASTICS: recycle_plastics_4
♷ RECYCLING SYMBOL FOR TYPE-5 PLASTICS: recycle_plastics_5
♸ RECYCLING SYMBOL FOR TYPE-6 PLASTICS: recycle_plastics_6
♹ RECYCLING SYMBOL FOR TYPE-7 PLASTICS: recycle_plastics_7
♺ RECYCLING SYMBOL FOR GENERIC MATERIALS: recycle_generic_materials
♻ BLACK UNIVERSAL RECYCLING SYMBOL: black_recycle
♼ RECYCLED PAPER SYMBOL: recycled_paper
♽ PARTIALLY-RECYCLED PAPER SYMBOL: partially_recycled_paper
♾ PERMANENT PAPER SIGN: acid_free
♿ WHEELCHAIR SYMBOL: wheelchair
⚀ DIE FACE-1: dice_1
⚁ DIE FACE-2: dice_2
⚂ DIE FACE-3: dice_3
⚃ DIE FACE-4: dice_4
⚄ DIE FACE-5: dice_5
⚅ DIE FACE-6: dice_6
⚆ WHITE CIRCLE WITH DOT RIGHT: circled_right_dot
⚇ WHITE CIRCLE WITH TWO DOTS: circled_two_dots
⚈ BLACK CIRCLE WITH WHITE DOT RIGHT: black_circled_right_dot
⚉ BLACK CIRCLE WITH TWO WHITE DOTS: black_circled_two_dots
⚐ WHITE FLAG: flag
⚑ BLACK FLAG
⚔ CROSSED SWORDS: swords
⚘ FLOWER
⚙ GEAR
⚚ STAFF OF HERMES: hermes
⚛ ATOM SYMBOL: atom
⚝ OUTLINED WHITE STAR: outlined_star
⚠ WARNING SIGN: warning
⚬ MEDIUM SMALL WHITE CIRCLE: medium_small_circle
⚭ MARRIAGE SYMBOL: marriage
⚮ DIVORCE SYMBOL: divorce
⚯ UNMARRIED PARTNERSHIP SYMBOL: unmarried_partnership
⚲ NEUTER
⚳ CERES
⚴ PALLAS
⚵ JUNO
⚶ VESTA
⚷ CHIRON
⚹ SEXTILE
⚿ SQUARED KEY
⛀ WHITE DRAUGHTS MAN: draughts_man
⛁ WHITE DRAUGHTS KING: draughts_king
⛂ BLACK DRAUGHTS MAN
⛃ BLACK DRAUGHTS KING
⛆ RAIN
⛇ BLACK SNOWMAN
⛉ TURNED WHITE SHOGI PIECE: turned_shogi_piece
⛊ TURNED BLACK SHOGI PIECE: black_turned_shogi_piece
⛋ WHITE DIAMOND IN SQUARE: squared_diamond
⛌ CROSSING LANES
⛍ DISABLED CAR
⛐ CAR SLIDING: sliding_car
⛒ CIRCLED CROSSING LANES
⛟ BLACK TRUCK
⛤ PENTAGRAM
⛧ INVERTED PENTAGRAM
⛩ SHINTO SHRINE
⛫ CASTLE
⛬ HISTORIC SITE
⛭ GEAR WITHOUT HUB
⛮ GEAR WITH HANDLES
⛯ MAP SYMBOL FOR LIGHTHOUSE: map_lighthouse
⛱ UMBRELLA ON GROUND
⛶ SQUARE FOUR CORNERS
⛸ ICE SKATE
⛻ JAPANESE BANK SYMBOL: japanese_bank
⛾ CUP ON BLACK SQUARE: black_squared_cup
☺ WHITE SMILING FACE = relaxed
☹ WHITE FROWNING FACE = frowning_face
♨ HOT SPRINGS = hotsprings
© COPYRIGHT SIGN = copyright
™ TRADE MARK SIGN = tm
® REGISTERED SIGN = registered
〰 WAVY DASH
✔ HEAVY CHECK MARK
☑ BALLOT BOX WITH CHECK
❇ SPARKLE
✳ EIGHT SPOKED ASTERISK
Ⓜ CIRCLED LATIN CAPITAL LETTER M = m
◦ WHITE BULLET: bullet_o
⁃ HYPHEN BULLET
↔ LEFT RIGHT ARROW
↕ UP DOWN ARROW
↖ NORTH WEST ARROW: nw_arrow
↗ NORTH EAST ARROW: ne_arrow
↘ SOUTH EAST ARROW: se_arrow
↙ SOUTH WEST ARROW: sw_arrow
⤡ NORTH WEST AND SOUTH EAST ARROW: nw_se_arrow
⤢ NORTH EAST AND SOUTH WEST ARROW: ne_sw_arrow
⇦ LEFTWARDS WHITE ARROW: left_fill_arrow_o
⇧ UPWARDS WHITE ARROW: up_fill_arrow_o
⇨ RIGHTWARDS WHITE ARROW: right_fill_arrow_o
⇩ DOWNWARDS WHITE ARROW: down_fill_arrow_o
⬄ LEFT RIGHT WHITE ARROW: left_right_fill_arrow_o
⇳ UP DOWN WHITE ARROW: up_down_fill_arrow_o
⬅ LEFTWARDS BLACK ARROW: left_fill_arrow
⬆ UPWARDS BLACK ARROW: up_fill_arrow
➡ BLACK RIGHTWARDS ARROW = rightwards_black_arrow: right_fill_arrow
⬇ DOWNWARDS BLACK ARROW: down_fill_arrow
⬌ LEFT RIGHT BLACK ARROW: left_right_fill_arrow
⬍ UP DOWN BLACK ARROW: up_down_fill_arrow
⬀ NORTH EAST WHITE ARROW: ne_fill_arrow_o
⬁ NORTH WEST WHITE ARROW: nw_fill_arrow_o
⬂ SOUTH EAST WHITE ARROW: se_fill_arrow_o
⬃ SOUTH WEST WHITE ARROW: sw_fill_arrow_o
⬈ NORTH EAST BLACK ARROW: ne_fill_arrow
⬉ NORTH WEST BLACK ARROW: nw_fill_arrow
⬊ SOUTH EAST BLACK ARROW: se_fill_arrow
⬋ SOUTH WEST BLACK ARROW: sw_fill_arrow
↵ DOWNWARDS ARROW WITH CORNER LEFTWARDS = downwards_left_corner_arrow: down_left_arrow
↳ DOWNWARDS ARROW WITH TIP RIGHTWARDS = downwards_right_corner_arrow: down_right_arrow
➮ HEAVY UPPER RIGHT-SHADOWED WHITE RIGHTWARDS ARROW: upper_shadow_right_arrow
➭ HEAVY LOWER RIGHT-SHADOWED WHITE RIGHTWARDS ARROW: lower_shadow_right_arrow
➯ NOTCHED LOWER RIGHT-SHADOWED WHITE RIGHTWARDS ARROW: notched_lower_shadow_right_arrow
➱ NOTCHED UPPER RIGHT-SHADOWED WHITE RIGHTWARDS ARROW: notched_upper_shadow_right_arrow
➲ CIRCLED HEAVY WHITE RIGHTWARDS ARROW: circled_heavy_right_arrow
❍ SHADOWED WHITE CIRCLE: shadowed_circle
❏ LOWER RIGHT DROP-SHADOWED WHITE SQUARE: lower_right_shadow_square
❐ UPPER RIGHT DROP-SHADOWED WHITE SQUARE: upper_right_shadow_square
❑ LOWER RIGHT SHADOWED WHITE SQUARE: lower_right_shadow_square
❒ UPPER RIGHT SHADOWED WHITE SQUARE: upper_right_shadow_square
➤ BLACK RIGHTWARDS ARROWHEAD: black_right_arrowhead
➢ THREE-D TOP-LIGHTED RIGHTWARDS ARROWHEAD = 3d_top_lighted_right_arrowhead: top_lighted_right_arrowhead
➣ THREE-D BOTTOM-LIGHTED RIGHTWARDS ARROWHEAD = 3d_bottom_lighted_right_arrowhead: bottom_lighted_right_arrowhead
□ WHITE SQUARE: square
▪ BLACK SMALL SQUARE
▫ WHITE SMALL SQUARE: small_square
◻ WHITE MEDIUM SQUARE: medium_square
◼ BLACK MEDIUM SQUARE
⬒ SQUARE WITH TOP HALF BLACK: square_top_fill
⬓ SQUARE WITH BOTTOM HALF BLACK: square_bottom_fill
⬔ SQUARE WITH UPPER RIGHT DIAGONAL HALF BLACK: square_right_fill
⬕ SQUARE WITH LOWER LEFT DIAGONAL HALF BLACK: square_left_fill
◢ BLACK LOWER RIGHT TRIANGLE: black_triangle_lower_right
◣ BLACK LOWER LEFT TRIANGLE: black_triangle_lower_left
◤ BLACK UPPER LEFT TRIANGLE: black_triangle_upper_left
◥ BLACK UPPER RIGHT TRIANGLE: black_triangle_upper_right
◿ LOWER RIGHT TRIANGLE: triangle_lower_right
◺ LOWER LEFT TRIANGLE: triangle_lower_left
◸ UPPER LEFT TRIANGLE: triangle_upper_left
◹ UPPER RIGHT TRIANGLE: triangle_upper_right
▴ BLACK UP-POINTING SMALL TRIANGLE: black_small_triangle
▵ WHITE UP-POINTING SMALL TRIANGLE: small_triangle
▸ BLACK RIGHT-POINTING SMALL TRIANGLE: black_small_triangle_right
▹ WHITE RIGHT-POINTING SMALL TRIANGLE: small_triangle_right
▾ BLACK DOWN-POINTING SMALL TRIANGLE: black_small_triangle_down
▿ WHITE DOWN-POINTING SMALL TRIANGLE: small_triangle_down
◂ BLACK LEFT-POINTING SMALL TRIANGLE: black_small_triangle_left
◃ WHITE LEFT-POINTING SMALL TRIANGLE: small_triangle_left
► BLACK RIGHT-POINTING POINTER: black_right_pointer
▻ WHITE RIGHT-POINTING POINTER: right_pointer
◄ BLACK LEFT-POINTING POINTER: black_left_pointer
◅ WHITE LEFT-POINTING POINTER: left_pointer
◯ LARGE CIRCLE
⬤ BLACK LARGE CIRCLE
◆ BLACK DIAMOND
◇ WHITE DIAMOND: diamond
⬥ BLACK MEDIUM DIAMOND
⬦ WHITE MEDIUM DIAMOND: medium_diamond
⬩ BLACK SMALL DIAMOND
⬖ DIAMOND WITH LEFT HALF BLACK: diamond_left_fill
⬗ DIAMOND WITH RIGHT HALF BLACK: diamond_right_fill
⬘ DIAMOND WITH TOP HALF BLACK: diamond_top_fill
⬙ DIAMOND WITH BOTTOM HALF BLACK: diamond_bottom_fill
⬪ BLACK SMALL LOZENGE
⬫ WHITE SMALL LOZENGE: small_lozenge
◈ WHITE DIAMOND CONTAINING BLACK SMALL DIAMOND: diamond_fill_small
❖ BLACK DIAMOND MINUS WHITE X: black_diamond_white_x
⟐ WHITE DIAMOND WITH CENTRED DOT: diamond_dot
✠ MALTESE CROSS
⊞ SQUARED PLUS
⊟ SQUARED MINUS
⊠ SQUARED TIMES
⊡ SQUARED DOT OPERATOR: squared_dot
⛝ SQUARED SALTIRE
⧇ SQUARED SMALL CIRCLE: squared_circle
⧈ SQUARED SQUARE
⧆ SQUARED ASTERISK
⧄ SQUARED RISING DIAGONAL SLASH: squared_slash
⃠ COMBINING ENCLOSING CIRCLE BACKSLASH: circle_backslash
⊕ CIRCLED PLUS
⊖ CIRCLED MINUS
⊗ CIRCLED TIMES
⊘ CIRCLED DIVISION SLASH: circled_division
⊙ CIRCLED DOT OPERATOR: circled_dot
⊚ CIRCLED RING OPERATOR: circled_ring
⊛ CIRCLED ASTERISK OPERATOR: circled_asterisk
⊜ CIRCLED EQUALS
⊝ CIRCLED DASH
⎊ CIRCLED TRIANGLE DOWN
⏣ BENZENE RING WITH CIRCLE: benzene_ring
✓ CHECK MARK
‘ LEFT SINGLE QUOTATION MARK: single_quote_left
’ RIGHT SINGLE QUOTATION MARK: single_quote_right
‚ SINGLE LOW-9 QUOTATION MARK: single_quote_low
‛ SINGLE HIGH-REVERSED-9 QUOTATION MARK: single_quote_reversed
“ LEFT DOUBLE QUOTATION MARK: double_quote_left
” RIGHT DOUBLE QUOTATION MARK: double_quote_right
„ DOUBLE LOW-9 QUOTATION MARK: double_quote_low
❛ HEAVY SINGLE TURNED COMMA QUOTATION MARK ORNAMENT: heavy_single_quote_turned
❜ HEAVY SINGLE COMMA QUOTATION MARK ORNAMENT: heavy_single_quote
❝ HEAVY DOUBLE TURNED COMMA QUOTATION MARK ORNAMENT: heavy_double_quote_turned
❞ HEAVY DOUBLE COMMA QUOTATION MARK ORNAMENT: heavy_double_quote`;
const lastSymbols = `
⍰ APL FUNCTIONAL SYMBOL QUAD QUESTION: squared_question
⌦ ERASE TO THE RIGHT: erase_right
⌫ ERASE TO THE LEFT: erase_left
✆ TELEPHONE LOCATION SIGN: telephone_location`;

const circled = (size: 'CAPITAL' | 'SMALL') =>
  Array.from({ length: 26 }, (_, i) => {
    const letter = String.fromCharCode(65 + i);
    const symbol = String.fromCodePoint((size === 'CAPITAL' ? 0x24b6 : 0x24d0) + i);
    const [name, key] = [`circled_latin_${size}_${letter}`, `circled_${size === 'CAPITAL' ? 'capital_' : ''}${letter}`].map((word) =>
      word.toLowerCase(),
    );
    return `${symbol} CIRCLED LATIN ${size} LETTER ${letter} = ${name}: ${key}`;
  });

const narrow = /quotation_mark/;
const wide =
  /^(?:circled_(?:digit|latin)_|hot_springs$|(?:black|white)_telephone$|universal_recycling|recycling_symbol|black_universal_rec|(?:partially_)?recycled_paper|apl_functional|erase_to_the|telephone_location)/;
const widths: Record<string, string> = { divorce_symbol: '+0.8ex', unmarried_partnership_symbol: '+1ex' };
const widthOf = (name: string) => widths[name] ?? (narrow.test(name) ? '+0.3ex' : wide.test(name) ? '+0.6ex' : '+0.5ex');

const rows = [...symbols.trim().split('\n'), ...circled('CAPITAL'), ...circled('SMALL'), ...lastSymbols.trim().split('\n')].map((line) => {
  const [, symbol, nameUnicode, name = nameUnicode.toLowerCase().replace(/[ -]/g, '_'), alias = ''] = line.match(
    /^(\S+) ([^=:]+?)(?: = (\w+))?(?:: (\w+))?$/,
  ) as string[];
  return { symbol, nameUnicode, name, alias, key: alias || name };
});
const filled = (key: string) => (key.startsWith('black_') ? key.slice('black_'.length) : undefined);
const outlined = new Set(rows.map(({ key }) => filled(key)));

/** A colour in front of a key always means the filled one of a pair: a red star is not the outline of one. */
const tagsOf = (key: string) => (outlined.has(key) ? [] : [`color_${filled(key) ?? key}`]);

export const unicodeIcons: readonly UnicodeIcon[] = rows.map(({ key, ...row }) => {
  const code = row.symbol.codePointAt(0) as number;
  return { ...row, code, unicodeHex: code.toString(16).toUpperCase(), tags: tagsOf(key), width: widthOf(row.name) };
});
