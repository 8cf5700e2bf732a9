/** A charge as chemists write it beside a symbol: "+", "2-". */
export function getChargeText(charge: number): string {
  if (!charge) return '';
  const sign = charge > 0 ? '+' : '-';
  return Math.abs(charge) === 1 ? sign : `${Math.abs(charge)}${sign}`;
}
