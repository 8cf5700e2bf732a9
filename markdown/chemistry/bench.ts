import { beside, drawPlainly, type Figure, milliseconds } from '../testing/measure';
import { drawSvgSync } from './draw-svg';
import { knownMolecules } from './testing/known-molecules';
import { overlapsInDrawing } from './testing/overlaps';

const drugs = [
  'CC(=O)Oc1ccccc1C(=O)O',
  'CN1C(=O)CN=C(c2ccccc2)c2cc(Cl)ccc12',
  'CCCc1nn(C)c2c1nc([nH]c2=O)-c1cc(ccc1OCC)S(=O)(=O)N1CCN(C)CC1',
  'CC(C)c1c(C(=O)Nc2ccccc2)c(-c2ccccc2)c(-c2ccc(F)cc2)n1CC[C@@H](O)C[C@@H](O)CC(=O)O',
  'CC1(C)S[C@@H]2[C@H](NC(=O)Cc3ccccc3)C(=O)N2[C@H]1C(=O)O',
  'C[C@]12CC[C@H]3[C@@H](CCC4=CC(=O)CC[C@]34C)[C@@H]1CC[C@@H]2O',
  'CN1CC[C@]23c4c5ccc(O)c4O[C@H]2[C@@H](O)C=C[C@H]3[C@H]1C5',
  'COc1ccc2[nH]c(nc2c1)[S@@](=O)Cc1ncc(C)c(OC)c1C',
];

const residues = ['N[C@@H](C)C(=O)', 'N[C@@H](Cc1ccccc1)C(=O)', 'N[C@@H](CCCCN)C(=O)', 'N[C@@H](CC(=O)O)C(=O)', 'N[C@@H](C(C)C)C(=O)'];
/** A chain of amino acids with about so many atoms. */
function peptide(atoms: number): string {
  let text = '';
  for (let i = 0; (text.match(/[A-Z]|c/g)?.length ?? 0) < atoms; i++) text += residues[i % residues.length];
  return `${text}O`;
}

let made = 0;
/** Draws a molecule that can't be remembered: each time in another size. */
const drawAnew = (smiles: string) => drawSvgSync(smiles, 'bench', { fontSize: 14 + ++made / 1e6 });

export async function bench(): Promise<Figure[]> {
  const drawAll = () => {
    for (const drug of drugs) drawAnew(drug);
  };
  drawAll();
  const formula = milliseconds(() => drawPlainly('\\frac{a+1}{b^2-\\gamma}'), 20);
  const drug = milliseconds(drawAll, 20) / drugs.length;
  const again = milliseconds(() => drawSvgSync(drugs[3], 'bench'), 20);
  const perAtom = (atoms: number) => {
    const text = peptide(atoms);
    return milliseconds(() => drawAnew(text), 5) / atoms;
  };
  const small = perAtom(50);
  const tangled = knownMolecules.filter((text) => overlapsInDrawing(text).length > 0).length;
  return [
    beside('drawings with parts on one another, beside all known molecules', tangled, knownMolecules.length),
    beside('a typical drug, beside a formula (ms)', drug, formula),
    beside('an unchanged drug, beside a new one (ms)', again, drug),
    ...[250, 1000, 2500].map((atoms) => beside(`each atom of ${atoms}, beside one of 50 (ms)`, perAtom(atoms), small)),
  ];
}
