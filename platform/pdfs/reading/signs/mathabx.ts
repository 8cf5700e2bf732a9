import { inOrderOfCodes } from './tex-alphabets';

/** The fonts of the package `mathabx` (LPPL), whose codes are those of its file `mathabx.dcl`. */
export const mathabxFirst = inOrderOfCodes(`
  + − \\times \\div \\cdot \\circ * - \\pm \\mp \\ltimes \\rtimes \\diamond \\bullet \\star - = \\equiv \\sim \\approx \\simeq \\cong \\asymp | \\neq
  \\not\\equiv \\nsim \\not\\approx \\not\\simeq \\ncong \\not\\asymp - \\neg \\ll \\gg - \\vdash \\dashv \\nvdash \\not\\dashv \\vDash - \\nvDash - \\Vdash -
  \\nVdash - ° ' '' -2 \\flat \\natural \\sharp \\infty \\propto \\dagger \\ddagger -2 \\amalg \\surd \\forall \\complement \\partial - \\exists \\nexists
  \\Finv \\Game \\emptyset - \\top \\bot -2 \\curlywedge \\curlyvee \\in \\ni \\notin \\not\\ni -4 \\cap \\cup \\uplus \\sqcap \\sqcup - \\wedge \\vee \\oplus
  \\ominus \\otimes - \\odot \\circledcirc \\circledast -6 \\oslash -2 ( ) [ ] \\{ \\} -2 \\langle \\rangle \\setminus / | \\| - \\not \\subset \\supset
  \\not\\subset \\not\\supset \\subseteq \\supseteq \\nsubseteq \\nsupseteq \\subsetneq \\supsetneq \\varsubsetneq \\varsupsetneq \\subseteqq
  \\supseteqq \\nsubseteqq \\nsupseteqq \\subsetneqq \\supsetneqq \\varsubsetneqq \\varsupsetneqq \\Subset \\Supset \\not\\Subset \\not\\Supset
  \\triangleleft \\triangleright \\ntriangleleft \\ntriangleright \\trianglelefteq \\trianglerighteq \\ntrianglelefteq \\ntrianglerighteq < >
  \\nless \\ngtr \\leq \\geq \\nleq \\ngeq \\leq \\geq -2 \\lneq \\gneq \\leqq \\geqq \\nleqq \\ngeqq \\lneqq \\gneqq \\lvertneqq \\gvertneqq \\eqslantless
  \\eqslantgtr \\not\\eqslantless \\not\\eqslantgtr \\lessgtr \\gtrless \\lesseqgtr \\gtreqless \\lesseqqgtr \\gtreqqless \\lesssim \\gtrsim
  \\not\\lesssim \\not\\gtrsim \\lnsim \\gnsim \\lessapprox \\gtrapprox \\not\\lessapprox \\not\\gtrapprox \\lnapprox \\gnapprox \\lessdot \\gtrdot \\lll
  \\ggg \\leftarrow \\rightarrow \\uparrow \\downarrow \\nwarrow \\nearrow \\swarrow \\searrow \\leftrightarrow \\updownarrow \\nleftarrow
  \\nrightarrow \\nleftrightarrow − \\mapstochar - \\leftharpoonup \\rightharpoonup \\leftharpoondown \\rightharpoondown \\upharpoonleft
  \\downharpoonleft \\upharpoonright \\downharpoonright \\leftrightharpoons \\rightleftharpoons -6 \\Leftarrow \\Rightarrow \\Uparrow \\Downarrow
  \\Leftrightarrow \\Updownarrow \\nLeftarrow \\nRightarrow \\nLeftrightarrow =`);
export const mathabxSecond = inOrderOfCodes(`
  \\dotplus -4 \\square -5 \\divideontimes -2 \\bigstar -3 \\doteqdot \\risingdotseq \\fallingdotseq -5 \\circeq \\eqcirc \\triangleq -3 \\between
  \\smile \\frown - \\leftthreetimes \\rightthreetimes \\pitchfork \\bowtie -2 \\nVDash - \\Vvdash -9 \\therefore \\because ˚ ˙ ¨ -2 \\angle
  \\measuredangle \\sphericalangle -24 \\barwedge \\veebar \\doublebarwedge - \\Cap \\Cup -2 \\boxplus \\boxminus \\boxtimes - \\boxdot -7 \\square -3
  ( ) \\lceil \\rceil \\lfloor \\rfloor -2 \\ulcorner \\urcorner \\llcorner \\lrcorner -4 \\sqsubset \\sqsupset \\not\\sqsubset \\not\\sqsupset
  \\sqsubseteq \\sqsupseteq \\not\\sqsubseteq \\not\\sqsupseteq -21 \\blacktriangledown \\blacktriangleleft \\blacktriangleright \\prec \\succ \\nprec
  \\nsucc \\preccurlyeq \\succcurlyeq \\not\\preccurlyeq \\not\\succcurlyeq \\preceq \\succeq \\npreceq \\nsucceq -10 \\curlyeqprec \\curlyeqsucc
  \\not\\curlyeqprec \\not\\curlyeqsucc -6 \\precsim \\succsim \\not\\precsim \\not\\succsim \\precnsim \\succnsim \\precapprox \\succapprox
  \\not\\precapprox \\not\\succapprox \\precnapprox \\succnapprox -4 \\leftleftarrows \\rightrightarrows \\upuparrows \\downdownarrows
  \\leftrightarrows \\rightleftarrows -12 \\rhook \\lhook \\diagup \\diagdown -2 \\Lsh \\Rsh -2 \\looparrowleft \\looparrowright -2 \\curvearrowleft
  \\curvearrowright -4 \\circlearrowleft \\circlearrowright - \\rightsquigarrow \\leftrightsquigarrow`);

/** Large signs: how many codes each has for its sizes, and for the parts of which taller ones are built. */
const sizes = `( 7 | 1 ) 7 \\| 1 [ 7 - 1 ] 7 - 1 \\{ 8 \\} 8 - 16 \\langle 4 \\rangle 4 \\backslash 4 / 4 \\lceil 4 \\rceil 4 \\lfloor 4 \\rfloor 4
  \\surd 8 \\overbrace 4 \\underbrace 4 \\widehat 1 - 1 \\widetilde 1 \\overline 1 - 2 ( 1 ) 1 \\widehat 4 - 4 \\widetilde 4 - 15
  \\bigcap 1 \\bigcup 1 \\biguplus 1 - 1 \\bigsqcup 1 - 1 \\bigwedge 1 \\bigvee 1 - 8
  \\bigcap 1 \\bigcup 1 \\biguplus 1 - 1 \\bigsqcup 1 - 1 \\bigwedge 1 \\bigvee 1 - 5
  \\sum 1 \\prod 1 \\coprod 1 \\int 1 \\iint 1 \\iiint 1 \\oint 1 - 1 \\sum 1 \\prod 1 \\coprod 1 \\int 1 \\iint 1 \\iiint 1 \\oint 1 - 1
  \\bigoplus 1 - 1 \\bigotimes 1 - 1 \\bigodot 1 - 27 \\bigoplus 1 - 1 \\bigotimes 1 - 1 \\bigodot 1`;
export const mathabxLarge = inOrderOfCodes(sizes.replace(/(\S+)\s+(\d+)/g, (_, sign, count) => `${sign} `.repeat(Number(count))));
