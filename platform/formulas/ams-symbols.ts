/** The signs of the American Mathematical Society, by their Unicode characters. These stand between two parts of a formula. */
const relations = `
⇌ \\rightleftharpoons ⇋ \\leftrightharpoons ⊩ \\Vdash ⊪ \\Vvdash ↞ \\twoheadleftarrow ⇇ \\leftleftarrows
⇉ \\rightrightarrows ⇈ \\upuparrows ⇊ \\downdownarrows ↾ \\upharpoonright ⇂ \\downharpoonright ↿ \\upharpoonleft
⇃ \\downharpoonleft ↣ \\rightarrowtail ↢ \\leftarrowtail ⇆ \\leftrightarrows ⇄ \\rightleftarrows ↰ \\Lsh ↱ \\Rsh
↭ \\leftrightsquigarrow ↫ \\looparrowleft ↬ \\looparrowright ≗ \\circeq ≿ \\succsim ⪆ \\gtrapprox ⊸ \\multimap
≾ \\precsim ⪅ \\lessapprox ⪕ \\eqslantless ⪖ \\eqslantgtr ⋞ \\curlyeqprec ⋟ \\curlyeqsucc ≦ \\leqq ≶ \\lessgtr
≓ \\risingdotseq ≒ \\fallingdotseq ≧ \\geqq ≷ \\gtrless ⊏ \\sqsubset ⊐ \\sqsupset ⊵ \\trianglerighteq
⊴ \\trianglelefteq ≬ \\between ▶ \\blacktriangleright ◀ \\blacktriangleleft ▵ \\vartriangle ≖ \\eqcirc ⋚ \\lesseqgtr
⋛ \\gtreqless ⪋ \\lesseqqgtr ⪌ \\gtreqqless ⇛ \\Rrightarrow ⇚ \\Lleftarrow ⋐ \\Subset ⋑ \\Supset ⫅ \\subseteqq
⫆ \\supseteqq ≏ \\bumpeq ≎ \\Bumpeq ⋘ \\lll ⋙ \\ggg ⋔ \\pitchfork ∽ \\backsim ⋍ \\backsimeq ≰ \\nleq ≱ \\ngeq
≮ \\nless ≯ \\ngtr ⊀ \\nprec ⊁ \\nsucc ≨ \\lneqq ≩ \\gneqq ⪇ \\lneq ⪈ \\gneq ⋨ \\precnsim ⋩ \\succnsim ⋦ \\lnsim
⋧ \\gnsim ⪵ \\precneqq ⪶ \\succneqq ⪹ \\precnapprox ⪺ \\succnapprox ⪉ \\lnapprox ⪊ \\gnapprox ≁ \\nsim ≇ \\ncong
⫋ \\subsetneqq ⫌ \\supsetneqq ⊋ \\supsetneq ⊈ \\nsubseteq ⊉ \\nsupseteq ∦ \\nparallel ⊬ \\nvdash ⊮ \\nVdash ⊭ \\nvDash
⊯ \\nVDash ⋭ \\ntrianglerighteq ⋬ \\ntrianglelefteq ↚ \\nleftarrow ↛ \\nrightarrow ⇍ \\nLeftarrow ⇏ \\nRightarrow
⇎ \\nLeftrightarrow ↮ \\nleftrightarrow ≂ \\eqsim ≊ \\approxeq ⪸ \\succapprox ⪷ \\precapprox ↶ \\curvearrowleft
↷ \\curvearrowright`;
const others = `
⊡ \\boxdot ⊞ \\boxplus ⊠ \\boxtimes ⊟ \\boxminus ‵ \\backprime ▾ \\blacktriangledown ▴ \\blacktriangle
▿ \\triangledown ⊻ \\veebar ⊼ \\barwedge ⩞ \\doublebarwedge ∡ \\measuredangle ∢ \\sphericalangle ⋓ \\Cup ⋒ \\Cap
⋏ \\curlywedge ⋎ \\curlyvee ⋋ \\leftthreetimes ⋌ \\rightthreetimes ∁ \\complement ⊺ \\intercal ⊚ \\circledcirc
⊛ \\circledast ⊝ \\circleddash ⋇ \\divideontimes Ⅎ \\Finv ⅁ \\Game ℶ \\beth ℷ \\gimel ℸ \\daleth ⋖ \\lessdot
⋗ \\gtrdot 𝕜 \\Bbbk`;

/** Unicode has no characters for these relations. */
const unnamed = `
\\doteqdot \\varpropto \\smallsmile \\smallfrown \\lvertneqq \\gvertneqq \\nleqslant \\ngeqslant \\npreceq \\nsucceq \\nleqq \\ngeqq
\\varsubsetneq \\varsupsetneq \\nsubseteqq \\nsupseteqq \\varsubsetneqq \\varsupsetneqq \\nshortmid \\nshortparallel \\ntriangleleft
\\ntriangleright \\shortmid \\shortparallel \\thicksim \\thickapprox \\backepsilon`;

const list = (table: string) => table.trim().split(/\s+/);
/** A table of characters, each with its LaTeX behind it. */
export const pairsIn = (table: string) => list(table).flatMap((item, i, all): [string, string][] => (i % 2 ? [] : [[item, all[i + 1]]]));

export const amsSigns = pairsIn(relations + others);
export const amsRelations = [...pairsIn(relations).map(([, tex]) => tex), ...list(unnamed)];
