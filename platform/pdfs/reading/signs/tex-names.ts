import type { Alphabet } from './fonts';
import { inOrderOfCodes } from './tex-alphabets';

/**
 * What the signs of TeX's maths fonts are called, in the order of their codes. Programs that number the signs of a file anew keep these names,
 * which are those of the fonts of `amsfonts` (OFL 1.1). Single letters go without, since their characters are right.
 */
const inOrder: Partial<Record<Alphabet, string>> = {
  letters: `
    Gamma Delta Theta Lambda Xi Pi Sigma Upsilon Phi Psi Omega alpha beta gamma delta epsilon1 zeta eta theta iota kappa lambda mu nu
    xi pi rho sigma tau upsilon phi chi psi omega epsilon theta1 pi1 rho1 sigma1 phi1 arrowlefttophalf arrowleftbothalf
    arrowrighttophalf arrowrightbothalf arrowhookleft arrowhookright triangleright triangleleft zerooldstyle oneoldstyle twooldstyle
    threeoldstyle fouroldstyle fiveoldstyle sixoldstyle sevenoldstyle eightoldstyle nineoldstyle period comma less slash greater star
    partialdiff -26 flat natural sharp slurbelow slurabove lscript -26 dotlessi dotlessj weierstrass vector tie`,
  symbols: `
    minus periodcentered multiply asteriskmath divide diamondmath plusminus minusplus circleplus circleminus circlemultiply
    circledivide circledot circlecopyrt openbullet bullet equivasymptotic equivalence reflexsubset reflexsuperset lessequal
    greaterequal precedesequal followsequal similar approxequal propersubset propersuperset lessmuch greatermuch precedes follows
    arrowleft arrowright arrowup arrowdown arrowboth arrownortheast arrowsoutheast similarequal arrowdblleft arrowdblright arrowdblup
    arrowdbldown arrowdblboth arrownorthwest arrowsouthwest proportional prime infinity element owner triangle triangleinv
    negationslash mapsto universal existential logicalnot emptyset Rfractur Ifractur latticetop perpendicular aleph -26 union
    intersection unionmulti logicaland logicalor turnstileleft turnstileright floorleft floorright ceilingleft ceilingright braceleft
    braceright angbracketleft angbracketright bar bardbl arrowbothv arrowdblbothv backslash wreathproduct radical coproduct nabla
    integral unionsq intersectionsq subsetsqequal supersetsqequal section dagger daggerdbl paragraph club diamond heart spade`,
  extension: `
    parenleftbig parenrightbig bracketleftbig bracketrightbig floorleftbig floorrightbig ceilingleftbig ceilingrightbig braceleftbig
    bracerightbig angbracketleftbig angbracketrightbig vextendsingle vextenddouble slashbig backslashbig parenleftBig parenrightBig
    parenleftbigg parenrightbigg bracketleftbigg bracketrightbigg floorleftbigg floorrightbigg ceilingleftbigg ceilingrightbigg
    braceleftbigg bracerightbigg angbracketleftbigg angbracketrightbigg slashbigg backslashbigg parenleftBigg parenrightBigg
    bracketleftBigg bracketrightBigg floorleftBigg floorrightBigg ceilingleftBigg ceilingrightBigg braceleftBigg bracerightBigg
    angbracketleftBigg angbracketrightBigg slashBigg backslashBigg slashBig backslashBig parenlefttp parenrighttp bracketlefttp
    bracketrighttp bracketleftbt bracketrightbt bracketleftex bracketrightex bracelefttp bracerighttp braceleftbt bracerightbt
    braceleftmid bracerightmid braceex arrowvertex parenleftbt parenrightbt parenleftex parenrightex angbracketleftBig
    angbracketrightBig unionsqtext unionsqdisplay contintegraltext contintegraldisplay circledottext circledotdisplay circleplustext
    circleplusdisplay circlemultiplytext circlemultiplydisplay summationtext producttext integraltext uniontext intersectiontext
    unionmultitext logicalandtext logicalortext summationdisplay productdisplay integraldisplay uniondisplay intersectiondisplay
    unionmultidisplay logicalanddisplay logicalordisplay coproducttext coproductdisplay hatwide hatwider hatwidest tildewide
    tildewider tildewidest bracketleftBig bracketrightBig floorleftBig floorrightBig ceilingleftBig ceilingrightBig braceleftBig
    bracerightBig radicalbig radicalBig radicalbigg radicalBigg radicalbt radicalvertex radicaltp arrowvertexdbl arrowtp arrowbt
    bracehtipdownleft bracehtipdownright bracehtipupleft bracehtipupright arrowdbltp arrowdblbt`,
  amsFirst: `
    squaredot squareplus squaremultiply square squaresolid squaresmallsolid diamond diamondsolid clockwise anticlockwise
    harpoonleftright harpoonrightleft squareminus forces forcesbar satisfies dblarrowheadright dblarrowheadleft dblarrowleft
    dblarrowright dblarrowup dblarrowdwn harpoonupright harpoondownright harpoonupleft harpoondownleft arrowtailright arrowtailleft
    arrowparrleftright arrowparrrightleft shiftleft shiftright squiggleright squiggleleftright curlyleft curlyright circleequal
    followsorequal greaterorsimilar greaterorapproxeql multimap therefore because equalsdots defines precedesorequal lessorsimilar
    lessorapproxeql equalorless equalorgreater equalorprecedes equalorfollows precedesorcurly lessdblequal lessorequalslant
    lessorgreater primereverse axisshort equaldotrightleft equaldotleftright followsorcurly greaterdblequal greaterorequalslant
    greaterorless squareimage squareoriginal triangleright triangleleft trianglerightequal triangleleftequal star between
    triangledownsld trianglerightsld triangleleftsld arrowaxisright arrowaxisleft triangle trianglesolid triangleinv ringinequal
    lessequalgreater greaterlessequal lessdbleqlgreater greaterdbleqlless Yen arrowtripleright arrowtripleleft check orunderscore nand
    perpcorrespond angle measuredangle sphericalangle proportional smile frown subsetdbl supersetdbl uniondbl intersectiondbl uprise
    downfall multiopenleft multiopenright subsetdblequal supersetdblequal difference geomequivalent muchless muchgreater rightanglenw
    rightanglene circleR circleS fork dotplus revsimilar revasymptequal rightanglesw rightanglese maltesecross complement intercal
    circlering circleasterisk circleminus`,
  amsSecond: `
    lessornotequal greaterornotequal notlessequal notgreaterequal notless notgreater notprecedes notfollows lessornotdbleql
    greaterornotdbleql notlessorslnteql notgreaterorslnteql lessnotequal greaternotequal notprecedesoreql notfollowsoreql
    precedeornoteqvlnt followornoteqvlnt lessornotsimilar greaterornotsimilar notlessdblequal notgreaterdblequal precedenotslnteql
    follownotslnteql precedenotdbleqv follownotdbleqv lessnotdblequal greaternotdblequal notsimilar notapproxequal upslope downslope
    notsubsetoreql notsupersetoreql notsubsetordbleql notsupersetordbleql subsetornotdbleql supersetornotdbleql subsetornoteql
    supersetornoteql subsetnoteql supersetnoteql notsubseteql notsuperseteql notparallel notbar notshortbar notshortparallel
    notturnstile notforces notsatisfies notforcesextra nottriangeqlright nottriangeqlleft nottriangleleft nottriangleright
    notarrowleft notarrowright notdblarrowleft notdblarrowright notdblarrowboth notarrowboth dividemultiply emptyset notexistential
    -26 hatwide hatwider tildewide tildewider - Finv Gmir -4 Omegainv eth equalorsimilar beth gimel daleth lessdot greaterdot
    multicloseleft multicloseright barshort parallelshort integerdivide similar approxequal approxorequal followsorequal
    precedesorequal archleftdown archrightdown Digamma kappa - planckover2pi planckover2pi1 epsiloninv`,
};

const codes = new Map(
  Object.entries(inOrder).map(([alphabet, names]) => [alphabet, new Map([...inOrderOfCodes(names)].map(([code, name]) => [name, code]))]),
);

/** Some programs call the first signs of a font by the old names of those codes. */
const controls = 'NUL SOH STX ETX EOT ENQ ACK BEL BS HT LF VT FF CR SO SI DLE DC1 DC2 DC3 DC4 NAK SYN ETB CAN EM SUB ESC FS GS RS US'.split(
  ' ',
);

/** The code that a sign of such a font has by its name. Some names are the code itself, as in "C138"; others have a 1 behind a capital letter. */
export function codeNamed(alphabet: Alphabet, name: string): number | undefined {
  const known = codes.get(alphabet);
  if (!known) return undefined;
  const [, code = controls.indexOf(name)] = /^C(\d{1,3})$/.exec(name) ?? [];
  return Number(code) >= 0 ? Number(code) : (known.get(name) ?? known.get(name.replace(/^([A-Z][a-z]+)1$/, '$1')));
}
